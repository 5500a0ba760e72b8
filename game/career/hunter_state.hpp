#pragma once

#include "game/career/annals.hpp"
#include "game/career/belongings.hpp"
#include "game/career/biomes.hpp"
#include "game/career/companions.hpp"
#include "game/career/contracts.hpp"
#include "game/career/discoveries.hpp"
#include "game/career/frontier.hpp"
#include "game/career/gold_metrics.hpp"
#include "game/career/lairs.hpp"
#include "game/career/mounts.hpp"
#include "game/career/rivals.hpp"
#include "game/career/training.hpp"
#include "game/career/travels.hpp"
#include "game/career/wardrobe.hpp"
#include "game/career/workshop.hpp"
#include "game/career/world_marks.hpp"
#include "game/skills/hunter_class.hpp"
#include "game/skills/hunter_skills.hpp"

namespace qf {

inline constexpr Between count_limits = between(0, 2e9), gold_limits = between(0, 1e15);  // avoid overflows

// Everything that is saved about a hunter, with a member for each subject. A default one is a new hunter.
struct HunterState {
    std::string class_id{default_class};
    int level = 1;
    int kills = 0, risk_xp = 0;  // below level 60, their sum gives the level
    std::int64_t gold = 0;
    int stones = 0, snares = 0;
    bool has_blade = false, rune_granted = false;  // things that only happen once

    HunterSkills skills;
    Training training;
    Belongings items;
    Companions companions;
    Mounts mounts;
    Workshop workshop;
    Wardrobe wardrobe;
    BiomeRecords biomes;
    Contracts contracts;
    Discoveries discoveries;
    LairRecords lairs;
    RivalRecords rivals;
    Frontier frontier;
    Travels travels;
    WorldMarks world_marks;
    GoldMetrics gold_metrics;
    HuntAnnals hunt_annals;

    static void fields(auto& field, auto& hunter) {
        field("class_id", hunter.class_id);
        field("level", hunter.level, between(1, progression::level_cap));
        field("kills", hunter.kills, count_limits);
        field("risk_xp", hunter.risk_xp, count_limits);
        field("gold", hunter.gold, gold_limits);
        field("stones", hunter.stones, count_limits);
        field("snares", hunter.snares, count_limits);
        field("has_blade", hunter.has_blade);
        field("rune_granted", hunter.rune_granted);
        HunterSkills::fields(field, hunter.skills);
        Training::fields(field, hunter.training);
        Belongings::fields(field, hunter.items);
        Companions::fields(field, hunter.companions);
        Mounts::fields(field, hunter.mounts);
        Workshop::fields(field, hunter.workshop);
        Wardrobe::fields(field, hunter.wardrobe);
        field("hunt_biomes", hunter.biomes);
        Contracts::fields(field, hunter.contracts);
        Discoveries::fields(field, hunter.discoveries);
        LairRecords::fields(field, hunter.lairs);
        RivalRecords::fields(field, hunter.rivals);
        Frontier::fields(field, hunter.frontier);
        Travels::fields(field, hunter.travels);
        WorldMarks::fields(field, hunter.world_marks);
        field("gold_metrics", hunter.gold_metrics);
        field("hunt_annals", hunter.hunt_annals);
    }
    bool operator==(const HunterState&) const;
};

// How many of the required kills are done since the count was `start`; 0 if it is negative (not begun).
inline int kills_since(const HunterState& hunter, int start, int wanted) {
    return start < 0 ? 0 : std::clamp(hunter.kills - start, 0, wanted);
}

// Attribute points, and skill points if they can buy something.
int points_to_spend(const HunterState& hunter);

std::vector<std::int64_t> owned_uids(const HunterState& hunter);  // of items, companions and mounts
void reserve_uids(HunterState& hunter);                           // new things get ids above them

// A character file: the hunter, and the name of the player.
struct CharacterSave {
    static constexpr int current_version = 2;

    int version = current_version;
    std::string player_name;
    std::string solo_world;  // the open world's label; empty in a main save
    std::int64_t solo_world_seed = -1;
    HunterState hunter;

    static void fields(auto& field, auto& save) {
        field("version", save.version);
        field("player_name", save.player_name);
        field("solo_world", save.solo_world);
        field("solo_world_seed", save.solo_world_seed);
        HunterState::fields(field, save.hunter);
    }
};

}
