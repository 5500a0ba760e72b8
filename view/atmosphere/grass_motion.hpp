#pragma once

#include "engine/base/color.hpp"
#include "engine/base/geometry.hpp"

#include <array>
#include <cstdint>
#include <functional>
#include <optional>

namespace qf {

// Grass bends under feet and rises again. Only a few footfalls are kept: the two latest of the hunter that
// the view follows, and the nearest ones of all others.
class GrassMotion {
public:
    static constexpr std::size_t max_footfalls = 8, local_footfalls = 2, low_other_footfalls = 2;
    static constexpr float stride = 18, teleport_distance = 72;  // pixels
    static constexpr float blink_distance = 44;                  // farther than any body runs in one frame
    static constexpr float reach = 360, recovery_s = 0.68f;

    struct Walker {
        std::uint64_t id = 0;
        Vec2 place{0, 0};
    };
    void offer(std::uint64_t actor, Vec2 at, float radius, float strength);
    // Removes the footfalls of actors that jumped elsewhere. `place_of` returns where an actor is now.
    void forget_jumped(const std::function<std::optional<Vec2>(std::uint64_t actor)>& place_of);
    void update(const std::optional<Walker>& focus, float seconds);

    // Place, radius and strength of the footfalls that still press the grass down; unused entries are zero.
    struct Pressed {
        std::array<Color, max_footfalls> footfalls;
        int count = 0;
    };
    Pressed pressed() const;

    float effects = 0.5f;  // how lively the player wants the world, 0 to 1

private:
    struct Footfall {
        std::uint64_t actor = 0;
        Vec2 at{0, 0};
        float radius = 0, strength = 0, left_s = 0;
        Vec2 walker{0, 0};  // where the actor was last
    };
    bool low() const { return effects < 0.2f; }
    Footfall* place_for(std::uint64_t actor, Vec2 at);

    std::array<Footfall, max_footfalls> footfalls_;
    std::optional<Walker> focus_;
};

}
