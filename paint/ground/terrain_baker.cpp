#include "paint/ground/terrain_baker.hpp"

#include "engine/base/hash.hpp"
#include "paint/ground/surfaces.hpp"

#include <functional>

namespace qf::paint {

namespace {

using namespace ground_art;
constexpr int half_tile = tile / 2;

void fill_cell(Image& atlas, int column, int row, const std::function<Color(int, int)>& color) {
    for (int y = 0; y < tile; ++y)
        for (int x = 0; x < tile; ++x) atlas.set(column * tile + x, row * tile + y, color(x, y));
}

Vec2i place_of_phase(int phase) { return Vec2i(phase % phase_edge, phase / phase_edge) * tile; }

Color wrapped(const Image& surface, Vec2i place) {
    return surface.get(floor_mod(place.x, surface_size), floor_mod(place.y, surface_size));
}

Color water(int variant, int x, int y) {
    Color base = Color(0x0e242c).mixed(Color(1, 1, 1), 0.035f * static_cast<float>(variant)), color = base;
    int across = x + tile * variant, band = (y + 2 * variant) % 6, stagger = (across + y) & 1;
    auto speck = static_cast<float>(chance_at(across, y, 7 + variant));
    if (band == 0 && stagger == 0) color = base.mixed(Color(0x17414d), 0.8f);
    if (band == 1 && stagger == 1) color = base.mixed(Color(0x17414d), 0.35f);
    if (speck < 0.05f)
        color = Color(0x0a1b21);
    else if (speck > 0.972f - 0.004f * static_cast<float>(variant))
        color = Color(0x245a66);
    if (variant >= 2 && speck > 0.996f) color = base.mixed(Color(0x59d6e6), 0.55f);
    return color;
}

// How far inside the upper material a pixel of a transition is, from about 0.5 to -0.5.
float covered(int mask, int x, int y) {
    auto corner = [mask](int bit) { return mask & bit ? 1.0f : 0.0f; };
    float u = (static_cast<float>(x) + 0.5f) / tile, v = (static_cast<float>(y) + 0.5f) / tile;
    float field = qf::lerp(qf::lerp(corner(1), corner(2), u), qf::lerp(corner(4), corner(8), u), v);
    float wobble = 0.058f * std::sin(tau * static_cast<float>(x + y) / tile) +
                   0.037f * std::sin(tau * static_cast<float>(2 * x - y) / tile);
    return field + wobble - 0.5f;
}

}

TerrainBaker::TerrainBaker()
    : surfaces_{Image(), grass_surface(), forest_surface(), rock_surface(), road_surface()} {}

Image TerrainBaker::surfaces() const {
    Image atlas(surfaces_size.x, surfaces_size.y);
    for (int variant = 0; variant < variants; ++variant)
        fill_cell(atlas, variant, 0, [&](int x, int y) { return water(variant, x, y); });
    for (Tile material : {Tile::grass, Tile::forest, Tile::rock, Tile::road}) {
        int column = static_cast<int>(material) * variants;
        auto copy_phase = [&](int phase, int to_column, int to_row) {
            Vec2i from = place_of_phase(phase);
            fill_cell(atlas, to_column, to_row,
                      [&](int x, int y) { return surface(material).get(from.x + x, from.y + y); });
        };
        for (int phase = 0; phase < phase_count; ++phase) copy_phase(phase, column, phase);
        for (int variant = 1; variant < variants; ++variant) copy_phase(13 * variant, column + variant, 0);
    }
    return atlas;
}

Image TerrainBaker::transitions() const {
    constexpr Color rim(0.057f, 0.093f, 0.08f);
    Image atlas(transitions_size.x, transitions_size.y);
    for (int phase = 0; phase < phase_count; ++phase)
        for (int pair = 0; pair < static_cast<int>(transition_pairs.size()); ++pair)
            for (int mask = 1; mask < corner_masks - 1; ++mask)
                fill_cell(atlas, pair * corner_masks + mask, phase, [&](int x, int y) {
                    const Pair& materials = transition_pairs[static_cast<std::size_t>(pair)];
                    float inside = covered(mask, x, y);
                    Color color = wrapped(surface(inside > 0 ? materials.over : materials.under),
                                          place_of_phase(phase) + half_tile + Vec2i(x, y));
                    return inside > 0 && inside < 0.077f ? color.mixed(rim, 0.18f) : color;
                });
    return atlas;
}

}
