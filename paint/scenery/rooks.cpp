#include "paint/scenery/rooks.hpp"

#include "paint/toolbox/ramps.hpp"

#include <array>

namespace qf::paint {

namespace {

constexpr int width = 16, height = 14;
constexpr Ramp plume{0x0d0b1e, 0x17152f, 0x232448, 0x363c68, 0x5d6c96, 0x9fb0c4};

// Digits are steps of the plumage; b the bare beak, e the eye, f a foot.
using Pose = std::array<std::string_view, height>;
constexpr Pose perched{
    "                ",  //
    "                ",  //
    "         344    ",  //
    "        23443   ",  //
    "        233e3bb ",  //
    "        22333 bb",  //
    "      234332    ",  //
    "     2344332    ",  //
    "    23343332    ",  //
    "   123332322    ",  //
    "  1122222221    ",  //
    " 111111 122     ",  //
    "11      f f     ",  //
    "        ff ff   ",  //
};
constexpr Pose wings_down{
    "                ",  //
    "                ",  //
    "                ",  //
    "                ",  //
    "          344   ",  //
    "11   2334443e3bb",  //
    " 1122334333333 b",  //
    "  112234432222  ",  //
    "    12343211    ",  //
    "     1233211    ",  //
    "     12332 1    ",  //
    "      1222      ",  //
    "      112       ",  //
    "       1        ",  //
};
constexpr Pose wings_level{
    "                ",  //
    "                ",  //
    "                ",  //
    "      111       ",  //
    "       112344   ",  //
    "11   2333443e3bb",  //
    " 1122344433333 b",  //
    "  112344443222  ",  //
    "   1233433211   ",  //
    "  1223322       ",  //
    " 112211         ",  //
    " 11             ",  //
    "                ",  //
    "                ",  //
};
constexpr Pose wings_up{
    "    1           ",  //
    "    12   1      ",  //
    "    123  11     ",  //
    "    1234 122    ",  //
    "     12341223   ",  //
    "     1234323344 ",  //
    "11    234433e3bb",  //
    " 11223344333332 ",  //
    "  112233332222  ",  //
    "    11222211    ",  //
    "                ",  //
    "                ",  //
    "                ",  //
    "                ",  //
};
constexpr std::array poses{perched, wings_down, wings_level, wings_up};

}

Painting rook(int pose) {
    constexpr Vec2i middle{8, 8};
    constexpr Color beak{0xb4b5a3}, eye{0xf4d890}, foot{0x4a4456};
    constexpr Vec3 back{0, -0.5f, 0.8f};
    Painting rook(width, height, middle);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            char mark = poses[static_cast<std::size_t>(pose)][static_cast<std::size_t>(y)]
                             [static_cast<std::size_t>(x)];
            Vec2i at = Vec2i(x, y) - middle;
            if (mark == ' ') continue;
            if (mark <= '5')
                rook.put(at.x, at.y, plume, static_cast<float>(mark - '0'), back);
            else
                rook.put(at.x, at.y, mark == 'b' ? beak : mark == 'e' ? eye : foot, back);
        }
    return rook;
}

}
