#pragma once

#include "game/population/wilds.hpp"

#include <set>

namespace qf {

// Great ones who live at the frontier: the ruler of a stretch of cliffs, the giant of a country, a legend, or
// a witch. One for a chunk at most, well apart, and never long without one.
class FrontierBosses : public Encounter {
public:
    explicit FrontierBosses(Wilds& wilds) : wilds_(wilds) {}

    void step() override;
    // Whether one came to live there.
    bool try_frontier_boss(Vec2 at, Rng& rng);
    static bool frontier_boss_slot_available(const Stage& stage);

private:
    bool has_room(Vec2 at) const;
    bool fits(const CreatureEntry& entry, Vec2 at) const;  // its whole body, and nobody sees it
    bool place_ruler(Vec2 at);
    bool comes(const CreatureEntry& giant) const;  // once in a hunt
    Species pending_frontier_giant(Biome biome, Rng& rng) const;
    void place(const CreatureEntry& entry, Vec2 at);
    void place_giant(const CreatureEntry& giant, Vec2 at);
    void place_frontier_epic(Vec2 at, Rng& rng);

    Wilds& wilds_;
    std::set<std::pair<int, int>> spent_;  // chunks that have had theirs
    int misses_ = 0, legendary_misses_ = 0;
    float next_look_s_ = 1;
};

}
