/*
 * Shows a crest for 1.45 seconds when the stage tells of a LevelCrest. The handler stores what was
 * told, step ages and removes it, and draw looks the hunter up again in each frame, so the crest
 * follows them. The look depends on the age alone.
 */
#include "view/signs/ascension_crest.hpp"

#include "engine/text/lang.hpp"
#include "game/stage/body.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr float life_s = 1.45f;
constexpr Color gold(0xe8ae56), light(0xfff4bc), bronze(0x96582d), ink(0x1d1a23);

// The width scales x around the middle of the crest, and a negative one mirrors the wing to the
// left. The feathers get shorter and more bronze downwards: the first runs from (8, -4) to (35,
// -16), the third from (8, 2) to (25, -2).
void draw_wing(Canvas& canvas, float width, float fade) {
    auto scope = canvas.push();
    canvas.transform(Transform::scale({width, 1}));
    for (int i = 0; i < 3; ++i) {
        const auto feather = static_cast<float>(i);
        const Vec2 root(8, -4 + 3 * feather), tip(35 - 5 * feather, -16 + 7 * feather);
        const std::array outline{root, root + Vec2(9, -2), tip, tip + Vec2(-5, 8), root + Vec2(1, 5)};
        canvas.polygon(outline, bronze.mixed(gold, 0.85f - 0.27f * feather).with_alpha(fade));
        canvas.line(outline[1], tip, light.with_alpha(fade));
    }
}

}

AscensionCrest::AscensionCrest(Stage& stage)
    : stage_(stage), connection_(stage.hear<LevelCrest>([this](const LevelCrest& told) {
          // A second level within the time replaces the first crest and starts again at age 0, so
          // two never overlap on one hunter.
          std::erase_if(shown_, [&](const Shown& other) { return other.told.who == told.who; });
          shown_.push_back({told});
      })) {}

void AscensionCrest::step(float seconds) {
    for (Shown& crest : shown_) crest.age += seconds;
    std::erase_if(shown_, [](const Shown& crest) { return crest.age >= life_s; });
}

void AscensionCrest::draw(Canvas& canvas, float step_fraction) const {
    for (const Shown& crest : shown_) {
        const Body* hunter = stage_.find(crest.told.who);
        // A hunter who is not on the stage has no place to draw at. The crest still ages in step.
        if (!hunter) continue;
        // One scope for each crest, or the moves would add up from hunter to hunter.
        auto scope = canvas.push();
        canvas.depth(depth::ready_cue);
        canvas.transform(Transform::move(hunter->drawn_at(step_fraction)));
        draw(canvas, crest);
    }
}

void AscensionCrest::draw(Canvas& canvas, const Shown& crest) {
    // Opens within 0.28 seconds, stays, and fades from 0.99 to the end of its life.
    const float opening = glm::smoothstep(0.0f, 0.28f, crest.age);
    const float fade = 1 - glm::smoothstep(0.99f, life_s, crest.age);
    const TextStyle text{.color = light.with_alpha(fade), .align = Align::center};
    // Drawn before the next transform, so the caption stays below the feet while the jewel rises.
    if (!crest.told.points.empty()) {
        TextStyle caption = text;
        caption.outline = 2, caption.outline_color = ink.with_alpha(fade);
        canvas.text(lang::t("msg_level_points", crest.told.points), {0, 21}, caption);
    }
    // The jewel starts 45 pixels up, reaches 53 when open and 58 when faded out. Rounding keeps it
    // on whole pixels.
    canvas.transform(Transform::move({0, -45 - std::round(8 * opening + 5 * (1 - fade))}));
    for (float side : {-1.0f, 1.0f}) draw_wing(canvas, side * (0.22f + 0.78f * opening), fade);
    const std::array<Vec2, 6> jewel{{{-11, -8}, {0, -12}, {11, -8}, {11, 5}, {0, 12}, {-11, 5}}};
    canvas.polygon(jewel, ink.with_alpha(fade));
    canvas.polyline(jewel, gold.with_alpha(fade), {.width = 1.3f}, true);
    TextStyle number = text;
    number.font = Font::heading;
    number.size = theme::size_title;
    canvas.text(fmt::format("{}", crest.told.level), {0, 5}, number);
}

}
