#include "paint/ground/flat.hpp"
#include "paint/ground/terrain_baker.hpp"
#include "paint/toolbox/subject.hpp"

// The cells where two kinds of open ground meet. They fill a page of their own, and the game finds softer
// edges by itself, so that it never has to load them.
namespace qf::paint {

static std::vector<Order> plan() {
    return {{"open_ground", [] { return flat(TerrainBaker().transitions()); }}};
}

static const Subject transitions{"transitions", plan};

}
