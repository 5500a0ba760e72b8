#pragma once

#include "game/career/contracts.hpp"
#include "game/content/biome.hpp"
#include "game/world/world.hpp"

// Where the great ones of the old stories live, for players who look for them.
namespace qf {

struct GreatHome {
    const CreatureEntry* who = nullptr;
    Biome country = biomes::default_biome;
    int level = 1;                          // the least that a hunter needs
    const EndgameDrop* contract = nullptr;  // null: they can be met without one
    bool once = false;                      // hunters who have killed them don't meet them again

    // Returns a place in the middle of their country, or at the way in. Great ones that roam appear
    // while a hunter is on the way there.
    std::optional<Vec2> place(const World& world) const;
};

const GreatHome* home_of(std::string_view great_one);  // returns null if unknown
const CreatureEntry* bridge_giant();                   // the one in front of the first keep; null if none

// The first great one that a hunter hasn't killed yet and can face. Returns null if none is left.
const GreatHome* next_great_one(const HunterState& hunter);

}
