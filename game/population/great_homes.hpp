#pragma once

#include "game/career/contracts.hpp"
#include "game/content/biome.hpp"
#include "game/world/world.hpp"

// Where the great ones of the old stories live, for whoever looks for them.
namespace qf {

struct GreatHome {
    const CreatureEntry* who = nullptr;
    Biome country = biomes::default_biome;
    int level = 1;                          // at least
    const EndgameDrop* contract = nullptr;  // null: they are met without one
    bool once = false;                      // whoever has felled them doesn't meet them again

    // In the heart of their country, or the way in. Those that roam come while somebody is on the way there.
    std::optional<Vec2> place(const World& world) const;
};

const GreatHome* home_of(std::string_view great_one);  // null: unknown
const CreatureEntry* bridge_giant();                   // who lies before the first keep; null: nobody

// Of those that a hunter hasn't felled and can stand up to: the one that came first. Null: none is left.
const GreatHome* next_great_one(const HunterState& hunter);

}
