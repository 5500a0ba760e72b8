#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "engine/canvas/texture.hpp"
#include "game/stage/stage.hpp"

#include <optional>
#include <string_view>
#include <vector>

namespace qf {

// What lies between a hunt and the eye: its colours are graded and its corners darkened, hot air trembles
// over fires, and something great jolts or brightens the whole picture for a moment. What is above the world,
// like the HUD, stays as it is.
class PostProcess {
public:
    PostProcess();

    void set_intensity(float intensity);  // how lively the player wants the world, 0 to 1
    // These startle the eye, and harm some: below the usual intensity there is less of them, at 0 nothing.
    void pulse(float strength);  // up to 1.5
    void flash(Color colour, float strength = 1);
    void set_lut(const Texture& lut, float crossfade_s = 1);  // of `color_lookup`
    // Over a place in the world, but as large as on the canvas at any zoom.
    void haze(Vec2 world_pos, float radius_px = 46, float strength = 2.2f, float life = 0.6f);

    // Answers from now on to what happens there, as far as it concerns the hunter whom its player watches.
    void connect_to(Stage& stage, BodyId watched);
    void step(float seconds);
    void draw(Canvas& canvas, const Transform& camera);

    float base_aberration = 0;  // how far colours part at the edges while nothing happens

private:
    static constexpr std::size_t max_haze = 6;  // as in post_stirred.frag

    struct Haze {
        Vec2 pos;
        float radius_px, strength;
        double from, until;  // on the clock on the wall, like the fires below
    };

    float bearable(float strength) const;  // of what changes the whole picture at once
    float aberration() const;
    void tune();
    void finish_lut();
    std::vector<Quad> stir(const Transform& camera, const Rect& whole);
    void draw_flash(Canvas& canvas) const;

    void set(std::string_view uniform, const auto& value) {
        for (Program* program : {&calm_, &stirred_}) program->set(uniform, value);
    }

    Program calm_{"post"}, stirred_{"post_stirred"};  // the cheap one, wherever it does
    float intensity_ = 0.5f, pulse_ = 0;
    Color flash_colour_;
    float flash_strength_ = 0, flash_left_s_ = 0;
    std::optional<Texture> next_lut_;
    float fade_left_s_ = 0, fade_s_ = 1;
    std::vector<Haze> haze_;
    std::array<Connection, 3> connections_;
};

// The look of a hunt: shades lean to blue and lights to amber, foliage is calm, and the red and amber of
// dangers stays as it was painted.
Color graded(Color colour);

// How a grading changes every colour, for `PostProcess::set_lut`. It may move a channel by a quarter at most.
Texture color_lookup(Color (*grading)(Color));

}
