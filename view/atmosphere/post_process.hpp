#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "engine/canvas/texture.hpp"
#include "game/stage/stage.hpp"

#include <optional>
#include <string_view>
#include <vector>

namespace qf {

// The last pass over the picture of a hunt: it grades the colours, darkens the corners, lets hot air shimmer
// over fires, and jolts or brightens everything for a moment when something great happens. Whatever is drawn
// above the world, like the HUD, stays as it is.
class PostProcess {
public:
    PostProcess();

    void set_intensity(float intensity);  // how lively the player wants the world, 0 to 1
    // These can startle players, and harm some: below the usual intensity they get weaker, at 0 they vanish.
    void pulse(float strength);  // up to 1.5
    void flash(Color colour, float strength = 1);
    void set_lut(const Texture& lut, float crossfade_s = 1);  // of `color_lookup`
    // At a place in the world, but with a size in pixels of the canvas at any zoom.
    void haze(Vec2 world_pos, float radius_px = 46, float strength = 2.2f, float life = 0.6f);

    // Reacts from now on to whatever happens on the stage and concerns the watched hunter.
    void connect_to(Stage& stage, BodyId watched);
    void step(float seconds);
    void draw(Canvas& canvas, const Transform& camera);

    float base_aberration = 0;  // how far colours separate at the edges while nothing happens

private:
    static constexpr std::size_t max_haze = 6;  // as in post_stirred.frag

    struct Haze {
        Vec2 pos;
        float radius_px, strength;
        double from, until;  // in real time, like the fires below
    };

    float bearable(float strength) const;  // for changes of the whole picture at once
    float aberration() const;
    void tune();
    void finish_lut();
    std::vector<Quad> stir(const Transform& camera, const Rect& whole);
    void draw_flash(Canvas& canvas) const;

    void set(std::string_view uniform, const auto& value) {
        for (Program* program : {&calm_, &stirred_}) program->set(uniform, value);
    }

    Program calm_{"post"}, stirred_{"post_stirred"};  // the cheap one is used wherever it is enough
    float intensity_ = 0.5f, pulse_ = 0;
    Color flash_colour_;
    float flash_strength_ = 0, flash_left_s_ = 0;
    std::optional<Texture> next_lut_;
    float fade_left_s_ = 0, fade_s_ = 1;
    std::vector<Haze> haze_;
    std::array<Connection, 3> connections_;
};

// The colours of a hunt: shades lean to blue and lights to amber, foliage is calm, and the red and amber of
// dangers stay as they were painted.
Color graded(Color colour);

// How a grading changes every colour, for `PostProcess::set_lut`. It may move a channel by a quarter at most.
Texture color_lookup(Color (*grading)(Color));

}
