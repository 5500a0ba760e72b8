#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// The seven places of a marching squad: one in front, two at its sides, four behind. `outward` leads away
// from the hunter.
std::vector<Vec2> swarm_formation(Vec2 anchor, Vec2 outward);

struct SquadOrder {
    Vec2 anchor{0, 0};
    std::span<const Vec2> positions;  // one for each creature
    int danger = 0;
    bool army = false, elite_lead = false;
};

struct Squad {
    std::vector<Creature*> creatures;
    Bilingual horde;  // its name, if these are exactly the creatures of a horde
};

// Spawns creatures that already have a target.
Squad spawn_swarm_escort(Wilds& wilds, Rng& rng, const SquadOrder& order);

// Shows a notice to players, and the direction from which the creatures come.
void announce_swarm(Stage& stage, std::string_view key, Vec2 direction, bool warlord,
                    std::vector<TextValue> with = {});

// --- how many come, depending on the hunter's progress: 0 to 1 ---
int swarm_size_ceiling(int danger, double progress);  // of a wave
int swarm_near_limit(int danger, double progress);    // around the hunter
int swarm_squad_limit(double progress);

}
