#include "paint/effects/pixel_fire.hpp"

#include <array>
#include <cmath>
#include <string_view>

namespace qf::paint {

namespace {

template <std::size_t rows>
using FlameStamp = std::array<std::string_view, rows>;

// clang-format off
constexpr std::array<FlameStamp<10>, 6> tongues{{
    {"....r...", "...ro...", "...oa...", "..oao...", "..oya.r.", ".oayoor.", "roayaoo.", "roaywaor", "roaywwor", ".oaywao."},
    {"..r.....", "..or....", "..oa....", "..aor...", "..ayor..", ".ooyao..", "roayyor.", "roaywao.", "roaywwor", ".oaywao."},
    {"........", ".....r..", "....or..", "...oa...", "...aor..", "...ayor.", ".roayao.", ".oaywaor", "roaywwor", ".oaywao."},
    {"........", "........", "......r.", ".....or.", "....oar.", "...oao..", "r.royao.", ".roaywao", "roaywwor", ".oaywao."},
    {"........", "........", "...r....", "...o....", "....or..", "...oa.r.", "..royao.", ".roaywao", "roaywwor", ".oaywao."},
    {"........", ".....r..", ".....or.", "....oa..", "...oao..", "..oayor.", "..oayao.", ".roywaor", "roaywwor", ".oaywao."},
}};
constexpr std::array<FlameStamp<8>, 4> scorch{{
    {"..cxcc..", ".cxexcc.", "xxpcexc.", "cxexpxxc", "cpxexexc", "xcpexrxc", ".xcrxcx.", "..xc.c.."},
    {"..cc.c..", ".cxpxxc.", ".cxxepxc", "cxecpxcc", "xpxcxexc", "cerxpcrc", ".cxerxx.", "..ccxc.."},
    {".c.cc...", ".cxcxc..", "cxpexpc.", "cercxxxc", "xcxcpexc", "cpexerxc", ".xxxpc..", "..ccc..."},
    {"...ccc..", "..cxpxc.", ".cxcexc.", "cpexpcxc", "xcxxcerc", ".cxprpxc", ".cxecxc.", "..cc.c.."},
}};
constexpr std::array<FlameStamp<6>, 8> tile_tongues{{
    {"...r...", "..or...", "..oa...", ".oayr..", ".oayao.", "rroaor."},
    {"..r....", "..o....", "..or...", "..ayrr.", ".oayao.", "rroaor."},
    {".......", "....r..", "...or..", "..oar..", ".oayao.", ".roaorr"},
    {".......", ".......", ".....r.", "...oar.", "..oyao.", ".roaorr"},
    {".......", ".......", "...r...", "..oar..", ".oayao.", ".roaorr"},
    {".......", ".......", "..r....", "..oar..", ".oayao.", "rroaor."},
    {".......", "....r..", "...or..", "..oar..", ".oayao.", "rroaor."},
    {"....r..", "....o..", "...oa..", "..oayr.", ".oayao.", "rroaor."},
}};
constexpr std::array<FlameStamp<3>, 4> cinders{{
    {"..r..", ".rora", "rre.."},
    {"...r.", "rraro", ".eer."},
    {".e...", ".oero", "reoor"},
    {"..r..", ".eorr", "or.ee"},
}};
constexpr FlameStamp<6> coal_bed{"..xxcccccxcxx.xxxx...", ".cxpxccerrxppxexcxc..", "cxpcereoroexxcerpcxc.", ".cecpxxcxxrepoxxccc..", "..xcxccxexcxxpccx....", "....cc.xc..cc........"};
// clang-format on

struct Ink {
    char glyph;
    Color color;
    bool glows;
};
constexpr std::array<Ink, 9> palette{{{'c', Color(0x282028), false},
                                      {'x', Color(0x42282b), false},
                                      {'p', Color(0x624030), false},
                                      {'e', Color(0x923d30), true},
                                      {'r', Color(0xd44f30), true},
                                      {'o', Color(0xf77b37), true},
                                      {'a', Color(0xffac51), true},
                                      {'y', Color(0xffcf6d), true},
                                      {'w', Color(0xfff2b0), true}}};

void dab(Painting& painting, Vec2i at, char glyph, float alpha = 1) {
    for (const Ink& ink : palette) {
        if (ink.glyph != glyph) continue;
        if (ink.glows)
            painting.shine(at.x, at.y, ink.color.with_alpha(alpha));
        else
            painting.put(at.x, at.y, ink.color.with_alpha(alpha));
    }
}

struct How {
    bool mirrored = false;
    int skipped = 0;  // rows from its top
    int tall = 1;     // pixels to each row
};

template <std::size_t rows>
void stamp(Painting& painting, const FlameStamp<rows>& stamp, Vec2i at, How how = {}) {
    for (int y = how.skipped; y < static_cast<int>(rows); ++y) {
        const std::string_view row = stamp[static_cast<std::size_t>(y)];
        const int width = static_cast<int>(row.size());
        for (int x = 0; x < width; ++x) {
            const int column = how.mirrored ? width - 1 - x : x;
            for (int i = 0; i < how.tall; ++i)
                dab(painting, at + Vec2i(column, y * how.tall + i), row[static_cast<std::size_t>(x)]);
        }
    }
}

template <class Table>
const auto& nth(const Table& table, int index) {
    return table[static_cast<std::size_t>(index) % table.size()];
}

void draw_sparks(Painting& painting, int frame) {
    struct Spark {
        int phase, source;
        float drift;
    };
    constexpr std::array<Spark, 6> sparks{
        {{0, -5, -0.27f}, {19, 2, 0.34f}, {8, 5, 0.16f}, {29, -2, -0.21f}, {13, 0, 0.04f}, {33, 4, 0.2f}}};
    constexpr int life = 18, middle = 13, lowest = 19;
    for (int s = 0; s < static_cast<int>(sparks.size()); ++s) {
        const Spark& spark = nth(sparks, s);
        const int age = (frame + spark.phase) % camp_fire_frames;
        if (age >= life) continue;
        const auto passed = static_cast<float>(age);
        const float aside = spark.drift * passed + 1.2f * std::sin(0.32f * passed + static_cast<float>(s));
        const Vec2i at{middle + spark.source + static_cast<int>(std::lround(aside)), lowest - age - s % 3};
        dab(painting, at, age < 3 ? 'w' : age < 8 ? 'a' : 'r', 1 - passed / 20);
        if (age < 3 && s % 2 == 0) dab(painting, at + Vec2i(0, 1), 'o');
    }
}

}

Picture camp_fire(int frame) {
    constexpr Vec2i size{26, 32}, pit{13, 27};
    Painting painting(size.x, size.y);
    stamp(painting, coal_bed, {2, 25});
    dab(painting, {7 + frame % 5, 28}, 'o');
    dab(painting, {15 + 3 * frame % 5, 27}, 'a');
    const int beat = frame / 2;
    stamp(painting, nth(tongues, beat + 3), {5, 16}, {.mirrored = true, .skipped = 2});
    stamp(painting, nth(tongues, beat + 1), {13, 16}, {.skipped = 1});
    stamp(painting, nth(tongues, beat), {8, 6}, {.tall = 2});
    draw_sparks(painting, frame);
    Picture picture = painting.finish(std::to_string(frame), 1);
    picture.foot = pit;
    return picture;
}

Picture ground_fire(int variant, int frame) {
    const bool only_cinders = variant == 3;
    Painting painting(8, 8);
    stamp(painting, nth(scorch, variant), {0, 0});
    if (only_cinders)
        stamp(painting, nth(cinders, frame / 2), {1, 4});
    else
        stamp(painting, nth(tile_tongues, frame), Vec2i(variant % 2),
              {.mirrored = variant == 2, .skipped = variant});
    dab(painting, {1 + (frame + 3 * variant) % 6, 6}, frame % 3 == 0 && !only_cinders ? 'y' : 'r');
    if (frame < 4 && variant % 2 == 0)
        dab(painting, {6, 3 - frame}, 'a', 1 - 0.2f * static_cast<float>(frame));
    return painting.finish(std::to_string(frame), 1);
}

Picture standing_flame(int frame, int tall) {
    Painting painting(8, 10 * tall, {4, 10 * tall - 1});
    stamp(painting, nth(tongues, frame), painting.from(), {.tall = tall});
    return painting.finish(std::to_string(frame), 1);
}

}
