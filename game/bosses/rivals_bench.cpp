#include "game/bosses/rival_roster.hpp"
#include "game/content/check_reading.hpp"

#include <algorithm>

// Reports faults in this week's encounters, which a running game skips silently.
namespace qf {

static void check_weekly(const bench::Report& report) {
    constexpr std::string_view file = "living/hunter_encounters.json";
    check_reading_file<WeeklyRivals>(report, std::string(file));
    const WeeklyRivals weekly = load_weekly();
    const std::vector<RivalHuntEntry> met = hunt_entries(weekly);
    for (const WeeklyRivals::Encounter& row : weekly.encounters) {
        if (std::ranges::find(met, row.id, &RivalHuntEntry::id) == met.end())
            report(file, row.id, "names no known rival hunter");
        if (row.projectile_reward && !reward_skills::can_be_cast(*row.projectile_reward))
            report(file, row.id, "teaches a technique that can't be cast");
    }
}

static const bench::Check weekly_rivals{"weekly rivals", check_weekly};

}
