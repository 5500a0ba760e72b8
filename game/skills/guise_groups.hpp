#pragma once

#include "game/skills/elements.hpp"

namespace qf {

// The groups that are drawn by a common function. The shader guises.glsl numbers the members of each from 0,
// so add new ones at the end of their line.
struct GuiseGroup {
    Guise first, end;  // `end`: the first one behind it
    constexpr bool has(Guise guise) const { return guise >= first && guise < end; }
    constexpr int place_of(Guise guise) const { return static_cast<int>(guise) - static_cast<int>(first); }
};
inline constexpr GuiseGroup worn_guises{Guise::moths, Guise::cleaver},
    steel_guises{Guise::cleaver, Guise::feather}, arrow_guises{Guise::feather, Guise::lance},
    bolt_guises{Guise::lance, Guise::horns}, mark_guises{Guise::eye, static_cast<Guise>(words<Guise>.size())};

}
