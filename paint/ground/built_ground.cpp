/*
 * Paints the floors and the tops of walls. For a floor, flags_of cuts a square band into courses
 * of flagstones; FloorPainter lays them one by one, cracks some and draws the inlay last, over
 * stones and joints alike. Its put wraps coordinates, so what leaves a band on one side comes back
 * on the other. Wall tops are painted pixel by pixel from tests on x and y. The seeds are fixed,
 * so the order of random draws decides the look.
 */
#include "paint/ground/built_ground.hpp"

#include "engine/base/rng.hpp"
#include "game/content/ground_art.hpp"
#include "paint/ground/fields.hpp"
#include "paint/toolbox/ramp.hpp"

#include <cstdlib>

namespace qf::paint {

namespace {

constexpr int band_size = paver_cells * tile_size;

// --- floors ---

struct PavedFloor {
    Paver band;
    Ramp stone;
    // An empty ramp, as for ash and cistern, makes paint() skip the lines and stars.
    Ramp inlay;                   // of the lines and stars set into it
    int low, high, narrow, wide;  // sizes of its flags
    float worn;                   // the share of flags that are cracked or sunken
    std::uint64_t seed;
};

constexpr Ramp ash{0x2a2733, 0x3b3640, 0x4e474c, 0x5f5756, 0x706760, 0x857b6d};
constexpr Ramp veilbone{0x2e2b42, 0x413d58, 0x56516b, 0x6a657c, 0x7e798c, 0x99939c};
constexpr Ramp cistern{0x16252f, 0x1e343d, 0x29464c, 0x36595b, 0x476d69, 0x62877a};
constexpr Ramp sanctum{0x1b1833, 0x282246, 0x382e58, 0x493b68, 0x5c4a78, 0x7a648c};
constexpr Ramp amethyst{0x3a3056, 0x6a5690, 0xa78fc0}, gilt{0x5a3a34, 0xa87840, 0xe8c878};

const PavedFloor floors[] = {{Paver::ash, ash, {}, 13, 22, 16, 38, 0.3f, 41},
                             {Paver::veilbone, veilbone, amethyst, 15, 22, 20, 36, 0.16f, 77},
                             {Paver::cistern, cistern, {}, 9, 15, 12, 24, 0.24f, 113},
                             {Paver::sanctum, sanctum, gilt, 20, 28, 24, 40, 0.08f, 151}};

// A flagstone. It may extend beyond the right edge of the band and continue at the left one.
struct Flag {
    int x, y, width, height;
    float tone;
    bool sunken, cracked;
};

// Random lengths between two bounds, which fill a whole band.
std::vector<int> shares(Rng& rng, int least, int most) {
    std::vector<int> lengths;
    int left = band_size;
    // Ends with a rest above least, which is then halved. With bounds 9 and 15 the rest is 10 to
    // 24, so the last two lengths are 5 to 12: they may fall below least but do not exceed most.
    while (left > most + least) {
        lengths.push_back(rng.range(least, most));
        left -= lengths.back();
    }
    lengths.push_back(left / 2);
    lengths.push_back(left - left / 2);
    return lengths;
}

std::vector<Flag> flags_of(const PavedFloor& floor) {
    Rng rng(floor.seed);
    std::vector<Flag> flags;
    int y = 0;
    for (int height : shares(rng, floor.low, floor.high)) {
        // Each course starts at an offset of its own, which keeps the joints from lining up. Its
        // widths still add up to band_size, so it closes on itself after wrapping.
        int x = rng.range(0, floor.wide);
        for (int width : shares(rng, floor.narrow, floor.wide)) {
            // These draws share a stream with the sizes, so one more or less changes the flags
            // that follow.
            bool sunken = rng.chance(floor.worn * 0.5), cracked = rng.chance(floor.worn);
            flags.push_back({x, y, width, height, rng.range(-0.55f, 0.55f), sunken, cracked});
            x += width;
        }
        y += height;
    }
    return flags;
}

class FloorPainter {
public:
    // One above the seed of flags_of, so cracks have a stream of their own and leave the layout
    // alone.
    FloorPainter(Painting& into, const PavedFloor& floor)
        : into_(into), floor_(floor), rng_(floor.seed + 1) {}

