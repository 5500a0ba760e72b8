/*
 * Turns a page's pixels into a compressed file and back. packed() writes the colours and then, if
 * the page has them, the normals into one run of bytes, which zstd compresses; unpacked() limits
 * the size, decompresses and reads the parts in the same order. The bytes don't say whether
 * normals follow, so `normals` and `page_size` of the atlas must match what was written. The
 * reading functions return no verdict of their own: the BinaryReader is asked once, at the end.
 */
#include "engine/atlas/page_file.hpp"

#include "engine/records/binary.hpp"

#include <zstd.h>
#include <glm/vec3.hpp>

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <unordered_map>

namespace qf {

namespace {

using Pixels = std::vector<std::uint8_t>;  // red, green, blue, alpha

std::size_t pixels_of(int page_size) {
    return static_cast<std::size_t>(page_size) * static_cast<std::size_t>(page_size);
}

// --- colours ---

// Painted pages have few colours, so they are stored as a palette and one index per pixel. Pages with too
// many, such as photographs, store a palette of size 0 and the plain pixels.
constexpr std::size_t max_colors = 1 << 16, max_in_a_byte = 1 << 8;

// The palette is in order of first appearance, and `known` maps a colour to its place in it.
// Pixels red, red, blue, red give the palette red, blue and the indexes 0, 0, 1, 0.
void write_colors(BinaryWriter& out, const Pixels& pixels) {
    std::vector<std::uint32_t> colors;
    std::unordered_map<std::uint32_t, std::size_t> known;
    std::vector<std::uint16_t> numbers(pixels.size() / 4);
    for (std::size_t i = 0; i < numbers.size(); ++i) {
        std::uint32_t color;
        std::memcpy(&color, &pixels[4 * i], sizeof color);
        if (i > 0 && color == colors[numbers[i - 1]]) {  // true of most pixels
            numbers[i] = numbers[i - 1];
            continue;
        }
        const auto [number, is_new] = known.emplace(color, colors.size());
        if (is_new) colors.push_back(color);
        // Checked before the index is stored: with at most 65536 colours the largest index is
        // 65535, which still fits into 16 bits. Nothing is in `out` from this function yet, so the
        // plain form can begin here.
        if (colors.size() > max_colors) {
            out.count(0);
            out.append(pixels.data(), pixels.size());
            return;
        }
        numbers[i] = static_cast<std::uint16_t>(number->second);
    }
    out.count(colors.size());
    out.append(colors.data(), colors.size() * sizeof colors[0]);
    if (colors.size() > max_in_a_byte)
        out.append(numbers.data(), numbers.size() * sizeof numbers[0]);
    else
        for (std::uint16_t number : numbers) out.byte(static_cast<std::uint8_t>(number));
}

template <class Number>
void color_in(BinaryReader& in, const std::vector<std::uint32_t>& colors, Pixels& pixels) {
    std::vector<Number> numbers(pixels.size() / 4);
    in.take(numbers.data(), numbers.size() * sizeof(Number));
    for (std::size_t i = 0; i < numbers.size(); ++i) std::memcpy(&pixels[4 * i], &colors[numbers[i]], 4);
}

void read_colors(BinaryReader& in, Pixels& pixels) {
    const std::uint64_t count = in.count();
    if (count > max_colors) return in.refuse();
    if (count == 0) {
        in.take(pixels.data(), pixels.size());
        return;
    }
    // Must be the same choice as in write_colors(), as the file doesn't record the width of an
    // index: 256 colours use one byte each, 257 use two.
    const bool in_a_byte = count <= max_in_a_byte;
    // Has an entry for every possible index, so that damaged files can't refer past the end.
    std::vector<std::uint32_t> colors(in_a_byte ? max_in_a_byte : max_colors);
    in.take(colors.data(), count * sizeof colors[0]);
    in_a_byte ? color_in<std::uint8_t>(in, colors, pixels) : color_in<std::uint16_t>(in, colors, pixels);
}

// --- normals ---

// Each square of 2 x 2 pixels shares one of about 180 evenly spread directions: a hemisphere projected onto a
// plane, in 15 steps along each axis. Alpha, how much a pixel glows, is stored exactly.
constexpr float middle = 128, longest = 127;  // values of an axis
constexpr int steps = 7;                      // to either side

// Dividing by the root of 1 + z maps equal areas of the hemisphere to equal areas of the plane.
// Row and column, -7 to 7, are moved to 1 to 15 and become the high and low four bits. Straight
// out of the picture gives 8 * 16 + 8 = 136 and straight right 8 * 16 + 15 = 143, while 0 stays
// free for "no normal".
std::uint8_t direction_of(glm::vec3 normal) {
    if (normal == glm::vec3(0)) return 0;  // no normal
    normal = glm::normalize(glm::vec3(normal.x, normal.y, std::max(normal.z, 0.0f)));
    const Vec2 step = glm::round(Vec2(normal) / std::sqrt(1 + normal.z) * static_cast<float>(steps));
    return static_cast<std::uint8_t>((static_cast<int>(step.y) + steps + 1) * 16 + static_cast<int>(step.x) +
                                     steps + 1);
}

// Undoes direction_of(): the squared length of `flat` is 1 - z, from which all three axes follow.
// Code 143 gives flat (1, 0) and so the normal (1, 0, 0).
glm::vec3 normal_along(int direction) {
    const Vec2 flat =
        Vec2(direction % 16 - steps - 1, direction / 16 - steps - 1) / static_cast<float>(steps);
    // Rounding can put a step just outside the circle, as (5, 5) / 7 with a square of 50 / 49.
    // Without the limit, z would be negative.
    const float square = std::min(glm::dot(flat, flat), 1.0f);
    return {flat * std::sqrt(2 - square), 1 - square};
}

void write_normals(BinaryWriter& out, const Pixels& pixels, std::size_t side) {
    for (std::size_t top = 0; top < side; top += 2)
        for (std::size_t left = 0; left < side; left += 2) {
            glm::vec3 sum(0);
            for (std::size_t y = top; y < std::min(top + 2, side); ++y)
                for (std::size_t x = left; x < std::min(left + 2, side); ++x) {
                    const std::uint8_t* normal = &pixels[4 * (y * side + x)];
                    // Pixels of zeros have no normal. If counted, they would pull the sum by -128
                    // along each axis. The sum needn't be divided, as direction_of() normalizes
                    // it.
                    if (normal[0] != 0 || normal[1] != 0 || normal[2] != 0)
                        sum += glm::vec3(normal[0], normal[1], normal[2]) - middle;
                }
            out.byte(direction_of(sum));
        }
    for (std::size_t i = 3; i < pixels.size(); i += 4) out.byte(pixels[i]);
}

void read_normals(BinaryReader& in, Pixels& pixels, std::size_t side) {
    // Built once and then looked up for each pixel. Entry 0 stays all zero, which is how a page
    // stores "no normal".
    static const auto normals = [] {
        std::array<std::array<std::uint8_t, 3>, 256> all{};
        for (int direction = 1; direction < 256; ++direction)
            for (int axis = 0; axis < 3; ++axis)
                all[direction][axis] =
                    static_cast<std::uint8_t>(std::lround(middle + longest * normal_along(direction)[axis]));
        return all;
    }();
    // Rounded up, as the writer also makes squares of the leftover row and column when the side is
    // odd: side 5 has 3 x 3 directions, and pixel (4, 3) uses number 3 / 2 * 3 + 4 / 2 = 5.
    const std::size_t half = (side + 1) / 2;
    std::vector<std::uint8_t> directions(half * half), shine(side * side);
    in.take(directions.data(), directions.size());
    in.take(shine.data(), shine.size());
    std::uint8_t* pixel = pixels.data();
    for (std::size_t y = 0; y < side; ++y)
        for (std::size_t x = 0; x < side; ++x, pixel += 4) {
            std::memcpy(pixel, normals[directions[y / 2 * half + x / 2]].data(), 3);
            pixel[3] = shine[y * side + x];
        }
}

}

std::string packed(const AtlasPage& page, int page_size) {
    constexpr int thoroughly = 6;
    BinaryWriter out;
    write_colors(out, page.colors);
    if (!page.normals.empty()) write_normals(out, page.normals, static_cast<std::size_t>(page_size));
    std::string packed(ZSTD_compressBound(out.bytes().size()), 0);
    packed.resize(
        ZSTD_compress(packed.data(), packed.size(), out.bytes().data(), out.bytes().size(), thoroughly));
    return packed;
}

std::optional<AtlasPage> unpacked(std::string_view file, const Atlas& atlas) {
    const std::size_t bytes = 4 * pixels_of(atlas.page_size);
    // This size is read from the file, so it is limited before memory is set aside. The limit
    // leaves 4 bytes per pixel for colours, 4 for normals, and room for a full palette: 33,816,580
    // bytes for a side of 2048.
    const unsigned long long size = ZSTD_getFrameContentSize(file.data(), file.size());
    // Also catches an unknown size, which is reported as a huge one.
    if (size > 2 * bytes + sizeof(std::uint32_t) * (max_colors + 1)) return std::nullopt;
    std::string whole(size, 0);
    // zstd returns errors as huge numbers, so this comparison catches them too.
    if (ZSTD_decompress(whole.data(), size, file.data(), file.size()) != size) return std::nullopt;

    BinaryReader in(whole);
    AtlasPage page{Pixels(bytes), Pixels(atlas.normals ? bytes : 0)};
    read_colors(in, page.colors);
    if (atlas.normals) read_normals(in, page.normals, static_cast<std::size_t>(atlas.page_size));
    return in.finished() ? std::optional(std::move(page)) : std::nullopt;
}

}
