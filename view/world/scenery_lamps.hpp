#pragma once

#include "game/land/chunk.hpp"
#include "view/atmosphere/lamp.hpp"

namespace qf {

// A light that goes out with its plant.
struct PlantLamp {
    Lamp lamp;
    const Prop* plant = nullptr;
    bool is_out = false;
};

// The lights among a chunk's scenery: of mushrooms and trees, and of ruins, market posts and the like.
std::vector<PlantLamp> plant_lamps_of(const Chunk& chunk);
std::vector<Lamp> lamps_of(const Chunk& chunk);
void add_windows(std::vector<Lamp>& lamps, const HousePlan& house);

}
