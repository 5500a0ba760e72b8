#pragma once

#include "game/land/worldgen/climate.hpp"

namespace qf::worldgen {

// What each chunk is: its biome, and which chunks have settlements, lairs and keeps. Those are chosen for
// each block of 4 by 4 chunks.
class Countries {
public:
    Countries(const Realm& realm, const Regions& regions, Seas& seas, Climate& climate)
        : realm_(realm), regions_(regions), seas_(seas), climate_(climate) {}

    Biome biome(Vec2i chunk);
    Biome land(Vec2i chunk);  // of the country around, ignoring keeps and temples
    bool mountainous(Vec2i chunk) { return is_mountainous(biome(chunk)); }
    // Roads don't cross it.
    bool sealed(Vec2i chunk) { return is_built(biome(chunk)) || seas_.at_sea(chunk); }

    Vec2i settlement(Vec2i block);  // chunk of the block's settlement
    bool has_settlement(Vec2i chunk);
    Vec2i lair(Vec2i block);  // the chunk of its lair entrance; that of its settlement if it has none
    Vec2i keep(Vec2i block);  // the chunk of its keep, with its temple to the south; `nowhere` if it has none

    static constexpr Vec2i nowhere{1 << 30, 1 << 30};

private:
    const Realm& realm_;
    const Regions& regions_;
    Seas& seas_;
    Climate& climate_;
    Cache<Vec2i> settlements_, lairs_, keeps_;
};

}
