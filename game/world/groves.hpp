#pragma once

#include "game/content/tiles.hpp"

// What rules a place as far as one can see: slow hills, each about -1000 to 1000 and mostly within 400.
namespace qf {

struct Grove {
    int species;  // which of a country's trees
    int bloom;    // where they, and the flowers between them, blossom
    int open;     // high in clearings, low where a wood is dense
    int damp;     // high where trees grow old, grass high and mushrooms at all
};
Grove grove_at(Vec2 place);

}
