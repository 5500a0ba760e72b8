/*
 * Keeps a fixed table of footfalls that press the grass and lets each fade. The first slots belong
 * to the hunter in focus, the others are shared by everyone else. update() must name a focus
 * first, since offer() ignores footfalls without one or beyond its reach, and pressed() then gives
 * the live ones with their faded strength.
 */
#include "view/atmosphere/grass_motion.hpp"

#include <algorithm>
#include <span>

namespace qf {

// Returns the slot for a new footfall. For the hunter in view, that is the older of their two; for all
// others, their own last one, a finished one, or the farthest, if it is farther than the new one.
GrassMotion::Footfall* GrassMotion::place_for(std::uint64_t actor, Vec2 at) {
    // Reads focus_ unchecked, so callers must make sure that there is one, as offer() does.
    if (actor == focus_->id)
        return &footfalls_[!low() && footfalls_[1].left_s < footfalls_[0].left_s ? 1 : 0];
    std::span others = std::span(footfalls_).subspan(local_footfalls);
    if (low()) others = others.first(low_other_footfalls);
    for (Footfall& other : others)
        if (other.left_s > 0 && other.actor == actor) return &other;
    for (std::size_t i = others.size(); i-- > 0;)
        if (others[i].left_s <= 0) return &others[i];
    auto away = [this](Vec2 place) { return glm::distance(place, focus_->place); };
    Footfall& farthest = *std::ranges::max_element(others, {}, [&](const Footfall& f) { return away(f.at); });
    // Null means that the new footfall is dropped, because those already kept are at least as near
    // to the focus.
    return away(farthest.at) > away(at) ? &farthest : nullptr;
}

void GrassMotion::offer(std::uint64_t actor, Vec2 at, float radius, float strength) {
    if (!focus_ || glm::distance(at, focus_->place) > reach) return;
    if (Footfall* place = place_for(actor, at)) *place = {actor, at, radius, strength, recovery_s, at};
}

void GrassMotion::forget_jumped(const std::function<std::optional<Vec2>(std::uint64_t)>& place_of) {
    for (Footfall& footfall : std::span(footfalls_).subspan(local_footfalls)) {
        const std::optional<Vec2> now = footfall.left_s > 0 ? place_of(footfall.actor) : std::nullopt;
        if (!now) continue;
        if (glm::distance(*now, footfall.walker) > blink_distance) footfall.left_s = 0;
        // Updated on each call, so the distance is what the actor moved since the last call. A
        // long walk in small steps doesn't count as a jump.
        footfall.walker = *now;
    }
}

void GrassMotion::update(const std::optional<Walker>& focus, float seconds) {
    bool same = focus && focus_ && focus->id == focus_->id;
    // Without a focus, or with a new one, the old footfalls are dropped too.
    if (!same || glm::distance(focus->place, focus_->place) > teleport_distance) footfalls_ = {};
    focus_ = focus;
    for (std::size_t i = 0; i < max_footfalls; ++i) {
        // At low detail the slots that place_for() no longer hands out are cleared, or old
        // footfalls would linger in them.
        bool remembered =
            !low() || i == 0 || (i >= local_footfalls && i < local_footfalls + low_other_footfalls);
        float& left = footfalls_[i].left_s;
        left = remembered ? std::max(0.0f, left - seconds) : 0;
    }
}

GrassMotion::Pressed GrassMotion::pressed() const {
    Pressed pressed;
    pressed.footfalls.fill({0, 0, 0, 0});
    for (const Footfall& footfall : footfalls_) {
        if (footfall.left_s <= 0) continue;
        // Eases at both ends: with half the time left the strength is 0.5, with a quarter about
        // 0.16.
        float share = footfall.left_s / recovery_s, eased = share * share * (3 - 2 * share);
        // Live footfalls are packed to the front, so a reader needs only the first `count`
        // entries.
        pressed.footfalls[static_cast<std::size_t>(pressed.count++)] = {
            footfall.at.x, footfall.at.y, footfall.radius, footfall.strength * eased};
    }
    return pressed;
}

}
