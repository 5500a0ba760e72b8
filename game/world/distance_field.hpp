#pragma once

#include "engine/jobs/jobs.hpp"
#include "game/world/world.hpp"

namespace qf {

// The distance of every tile around the hunter from rock, walls and houses, and in lakes from the shore.
// Light and water are drawn with it.
struct DistanceField {
    TileRect area;                      // whole chunks
    std::vector<std::uint8_t> to_rock;  // 255 is 500 pixels or more
    std::vector<std::uint8_t> shelf;    // 0 on land, 255 at eight tiles or more from the shore
    enum Obstacle : std::uint8_t { open, rock, wall };
    std::vector<Obstacle> obstacles;  // one for each tile
    Rect pixels() const { return pixels_of(area); }
};

constexpr int water_shelf_units = 24;

// 3 for each tile from the shore, 4 for a diagonal step, at most 24. Water on the rim of the area has 24.
std::vector<std::uint8_t> water_depth(const std::vector<bool>& water, int width, int height);

// Computes a field in the background whenever the ground has changed: one at a time, and once more if the
// ground changed in the meantime.
class DistanceFieldBaker {
public:
    DistanceFieldBaker(Jobs& jobs, World& world);

    bool step(std::optional<Vec2> focus);  // called in each frame; true when there is a new field
    const DistanceField& field() const { return field_; }

private:
    struct Bake : Job {
        TileRect area;
        std::vector<Tile> ground;
        std::vector<bool> water;
        std::vector<Rect> shelters;
        DistanceField made;
        bool work() override;
        void measure_rock();
    };
    Bake copy_of_ground(std::optional<Vec2> focus) const;

    Jobs& jobs_;
    const World& world_;
    JobHandle<Bake> baking_;
    DistanceField field_;
    bool stale_ = true;
    std::array<Connection, 5> changes_;
};

}