    void paint() {
        for (const Flag& flag : flags_of(floor_)) {
            lay(flag);
            if (flag.cracked) crack(flag);
        }
        if (floor_.inlay) set_inlay();
    }

private:
    // Wraps within the band before moving down to it, so nothing spills into another floor: with
    // bands of 256 pixels, row -2 of band 1 becomes 254 + 256 = 510.
    void put(int x, int y, const Ramp& ramp, float level, Vec3 normal = outwards) {
        into_.put(floor_mod(x, band_size),
                  floor_mod(y, band_size) + static_cast<int>(floor_.band) * band_size, ramp, level, normal);
    }

    // Paints a flagstone with a joint of one pixel at its right and lower side. The rim towards the light is
    // bright, the other one dark.
    void lay(const Flag& flag) {
        for (int y = 0; y < flag.height; ++y)
            for (int x = 0; x < flag.width; ++x) {
                int px = flag.x + x, py = flag.y + y;
                // In a flag 20 wide, x = 18 gives 0, the rim, and x = 19 gives -1, the joint.
                int right = flag.width - 2 - x, below = flag.height - 2 - y;  // pixels to the joint
                // Corners painted as joint round the stone. They also ensure that the two rim
                // tests below do not both hold for one pixel.
                bool corner = (std::min(x, right) == 0 && std::min(y, below) == 0);
                if (right < 0 || below < 0 || corner) {
                    put(px, py, floor_.stone, fields().detail.at(px, py) > 176 ? 1 : 0);
                    continue;
                }
                auto sweep = static_cast<float>(fields().sweep.at(px / 2, py / 2)),
                     grain = static_cast<float>(fields().detail.at(px, py));
                float level = 2.75f + flag.tone + (sweep - 128) / 150 +
                              (grain > 214  ? 0.6f
                               : grain < 46 ? -0.6f
                                            : 0);
                Vec3 normal = outwards;
                // A sunken flag swaps its rims: with the 0.6 taken off below, its upper and left
                // rims lose 1.9 in all, the lower and right ones only 0.1.
                if (x == 0 || y == 0)
                    level += flag.sunken ? -1.3f : 0.95f,
                        normal = glm::normalize(Vec3(x ? 0 : -0.6f, y ? 0 : -0.6f, 1));
                if (right == 0 || below == 0)
                    level -= flag.sunken ? -0.5f : 0.85f,
                        normal = glm::normalize(Vec3(right ? 0 : 0.6f, below ? 0 : 0.6f, 1));
                if (flag.sunken) level -= 0.6f;
                put(px, py, floor_.stone, std::clamp(level, 1.0f, static_cast<float>(floor_.stone.top())),
                    normal);
            }
    }

    // A crack from an edge inwards, with a lit rim on its far side.
    void crack(const Flag& flag) {
        // Starts in the middle half of the upper edge and drifts to one side only. It stops before
        // the left or right rim, and its length keeps it off the lower one.
        int x = flag.x + rng_.range(flag.width / 4, 3 * flag.width / 4), lean = rng_.range(0, 1) ? 1 : -1;
        int length = rng_.range(flag.height / 2, flag.height - 2);
        for (int i = 0; i < length; ++i) {
            if (rng_.chance(0.55)) x += lean;
            if (x <= flag.x + 1 || x >= flag.x + flag.width - 3) return;
            put(x + 1, flag.y + i, floor_.stone, 4);
            put(x, flag.y + i, floor_.stone, 0.5f);
        }
    }

