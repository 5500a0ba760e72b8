#include "view/effects/proto_fx.hpp"

#include "game/settings/display.hpp"
#include "view/kit/depths.hpp"

namespace qf {

namespace {

constexpr Vec2 chest{0, -10};  // above the feet, where weapons and hands are

// Cold freezes where it bursts.
Nova burst_of(Tone tone) { return tone == Tone::frost ? Nova::ice : Nova::plain; }

}

ProtoFx::ProtoFx(Stage& stage) : stage_(stage) {
    on(&ProtoFx::show_blade);
    on(&ProtoFx::show_cast);
    on(&ProtoFx::show_links);
    on(&ProtoFx::show_thunder);
    on(&ProtoFx::show_advanced);
    on(&ProtoFx::show_shader);
    on(&ProtoFx::show_wound);
    on(&ProtoFx::show_impact);
    on(&ProtoFx::show_spark);
    on(&ProtoFx::show_star);
    on(&ProtoFx::show_slam);
    heard_.push_back(stage.hear<Felled>([this](const Felled& told) { falling_.push_back({told, 0.23f}); }));
    on(&ProtoFx::show_burst);
    on(&ProtoFx::show_orbital);
    on(&ProtoFx::show_aura);
    on(&ProtoFx::show_footstep);
    on(&ProtoFx::show_dust);
    on(&ProtoFx::show_scorch);
    on(&ProtoFx::keep_ghost);
}

void ProtoFx::step(float seconds) {
    for (Effect& effect : effects_) effect.age += seconds;
    for (Ghost& ghost : ghosts_) ghost.age += seconds;
    std::erase_if(effects_, [](const Effect& effect) { return effect.age >= effect.life; });
    std::erase_if(ghosts_, [](const Ghost& ghost) { return ghost.age >= ghost.life; });
    for (Falling& one : falling_)
        if ((one.left_s -= seconds) <= 0) show_felled(one.told);
    std::erase_if(falling_, [](const Falling& one) { return one.left_s <= 0; });
    sparks_.step(seconds);
}

void ProtoFx::draw(Canvas& canvas, float share_of_step) const {
    draw_layer(canvas, depth::stone_impacts, true, share_of_step);
    draw_layer(canvas, depth::effects, false, share_of_step);
    sparks_.draw(canvas);
}

std::optional<Vec2> ProtoFx::place_of(const Effect& effect, float share_of_step) const {
    if (effect.bound_to == 0) return effect.at;
    const Body* body = stage_.find(effect.bound_to);
    return body ? std::optional(effect.at + body->drawn_at(share_of_step)) : std::nullopt;
}

// A blow is felt by its light on the ground as much as by itself. Contacts are many at once, and shine less.
void ProtoFx::shine(ProtoDarkness& darkness, float share_of_step) const {
    for (const Effect& effect : effects_) {
        const float strength = effect.shape == Effect::Shape::contact ? 0.25f : 1.0f;
        const float left = 1 - effect.age / effect.life, reach = std::max(effect.radius, effect.extent);
        const std::optional<Vec2> at = place_of(effect, share_of_step);
        if (effect.on_ground || effect.tone == Tone::stone || !at) continue;
        darkness.queue_light({{*at, 24 + 1.4f * reach, strength * left, effect.glow()}, false});
    }
}

void ProtoFx::draw_layer(Canvas& canvas, int depth, bool on_ground, float share_of_step) const {
    std::vector<Quad> quads;
    for (Effect effect : effects_) {
        const std::optional<Vec2> at = place_of(effect, share_of_step);
        if (effect.on_ground != on_ground || !at) continue;
        effect.at = *at;
        quads.push_back(effect.quad());
    }
    auto scope = canvas.push();
    canvas.depth(depth);
    canvas.quads(program_, quads);
}

// --- blows ---

// The painted edge stays on screen a little longer than the blow, or no eye would catch it.
void ProtoFx::show_blade(const BladeArc& told) {
    constexpr float afterglow_s = 0.12f;
    if (!told.show_edge) return;
    const Vec2 tip = chest + told.direction * (told.reach + 4);
    const Effect edge = told.thrust
                            ? streak(chest, tip, 5.5f)
                            : slash(chest, told.direction, told.reach, glm::radians(told.arc_deg) / 2);
    add(edge.in(told.tone, told.tint)
            .on(told.who)
            .lasting((told.life > 0 ? told.life : 0.17f) + afterglow_s));
}

// A shot shows by itself where it met the body.
void ProtoFx::show_wound(const WoundContact& told) {
    const bool stone = told.material == Material::stone, spirit = told.material == Material::spirit;
    if (!told.by_shot)
        add(contact(told.at + chest, told.direction, told.heavy ? 24 : 17)
                .in(spirit ? Tone::arcane : Tone::gold)
                .lasting(told.heavy ? 0.26f : 0.2f));
    if (told.heavy) add(dust(told.at + told.direction * 8.0f, 14));
    const bool blood = !stone && !spirit && settings().display.show_blood;
    sparks_.add({.at = told.at,
                 .direction = told.direction,
                 .amount = told.heavy ? 14 : 8,
                 .spread = 0.8f,
                 .slowest = 40,
                 .fastest = 150,
                 .life = 0.45f,
                 .size = 1.5f,
                 .rise = 55,
                 .weight = 260,
                 .colour = blood    ? Color(0xd63046)
                           : spirit ? Color(0xdebdff)
                                    : Color(0xd9b28b)});
}

void ProtoFx::show_impact(const ImpactPop& told) {
    add(contact(told.at, told.velocity, 15).in(told.tone));
    sparks_.add({.at = told.at,
                 .direction = -told.velocity,
                 .amount = 7,
                 .spread = 1,
                 .life = 0.25f,
                 .colour = told.colour});
}

void ProtoFx::show_spark(const HitSpark& told) {
    add(contact(told.at, {1, 0}, 12).in(told.tone).lasting(0.18f));
}

void ProtoFx::show_slam(const BruteSlam& told) {
    add(broken_ground(told.at, told.radius));
    add(dust(told.at, told.radius * 0.8f).lasting(0.5f));
}

// The blow is read first, and then what was in there comes out.
void ProtoFx::show_felled(const Felled& told) {
    constexpr Color spirit(0.55f, 0.35f, 0.85f);
    Effect ring = nova(told.at, told.elite ? 48 : 30).in(Tone::umbral, spirit);
    ring.alpha = told.elite ? 0.8f : 0.4f;
    add(ring);
    add(dust(told.at, told.elite ? 20 : 13));
    sparks_.add({.at = told.at,
                 .amount = told.elite ? 14 : 7,
                 .slowest = 14,
                 .fastest = 60,
                 .life = 0.6f,
                 .size = 1.5f,
                 .rise = 50,
                 .weight = 60,
                 .colour = spirit});
}

// --- casts ---

void ProtoFx::show_cast(const CastEffect& told) {
    const float reach = told.radius > 0 ? told.radius : glm::distance(told.at, told.to);
    const float half_arc = std::max(glm::radians(told.arc_deg) / 2, 0.3f);
    const Vec2 way = told.to - told.at;
    auto show = [&](Effect effect) {
        if (told.life > 0) effect.life = told.life;
        add(effect.in(told.tone, told.tint));
    };
    switch (told.shape) {
        case CastShape::nova:
        case CastShape::circle:
        case CastShape::shockwave:
        case CastShape::mount_impact: return show(nova(told.at, told.radius, burst_of(told.tone)));
        case CastShape::ring:
        case CastShape::echo: return show(nova(told.at, told.radius));
        case CastShape::reaper_bolt: return show(blast(told.at, told.radius));
        case CastShape::reaper_charge:
        case CastShape::tornado: return show(nova(told.at, told.radius, Nova::homeward));
        case CastShape::mount_charge: {
            Effect charge = nova(told.at, told.radius, Nova::homeward);
            charge.charge_of = told.who;
            return show(charge);
        }
        case CastShape::mount_cancel:
            std::erase_if(effects_, [&](const Effect& effect) { return effect.charge_of == told.who; });
            return;
        case CastShape::arc_link: return show(lightning(told.at, told.to));
        case CastShape::dash:
        case CastShape::leap:
        case CastShape::corridor:
        case CastShape::ribbon_streak:
            return show(streak(told.at + chest, told.to + chest, std::max(told.radius * 0.4f, 4.0f)));
        case CastShape::cone: return show(breath(told.at, way, reach, half_arc));
        case CastShape::crosscut:
        case CastShape::arc_slash:
        case CastShape::reaper_sweep:
        case CastShape::ribbon_arc: return show(slash(told.at, way, reach, half_arc));
    }
}

void ProtoFx::show_links(const SparkLinks& told) {
    for (std::size_t i = 0; i + 1 < told.ends.size(); i += 2)
        add(lightning(told.ends[i], told.ends[i + 1]).in(told.tone, told.tint).lasting(0.18f));
}

// Out of the sky onto each, and from each to the next.
void ProtoFx::show_thunder(const RedThunder& told) {
    constexpr Vec2 sky{18, -150};
    for (std::size_t i = 1; i < told.points.size(); ++i) {
        add(lightning(told.points[i] + sky, told.points[i]).in(Tone::blood));
        add(lightning(told.points[i - 1], told.points[i]).in(Tone::blood).lasting(0.2f));
        add(contact(told.points[i], {0, 1}, 14).in(Tone::blood));
    }
}

void ProtoFx::show_advanced(const AdvancedCast& told) {
    const Vec2 way = told.to - told.at;
    Effect effect = nova(told.at, told.radius, burst_of(told.tone));
    if (told.shape == "sector")
        effect = (told.cuts ? slash : breath)(told.at, way, told.radius, told.half_angle);
    else if (told.shape == "corridor" || told.shape == "charge")
        effect = streak(told.at + chest, told.to + chest, std::max(told.radius, 5.0f));
    add(effect.in(told.tone, told.tint).lasting(std::max(told.life, 0.3f)));
    for (Vec2 at : told.contacts) add(contact(at + chest, way, 17).in(told.tone, told.tint));
}

void ProtoFx::show_shader(const ShaderBurst& told) {
    const float radius = told.size / 2;
    auto show = [&](const Effect& effect) {
        add(effect.in(told.tone, told.tint).lasting(told.life > 0 ? told.life : 0.4f));
    };
    switch (told.kind) {
        case ShaderKind::impact: return show(contact(told.at + chest, told.direction, radius).lasting(0.26f));
        case ShaderKind::vortex: return show(nova(told.at, radius, Nova::homeward));
        case ShaderKind::nova: return show(nova(told.at, radius));
        case ShaderKind::slash: return show(slash(told.at, told.direction, radius, 1));
        case ShaderKind::umbra:
        case ShaderKind::eclipse:
        case ShaderKind::firestorm: return show(blast(told.at, radius));
    }
}

void ProtoFx::show_star(const Starfall& told) {
    auto show = [&](const Effect& effect) { add(effect.in(told.tone, told.tint)); };
    switch (told.moment) {
        case Starfall::Moment::armed: {
            Effect ring = nova(told.at, told.radius, Nova::homeward).lasting(std::max(told.left, 0.2f));
            ring.alpha = 0.55f;
            return show(ring);
        }
        case Starfall::Moment::descent: return show(falling_star(told.at, std::max(told.left, 0.1f)));
        case Starfall::Moment::impact:
            show(blast(told.at, told.radius).lasting(0.8f));
            return add(broken_ground(told.at, told.radius * 0.8f).lasting(0.9f));
    }
}

void ProtoFx::show_aura(const Aura& told) {
    add(nova({0, 0}, told.radius).in(told.tone).on(told.who).lasting(std::min(told.life, 0.8f)));
}

// --- small things ---

void ProtoFx::show_burst(const Burst& told) {
    sparks_.add({.at = told.at,
                 .direction = told.direction,
                 .amount = told.amount,
                 .spread = glm::radians(told.spread_deg),
                 .slowest = told.v_min,
                 .fastest = told.v_max,
                 .life = told.lifetime,
                 .size = std::max(told.s_max, 1.0f),
                 .colour = told.colour});
}

void ProtoFx::show_orbital(const Orbital& told) {
    sparks_.add({.at = told.at,
                 .amount = told.count,
                 .slowest = told.radius * 6,
                 .fastest = told.radius * 10,
                 .life = told.life,
                 .colour = told.colour});
}

void ProtoFx::show_footstep(const Footstep& told) {
    sparks_.add({.at = told.at,
                 .direction = -told.direction,
                 .amount = 3,
                 .spread = 0.9f,
                 .slowest = 8,
                 .fastest = 26,
                 .life = 0.35f,
                 .size = 1,
                 .rise = 14,
                 .weight = 50,
                 .colour = told.stone ? Color(0xb9a79f, 0.6f) : Color(0x8f9a62, 0.6f)});
}

void ProtoFx::show_dust(const Dust& told) { add(dust(told.at, 9 * told.strength)); }

void ProtoFx::show_scorch(const SpawnScorch& told) { add(fire(told.at, 12)); }

void ProtoFx::keep_ghost(const Afterimage& told) {
    const Body* body = stage_.find(told.who);
    if (!body) return;
    const LookRef look = body->look();
    auto* hunter = std::get_if<const HunterLook*>(&look);
    if (!hunter) return;
    if (told.way == Vec2(0))
        return ghosts_.push_back({body->place, (*hunter)->body, told.tint, 0, told.life});

    // Lying along the way, longer and brighter toward its end.
    constexpr int images = 3;
    for (int i = 0; i < images; ++i) {
        const float share = static_cast<float>(i) / images;
        SpriteLook drawn_out = (*hunter)->body;
        drawn_out.pose = Transform::move(chest) *
                         Transform::turn(std::atan(told.way.y / (std::abs(told.way.x) + 0.01f)) *
                                         (told.way.x < 0 ? -1.0f : 1.0f)) *
                         Transform::scale({1.85f + 0.35f * share, 0.54f}) * Transform::move(-chest);
        ghosts_.push_back({body->place - told.way * (1 - share), drawn_out,
                           told.tint.with_alpha(told.tint.a * (0.4f + 0.6f * share)), 0, told.life});
    }
}

}
