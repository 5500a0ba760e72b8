#pragma once

#include "engine/text/lang.hpp"
#include "game/career/flags.hpp"

#include <array>
#include <cstdint>
#include <limits>
#include <span>
#include <vector>

// What a hunter has hunted, found and completed, the achievements earned by it, and the one worn as a title.
namespace qf {

WORDS(AnnalsEvent, defeat, loot, quest, dungeon);

struct AchievementRule {
    std::string id;
    AnnalsEvent event = AnnalsEvent::defeat;
    std::string subject = "*";  // a species, item, quest or lair; "*": any
    int target = 1;
    Bilingual title, name, objective;

    FIELDS(id, event, subject, target, title, name, objective)
};

struct AchievementGroup {
    Bilingual name;
    std::vector<AchievementRule> achievements;
    FIELDS(name, achievements)
};

struct AchievementTable {  // hunt_achievements.json
    std::vector<AchievementGroup> drops;
    FIELDS(drops)
};

struct SpeciesTally {
    Bilingual name;
    int total = 0, elite = 0;

    static void fields(auto& field, auto& tally) {
        field("name", tally.name);
        field("total", tally.total, at_least(0));
        field("elite", tally.elite, at_least(0));
    }
    bool operator==(const SpeciesTally&) const = default;
};

struct HuntAnnals {
    using Counts = std::map<std::string, int>;  // subject to count; "*" is the total

    std::map<std::string, SpeciesTally> species;
    std::map<AnnalsEvent, Counts> counts;
    Flags earned;       // by achievement
    std::string title;  // an earned achievement, or ""

    FIELDS(species, counts, earned, title)
    bool operator==(const HuntAnnals&) const = default;
};

namespace annals {

std::span<const AchievementGroup> achievements();
const AchievementRule* achievement(std::string_view id);

struct Event {
    AnnalsEvent what;
    std::string_view subject;
    Bilingual name = {};  // of a defeated species
    bool elite = false;
};
std::vector<const AchievementRule*> record(HuntAnnals& annals, const Event& event);  // returns what it earned

int progress(const HuntAnnals& annals, const AchievementRule& rule);
std::string display_title(const HuntAnnals& annals);
bool select_title(HuntAnnals& annals, std::string_view id);  // "": none
void sanitize(HuntAnnals& annals);                           // removes invalid entries

}

}
