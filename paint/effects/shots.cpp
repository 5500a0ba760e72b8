#include "paint/effects/effects.hpp"

#include <algorithm>
#include <array>

namespace qf::paint {

namespace {

enum Family { ember, frost, storm, arcane, umbral, steel, venom, blood, stone, azure };

// From the outline to the core; effects.frag has the same.
using Tones = std::array<std::uint32_t, 5>;
constexpr std::array<Tones, 10> tones{{{0x3c1724, 0xae3f29, 0xff853d, 0xffd876, 0xfff4c3},
                                       {0x182d51, 0x467ba7, 0x83d7ee, 0xb9f3ff, 0xf4fcff},
                                       {0x202555, 0x4b65d0, 0x859cff, 0xc1d2ff, 0xf6f7ff},
                                       {0x2d2054, 0x6d4daf, 0xb18aff, 0xdebdff, 0xfff0ff},
                                       {0x26162f, 0x62366e, 0xae66c6, 0xe1a3eb, 0xfbe6ff},
                                       {0x292632, 0x626575, 0xa4b0bc, 0xdce4ea, 0xffffff},
                                       {0x242732, 0x53663a, 0xa2bb52, 0xd4e98c, 0xf8ffbf},
                                       {0x391e35, 0x902b56, 0xea5071, 0xff9c99, 0xffddc8},
                                       {0x352a28, 0x745443, 0xad8761, 0xd9b28b, 0xf3dcab},
                                       {0x10283d, 0x227fa8, 0x66ddff, 0xb4f5ff, 0xf0ffff}}};

constexpr int head_width = 11, head_height = 9;
using Head = std::array<std::string_view, head_height>;
constexpr std::array<Head, 9> heads{{
    {"    xxxx   ", " x x--++xx ", "  x-+++**+x", "x--++**@@*x", " x-+**@@@@x", "x--++**@@*x", "  x-+++**+x",
     " x x--++xx ", "    xxxx   "},
    {"     x     ", "    x+x    ", "  xx+*+x   ", " x-++**+xx ", "x--++*@@@*x", " x-++**+xx ", "  xx+*+x   ",
     "    x+x    ", "     x     "},
    {"     xxx   ", "    x**x   ", "   x+*x    ", " xxx+*xxxx ", "x--+*@@@@@x", " xxxxx*+xxx", "    x*+x   ",
     "   x**x    ", "   xxx     "},
    {"     +     ", "  xx x xx  ", " x-+xxx+*x ", "x-x x+*x *x", "x- x+*@@x@x", "x-x x+*x *x", " x-+xxx+*x ",
     "  xx x xx  ", "     +     "},
    {" xxxx      ", "x-++*xxx   ", " xx-++**xx ", "   xx-+**@x", "  x---+-*@x", "   xx-+**@x", " xx-++**xx ",
     "x-++*xxx   ", " xxxx      "},
    {"           ", "           ", "  xxxxxxx  ", "xx--++++*xx", "x-+***@@@@x", "xx--++++*xx", "  xxxxxxx  ",
     "           ", "           "},
    {"           ", "    xxxx   ", "  xx+++*xx ", "xx-++***@*x", "x-+++**@@*x", "xx-+++***+x", "  x--+++xx ",
     "  x+xxxx   ", "   x       "},
    {"           ", "   xxxxxx  ", " xx-+++**x ", "x--++++*@*x", "x-+++++*@@x", "x--++++***x", " xx--+++*x ",
     "   xxxxxx  ", "           "},
    {"   xxxxx   ", "  x+**+-x  ", " x+*@*+--x ", "x-+**+-+*-x", "x-++-++**+x", "x--+*+-+*-x", " x--++-++x ",
     "  x---+-x  ", "   xxxxx   "},
}};

// The lines of a shot's wake, from the head backwards.
using Wake = std::vector<std::vector<Vec2i>>;
const std::array<Wake, 9>& wakes() {
    static const std::array<Wake, 9> all{
        {{{{-7, 0}, {-12, -2}, {-16, 0}, {-23, -2}, {-28, -1}}},
         {{{-7, -1}, {-13, -1}, {-19, 1}, {-26, 1}}},
         {{{-6, 0}, {-11, 3}, {-13, -2}, {-18, 2}, {-22, -2}, {-27, 0}}},
         {{{-6, -2}, {-10, -4}, {-14, -3}, {-18, 0}, {-21, 2}, {-26, 2}},
          {{-6, 2}, {-10, 4}, {-14, 3}, {-18, 0}, {-21, -2}, {-26, -2}}},
         {{{-6, -2}, {-11, -4}, {-18, -3}, {-22, -1}}, {{-6, 2}, {-13, 4}, {-17, 3}, {-24, 1}}},
         {{{-6, 0}, {-10, -1}, {-16, 1}, {-24, 1}}},
         {{{-6, 0}, {-10, 2}, {-14, 2}, {-17, 3}}},
         {{{-6, 0}, {-9, -1}, {-14, -1}, {-19, 1}}},
         {{{-6, 0}, {-10, 1}, {-15, 1}, {-19, 3}}}}};
    return all;
}

void draw_wake(Painting& painting, int look, int frame, const Tones& colors) {
    for (const std::vector<Vec2i>& line : wakes()[static_cast<std::size_t>(look)])
        for (std::size_t i = 1; i < line.size(); ++i) {
            Vec2 from(line[i - 1]), to(line[i]);
            if (look == storm && frame % 2 == 1) from.y = -from.y, to.y = -to.y;
            const int steps = std::max(
                {static_cast<int>(std::abs(to.x - from.x)), static_cast<int>(std::abs(to.y - from.y)), 1});
            for (int k = 0; k <= steps; ++k) {
                const Vec2i at(
                    glm::round(qf::lerp(from, to, static_cast<float>(k) / static_cast<float>(steps))));
                if (look != storm && at.x < -10 && at.x % 6 == 0) continue;  // it thins out into dashes
                painting.put(at.x, at.y,
                             Color(colors[2], std::clamp(0.19f + 0.63f * static_cast<float>(at.x + 28) / 22,
                                                         0.0f, 1.0f)));
            }
        }
}

// Motes that drift back.
void draw_motes(Painting& painting, int look, int frame, const Tones& colors) {
    for (int i = 0; i < 4 && look != steel; ++i) {
        const int drift = (frame + 3 * i) % flight_frames, x = -8 - 2 * drift - 3 * i,
                  lift = 2 + (drift + i) % 4;
        const int y = look >= venom || i % 2 == 0 ? lift : -lift;
        if (x < painting.from().x) continue;
        painting.put(x, y,
                     Color(colors[i ? 2 : 3], (i ? 0.68f : 0.88f) * (1 - 0.1f * static_cast<float>(drift))));
    }
}

void draw_head(Painting& painting, int look, int frame, const Tones& colors) {
    const Head& head = heads[static_cast<std::size_t>(look)];
    const bool rolled = (look == steel || look == stone) && frame > 2;
    for (int y = 0; y < head_height; ++y)
        for (int x = 0; x < head_width; ++x) {
            const char sign =
                head[static_cast<std::size_t>(rolled ? head_height - 1 - y : y)][static_cast<std::size_t>(x)];
            if (sign == ' ') continue;
            const bool glint = (x + 2 * y + frame) % 6 == 0;
            const std::size_t tone = sign == 'x'             ? 0
                                     : sign == '-'           ? 1
                                     : sign == '+'           ? 2
                                     : sign == '*' && !glint ? 3
                                                             : 4;
            painting.shine(x - 7, y - 4, Color(colors[tone]));
        }
}

void draw_brackets(Painting& painting) {
    for (int side : {-1, 1})
        for (int x = -3; x <= 2; ++x) {
            const int y = x < 0 ? 6 * side : 5 * side;
            painting.put(x, y, Color(0xffab6b));
            painting.put(x, y + side, Color(0x4a242c));
        }
    for (int side : {-1, 1}) painting.put(3, 4 * side, Color(0xffe2a5));
}

}

Picture shot(int family, int frame, bool hostile) {
    const int look = family == azure ? storm : family;
    const Tones& colors = tones[static_cast<std::size_t>(family)];
    Painting painting(35, 17, {29, 8});
    draw_wake(painting, look, frame, colors);
    draw_motes(painting, look, frame, colors);
    draw_head(painting, look, frame, colors);
    if (hostile) draw_brackets(painting);
    return painting.finish("shot", 2);
}

Picture arrow() {
    constexpr std::array<std::string_view, 5> rows{"ww.................h....", ".ww................hh...",
                                                   "dddssssssssssssssssshhh.", ".vv................hd...",
                                                   "vv.................d...."};
    auto color = [](char sign) {
        return Color(sign == 'w'   ? 0xf1f6dd
                     : sign == 'v' ? 0xa9bf74
                     : sign == 's' ? 0xc89a5e
                     : sign == 'h' ? 0xeef4f7
                                   : 0x5b4632);
    };
    Painting painting(26, 7, {20, 3});
    for (int y = 0; y < 5; ++y)
        for (int x = 0; x < 24; ++x)
            if (const char sign = rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)]; sign != '.')
                painting.put(x - 19, y - 2, color(sign));
    painting.outline(Painting::Line::outside);
    return painting.finish("arrow", 2);
}

}
