#include "view/effects/proto_fx.hpp"

#include "game/settings/display.hpp"
#include "view/kit/depths.hpp"

namespace qf {

namespace {

constexpr Vec2 chest{0, -10};  // above the feet, where weapons and hands are

EffectRamp ramp_of(const std::string& element, Color colour) {
    for (std::size_t i = 0; i < words<FlightFamily>.size(); ++i)
        if (words<FlightFamily>[i] == element) return qf::ramp_of(static_cast<FlightFamily>(i));
    if (element == "fire") return EffectRamp::ember;
    return qf::ramp_of(colour);
}

// Of a wide blow, the edge stays as thick as that of a blade.
float thickness(float radius) { return std::min(0.4f, 17 / std::max(radius, 1.0f)); }

// A blade cuts along the edge of its sector; all else pours out of the hand.
void fill_sector(Effect& effect, bool cuts) {
    cuts = cuts || effect.ramp == EffectRamp::steel || effect.ramp == EffectRamp::blade;
    effect.shape = cuts ? EffectShape::slash : EffectShape::fire;
    effect.style = cuts ? thickness(effect.radius) : 0;
    effect.life = cuts ? std::min(effect.life, 0.32f) : 0.42f;
}

// A stroke from one point to another, as broad as it strikes.
Effect streak(Vec2 from, Vec2 to, float half_width, float life) {
    return {.shape = EffectShape::thrust,
            .at = from,
            .radius = half_width,
            .heading = angle_of(to - from),
            .extent = glm::distance(from, to),
            .life = life};
}

}

ProtoFx::ProtoFx(Stage& stage) : stage_(stage) {
    on(&ProtoFx::show_blade);
    on(&ProtoFx::show_cast);
    on(&ProtoFx::show_advanced);
    on(&ProtoFx::show_shader);
    on(&ProtoFx::show_wound);
    on(&ProtoFx::show_impact);
    on(&ProtoFx::show_spark);
    on(&ProtoFx::show_star);
    on(&ProtoFx::show_slam);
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
    sparks_.step(seconds);
}

void ProtoFx::draw(Canvas& canvas, float share_of_step) const {
    draw_layer(canvas, depth::stone_impacts, true, share_of_step);
    draw_layer(canvas, depth::effects, false, share_of_step);
    sparks_.draw(canvas);
}

std::optional<Vec2> ProtoFx::place_of(const Effect& effect, float share_of_step) const {
    if (effect.bound_to == 0) return effect.at;
    auto bound = std::ranges::find(stage_.bodies.all(), effect.bound_to, &Body::id);
    if (bound == stage_.bodies.all().end()) return std::nullopt;
    return effect.at + (*bound)->drawn_at(share_of_step);
}

// A blow is felt by its light on the ground as much as by itself. Contacts are many at once, and shine less.
void ProtoFx::shine(ProtoDarkness& darkness, float share_of_step) const {
    for (const Effect& effect : effects_) {
        const float strength = effect.shape == EffectShape::contact ? 0.25f : 1.0f;
        const float left = 1 - effect.age / effect.life, reach = std::max(effect.radius, effect.extent);
        const std::optional<Vec2> at = place_of(effect, share_of_step);
        if (effect.on_ground() || effect.ramp == EffectRamp::stone || !at) continue;
        darkness.queue_light({{*at, 24 + 1.4f * reach, strength * left, glow_of(effect.ramp)}, false});
    }
}

void ProtoFx::draw_layer(Canvas& canvas, int depth, bool on_ground, float share_of_step) const {
    std::vector<Quad> quads;
    for (Effect effect : effects_) {
        const std::optional<Vec2> at = place_of(effect, share_of_step);
        if (effect.on_ground() != on_ground || !at) continue;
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
    const float life = (told.life > 0 ? told.life : 0.17f) + afterglow_s;
    const EffectRamp ramp = told.fire                        ? EffectRamp::ember
                            : told.colour == Color(0xcfd6ff) ? EffectRamp::blade
                                                             : qf::ramp_of(told.colour);
    if (told.thrust)
        return add({.shape = EffectShape::thrust,
                    .ramp = ramp,
                    .at = chest,
                    .radius = 5.5f,
                    .heading = angle_of(told.direction),
                    .extent = told.reach + 4,
                    .life = life,
                    .bound_to = told.who});
    add({.shape = EffectShape::slash,
         .ramp = ramp,
         .at = chest,
         .radius = told.reach,
         .heading = angle_of(told.direction),
         .extent = glm::radians(told.arc_deg) / 2,
         .style = thickness(told.reach),
         .life = life,
         .bound_to = told.who});
}

void ProtoFx::show_wound(const WoundContact& told) {
    const float heading = angle_of(told.direction);
    const bool stone = told.material == Material::stone, spirit = told.material == Material::spirit;
    add({.shape = EffectShape::contact,
         .ramp = spirit ? EffectRamp::arcane : EffectRamp::gold,
         .at = told.at + chest,
         .radius = told.heavy ? 24.0f : 17.0f,
         .heading = heading,
         .life = told.heavy ? 0.26f : 0.2f});
    if (told.heavy)
        add({.shape = EffectShape::blast,
             .ramp = EffectRamp::stone,
             .at = told.at + told.direction * 8.0f,
             .radius = 14,
             .style = 1,
             .life = 0.4f});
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

// A shot that wounds needs no second star for the wound.
void ProtoFx::show_impact(const ImpactPop& told) {
    std::erase_if(effects_, [&](const Effect& effect) {
        return effect.shape == EffectShape::contact && effect.age == 0 &&
               glm::distance(effect.at, told.at + chest) < 4;
    });
    const EffectRamp ramp = qf::ramp_of(told.family);
    add({.shape = EffectShape::contact,
         .ramp = ramp,
         .at = told.at,
         .radius = 15,
         .heading = angle_of(told.velocity),
         .life = 0.22f});
    sparks_.add({.at = told.at,
                 .direction = -told.velocity,
                 .amount = 7,
                 .spread = 1,
                 .life = 0.25f,
                 .colour = told.colour});
}

void ProtoFx::show_spark(const HitSpark& told) {
    add({.shape = EffectShape::contact,
         .ramp = qf::ramp_of(told.colour),
         .at = told.at,
         .radius = 12,
         .life = 0.18f});
}

void ProtoFx::show_slam(const BruteSlam& told) {
    add({.shape = EffectShape::broken_ground,
         .ramp = EffectRamp::stone,
         .at = told.at,
         .radius = told.radius,
         .life = 0.6f});
    add({.shape = EffectShape::blast,
         .ramp = EffectRamp::stone,
         .at = told.at,
         .radius = told.radius * 0.8f,
         .style = 1,
         .life = 0.5f});
}

// --- casts ---

void ProtoFx::show_cast(const CastEffect& told) {
    const EffectRamp ramp = ramp_of(told.element, told.colour);
    Effect effect{
        .ramp = ramp, .at = told.at, .radius = told.radius, .life = told.life > 0 ? told.life : 0.45f};
    const Vec2 way = told.to - told.at;
    auto as = [&](EffectShape shape, float style = 0) {
        effect.shape = shape;
        effect.style = style;
        add(effect);
    };
    switch (told.shape) {
        case CastShape::nova:
        case CastShape::circle:
        case CastShape::shockwave:
        case CastShape::mount_impact: return as(EffectShape::nova, ramp == EffectRamp::frost ? 1.0f : 0.0f);
        case CastShape::ring:
        case CastShape::echo: return as(EffectShape::nova);
        case CastShape::tornado:
        case CastShape::mount_charge: return as(EffectShape::nova, 2);
        case CastShape::mount_cancel:  // takes its charge away
            std::erase_if(effects_, [&](const Effect& other) {
                return other.at == told.at && other.radius == told.radius;
            });
            return;
        case CastShape::arc_link: {
            Effect bolt = streak(told.at, told.to, 17, 0.3f);
            bolt.shape = EffectShape::lightning;
            bolt.ramp = ramp;
            return add(bolt);
        }
        case CastShape::dash:
        case CastShape::leap:
        case CastShape::corridor:
        case CastShape::ribbon_streak: {
            Effect wake = streak(told.at + chest, told.to + chest, std::max(told.radius * 0.4f, 4.0f), 0.28f);
            wake.ramp = ramp;
            return add(wake);
        }
        case CastShape::cone:
        case CastShape::crosscut:
        case CastShape::arc_slash:
        case CastShape::ribbon_arc:
            if (effect.radius <= 0) effect.radius = glm::length(way);
            effect.heading = angle_of(way);
            effect.extent = std::max(glm::radians(told.arc_deg) / 2, 0.3f);
            fill_sector(effect, told.shape != CastShape::cone);
            return add(effect);
    }
}

void ProtoFx::show_advanced(const AdvancedCast& told) {
    const EffectRamp ramp = ramp_of(told.element, Color(0xb18aff));
    Effect effect{.ramp = ramp,
                  .at = told.at,
                  .radius = told.radius,
                  .heading = angle_of(told.to - told.at),
                  .life = std::max(told.life, 0.3f)};
    if (told.shape == "sector") {
        effect.extent = told.half_angle;
        fill_sector(effect, false);
    } else if (told.shape == "corridor" || told.shape == "charge") {
        effect = streak(told.at + chest, told.to + chest, std::max(told.radius, 5.0f), effect.life);
        effect.ramp = ramp;
    } else {
        effect.shape = EffectShape::nova;
        effect.style = ramp == EffectRamp::frost ? 1.0f : 0.0f;
    }
    add(effect);
    for (Vec2 at : told.contacts)
        add({.shape = EffectShape::contact,
             .ramp = ramp,
             .at = at + chest,
             .radius = 17,
             .heading = effect.heading,
             .life = 0.24f});
}

void ProtoFx::show_shader(const ShaderBurst& told) {
    Effect effect{.at = told.at,
                  .radius = told.size / 2,
                  .heading = angle_of(told.direction),
                  .life = told.life > 0 ? told.life : 0.4f};
    switch (told.kind) {
        case ShaderKind::impact:
            effect.shape = EffectShape::contact, effect.ramp = EffectRamp::gold, effect.life = 0.26f,
            effect.at += chest;
            break;
        case ShaderKind::vortex:
            effect.shape = EffectShape::nova, effect.style = 2, effect.ramp = qf::ramp_of(told.colour);
            break;
        case ShaderKind::umbra:
        case ShaderKind::eclipse: effect.ramp = EffectRamp::umbral; break;
        case ShaderKind::nova:
            effect.shape = EffectShape::nova, effect.ramp = qf::ramp_of(told.colour);
            break;
        case ShaderKind::firestorm: break;
        case ShaderKind::slash:
            effect.shape = EffectShape::slash, effect.extent = 1, effect.style = 0.36f,
            effect.ramp = qf::ramp_of(told.colour);
            break;
    }
    add(effect);
}

// The star comes down along a slope and is there when it strikes.
void ProtoFx::show_star(const Starfall& told) {
    constexpr float size = 6, tail = 8 * size, fall_px = 230;
    const EffectRamp ramp = qf::ramp_of(told.colour);
    if (told.moment == Starfall::Moment::armed)
        add({.shape = EffectShape::nova,
             .ramp = ramp,
             .at = told.at,
             .radius = told.radius,
             .style = 2,
             .life = std::max(told.left, 0.2f),
             .alpha = 0.55f});
    if (told.moment == Starfall::Moment::descent)
        add({.shape = EffectShape::falling_star,
             .ramp = ramp,
             .at = told.at,
             .radius = tail,
             .heading = 1.95f,
             .extent = 0,
             .style = size,
             .life = std::max(told.left, 0.1f),
             .falls_px = fall_px});
    if (told.moment != Starfall::Moment::impact) return;
    add({.shape = EffectShape::blast, .ramp = ramp, .at = told.at, .radius = told.radius, .life = 0.8f});
    add({.shape = EffectShape::broken_ground,
         .ramp = EffectRamp::stone,
         .at = told.at,
         .radius = told.radius * 0.8f,
         .life = 0.9f});
}

void ProtoFx::show_aura(const Aura& told) {
    add({.shape = EffectShape::nova,
         .ramp = qf::ramp_of(told.colour),
         .radius = told.radius,
         .life = std::min(told.life, 0.8f),
         .bound_to = told.who});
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

void ProtoFx::show_dust(const Dust& told) {
    add({.shape = EffectShape::blast,
         .ramp = EffectRamp::stone,
         .at = told.at,
         .radius = 9 * told.strength,
         .style = 1,
         .life = 0.4f});
}

void ProtoFx::show_scorch(const SpawnScorch& told) {
    add({.shape = EffectShape::fire, .at = told.at, .radius = 12, .life = 0.7f});
}

void ProtoFx::keep_ghost(const Afterimage& told) {
    auto body = std::ranges::find(stage_.bodies.all(), told.who, &Body::id);
    if (body == stage_.bodies.all().end()) return;
    const LookRef look = (*body)->look();
    if (auto* hunter = std::get_if<const HunterLook*>(&look))
        ghosts_.push_back({(*body)->place, (*hunter)->body, told.tint, 0, told.life});
}

}
