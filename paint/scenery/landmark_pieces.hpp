#pragma once

#include "paint/scenery/country.hpp"
#include "paint/scenery/masonry.hpp"
#include "paint/toolbox/painting.hpp"

#include <vector>

// What the table of landmarks is painted with. Places count from the upper left corner.
namespace qf::paint {

inline const Ramp& keep_stone = country(Biome::duduzivor_keep).stone;
inline const Ramp& crypt_stone = country(Biome::veilbone_temple).stone;
constexpr Ramp amber_light{0x9c4a34, 0xd87a3c, 0xffb04c, 0xffdc84, 0xfff8d0};
constexpr Ramp violet_light{0x5a3cc8, 0x8a6cf0, 0xbca0ff, 0xe6d8ff, 0xffffff};
constexpr Ramp aqua_light{0x1c6a80, 0x2aa6a8, 0x5ce0c4, 0xb4ffe4, 0xf4fff8};

// Builds solids around a foot that lies at a point of the picture, and lays them into it.
void build_at(Painting& into, Vec2i foot, const Solids& solids, const std::vector<Surface>& surfaces);

// flat on the ground
void carpet(Painting& into, const Ramp& cloth, const Ramp& trim);
void mosaic(Painting& into, const Ramp& inlay, const Ramp& light);
void pool(Painting& into);
void paved_court(Painting& into, const Ramp& ramp, const Ramp* inlay);
void dais(Painting& into);

// walls
void wall_along(Painting& into, const Ramp& ramp, bool crypt);
void wall_down(Painting& into, const Ramp& ramp, bool crypt);
void tower(Painting& into);
void grille(Painting& into);
void small_gate(Painting& into);

// furniture
void column(Painting& into, const Ramp& ramp, bool crypt);
void plinth(Painting& into, const Ramp& ramp);
void lantern(Painting& into, const Ramp& light);
void flag(Painting& into, const Ramp& cloth, bool on_pole);
void sarcophagus(Painting& into, const Ramp& ramp, bool holy);
void brazier(Painting& into, const Ramp& flame, int frame);
void barricade(Painting& into);

// buildings
void doorway(Painting& into, const Ramp& ramp, const Ramp* light);
void refuge(Painting& into);
void bell(Painting& into);
void basin(Painting& into);
void milestone(Painting& into);
void oath_hall(Painting& into);
void oath_side(Painting& into);
void eclipse_gate(Painting& into);
void eclipse_spire(Painting& into);

}
