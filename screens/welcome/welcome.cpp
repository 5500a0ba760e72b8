#include "screens/welcome/welcome.hpp"

#include "engine/base/hash.hpp"
#include "engine/canvas/canvas.hpp"
#include "engine/text/lang.hpp"

#include <algorithm>
#include <array>
#include <cmath>

namespace qf {

namespace {

constexpr Color night_top{0x0b0d1c}, night_low{0x2a2444}, glow{0xe8a35c}, hill{0x14122a}, near_hill{0x0a0916};
constexpr Color ink{0xf3e6c8}, quiet_ink{0x9d94b4}, warning_ink{0xe0a070};

void draw_sky(Canvas& canvas, Vec2 size) {
    constexpr int bands = 24;  // few enough to be seen, as pixel art wants them
    float height = size.y / bands;
    for (int band = 0; band < bands; ++band) {
        float share = static_cast<float>(band) / (bands - 1);
        canvas.rect({{0, std::floor(static_cast<float>(band) * height)}, {size.x, std::ceil(height)}},
                    night_top.mixed(night_low, share * share));
    }
}

void draw_stars(Canvas& canvas, Vec2 size, double age) {
    constexpr int count = 110;
    for (int star = 0; star < count; ++star) {
        auto chance = [star](int salt) { return static_cast<float>(_speck(star, 0, salt)); };
        Vec2 place = glm::floor(Vec2(chance(1), chance(2) * 0.66f) * size);
        float twinkle =
            0.6f + 0.4f * std::sin(static_cast<float>(age) * (0.6f + chance(3)) + chance(4) * tau);
        float size_of_star = chance(5) > 0.94f ? 2.0f : 1.0f;
        canvas.rect({place, Vec2(size_of_star)}, ink.with_alpha(twinkle * (0.25f + 0.6f * chance(6))));
    }
}

float ridge(float x, float base, float height, int salt) {
    auto wave = [&](float length, float share) {
        return share * std::sin(x / length + static_cast<float>(_speck(salt, 0, 9)) * tau);
    };
    return std::floor(base - height * (0.5f + wave(61, 0.3f) + wave(23, 0.14f) + wave(9, 0.05f)));
}

void draw_ridge(Canvas& canvas, Vec2 size, float base, float height, int salt, Color color) {
    for (float x = 0; x < size.x; x += 2) {
        float top = ridge(x, base, height, salt);
        canvas.rect({{x, top}, {2, size.y - top}}, color);
    }
}

// The fane: a small temple on the ridge, with one light that never goes out.
void draw_fane(Canvas& canvas, Vec2 foot, double age) {
    float flicker =
        0.85f + 0.15f * std::sin(static_cast<float>(age) * 3.1f) * std::sin(static_cast<float>(age) * 1.7f);
    {
        auto scope = canvas.push();
        canvas.blend(Blend::add);
        for (float radius = 4; radius < 60; radius += 4)
            canvas.disk(foot + Vec2(0, -9), radius, glow.with_alpha(0.022f * flicker));
    }
    canvas.rect({foot + Vec2(-15, -3), {30, 5}}, hill);
    for (float pillar : {-12.0f, -6.0f, 3.0f, 9.0f}) canvas.rect({foot + Vec2(pillar, -16), {3, 13}}, hill);
    canvas.rect({foot + Vec2(-14, -19), {28, 3}}, hill);
    for (float step = 0; step < 6; ++step)
        canvas.rect({foot + Vec2(-12 + 2 * step, -20 - step), {24 - 4 * step, 1}}, hill);
    canvas.rect({foot + Vec2(-2, -11), {4, 8}}, glow.mixed(ink, 0.3f * flicker));
}

// A quill that has just drawn the line under the name.
void draw_quill(Canvas& canvas, Vec2 tip) {
    // How far the vane reaches to either side of the shaft, from the tip upwards.
    constexpr std::array<float, 20> left{0, 0, 0, 0, 1, 2, 3, 3, 4, 4, 4, 5, 5, 4, 4, 3, 3, 2, 1, 0};
    constexpr std::array<float, 20> right{0, 0, 0, 0, 0, 1, 1, 2, 2, 3, 2, 3, 3, 3, 3, 2, 2, 2, 1, 1};
    for (std::size_t i = 0; i < left.size(); ++i) {
        auto up = static_cast<float>(i);
        Vec2 shaft = tip + glm::floor(Vec2(up * (0.5f + up * 0.028f), up * -2));
        canvas.rect({shaft - Vec2(left[i], 0), {left[i] + right[i] + 1, 2}}, quiet_ink);
        canvas.rect({shaft + Vec2(1, 1), {right[i], 1}}, quiet_ink.mixed(hill, 0.35f));
        canvas.rect({shaft, {1, 2}}, ink);
    }
}

void draw_name(Canvas& canvas, Vec2 middle, float share) {
    TextStyle style{
        .font = Font::heading, .size = 58, .color = ink.with_alpha(share), .align = Align::center};
    TextStyle shadow = style;
    shadow.color = near_hill.with_alpha(0.8f * share);
    canvas.text("Quillfane", middle + Vec2(0, 3), shadow);
    canvas.text("Quillfane", middle, style);

    float reach = 0.5f * text_width("Quillfane", style) * share;
    canvas.rect({middle + Vec2(-reach, 16), {2 * reach, 1}}, glow);
    draw_quill(canvas, middle + Vec2(reach, 15));
}

}

void WelcomeScreen::game_input(InputEvent& event) {
    bool leaves = event.kind == InputEvent::Kind::key && event.key == Key::escape;
    leaves |= event.kind == InputEvent::Kind::pad_button && event.pad_button == PadButton::b;
    if (leaves && event.pressed) quit();
}

void WelcomeScreen::draw(Canvas& canvas) {
    Vec2 size = canvas.size();
    draw_sky(canvas, size);
    draw_stars(canvas, size, age_);
    draw_ridge(canvas, size, size.y - 34, 62, 1, hill);
    float fane_x = std::floor(size.x * 0.78f);
    draw_fane(canvas, {fane_x, ridge(fane_x, size.y - 34, 62, 1) + 2}, age_);
    draw_ridge(canvas, size, size.y, 50, 2, near_hill);

    auto share = static_cast<float>(std::clamp(age_ / 0.9, 0.0, 1.0));
    draw_name(canvas, {size.x / 2, size.y * 0.42f}, 1 - (1 - share) * (1 - share));

    TextStyle small{.size = 9, .color = quiet_ink, .align = Align::center};
    canvas.text(ProtoLang::t("welcome_leave"), {size.x / 2, size.y - 12}, small);
    small.color = warning_ink;
    if (!keeps_things_) canvas.text(ProtoLang::t("welcome_nothing_kept"), {size.x / 2, size.y - 26}, small);
}

std::vector<std::string> WelcomeScreen::state_lines() const {
    return {"screen welcome", keeps_things_ ? "things are kept" : "nothing is kept"};
}

}
