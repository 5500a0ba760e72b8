#pragma once

#include "game/stage/stage.hpp"

// Ids of the bodies in a trial of another program, on the stage that shows it.
namespace qf::trial_bodies {

inline constexpr BodyId hunter = 1, companion = 2, first_shot = 100;
inline constexpr int steps_per_tick = 2;
// `place`: the foe's index in the state, 0 for the guardian.
constexpr BodyId foe(std::size_t place) { return 3 + place; }

// Moves a body to `at`, and adds it if it is new.
void place(Stage& stage, BodyId id, Side side, Vec2 at, AnyLook look);
void remove(Stage& stage, BodyId id);

}
