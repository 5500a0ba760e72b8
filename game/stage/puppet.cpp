#include "game/stage/puppet.hpp"

#include "game/content/tiles.hpp"
#include "game/stage/countdown.hpp"

namespace qf {

namespace {

// How a look continues by itself until the next one arrives.
void run_on(HunterLook& look) {
    look.body.anim.step(Body::step_s);
    if (look.mount) look.mount->anim.step(Body::step_s);
    for (float* left : {&look.form_left, &look.burial_left, &look.reaper_swing_left})
        *left = counted_down(*left, Body::step_s);
}
void run_on(CreatureLook& look) {
    if (look.dead) return;
    look.body.anim.step(Body::step_s);
    look.sway.step(look.sway.travel, Body::step_s);
}
void run_on(ShotLook& look) { look.age += Body::step_s; }

// The values that other bodies on this stage read directly, not from the look.
void take_from(Body& body, const HunterLook& look) { body.dead = look.dead; }
void take_from(Body& body, const CreatureLook& look) {
    body.dead = look.dead;
    body.bystander = look.bystander;
    body.body_radius = look.tag->body_radius;
}
void take_from(Body& body, const ShotLook& look) { body.body_radius = look.radius; }

// A body that is farther away was teleported.
bool may_glide(Vec2 from, Vec2 to) { return glm::distance(from, to) <= 10 * tile_size; }

// A shot that was fired since the last update starts where it was fired.
Vec2 appears_at(Vec2 at, const AnyLook& look, int steps) {
    const auto* shot = std::get_if<ShotLook>(&look);
    const bool is_new = shot && shot->age < static_cast<float>(steps + 1) * Body::step_s;
    return is_new && may_glide(shot->from, at) ? shot->from : at;
}

}

void Puppet::show(Vec2 at, AnyLook look, int steps) {
    const bool appears = !std::exchange(shown_, true) || std::exchange(veiled, false);
    if (appears || !may_glide(target_, at)) teleport(appears_at(at, look, steps));
    target_ = at;
    steps_left_ = std::max(steps, 1);
    pace_ = (target_ - place) / static_cast<float>(steps_left_);
    has_update_ = true;
    if (auto* creature = std::get_if<CreatureLook>(&look)) {
        const auto* before = std::get_if<CreatureLook>(&look_);
        creature->sway.phase = before ? before->sway.phase : static_cast<float>(id() % 16);
    }
    look_ = std::move(look);
    std::visit([this](const auto& one) { take_from(*this, one); }, look_);
}

void Puppet::end(int steps) {
    if (!std::holds_alternative<ShotLook>(look_) || veiled) return leave();
    if (std::exchange(ends_, true)) return;
    steps_left_ = std::max(steps, 1);
    target_ = place + pace_ * static_cast<float>(steps_left_);
}

void Puppet::end_at(Vec2 at) {
    if (ends_ && may_glide(place, at)) target_ = at;
}

void Puppet::step() {
    if (ends_ && steps_left_ <= 0) return leave();
    if (!std::exchange(has_update_, false)) std::visit([](auto& look) { run_on(look); }, look_);
    if (steps_left_ <= 0) return;
    place = steps_left_ == 1 ? target_ : place + (target_ - place) / static_cast<float>(steps_left_);
    --steps_left_;
}

}
