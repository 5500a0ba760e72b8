#pragma once

#include "game/creatures/creature.hpp"

namespace qf {

// A creature that waits in a stage of a lair: a species, or a great one by its archetype ("orun", "hag",
// "dragon", "pyre", "colossus"), and its rank there.
struct DungeonActor {
    CreatureEntry species;
    CreatureRank rank = CreatureRank::regular;
    int level = 0;  // 0: the hunter's level
};

Creature& spawn_dungeon_actor(Stage& stage, const DungeonActor& actor, Vec2 at, std::string_view lair);

}
