#pragma once

#include "game/career/world_marks.hpp"
#include "game/content/tiles.hpp"

#include <optional>
#include <span>
#include <vector>

// The craters of meteors. Overlapping ones form one basin.
namespace qf {

struct CraterDisk {
    Vec2 at{0, 0};
    float radius = 0;

    bool holds(Vec2 point) const {
        const Vec2 off = point - at;
        return glm::dot(off, off) <= radius * radius;
    }
    Rect bounds() const { return Rect{at, {0, 0}}.grown(radius); }
    bool overlaps(const CraterDisk& other) const {
        return glm::distance(at, other.at) < radius + other.radius;
    }
    FIELDS(at, radius)
    bool operator==(const CraterDisk&) const = default;
};

// All craters of a world, the oldest first. A new one may remove the oldest.
class MeteorCraters {
public:
    struct Change {
        std::optional<CraterDisk> lost;
    };
    std::optional<Change> add(const CraterDisk& crater);  // returns nothing if it is known already or invalid

    const std::vector<CraterDisk>& all() const { return disks_; }
    bool disturbed(Vec2 at) const;  // whether a crater covers the place

private:
    std::vector<CraterDisk> disks_;
};

namespace meteor_crater {

bool valid(const CraterDisk& crater);
Rect core(const CraterDisk& crater);  // contains all tiles whose rock it may have opened
bool opens_rock(const CraterDisk& crater, Vec2 at);

}

}
