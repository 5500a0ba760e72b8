#pragma once

#include "game/land/worldgen/course.hpp"
#include "game/land/worldgen/seas.hpp"

namespace qf::worldgen {

// The large shapes of the land: mountain ranges with plains between them. Around the start, there are one
// great range and one great river.
class Relief {
public:
    Relief(const Realm& realm, Seas& seas);

    int crest(Vec2i tile) const;  // 400 and more on the spine of a range, below 0 outside of it
    Course::Foot great_river(Vec2i tile) const { return river_.nearest(bent(tile)); }

private:
    Vec2i bent(Vec2i tile) const;

    const Realm& realm_;
    Course range_, river_;
};

}
