#include "view/effects/stage_effects.hpp"

#include "view/effects/worn_attack.hpp"
#include "view/kit/depths.hpp"

namespace qf {

StageEffects::StageEffects(Stage& stage) : stage_(stage) {
    on(&StageEffects::show_blade);
    on(&StageEffects::show_wound);
    on(&StageEffects::show_impact);
    on(&StageEffects::show_spark);
    on(&StageEffects::show_slam);
    on(&StageEffects::show_dodged);
    on(&StageEffects::show_level);
    on(&StageEffects::show_cast);
    on(&StageEffects::show_links);
    on(&StageEffects::show_thunder);
    on(&StageEffects::show_advanced);
    on(&StageEffects::show_shader);
    on(&StageEffects::show_star);
    on(&StageEffects::show_aura);
    on(&StageEffects::show_mark);
    on(&StageEffects::show_burst);
    on(&StageEffects::show_orbital);
    on(&StageEffects::show_footstep);
    on(&StageEffects::show_dust);
    on(&StageEffects::show_steam);
    on(&StageEffects::show_scorch);
    on(&StageEffects::show_worn);
    on(&StageEffects::keep_ghost);
    on(&StageEffects::let_fall);
}

bool StageEffects::may_be_seen(Vec2 at) const {
    constexpr float largest = 256;
    return !seen_ || seen_->grown(largest).contains(at);
}

void StageEffects::set_quality(EffectsQuality quality) {
    quality_ = ribbons_.quality = lights_.quality = sparks_.quality = quality;
    contacts_.trim(quality.between(6, contacts_.capacity));
}

std::vector<StageEffects::Use> StageEffects::pools() const {
    auto use = [](std::string_view name, const auto& pool) { return Use{name, pool.peak(), pool.capacity}; };
    return {use("bursts", bursts_),
            use("rings", rings_),
            use("clouds", clouds_),
            use("bolts", bolts_),
            use("marks", marks_),
            use("contacts", contacts_),
            use("ghosts", ghosts_),
            use("casts", casts_.casts()),
            use("ribbons", ribbons_.ribbons()),
            use("lights", lights_.lights()),
            use("wound sparks", wounds_.sparks()),
            use("wound drops", wounds_.air()),
            use("wound stains", wounds_.ground()),
            use("thunder", thunder_.strikes()),
            {"sparks", sparks_.peak(), Sparks::most}};
}

void StageEffects::step(float seconds) {
    bursts_.step(seconds);
    for (auto* pool : {&rings_, &clouds_, &bolts_}) pool->step(seconds);
    marks_.step(seconds);
    contacts_.step(seconds);
    ghosts_.step(seconds);
    for (Falling& one : falling_.live()) {
        one.age += seconds;
        if (one.age >= one.life) show_felled(one.told);
    }
    swings_.step(seconds);
    casts_.step(seconds);
    trail_shots();
    ribbons_.step(seconds);
    lights_.step(seconds);
    wounds_.step(seconds);
    footprints_.step(seconds);
    thunder_.step(seconds);
    sparks_.step(seconds);
}

// Shots trail light, unless they come in swarms.
void StageEffects::trail_shots() {
    constexpr float longest = 27;
    if (!quality_.shots_shine()) return;
    for (const Body* body : stage_.bodies.all()) {
        const LookRef look = body->look();
        const auto* shot = std::get_if<const ShotLook*>(&look);
        if (!shot || !may_be_seen(body->place) || (*shot)->compact || (*shot)->arrow ||
            (*shot)->guise != Guise::none)
            continue;
        const auto worn = worn_attack(look_of((*shot)->shooter));
        ribbons_.trail(*body, {.colour = worn ? (*shot)->trail.mixed(worn->colour, 0.78f) : (*shot)->trail,
                               .width = std::max((*shot)->radius / 2, 1.0f),
                               .longest = longest,
                               .life = 4});
    }
}

LookRef StageEffects::look_of(BodyId who) const {
    const Body* body = stage_.find(who);
    return body ? body->look() : LookRef();
}

// --- painted effects ---

// The pattern is chosen once for the effect's whole life, wherever its body goes.
void StageEffects::add(const Effect& shown) {
    constexpr int patterns = 1024;
    Effect effect = shown;
    if (effect.seed < 0) effect.seed = static_cast<float>(next_pattern_++ % patterns);
    if (effect.on_ground && effect.shape == Effect::Shape::blast) return void(clouds_.add(effect));
    switch (effect.shape) {
        case Effect::Shape::contact:
            return void(contacts_.add(effect, quality_.between(6, contacts_.capacity)));
        case Effect::Shape::lightning: return void(bolts_.add(effect));
        case Effect::Shape::ring: return void(rings_.add(effect));
        default: return void(bursts_.add(effect));
    }
}

void StageEffects::halo(const Effect& effect, float radius) {
    lights_.place({.at = effect.at,
                   .on = effect.bound_to,
                   .radius = 0.76f * radius,
                   .colour = effect.glow(),
                   .alpha = 0.52f,
                   .flicker = 0.35f,
                   .rate = 16,
                   .hole = 0.72f,
                   .life = std::min(effect.life + 0.1f, 1.0f)});
}

template <class Do>
void StageEffects::each_effect(Do&& show) const {
    auto all = [&](const auto& pool) {
        for (const Effect& effect : pool.live())
            if (effect.age >= 0) show(effect);
    };
    all(clouds_), all(rings_), all(bursts_), all(bolts_), all(marks_), all(contacts_);
}

std::optional<Vec2> StageEffects::place_of(const Effect& effect, float step_fraction) const {
    if (effect.bound_to == 0) return effect.at;
    const Body* body = stage_.find(effect.bound_to);
    return body ? std::optional(effect.at + body->drawn_at(step_fraction)) : std::nullopt;
}

void StageEffects::queue_lights(Lighting& lighting, float step_fraction) const {
    lights_.queue_lights(lighting, stage_, step_fraction);
}

void StageEffects::draw(Canvas& canvas, float step_fraction) const {
    draw_layer(canvas, depth::stone_impacts, true, step_fraction);
    casts_.draw(canvas, quality_.detailed());
    draw_layer(canvas, depth::bursts, false, step_fraction);
    lights_.draw(canvas, stage_, step_fraction);
    wounds_.draw(canvas);
    ribbons_.draw(canvas);
    thunder_.draw(canvas);
    footprints_.draw(canvas);
    sparks_.draw(canvas);
}

// The arrows of a volley fly over the bodies, and stick in the ground among them.
void StageEffects::add_volley(const Effect& volley, bool on_ground) const {
    for (int i = 0; i < static_cast<int>(volley.extent); ++i)
        if (const auto arrow = volley.arrow(i); arrow && arrow->on_ground == on_ground)
            quads_.push_back(arrow->quad());
}

void StageEffects::draw_layer(Canvas& canvas, int depth, bool on_ground, float step_fraction) const {
    quads_.clear();
    each_effect([&](Effect effect) {
        if (effect.shape == Effect::Shape::volley) return add_volley(effect, on_ground);
        if (effect.is_below_bodies() != on_ground) return;
        const std::optional<Vec2> at = place_of(effect, step_fraction);
        if (!at) return;
        effect.at = *at;
        quads_.push_back(effect.quad());
    });
    if (quads_.empty()) return;
    auto scope = canvas.push();
    canvas.depth(depth);
    canvas.quads(program_, quads_);
}

}
