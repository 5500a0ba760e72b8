/*
 * Draws a health bar as a framed picture with a tinted fill cut to the share that is left, and
 * works out where bars, names and levels sit around a body. draw_bar takes its geometry from
 * frame_of and its pictures from a table that is filled on first use and then kept. body_rect and
 * nameplate_top both measure from the top of the body's art, so a change to one offset usually
 * needs the other changed too.
 */
#include "view/kit/enemy_health.hpp"

#include <fmt/format.h>

namespace qf::enemy_health {

namespace {

constexpr std::size_t styles = words<BarStyle>.size(), designs = words<Design>.size();

struct BarPictures {
    Picture fill;
    std::array<Picture, designs> frames;  // the plain one if a style has no marks
};

// Both enums serve as indices here, so their values must run from 0 in the order of their words.
const BarPictures& pictures_of(BarStyle style) {
    static const auto all = [] {
        std::array<BarPictures, styles> all;
        for (std::size_t i = 0; i < styles; ++i) {
            const auto of = static_cast<BarStyle>(i);
            all[i].fill = picture(fmt::format("marks/bar/{}/fill", word_of(of)));
            // A style without themes gets the first design in every slot, so draw_bar can index by
            // design without asking.
            for (std::size_t j = 0; j < designs; ++j)
                all[i].frames[j] = picture(fmt::format("marks/bar/{}/{}", word_of(of),
                                                       words<Design>[frame_of(of).themed() ? j : 0]));
        }
        return all;
    }();
    return all[static_cast<std::size_t>(style)];
}

}

void draw_bar(Canvas& canvas, Rect at, float share, BarStyle style, Color tint, bool reverse, Design design) {
    const BarFrame frame = frame_of(style);
    const BarPictures& pictures = pictures_of(style);
    const Vec2 stretch = at.size / frame.size;
    Rect channel{at.pos + frame.channel.pos * stretch, frame.channel.size * stretch};
    canvas.draw(pictures.frames[static_cast<std::size_t>(design)], at);
    const float filled = fill_fraction(share, channel.size.x);
    if (filled <= 0) return;
    // The right end stays where it is: a quarter of a 40 pixel channel starts 30 pixels further
    // right.
    if (reverse) channel.pos.x += channel.size.x * (1 - filled);
    channel.size.x *= filled;
    // The art is cut by the same fraction as the channel, so the fill is cropped and not squeezed.
    canvas.draw(pictures.fill.part({{0, 0}, {frame.channel.size.x * filled, frame.channel.size.y}}), channel,
                tint);
}

Color theme_tint(Design design, std::optional<Color> accent) {
    if (design == Design::plain) return blood;
    const Color own = enemy_marks::tint(design);
    return blood.mixed(accent ? own.mixed(*accent, 0.35f) : own, 0.74f);
}

float fill_fraction(float share, float channel_width) {
    if (share <= 0) return 0;
    // Half of a 25 pixel channel is 12.5, rounds to 13 and gives 0.52; a share of 0.001 still
    // gives one pixel, 0.04.
    return glm::clamp(std::round(share * channel_width), 1.0f, channel_width) / channel_width;
}

Rect body_rect(float radius, float top, BarStyle style) {
    const Vec2 frame = frame_of(style).size;
    const float least = style == BarStyle::common ? 12 : frame.x;
    const float width = std::max(std::round(2.4f * radius), least);
    // Relative to the body: a width of 25 starts at -12, on a whole pixel, and the lower edge lies
    // 3 below the top of the art.
    return {{-std::floor(width / 2), std::round(top) + 3 - frame.y}, {width, frame.y}};
}

// Apart from rounding, this is 10 above the upper edge of body_rect.
float nameplate_top(float top, BarStyle style) { return top - frame_of(style).size.y - 7; }

void draw_level(Canvas& canvas, Rect bar, int level) {
    constexpr Color line(0x170f19), letters(0xffe4aa);
    canvas.text(fmt::format("{}", level), glm::round(bar.pos + Vec2(-2, 6)),
                {.size = 10, .color = letters, .outline = 1, .outline_color = line, .align = Align::right});
}

}
