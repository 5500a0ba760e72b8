#pragma once

#include "game/stage/stage.hpp"

// Everybody in a trial of another program, by the name that they have on the stage which shows it.
namespace qf::trial_bodies {

inline constexpr BodyId hunter = 1, companion = 2, first_shot = 100;
inline constexpr int steps_per_tick = 2;
constexpr BodyId foe(std::size_t place) {
    return 3 + place;
}  // the guardian first, as the state tells of them

// Where they are by now. Whoever wasn't there comes.
void place(Stage& stage, BodyId id, Side side, Vec2 at, AnyLook look);
void remove(Stage& stage, BodyId id);

}
