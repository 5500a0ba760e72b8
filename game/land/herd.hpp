#pragma once

#include "game/land/chunk.hpp"

#include <array>
#include <optional>

namespace qf {

// A herd that no hunter affects. It grazes, moves on, flees from a dragon overhead, hides, and comes back.
// Its position depends on the world, the place and the time alone, so all peers see the same.
struct Herd {
    Vec2 center{0, 0}, trail{0, 0};  // it walks back and forth along the trail
    bool of_mountains = false;
    float offset = 0, period = 50;  // of its day, in seconds
    float way = 1;                  // the direction along the trail: 1 or -1

    // Returns the chunk's herd, if it has one. Only few countries have herds.
    static std::optional<Herd> in(const WorldChunkRecord& chunk, std::uint32_t seed);

    Rect pasture() const;               // everywhere it ever walks
    float phase(double seconds) const;  // seconds since its day began
    struct Animal {
        Vec2 at{0, 0};
        int pose = 1;  // 0 grazes, 1 stands, 2 and 3 run
        bool faces_back = false;
        float seen = 1;  // 0: hidden
    };
    static constexpr int animals = 3;
    Animal animal(int number, float phase) const;

    struct Dragon {
        Vec2 at{0, 0};  // on the ground, below the dragon
        float height = 0, seen = 1;
    };
    std::optional<Dragon> dragon(float phase) const;
};

}
