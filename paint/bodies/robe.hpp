#pragma once

#include "paint/bodies/boss_move.hpp"
#include "paint/bodies/skeleton.hpp"

namespace qf::paint {

// A robed body with long sleeves. Everything that is special to a boss is added to it.
struct Robe {
    ClayModel m;
    Stance s;
    Vec3 high, hip, chest, head;
    std::array<Vec3, 2> hands;  // far, near

    struct Cut {
        float tall, width, hunch, hem;
    };

    Robe(const BossMove& move, const Cut& cut, const Clay& cloth, const Clay& sleeve, const Clay& skin,
         float hover);
    void magic(float size, const Clay& light);  // in both hands
};

}
