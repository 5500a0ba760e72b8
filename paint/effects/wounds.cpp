/*
 * Turns small drawings made of digits into grey pictures. wound looks up the rows by name, takes
 * the size of the picture from them and paints a pixel for each digit; dots stay unpainted.
 */
#include "paint/effects/effects.hpp"

#include <span>

namespace qf::paint {

namespace {

// The higher the digit, the brighter the grey. They point along the blow, to the right.
constexpr std::string_view spark[]{"..12...", ".12332.", "1233333", ".12332.", "..12..."};
constexpr std::string_view drop[]{".121.", "12332", "..21."};
constexpr std::string_view stain[]{"................", "...12..1...1....", ".12332211..12...",
                                   "1233333322112..1", ".23333332221....", "..1233221.1..12.",
                                   "1...121.....1...", "................"};

// A name other than spark or drop yields the stain, without an error.
std::span<const std::string_view> rows_of(std::string_view name) {
    if (name == "spark") return spark;
    if (name == "drop") return drop;
    return stain;
}

}

Picture wound(std::string_view name) {
    const std::span<const std::string_view> rows = rows_of(name);
    // The first row sets the width, so all rows of a drawing need the same length.
    Painting painting(static_cast<int>(rows.front().size()), static_cast<int>(rows.size()));
    for (int y = 0; y < painting.height(); ++y)
        for (int x = 0; x < painting.width(); ++x) {
            const char sign = rows[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)];
            if (sign == '.') continue;
            // Digits 1, 2 and 3 become 0.58, 0.78 and 0.98.
            const float grey = 0.38f + 0.2f * static_cast<float>(sign - '0');
            painting.put(x, y, Color(grey, grey, grey));
        }
    return painting.finish(std::string(name), 1);
}

}
