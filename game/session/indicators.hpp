#pragma once

#include "engine/files/files.hpp"
#include "game/career/hunter_state.hpp"
#include "game/skills/spell_sigil.hpp"

#include <set>

// The mark that a player sees where a skill is aimed. The choice belongs to the player: in a co-op game they
// keep their own, whatever character they play.
namespace qf {

using IndicatorChoices = std::map<std::string, std::string>;  // skill to choice; missing: its own mark

struct IndicatorProfile {
    IndicatorChoices choices;
    std::set<std::string, std::less<>> themes;  // earned by the hunter who owns the profile
};

// The choices of a co-op host. The party's character uses them; they are saved with the host's hunter.
struct HostIndicators : IndicatorProfile {
    files::Path owner;  // the save file that they belong to
    bool dirty = false;
};

// The choices that apply at the moment: a guest's, else a host's, else those of the logged-in hunter.
struct ActiveIndicators {
    std::optional<IndicatorProfile> guest;
    std::optional<HostIndicators> host;
    std::set<std::string, std::less<>> account_themes;  // never saved

    const IndicatorChoices& choices(const HunterState& hunter) const;
    std::string_view choice(const HunterState& hunter, std::string_view skill) const;
    bool theme_available(const HunterState& hunter, std::string_view choice) const;
    bool choose(HunterState& hunter, std::string_view skill, std::string_view choice);  // true if it changed
};

namespace indicators {

bool can_customize(const HunterState& hunter, std::string_view skill);
bool is_earned(const IndicatorTheme& theme, const HunterState& hunter);  // ignores account themes
std::set<std::string, std::less<>> earned_themes(const HunterState& hunter);
void sanitize(IndicatorChoices& choices);

IndicatorProfile read_profile(const files::Path& save);  // empty if there is no readable save
bool write_choices(const files::Path& save, const IndicatorChoices& choices);  // changes nothing else

// Reads the web page's reply about the player's account. None of it is ever saved.
std::set<std::string, std::less<>> account_themes(int status, std::string_view reply);

}

}
