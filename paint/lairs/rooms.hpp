#pragma once

#include "paint/lairs/part.hpp"

namespace qf::paint {

// The rooms of the shrine below the wilds.
void causeway(Part& room);
void reed_hall(Part& room);
void belfry(Part& room);
void ossuary(Part& room);
void sanctum(Part& room);

void tower_stair(Part& room);
void tower_landing(Part& room);
void tower_lantern(Part& room);

void cave_mouth(Part& room);
void cave_belly(Part& room);

void tomb_wake(Part& room);
void tomb_shelves(Part& room);
void tomb_bed(Part& room);

// The small rooms beside them.
void small_chapel(Part& room);
void small_loft(Part& room);
void small_hollow(Part& room);
void small_tomb(Part& room);

// The hall for trials against guardians, in a picture as large as the canvas: with its own light, and without
// any, for lamps and spells to light.
Picture shrine_hall();
Picture unlit_shrine_hall();
Picture water_of_shrine_hall();  // what moves on it

}
