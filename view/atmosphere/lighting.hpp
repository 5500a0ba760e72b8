#pragma once

#include "engine/canvas/program.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/distance_field.hpp"
#include "view/atmosphere/lamp.hpp"

#include <vector>

namespace qf {

// The light of a hunt: that of the sky, which changes with the hour, and of all lamps. It is painted into a
// small picture over the view, from which everything in the world takes its light (light.glsl).
class Lighting {
public:
    static constexpr std::size_t max_holes = 16;    // lights that are passed to programs one by one
    static constexpr std::size_t max_passing = 16;  // short-lived lights, beside all lamps
    static constexpr float field_height = 180;      // pixels of the picture, whatever the window's size

    Lighting();

    void queue_light(const Light& light) { queued_.push_back(light); }  // for one frame

    void set_skylight(Color tint, float openness);  // what the weather leaves of the sky's light
    void set_sdf(const DistanceField& field);       // what blocks light

    // Paints the lamps of this frame, and returns the view that all programs get.
    View paint(Canvas& canvas, const Transform& camera, const Rect& seen, double day_s, double clock_s);
    void bind_to(Program& program) const { program.set("lamps", *field_); }

    float effects = 0.5f;  // how lively the player wants the world, 0 to 1

private:
    Color sky_at(double day_s) const;
    void gather(const Rect& seen);
    void paint_field(Canvas& canvas, const View& view);

    std::vector<Light> queued_, shining_;  // the nearest to the middle of the view first
    std::vector<View::Light> nearest_;
    Color sky_tint_;
    float sky_openness_ = 1;
    Program lamp_{"lamp"};
    std::optional<Texture> rocks_;
    std::optional<RenderTarget> field_;
};

// The lights that reach into the view, the nearest to its middle first: all lamps, and up to `max_passing`
// short-lived ones of spells, blows and bodies.
std::vector<Light> lights_in(std::vector<Light> lights, const Rect& seen);

// The light of an open sky. `visibility` is how much the player wants dark places brightened, 0 to 1.
Color skylight(double day_s, float visibility);

}
