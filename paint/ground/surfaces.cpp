#include "paint/ground/surfaces.hpp"

#include "engine/base/rng.hpp"
#include "paint/ground/bed.hpp"
#include "paint/ground/fields.hpp"
#include "paint/toolbox/ramp.hpp"

#include <functional>

namespace qf::paint {

namespace {

using ground_art::surface_size;

constexpr Ramp grass_ramp{0x253c31, 0x2e4836, 0x365137, 0x415b3b, 0x4a6140};
constexpr Ramp earth_ramp{0x303c2e, 0x3e4732, 0x484b34, 0x51523a};
constexpr Ramp forest_ramp{0x1e322d, 0x263b30, 0x2e4434, 0x364a37, 0x414f38};
constexpr Ramp litter_ramp{0x343c2d, 0x434531, 0x504a33, 0x5c5238};
constexpr Ramp slate_ramp{0x353c45, 0x434a52, 0x51575d, 0x596064, 0x656c6c};
constexpr Ramp road_ramp{0x51493e, 0x635545, 0x746550, 0x82725a, 0x948264};
constexpr Ramp blade_ramp{0x536e46, 0x60784c, 0x728657};
constexpr Ramp leaf_ramp{0x706243, 0x897550, 0x8b7655};

Color darkened(Color color, float by) { return {color.r * (1 - by), color.g * (1 - by), color.b * (1 - by)}; }

// Small marks that cross the surface's edge continue at the opposite one.
void ink(Image& image, int x, int y, Color color) {
    image.set(floor_mod(x, surface_size), floor_mod(y, surface_size), color);
}

Image painted(const std::function<Color(int, int)>& color) {
    Image image(surface_size, surface_size);
    for (int y = 0; y < surface_size; ++y)
        for (int x = 0; x < surface_size; ++x) image.set(x, y, color(x, y));
    return image;
}

// --- plants ---

int lean(Rng& rng) { return rng.range(0, 1) ? 1 : -1; }

void paint_tuft(Image& image, int x, int y, Color tip, int lean) {
    ink(image, x - 1, y, Color(0x223b30));
    ink(image, x, y, Color(0x304b36));
    ink(image, x + lean, y - 1, Color(0x476340));
    ink(image, x - lean, y - 1, Color(0x516c44));
    ink(image, x + lean, y - 2, tip);
    ink(image, x + 2 * lean, y - 3, darkened(tip, 0.08f));
}

void paint_leaf(Image& image, int x, int y, Color tip, int lean) {
    ink(image, x, y + 1, Color(0x302e25));
    ink(image, x + lean, y, darkened(tip, 0.26f));
    ink(image, x, y, tip);
    ink(image, x - lean, y - 1, darkened(tip, 0.13f));
}

void paint_root(Image& image, int x, int y, int length, int lean) {
    for (int i = 0; i < length; ++i) {
        int px = x + i * lean, py = y + i * i / (2 * length);
        ink(image, px, py + 1, Color(0x212d28));
        ink(image, px, py, Color(0x494735));
        if (i < length - 2 && i % 5 < 3) ink(image, px, py - 1, Color(0x62573c));
    }
}

struct Soil {
    const Ramp& green;
    const Ramp& bare;
    int bare_below;
};

// Growth that thins out to bare soil where the broad fields are low.
Image loam(const Soil& soil, const Field& broad, const Field& middle) {
    return painted([&](int x, int y) {
        auto a = static_cast<float>(broad.at(x, y)), b = static_cast<float>(middle.at(x, y));
        auto d = static_cast<float>(fields().detail.at(x, y));
        if (0.73f * b + 0.18f * a + 0.09f * d < static_cast<float>(soil.bare_below))
            return soil.bare[step_of((d + a - 118) / 42)];
        return soil.green[step_of((0.64f * a + 0.28f * b + 0.08f * d - 53) / 30)];
    });
}

// --- stones ---

struct Stones {
    Bed::Lay lay;
    const Ramp& ramp;
    Color silt, seam, rim, pebble;
    std::uint64_t strewn_by;  // a seed
};
const Stones slate{{16, 0.95f, 9959, 8, 5.8f},
                   slate_ramp,
                   Color(0x343e41),
                   Color(0x293138),
                   Color(0x6a726c),
                   Color(0x788071),
                   5491};
const Stones cobbles{{8, 1.27f, 1307, 4, 1.8f, 2.6f},
                     road_ramp,
                     Color(0x514636),
                     Color(0x433a30),
                     Color(0x8f7c62),
                     Color(0x8b7960),
                     6931};

bool in_seam(const Stones& stones, const Bed::Cell& cell) {
    return cell.gap < 1.04f * static_cast<float>(stones.lay.pitch);
}

Color stone_color(const Stones& stones, const Bed::Cell& cell, int x, int y) {
    if (in_seam(stones, cell)) return stones.seam;
    auto s = static_cast<float>(fields().sweep.at(x, y)), d = static_cast<float>(fields().detail.at(x, y));
    Color face =
        stones.ramp[step_of(0.021f * s + 0.01f * d - 1.4f - (0.09f * cell.facet.x + 0.27f * cell.facet.y))];
    bool lit = 0.35f * cell.facet.x + cell.facet.y < -1.8f;
    return lit && cell.gap < 2 * static_cast<float>(stones.lay.pitch) ? stones.rim.mixed(face, 0.28f) : face;
}

void strew_pebbles(Image& image, const Stones& stones) {
    Rng rng(stones.strewn_by);
    for (int i = 0; i < 92; ++i) {
        int x = rng.range(0, surface_size - 1), y = rng.range(0, surface_size - 1);
        if (fields().patch.at(x, y) < 146) continue;
        ink(image, x, y + 1, stones.seam);
        ink(image, x, y, stones.pebble);
        if (i % 3 == 0) ink(image, x + 1, y, darkened(stones.pebble, 0.17f));
    }
}

}

Image grass_surface() {
    const Field &broad = fields().sweep, &middle = fields().patch;
    Image image = loam({grass_ramp, earth_ramp, 88}, broad, middle);
    Rng rng(7189);
    for (int i = 0; i < 245; ++i) {
        int x = rng.range(0, surface_size - 1), y = rng.range(0, surface_size - 1), tone = rng.range(0, 2);
        if (broad.at(x, y) + middle.at(x, y) > 231) paint_tuft(image, x, y, blade_ramp[tone], lean(rng));
    }
    return image;
}

Image forest_surface() {
    const Field &broad = fields().patch, &middle = fields().sweep;
    Image image = loam({forest_ramp, litter_ramp, 106}, broad, middle);
    Rng rng(7351);
    for (int i = 0; i < 27; ++i) {
        int x = rng.range(0, surface_size - 1), y = rng.range(0, surface_size - 1), length = rng.range(5, 14);
        paint_root(image, x, y, length, lean(rng));
    }
    for (int i = 0; i < 206; ++i) {
        int x = rng.range(0, surface_size - 1), y = rng.range(0, surface_size - 1), tone = rng.range(0, 2);
        if (middle.at(x, y) < 169) paint_leaf(image, x, y, leaf_ramp[tone], lean(rng));
    }
    return image;
}

Image rock_surface() {
    Bed bed(slate.lay, fields());
    Image image = painted([&](int x, int y) {
        Bed::Cell cell = bed.at(x, y);
        float moss = 0.51f * static_cast<float>(fields().sweep.at(x, y)) +
                     0.49f * static_cast<float>(fields().patch.at(x, y));
        if (moss <= 161) return stone_color(slate, cell, x, y);
        return in_seam(slate, cell) ? slate.silt : grass_ramp[fields().detail.at(x, y) < 135 ? 1 : 2];
    });
    strew_pebbles(image, slate);
    return image;
}

Image road_surface() {
    Bed bed(cobbles.lay, fields());
    Image image = painted([&](int x, int y) {
        float worn = 0.73f * static_cast<float>(fields().patch.at(x, y)) +
                     0.27f * static_cast<float>(fields().sweep.at(x, y));
        if (worn >= 93) return stone_color(cobbles, bed.at(x, y), x, y);
        return fields().detail.at(x, y) > 173 ? cobbles.silt.mixed(Color(1, 1, 1), 0.05f) : cobbles.silt;
    });
    strew_pebbles(image, cobbles);
    return image;
}

}
