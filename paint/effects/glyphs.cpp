#include "paint/effects/effects.hpp"

#include "game/content/number_signs.hpp"

#include <array>

namespace qf::paint {

namespace {

constexpr int width = 5, height = 7;
constexpr std::array<std::string_view, height> rows{
    ".###. ..##. ####. ####. ..##. ##### .###. ##### .###. .###. ##... ..... .....",
    "##.## .###. ...## ...## .###. ##... ##... ...## ##.## ##.## ##.## ..... .....",
    "##.## ..##. ...## ...## ##.## ####. ####. ..##. ##.## ##.## ####. ..... .....",
    "##.## ..##. ..##. .###. ##.## ...## ##.## ..##. .###. .#### ###.. ..... ####.",
    "##.## ..##. .##.. ...## ##### ...## ##.## .##.. ##.## ...## ####. ..... .....",
    "##.## ..##. ##... ...## ...## ##.## ##.## .##.. ##.## ...## ##.## ##... .....",
    ".###. .#### ##### ####. ...## .###. .###. .##.. .###. .###. ##.## ##... ....."};
constexpr Color line(0x1a1426);
constexpr std::array<Color, height> letter_tones{Color(0xffffff), Color(0xffffff), Color(0xffffff),
                                                 Color(0xf1ecec), Color(0xe6dfe4), Color(0xd0c6d2),
                                                 Color(0xb9aec0)};

}

// Bright above and deeper below, with a dark line all around.
Picture glyph(char sign) {
    const std::size_t index = number_signs.find(sign);
    auto inked = [&](int x, int y) {
        return x >= 0 && x < width && y >= 0 && y < height &&
               rows[static_cast<std::size_t>(y)][index * (width + 1) + static_cast<std::size_t>(x)] == '#';
    };
    Painting painting(width + 2, height + 2, {1, 1});
    for (int y = -1; y <= height; ++y)
        for (int x = -1; x <= width; ++x) {
            bool beside = false;
            for (int j = -1; j <= 1; ++j)
                for (int i = -1; i <= 1; ++i) beside = beside || inked(x + i, y + j);
            if (inked(x, y))
                painting.put(x, y, letter_tones[static_cast<std::size_t>(y)]);
            else if (beside)
                painting.put(x, y, line);
        }
    return painting.finish(std::string(1, sign), 2);
}

}
