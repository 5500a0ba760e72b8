/*
 * Grades the finished picture and adds short-lived effects to it. Calls and stage events only
 * store pulses, flashes, hot air and colour tables; `step` lets them run down, and `draw` turns
 * what is left into quads. Two programs share the work: `calm_` grades, while `stirred_` can also
 * shimmer, separate colours and blend two tables. Uniforms that both need go through `set`, and
 * `tune` must run whenever the intensity or the pulse changes.
 */
#include "view/atmosphere/post_process.hpp"

#include "engine/base/clock.hpp"
#include "game/settings/settings.hpp"
#include "game/stage/happenings.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/soft_pictures.hpp"

#include <algorithm>
#include <array>

namespace qf {

namespace {

constexpr float full_pass_from = 0.15f;  // of the intensity; below it only the corners are darkened
constexpr float pulse_s = 0.25f, flash_s = 0.35f;
constexpr float haze_rises_s = 0.25f, haze_falls_s = 0.3f;

}

PostProcess::PostProcess() {
    // Without a crossfade the table reaches both programs at once, so there is one before the
    // first `draw`.
    set_lut(color_lookup(graded), 0);
    tune();
}

// --- settings, and effects that others start ---

void PostProcess::set_intensity(float intensity) {
    intensity_ = std::clamp(intensity, 0.0f, 1.0f);
    tune();
}

// Weakens in proportion below the usual intensity, so half of it turns a strength of 1 into 0.5.
// Above it nothing is amplified.
float PostProcess::bearable(float strength) const {
    return strength * std::min(intensity_ / DisplaySettings::usual_effects, 1.0f);
}

void PostProcess::pulse(float strength) {
    // The larger one wins, so a weak pulse can't cut a strong one short, and many at once don't
    // add up.
    pulse_ = std::max(pulse_, bearable(std::clamp(strength, 0.0f, 1.5f)));
    tune();
}

void PostProcess::flash(Color colour, float strength) {
    flash_colour_ = colour;
    flash_strength_ = bearable(std::clamp(strength, 0.0f, 1.0f));
    flash_left_s_ = flash_s;
}

void PostProcess::haze(Vec2 world_pos, float radius_px, float strength, float life) {
    // When full, the one that ends soonest makes room. The limit also keeps `stir` within its
    // array of spots.
    if (haze_.size() == max_haze) haze_.erase(std::ranges::min_element(haze_, {}, &Haze::until));
    const double now = clock::seconds();
    haze_.push_back({world_pos, radius_px, strength, now, now + std::max(life, 0.1f)});
}

// The handlers hold `this`, so this object has to stay where it is as long as they are connected.
// Hot air isn't filtered by the watched hunter, as it belongs to a place.
void PostProcess::connect_to(Stage& stage, BodyId watched) {
    connections_ = {stage.hear<ScreenPulse>([this, watched](const ScreenPulse& told) {
                        if (concerns(told.who, watched)) pulse(told.strength);
                    }),
                    stage.hear<ScreenFlash>([this, watched](const ScreenFlash& told) {
                        if (concerns(told.who, watched)) flash(told.colour, told.strength);
                    }),
                    stage.hear<HeatHaze>([this](const HeatHaze& told) {
                        haze(told.at, told.radius, told.strength, told.life);
                    })};
}

void PostProcess::set_lut(const Texture& lut, float crossfade_s) {
    // A fade that still runs is completed first, so that the new one starts from that table and
    // not from the one before it.
    finish_lut();
    next_lut_ = lut;
    // Returning here also keeps a zero out of `fade_s_`, by which `step` divides.
    if (crossfade_s <= 0) return finish_lut();
    stirred_.set("lut_tex2", lut);
    fade_left_s_ = fade_s_ = crossfade_s;
}

void PostProcess::finish_lut() {
    if (!next_lut_) return;
    set("lut_tex", *next_lut_);
    // Both slots get the same table before the blend goes back to 0, so the end of a fade doesn't
    // show.
    stirred_.set("lut_tex2", *next_lut_);
    stirred_.set("lut_blend", 0.0f);
    next_lut_.reset();
}

// --- time ---

void PostProcess::step(float seconds) {
    // Hot air ends by the real clock, while everything below counts down by the `seconds` passed
    // in.
    std::erase_if(haze_, [now = clock::seconds()](const Haze& haze) { return now >= haze.until; });
    flash_left_s_ = std::max(flash_left_s_ - seconds, 0.0f);
    if (pulse_ > 0) {
        // Falls linearly, so a pulse of 1 lasts 0.25 s and one of 1.5 lasts 0.375 s.
        pulse_ = std::max(pulse_ - seconds / pulse_s, 0.0f);
        tune();
    }
    if (!next_lut_) return;
    fade_left_s_ -= seconds;
    // Finishing here keeps the blend below from passing 1. In a fade of 1 s, it is 0.25 after a
    // quarter of a second.
    if (fade_left_s_ <= 0) return finish_lut();
    stirred_.set("lut_blend", 1 - fade_left_s_ / fade_s_);
}

float PostProcess::aberration() const { return base_aberration * lerp(0.4f, 1, intensity_) + 2.5f * pulse_; }

void PostProcess::tune() {
    set("bright_boost", 0.28f * lerp(0.3f, 1, intensity_) + 0.4f * pulse_);
    set("intensity", intensity_);
}

// --- the picture ---

// Passes all hot air in view to the program, and returns the places where the picture shimmers.
std::vector<Quad> PostProcess::stir(const Transform& camera, const Rect& whole) {
    const double now = clock::seconds();
    std::array<Color, max_haze> spots;
    spots.fill({0, 0, 0, 0});
    std::vector<Quad> places;
    for (const Haze& haze : haze_) {
        const Vec2 at = camera(haze.pos), size(2 * haze.radius_px);
        // With a life of 0.6 s, the strength is full after 0.25 s and sinks during the last 0.3 s:
        // at 0.45 s it is half. In a shorter life both ramps overlap and it never gets full.
        const double risen = (now - haze.from) / haze_rises_s, left = (haze.until - now) / haze_falls_s;
        const auto share = static_cast<float>(std::clamp(risen, 0.0, 1.0) * std::clamp(left, 0.0, 1.0));
        if (share <= 0 || !whole.overlaps({at - size / 2.0f, size})) continue;
        // The number of places so far is the next free index, so skipped hazes leave no gaps and
        // `haze_count` fits.
        spots[places.size()] = {at.x / whole.size.x, at.y / whole.size.y, haze.radius_px / whole.size.y,
                                haze.strength * share * lerp(0.4f, 1, intensity_)};
        places.push_back({Transform::move(at) * Transform::scale(size), {}, {}});
    }
    stirred_.set("haze_src", spots);
    stirred_.set("haze_count", static_cast<int>(places.size()));
    stirred_.set("aberration", aberration());
    return places;
}

void PostProcess::draw(Canvas& canvas, const Transform& camera) {
    const Rect whole{{0, 0}, canvas.size()};
    auto scope = canvas.push();
    draw_flash(canvas);
    canvas.depth(depth::screen::post_processing);
    // At low intensity neither grading nor shimmer is drawn, just the vignette; the flash above
    // still is.
    if (intensity_ < full_pass_from) {
        canvas.soft(true);
        return canvas.draw(sprites::vignette_picture(), whole);
    }
    const Quad everywhere{Transform::move(whole.center()) * Transform::scale(whole.size), {}, {}};
    // A fade or separated colours need the costly program everywhere. Otherwise it only redraws
    // the squares over hot air.
    const bool all_stirred = next_lut_ || aberration() > 0, calm = !all_stirred && haze_.empty();
    // `stir` has to run even if its squares go unused, because it also passes aberration and hazes
    // to `stirred_`; with no haze it resets their count to 0.
    const std::vector<Quad> hot = calm ? std::vector<Quad>() : stir(camera, whole);
    canvas.read_screen();
    canvas.quads(all_stirred ? stirred_ : calm_, {&everywhere, 1});
    if (!all_stirred) canvas.quads(stirred_, hot);
}

void PostProcess::draw_flash(Canvas& canvas) const {
    if (flash_left_s_ <= 0) return;
    auto scope = canvas.push();
    canvas.depth(depth::screen::flash);
    canvas.blend(Blend::add);
    canvas.rect({{0, 0}, canvas.size()}, flash_colour_.with_alpha(flash_strength_ * flash_left_s_ / flash_s));
}

// --- its colours ---

Color graded(Color colour) {
    const float light = 0.3f * colour.r + 0.59f * colour.g + 0.11f * colour.b;
    // Measures how far red stands out: (1, 0.7, 0.1) gives 3 * (1 - 0.56), clamped to 1, while a
    // grey gives 0. At 1, the channels below come out unchanged.
    const float danger = std::clamp(3 * (colour.r - std::max(0.8f * colour.g, colour.b)), 0.0f, 1.0f);
    const float foliage = glm::smoothstep(0.0f, 0.3f, colour.g - std::max(colour.r, colour.b));
    // Rises from 0 at black and is back at 0 from a light of 0.5 on, so that black stays black and
    // only dark tones turn blue.
    const float in_shade = glm::smoothstep(0.0f, 0.1f, light) * (1 - glm::smoothstep(0.05f, 0.5f, light));
    const float in_sun =  // snow stays white
        glm::smoothstep(0.4f, 0.8f, light) * glm::smoothstep(0.0f, 0.15f, colour.r - colour.b);
    constexpr Color shade(-0.010f, -0.002f, 0.022f), sun(0.020f, 0.007f, -0.022f);
    auto channel = [&](float Color::* of) {
        const float calm = lerp(colour.*of, light, 0.12f * foliage);
        const float toned = calm + in_shade * shade.*of + in_sun * sun.*of;
        return std::clamp(lerp(toned, colour.*of, danger), 0.0f, 1.0f);
    };
    return {channel(&Color::r), channel(&Color::g), channel(&Color::b)};
}

// Sixteen squares side by side, as post.glsl reads them: red grows to the right in each, green downwards, and
// blue from one to the next.
Texture color_lookup(Color (*grading)(Color)) {
    constexpr int steps = 16;
    std::vector<std::byte> pixels;
    pixels.reserve(4 * steps * steps * steps);
    auto put = [&](float before, float after) {
        // Stores the change, doubled, around a middle of 0.5: no change becomes 128, and a quarter
        // up or down reaches the end of the range. Larger changes are cut off.
        const float change = std::clamp(2 * (after - before) + 0.5f, 0.0f, 1.0f);
        pixels.push_back(static_cast<std::byte>(std::lround(change * 255)));
    };
    for (int green = 0; green < steps; ++green)
        for (int column = 0; column < steps * steps; ++column) {
            // Both divisions of `column` are whole: column 35 is red 3 in square 2, so red is 3 /
            // 15 = 0.2 and blue 2 / 15.
            const Vec2 share = Vec2(column % steps, column / steps) / (steps - 1.0f);
            const Color before(share.x, static_cast<float>(green) / (steps - 1), share.y);
            const Color after = grading(before);
            // The last pair is clamped to 255 and keeps the alpha opaque.
            put(before.r, after.r), put(before.g, after.g), put(before.b, after.b), put(0, 1);
        }
    Texture lookup({steps * steps, steps}, Texture::Format::rgba8, true);
    lookup.update({0, 0}, lookup.size(), pixels);
    return lookup;
}

}
