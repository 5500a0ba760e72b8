#pragma once

#include "game/rewards/great_kills.hpp"

namespace qf {

// What a kill earns. Code that only needs to know of a death, like a keep or the companions, is an encounter
// of its own.
class KillRewards : public Encounter {
public:
    // `records`: kills count for the biomes, trophies and mounts of the hunter. They don't in a dungeon or in
    // the army's battle.
    KillRewards(Session& session, Hunter& hunter, Drops& drops, const GreatKills& great, bool records)
        : session_(session), hunter_(hunter), drops_(drops), great_(great), records_(records) {}

    void begin() override { trophy_luck_.reseed(stage().world.hunt_seed() ^ 51806u); }
    void creature_died(Creature& creature, const Hit& last) override;

    const std::vector<std::string>& felled_by_party() const { return felled_; }  // the great ones, by name

private:
    static constexpr double essence_chance = 0.08, rune_chance = 0.05;

    // In the order in which a kill passes through them: each may depend on changes by those before it.
    void record_for_party(const Creature& creature);
    void record_defeat(const Creature& creature);
    void grant_cosmetic(const Creature& creature);
    void show_death(const Creature& creature, const Hit& last);
    void drop_spoils(const Creature& creature);
    void drop_dragon_gifts(const Creature& creature);
    void drop_rune(const DropOrigin& where);
    void feed_flasks();
    void credit_experience(const Creature& creature);
    bool grant_level_ups(int mastery_points);
    void show_level_up(std::vector<TextValue> points);
    void tell_mastery(const mastery::Gain& gain);
    void crown_duo(const Creature& creature);
    void claim_trophy(const Creature& creature);

    void hint(std::string_view key, std::vector<TextValue> with = {});

    Session& session_;
    Hunter& hunter_;
    Drops& drops_;
    const GreatKills& great_;
    const bool records_;
    Rng trophy_luck_;  // for elites only: the same world gives the same sequence
    std::vector<std::string> felled_;
    int soldiers_ = 0;              // killed soldiers of the dark army
    std::uint64_t burst_step_ = 0;  // the step of the bursts below
    std::vector<Vec2i> burst_cells_;
};

}
