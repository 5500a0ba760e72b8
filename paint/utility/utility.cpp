/*
 * Computes pictures from an opacity per pixel: soft() asks a function for it at the pixel's
 * middle, while the colour stays the same. plan() wraps the painters in orders, which paint and
 * frame their picture only when they are called.
 */
#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

// Small soft pictures that the game scales and tints: shadows below bodies, glows, ribbons and the vignette.
namespace qf::paint {

// `opacity` gets the place of a pixel, from -1 to 1 on both axes, with 0 in the middle.
static Image soft(int width, int height, Color color, const std::function<float(Vec2)>& opacity) {
    Image image(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            Vec2 place = (Vec2(x, y) + 0.5f) / Vec2(width, height) * 2.0f - 1.0f;
            image.set(x, y, color.with_alpha(saturate(opacity(place))));
        }
    return image;
}

static Image shadow(int width, int height) {
    return soft(width, height, Color(0x000000), [](Vec2 place) {
        // This is the squared distance, so the dark core ends at 0.74 of the radius, the square
        // root of 0.55.
        float out = glm::dot(place, place);
        return out <= 0.55f ? 0.3f : out <= 1 ? 0.16f : 0.0f;
    });
}

static Image glow() {
    constexpr float size = 64;
    return soft(64, 64, {}, [](Vec2 place) {
        // The factor makes the outermost pixels reach 0: their middle is at 63/64, and times 64/63
        // that is 1.
        float inside = saturate(1 - glm::length(place) * size / (size - 1));
        return inside * inside;
    });
}

static Image vignette() {
    return soft(160, 90, {0.02f, 0.03f, 0.05f}, [](Vec2 place) {
        float dark = between(0.55f, 1.05f, glm::length(place));
        return dark * dark * 0.38f;
    });
}

static Image ribbon() {
    constexpr float height = 16;
    return soft(32, 16, {}, [](Vec2 place) {
        // As in glow(), the outer rows fade to nothing: 15/16 * 16/15 = 1.
        float out = std::abs(place.y) * height / (height - 1);
        return std::exp(-3.5f * out * out) * smooth(0, 0.12f, 1 - out);
    });
}

static std::vector<Order> plan() {
    std::vector<Order> plan;
    auto add = [&](std::string name, auto paint) {
        // Copies are captured, because the order is carried out after plan() has returned.
        plan.push_back({name, [=] { return framed(name, paint(), 1); }});
    };
    add("glow", glow);
    add("vignette", vignette);
    add("ribbon", ribbon);
    for (Vec2i size : {Vec2i(8, 3), Vec2i(14, 5), Vec2i(16, 5), Vec2i(24, 7), Vec2i(34, 10), Vec2i(48, 14),
                       Vec2i(72, 20), Vec2i(104, 28)})
        add(fmt::format("shadow/{}", size.x), [=] { return shadow(size.x, size.y); });
    return plan;
}

static const Subject subject{"utility", plan};

}
