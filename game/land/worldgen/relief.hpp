#pragma once

#include "game/land/worldgen/course.hpp"
#include "game/land/worldgen/seas.hpp"

namespace qf::worldgen {

// How the land rises and falls, seen from far above: ranges wind across it, with plains between them. Around
// the start one great range and one great river give it its shape.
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
