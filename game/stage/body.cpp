#include "game/stage/body.hpp"

#include "game/frames/projectile_body.hpp"
#include "game/stage/stage.hpp"

namespace qf {

std::optional<ShotContact> Body::sweep_circle(const ShotSweep& shot, Vec2 middle, float radius) {
    const Vec2 far = glm::abs(shot.step) + shot.radius + radius, offset = glm::abs(middle - shot.from);
    if (offset.x > far.x || offset.y > far.y) return std::nullopt;
    const float entry = projectile_body::circle_entry(shot.from - middle, shot.step, radius + shot.radius);
    if (!(entry <= 1)) return std::nullopt;
    const Vec2 touching = shot.from + shot.step * entry;
    const Vec2 face = touching == middle ? -direction_of(shot.step) : direction_of(touching - middle);
    return ShotContact{entry, middle + face * radius};
}

bool Body::apply_status_damage() {
    statuses.count_down(step_s);
    statuses.tick(step_s, [this](const Hit& hit) {
        take_damage(hit);
        return !dead;
    });
    return !dead;
}

void Body::spread_ignite(float radius) {
    if (dead || !has_status(Status::ignite)) return;
    for (Body& other : stage().side(side))
        if (&other != this && glm::distance(other.place, place) <= radius + other.body_radius)
            other.ignite(statuses.burn_dps(), std::max(statuses.burn_left(), 1.5f), statuses.burn_source());
}

}
