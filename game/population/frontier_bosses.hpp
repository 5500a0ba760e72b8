#pragma once

#include "game/population/wilds.hpp"

#include <set>

namespace qf {

// Great ones who live at the frontier: the ruler of a stretch of cliffs, the giant of a country, a legend, or
// a witch. There is at most one per chunk, with some distance between them, and it is never long until the
// next.
class FrontierBosses : public Encounter {
public:
    explicit FrontierBosses(Wilds& wilds) : wilds_(wilds) {}

    void step() override;
    // Returns whether one was placed.
    bool try_frontier_boss(Vec2 at, Rng& rng);
    static bool frontier_boss_slot_available(const Stage& stage);

private:
    bool has_room(Vec2 at) const;
    // There is room for its whole body, and no hunter sees it.
    bool fits(const CreatureEntry& entry, Vec2 at) const;
    bool place_ruler(Vec2 at);
    bool comes(const CreatureEntry& giant) const;  // once per hunt
    Species pending_frontier_giant(Biome biome, Rng& rng) const;
    void place(const CreatureEntry& entry, Vec2 at);
    void place_giant(const CreatureEntry& giant, Vec2 at);
    void place_frontier_epic(Vec2 at, Rng& rng);

    Wilds& wilds_;
    std::set<std::pair<int, int>> spent_;  // chunks that have had one
    int misses_ = 0, legendary_misses_ = 0;
    float next_look_s_ = 1;
};

}
