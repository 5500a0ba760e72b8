#include "game/frames/enemy_marks.hpp"
#include "game/stage/health_bars.hpp"
#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

// The marks of an enemy's family: a sign on its warnings, and the frame of its health bar.
namespace qf::paint {

namespace {

using enemy_marks::Design;

constexpr int sign = 9;  // rows and columns
constexpr Color iron(0x100d14), mahogany(0x2d1822), bronze(0x81604d), gold(0xc79a6b);

// The middle row repeats along the upper edge of a frame.
constexpr std::array<std::array<std::string_view, sign>, 13> signs{{
    {},
    {"#.......#", "##.....##", "###...###", "####.####", "#########", ".#######.", "..#.#.#..", "....#....",
     "...###..."},  // wings
    {".....##..", "....###..", "...####..", "..#####..", ".#######.", "#########", "..#.#.#..", "..#####..",
     "...###..."},  // a bent hat
    {"....#....", "...##....", "...###.#.", "..####.##", ".###.####", ".##...###", ".##.#.##.", "..#####..",
     "...###..."},  // a flame
    {"..#...#..", ".##...##.", ".#######.", "##.###.##", "###.#.###", "#########", ".#.#.#.#.", ".#######.",
     "..#####.."},  // a stony jaw
    {"#...#...#", "##.###.##", "#########", "#########", ".#######.", ".........", ".#######.", ".........",
     "........."},  // a crown
    {"..#####..", ".#######.", ".##...##.", ".##...##.", "#########", "####.####", "####.####", "#########",
     ".#######."},  // a lock
    {"...###...", "...#.#...", "...###...", "..#####..", "....#....", "#...#...#", "##..#..##", ".#######.",
     "...###..."},  // an anchor
    {"....#....", "...###...", "..#####..", "..#...#..", "..#...#..", ".#.....#.", "#########", "....#....",
     "...###..."},  // a bell
    {".........", "..###....", ".#####...", "##.####..", "#...####.", "....####.", "#..####..", "######.#.",
     ".####...#"},  // a wave
    {"....####.", "...####..", "..####...", ".####....", ".#######.", "....###..", "...###...", "..##.....",
     ".#......."},  // lightning
    {"#...#...#", ".#..#..#.", "..#.#.#..", "...###...", "####.####", "...###...", "..#.#.#..", ".#..#..#.",
     "#...#...#"},  // a star of ice
    {"...####..", "..###....", ".###.....", ".###...#.", ".###..###", ".####..#.", "..###....", "...####..",
     "........."},  // a dark moon
}};

bool has_cell(Design design, int row, int column) {
    const auto& rows = signs[static_cast<std::size_t>(design)];
    return rows[static_cast<std::size_t>(row)][static_cast<std::size_t>(column)] == '#';
}

void fill(Image& image, int x, int y, int width, int height, Color color) {
    for (int row = y; row < y + height; ++row)
        for (int column = x; column < x + width; ++column) image.set(column, row, color);
}

// The studs at both ends.
void add_caps(Image& image, const BarFrame& frame) {
    const int middle = image.height() / 2, cap = (static_cast<int>(frame.channel.pos.x) + 1) / 2;
    for (int outwards : {1, -1}) {
        const int x = outwards > 0 ? cap : image.width() - 1 - cap;
        image.set(x, middle - 1, gold);
        image.set(x, middle + 1, bronze);
        image.set(x - outwards, middle, bronze);
        if (!frame.themed()) continue;
        image.set(x + outwards, middle, gold);
        image.set(x, middle, Color(0x5e403a));
    }
}

Image plain_frame(BarStyle style) {
    const BarFrame frame = frame_of(style);
    const int width = static_cast<int>(frame.size.x), height = static_cast<int>(frame.size.y);
    const Vec2i channel(frame.channel.pos), room(frame.channel.size);
    Image image(width, height);
    fill(image, 1, 0, width - 2, height, iron);
    fill(image, 0, 1, width, height - 2, iron);
    fill(image, 2, 0, width - 4, 1, style == BarStyle::common ? Color(0x53404c) : bronze);
    fill(image, 2, height - 1, width - 4, 1, Color(0x392b35));
    fill(image, channel.x, channel.y, room.x, room.y, mahogany);
    fill(image, channel.x, channel.y, room.x, 1, Color(0x482b3b));
    if (style != BarStyle::common) add_caps(image, frame);
    if (style >= BarStyle::hud)
        for (int quarter = 1; quarter < 4; ++quarter)
            image.set(channel.x + static_cast<int>(std::lround(room.x * quarter / 4.0f)), channel.y - 1,
                      bronze);
    return image;
}

// A frame with its family's sign at both ends, and the pattern of that sign along the upper edge.
Image themed_frame(BarStyle style, Design design) {
    Image image = plain_frame(style);
    const int cap = static_cast<int>(frame_of(style).channel.pos.x);
    const int width = std::min(cap, 6), height = std::min(image.height() - 2, sign);
    const int top = (image.height() - height) / 2;
    const Color tint = enemy_marks::tint(design), bright = tint.mixed({}, 0.23f);
    auto cell = [](int at, int of) { return std::min(static_cast<int>((at + 0.5f) * sign / of), sign - 1); };
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const Color color = has_cell(design, cell(y, height), cell(x, width)) ? bright : iron;
            image.set(x, top + y, color);
            image.set(image.width() - width + x, top + y, color);
        }
    const Color deep(tint.r * 0.42f, tint.g * 0.42f, tint.b * 0.42f);
    for (int x = cap + 2; x <= image.width() - cap - 3; ++x)
        image.set(x, 0, has_cell(design, 4, x % sign) ? deep : iron);
    return image;
}

// Almost white, to be tinted: brighter above and deeper below.
Image filling(BarStyle style) {
    const Vec2i size(frame_of(style).channel.size);
    const bool common = style == BarStyle::common;
    Image image(size.x, size.y, Color(common ? 0xac94a0 : 0xf3d5de));
    fill(image, 0, 0, size.x, 1, Color(common ? 0xd8bbc4 : 0xfff4ef));
    fill(image, 0, size.y - 1, size.x, 1, Color(common ? 0x74616e : 0x906978));
    return image;
}

Image emblem(Design design) {
    Image image(sign, sign);
    for (int y = 0; y < sign; ++y)
        for (int x = 0; x < sign; ++x)
            if (has_cell(design, y, x)) image.set(x, y, Color());
    return image;
}

std::vector<Order> plan() {
    std::vector<Order> plan;
    auto add = [&](std::string name, auto paint) {
        plan.push_back({name, [=] { return framed(name, paint(), 1); }});
    };
    for (std::size_t i = 0; i < words<BarStyle>.size(); ++i) {
        const auto style = static_cast<BarStyle>(i);
        add(fmt::format("bar/{}/fill", word_of(style)), [=] { return filling(style); });
        add(fmt::format("bar/{}/plain", word_of(style)), [=] { return plain_frame(style); });
        for (std::size_t family = 1; frame_of(style).themed() && family < signs.size(); ++family) {
            const auto design = static_cast<Design>(family);
            add(fmt::format("bar/{}/{}", word_of(style), word_of(design)),
                [=] { return themed_frame(style, design); });
        }
    }
    for (std::size_t family = 1; family < signs.size(); ++family)
        add(fmt::format("glyph/{}", word_of(static_cast<Design>(family))),
            [=] { return emblem(static_cast<Design>(family)); });
    return plan;
}

const Subject subject{"marks", plan};

}

}
