#pragma once

#include "game/career/reward_skills.hpp"
#include "game/content/biome.hpp"

// The rival hunters, and where they may be met. Each is a build of the catalogue, so adding a bounty hunter
// there adds a rival.
namespace qf {

struct RivalHuntEntry {
    std::string hunter;  // their build in the catalogue
    Bilingual name, style;
    std::vector<std::string> biomes;  // none: everywhere
    int min_level = 1;
    std::string id;                                      // of this week's encounter; "": an ordinary one
    std::optional<RewardSkillRecord> projectile_reward;  // the technique that it teaches

    bool eligible(Biome biome, int level) const;
};

// The rivals who can be met anywhere this week: living/hunter_encounters.json.
struct WeeklyRivals {
    struct Encounter {
        std::string id, hunter;
        std::optional<RewardSkillRecord> projectile_reward;
        FIELDS(id, hunter, projectile_reward)
    };
    double version = 0;
    std::vector<Encounter> encounters;

    FIELDS(version, encounters)
};
// Reads the file each time, because it may change while the game runs. Returns an empty list without one.
WeeklyRivals load_weekly();

// This week's first, then all others by id.
std::vector<RivalHuntEntry> hunt_entries(const WeeklyRivals& weekly);
Bilingual display_name_for(const std::string& hunter);  // the id itself if it is unknown

}
