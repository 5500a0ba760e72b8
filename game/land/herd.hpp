#pragma once

#include "game/land/chunk.hpp"

#include <array>
#include <optional>

namespace qf {

// A herd that lives without any hunter. It grazes, moves on, flees from a dragon that passes over it, hides,
// and comes back. Where it is follows from the world, the place and the time alone, so all peers see the
// same.
struct Herd {
    Vec2 center{0, 0}, trail{0, 0};  // it goes to and fro along it
    bool of_mountains = false;
    float offset = 0, period = 50;  // of its day, in seconds
    float way = 1;                  // along the trail, or back: -1

    // In few countries, and one at most.
    static std::optional<Herd> in(const WorldChunkRecord& chunk, std::uint32_t seed);

    Rect pasture() const;               // all that it ever walks on
    float phase(double seconds) const;  // seconds of its day
    struct Animal {
        Vec2 at{0, 0};
        int pose = 1;  // 0 grazes, 1 stands, 2 and 3 run
        bool faces_back = false;
        float seen = 1;  // 0: it hides
    };
    static constexpr int animals = 3;
    Animal animal(int number, float phase) const;

    struct Dragon {
        Vec2 at{0, 0};  // on the ground, below it
        float height = 0, seen = 1;
    };
    std::optional<Dragon> dragon(float phase) const;
};

}
