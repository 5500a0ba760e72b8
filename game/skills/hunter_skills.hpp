#pragma once

#include "game/content/skill_slots.hpp"
#include "game/skills/skill_def.hpp"

#include <utility>

// What a hunter has made of their class: points, learned nodes, the six skills ready to use, and mastery. The
// rules for it are in learning.hpp, mastery.hpp and effective_skill.hpp.
namespace qf {

inline constexpr int initial_skill_points = 3;

// Kill credits count from level 60 on and determine the mastery level and prestige. Ranks are bought in nodes
// of a specialization.
struct MasteryRecord {
    int kills = 0;
    std::vector<std::pair<std::string, int>> ranks;  // in order of purchase

    static void fields(auto& field, auto& mastery) {
        field("kills", mastery.kills, at_least(0));
        field("ranks", mastery.ranks);
    }
    bool operator==(const MasteryRecord&) const = default;
};

struct HunterSkills {
    int skill_points = initial_skill_points;
    std::vector<std::string> learned_nodes{"root_cleave"};    // in order of learning
    std::array<std::string, skill_slot_count> skill_loadout;  // "" is an empty slot
    // skill and chosen modifier
    std::vector<std::pair<std::string, std::string>> skill_modifiers;
    MasteryRecord mastery;

    // Skills that are in no tree: rewards and alchemical variants. Not saved, but created from what is saved.
    std::vector<SkillRef> reward_skills;

    static void fields(auto& field, auto& skills) {
        field("skill_points", skills.skill_points, between(-1e9, 1e9));  // leaves room for additions
        field("learned_nodes", skills.learned_nodes);
        field("skill_loadout", skills.skill_loadout);
        field("skill_modifiers", skills.skill_modifiers);
        field("mastery", skills.mastery);
    }
    bool operator==(const HunterSkills&) const = default;
};

}
