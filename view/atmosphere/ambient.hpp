#pragma once

#include "engine/base/rng.hpp"
#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "view/atmosphere/lamp.hpp"
#include "view/atmosphere/local_sky.hpp"

#include <array>
#include <optional>

namespace qf {

// The air in the current weather. Light, fog, grass and floating motes follow it.
struct Air {
    Color tint;              // of the sky's light and of all that floats
    Color mist{1, 1, 1, 0};  // alpha: how far it hides the colour of the country's own mist
    Vec2 wind{0, 0};         // pixels a second
    float openness = 1;      // of the sky: 0 lets no sun through
    float density = 1;       // of the country's mist
};

// Everything that falls or drifts in front of the camera: leaves, spores, embers, snow and rain. Near a
// dragon of the red storm, the sky itself burns. A new sky replaces the old one within seconds.
class Ambient {
public:
    explicit Ambient(std::uint32_t seed = 0);

    void turn_to(const LocalSky& sky);  // the first one applies at once
    void step(float seconds);
    void draw(Canvas& canvas, const Transform& camera, const Rect& seen) const;

    const LocalSky& sky() const { return sky_; }
    const Air& air() const { return air_; }
    float gale() const;                                  // 0 on a quiet day, 1 in a storm
    std::optional<Light> flash(const Rect& seen) const;  // of the red storm
    std::size_t shown() const;                           // number of groups that fall
    std::array<Program*, 2> programs() { return {&falling_, &horizon_}; }

    struct Strike {  // red lightning; no rain is drawn around it
        Vec2 at{0, 0};
        float radius = 0, strength = 0;
    };
    Strike strike;
    float effects = 0.5f;  // how lively the player wants the world, 0 to 1

    struct Speck {
        Vec2 place;         // in the view, 0 to 1
        float pace, phase;  // 0 to 1
    };

private:
    enum class Fall { leaves, spores, embers, snow, rain };  // the first four as in AirKind
    static constexpr std::size_t usual_groups = 60, storm_groups = 112, max_in_group = 10;
    Fall fall_of(const LocalSky& sky) const;
    Quad falling(const Speck& speck, const Transform& camera, const Rect& box) const;
    Quad raindrop(const Speck& speck, const Transform& camera, const Rect& box) const;
    void brew_storm(float seconds);

    std::array<Speck, storm_groups * max_in_group> specks_;
    LocalSky sky_;
    bool begun_ = false;
    Air air_, wanted_;
    Fall fall_ = Fall::leaves;
    float amount_ = 1;  // share of what falls: the old kind ends before the new one begins
    double clock_s_ = 0;
    Vec2 travel_{0, 0};  // with the wind, in pixels

    float glow_ = 0, pulse_ = 0;                // of the red storm, and of its lightning
    float since_flash_s_ = 0, interval_s_ = 0;  // since the last flash, and between two
    float flash_x_ = 0;                         // from the middle of the view, as a share of its width
    Rng rng_;
    Program falling_{"hunt_weather"}, horizon_{"cruor_horizon"};
};

}
