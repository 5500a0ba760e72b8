#pragma once

#include "game/content/skill_slots.hpp"
#include "game/skills/skill_def.hpp"

#include <utility>

// What a hunter has made of their class: points, learned nodes, the six skills at hand, and mastery. The
// rules over it stand in learning.hpp, mastery.hpp and effective_skill.hpp.
namespace qf {

inline constexpr int initial_skill_points = 3;

// Credits count from level 60 on and give the mastery level and prestige; ranks are bought in specialization
// nodes.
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
    std::vector<std::string> learned_nodes{"root_cleave"};             // in order of learning
    std::array<std::string, skill_slot_count> skill_loadout;           // "" is an empty slot
    std::vector<std::pair<std::string, std::string>> skill_modifiers;  // skill to the modifier chosen for it
    MasteryRecord mastery;

    // Skills that no tree holds: rewards and alchemical variants. Not saved, but made again from what is.
    std::vector<SkillRef> reward_skills;

    static void fields(auto& field, auto& skills) {
        field("skill_points", skills.skill_points, between(-1e9, 1e9));  // with room to count on
        field("learned_nodes", skills.learned_nodes);
        field("skill_loadout", skills.skill_loadout);
        field("skill_modifiers", skills.skill_modifiers);
        field("mastery", skills.mastery);
    }
    bool operator==(const HunterSkills&) const = default;
};

}
