#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// Seven places of a squad on its way: one in front, two at its sides, four behind. `outward` leads away from
// the hunter.
std::vector<Vec2> swarm_formation(Vec2 anchor, Vec2 outward);

struct SquadOrder {
    Vec2 anchor{0, 0};
    std::span<const Vec2> positions;  // one for each creature
    int danger = 0;
    bool army = false, elite_lead = false;
};

// Creatures that already know whom they hunt.
std::vector<Creature*> spawn_swarm_escort(Wilds& wilds, Rng& rng, const SquadOrder& order);

// Whoever plays reads it, and sees whence they come.
void announce_swarm(Stage& stage, std::string_view key, Vec2 direction, bool warlord, int amount = 0);

// --- how many come, by how far their hunter has come: 0 to 1 ---
int swarm_size_ceiling(int danger, double progress);  // of a wave
int swarm_near_limit(int danger, double progress);    // around the hunter
int swarm_squad_limit(double progress);

}