    // Thin lines across the floor, interrupted where feet have worn them away, with a small star where they
    // meet.
    void set_inlay() {
        constexpr int step = band_size / 4;
        for (int across = 0; across < band_size; ++across)
            for (int line = 0; line < 4; ++line) {
                int slant = floor_mod(line * step + across, band_size),
                    back = floor_mod(line * step - across, band_size);
                for (int y : {slant, back}) {
                    if (fields().patch.at(across / 2, y / 2) < 118) continue;
                    put(across, y, floor_.inlay, fields().detail.at(across, y) > 150 ? 1 : 0);
                }
            }
        // On this grid of 32 pixels, lines cross only where the two indices have an even sum: at
        // (32, 32), but not at (32, 0).
        for (int y = 0; y < 8; ++y)
            for (int x = 0; x < 8; ++x)
                if ((x + y) % 2 == 0) set_star(x * step / 2, y * step / 2);
    }

    void set_star(int x, int y) {
        for (int down = -4; down <= 4; ++down)
            for (int across = -4; across <= 4; ++across) {
                int far = std::abs(down) + std::abs(across);
                // Leaves a diamond of radius 2 with four rays that reach 4 pixels from the middle.
                if (far > 4 || (far > 2 && down != 0 && across != 0)) continue;
                put(x + across, y + down, floor_.inlay, far < 3 ? 2 : 1);
            }
    }

    Painting& into_;
    const PavedFloor& floor_;
    Rng rng_;
};

// --- tops of walls ---

constexpr Ramp keep_stone{0x211e2c, 0x35313f, 0x4c4754, 0x625c66, 0x7a7376, 0x968e88};
constexpr Ramp temple_stone{0x221d38, 0x362e50, 0x4c4268, 0x62567c, 0x7b6e90, 0x9a8ea6};

// Broad capstones. Each cell ends with a joint on its right and lower side, so that any two fit together. The
// variants are whole, split across, split lengthwise, and broken.
void paint_wall_top(Painting& into, int column, const Ramp& stone, int variant) {
    constexpr int last = tile_size - 1;
    Rng rng(static_cast<std::uint64_t>(900 + column));
    // Without a split the value falls on the outer joint, and the rim at split + 1 lies outside
    // the cell, so neither shows.
    int split_x = variant == 1 ? 9 : last, split_y = variant == 2 ? 7 : last;
    float tone = rng.range(-0.2f, 0.2f);
    for (int y = 0; y < tile_size; ++y)
        for (int x = 0; x < tile_size; ++x) {
            bool joint = x == last || y == last || x == split_x || y == split_y;
            // Moves a pixel to the right every third row, with an extra jump after row 5: x is 6
            // at y = 5 and 8 at y = 6.
            bool crack = variant == 3 && y < 11 && x == 5 + y / 3 + (y > 5);
            bool rim = x == 0 || y == 0 || x == split_x + 1 || y == split_y + 1;
            int grain = fields().detail.at(x + 16 * column, y + 40);
            float level = 3.2f + tone + (rim ? 0.8f : 0) + (grain > 206 ? 0.6f : grain < 50 ? -0.6f : 0);
            into.put(column * tile_size + x, y, stone,
                     joint   ? 1.2f
                     : crack ? 1.6f
                             : std::clamp(level, 0.0f, 5.0f));
        }
}

}

Picture pavers() {
    Painting painting(band_size, band_size * static_cast<int>(std::size(floors)));
    for (const PavedFloor& floor : floors) FloorPainter(painting, floor).paint();
    return painting.finish("", 1);
}

Picture masonry() {
    Painting painting(ground_art::masonry_cells * tile_size, tile_size);
    // With four variants, column 6 is temple stone in variant 2.
    for (int column = 0; column < ground_art::masonry_cells; ++column)
        paint_wall_top(painting, column, column < ground_art::variants ? keep_stone : temple_stone,
                       column % ground_art::variants);
    return painting.finish("", 1);
}

}
