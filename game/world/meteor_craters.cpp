#include "game/world/meteor_craters.hpp"

#include <algorithm>

namespace qf {

std::optional<MeteorCraters::Change> MeteorCraters::add(const CraterDisk& crater) {
    if (!meteor_crater::valid(crater)) return std::nullopt;
    auto same = std::ranges::find(disks_, crater.at, &CraterDisk::at);
    if (same != disks_.end()) {
        if (same->radius >= crater.radius) return std::nullopt;
        same->radius = crater.radius;
        return Change{};
    }
    Change change;
    if (disks_.size() == world_marks::crater_capacity) {
        change.lost = disks_.front();
        disks_.erase(disks_.begin());
    }
    disks_.push_back(crater);
    return change;
}

bool MeteorCraters::disturbed(Vec2 at) const {
    return std::ranges::any_of(disks_, [at](const CraterDisk& crater) { return crater.holds(at); });
}

namespace meteor_crater {

bool valid(const CraterDisk& crater) {
    return world_marks::is_valid_crater({crater.at.x, crater.at.y, crater.radius});
}

// A rim of rock is left around the open middle.
static float core_radius(float radius) {
    constexpr float half_diagonal = 11.3137085f;  // of a tile
    return std::min(0.5f * radius, radius - half_diagonal);
}

Rect core(const CraterDisk& crater) {
    return Rect{crater.at, {0, 0}}.grown(std::max(core_radius(crater.radius), 0.0f));
}

bool opens_rock(const CraterDisk& crater, Vec2 at) {
    const float core = core_radius(crater.radius);
    const Vec2 off = at - crater.at;
    return core >= 0 && glm::dot(off, off) <= core * core;
}

}

}
