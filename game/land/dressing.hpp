#pragma once

#include "engine/records/fields.hpp"
#include "game/content/biome.hpp"
#include "game/content/tiles.hpp"

#include <optional>
#include <vector>

// The things on a chunk's ground, as data: the view finds the pictures. They depend on the land and the seed
// alone, so all peers and every later visit see the same.
namespace qf {

constexpr int scenery_variants = 5;  // variants of each kind

struct Prop {
    PropKind kind = PropKind::tree_a;
    std::uint8_t variant = 0;
    bool loose = false;  // a rock that can be lifted or broken
    float age = 0;       // 0 to 1: how far it has grown
    Vec2 foot{0, 0};
    std::optional<Vec2> sapling, fern;  // grow beside it, and are removed with it
};

constexpr bool is_tree(PropKind kind) { return kind <= PropKind::lake_willow; }
constexpr bool is_fragile(const Prop& prop) { return prop.kind <= PropKind::bush || prop.loose; }

// Small things on the ground between the trees.
WORDS(Undergrowth, fern, stump, log, pebbles, drift);
constexpr int undergrowth_variants = 3;

struct LowGrowth {
    Undergrowth kind = Undergrowth::fern;
    std::uint8_t variant = 0;
    Vec2 foot{0, 0};
};

// One of the great ruins of the fen.
struct FenRuin {
    enum class Form : std::uint8_t { gate, broken, vault, foundations, spring };
    Form form = Form::gate;
    Vec2 foot{0, 0};
    Vec2 scale{1, 1};
    float phase = 0;  // 0 to 1: offsets the pulse of its fracture
    bool mirrored = false, overgrown = false;
};

// What belongs to a settlement besides its houses.
struct Fixture {
    enum class Kind : std::uint8_t { stall, post, well, crate, courtyard };
    Kind kind = Kind::crate;
    std::uint8_t faction = 0;  // 0 to 2: the faction whose colours a stall or post shows
    Vec2 foot{0, 0};           // the middle of its ground line; of a courtyard, its centre
    float scale = 1;
};

// Things around houses and along roads. A fence is a row of hurdles with gaps for walkers: every 28 pixels
// from west to east, and every 24 from north to south. Beds and crops are 60 by 40, centred on their foot.
WORDS(Furnishing, fence, stile, fence_down, wood_pile, hay, barrels, way_lamp, vegetables, greens, crops,
      threshold);
constexpr bool is_flat(Furnishing kind) { return kind >= Furnishing::vegetables; }

struct Furniture {
    Furnishing kind = Furnishing::fence;
    Vec2 foot{0, 0};
};

struct Dressing {
    std::vector<Prop> props;
    std::vector<LowGrowth> undergrowth;
    std::vector<Furniture> yards;
    std::vector<Vec2> flowers, grass;  // the feet of tufts
    std::vector<FenRuin> ruins;
    std::vector<Fixture> fixtures;
    std::optional<Vec2> arena;      // where a great one of this country is met; a mark surrounds it
    std::optional<Vec2> town_sign;  // points north, to the watch town
    std::optional<Vec2> rooks;      // a flock perches around it
};

}
