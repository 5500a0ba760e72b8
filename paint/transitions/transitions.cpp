#include "paint/ground/flat.hpp"
#include "paint/ground/terrain_baker.hpp"
#include "paint/toolbox/subject.hpp"

// The cells where two kinds of open ground meet. They have a page of their own, so that the game never has to
// load them: it computes softer edges itself.
namespace qf::paint {

static std::vector<Order> plan() {
    return {{"open_ground", [] { return flat(TerrainBaker().transitions()); }}};
}

static const Subject transitions{"transitions", plan};

}
