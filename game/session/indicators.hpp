#pragma once

#include "engine/files/files.hpp"
#include "game/career/hunter_state.hpp"
#include "game/skills/spell_sigil.hpp"

#include <set>

// Which mark a player sees where a skill is aimed. The choice belongs to the player: in a co-op game it stays
// their own, whatever character they play.
namespace qf {

using IndicatorChoices = std::map<std::string, std::string>;  // skill to choice; none: its own mark

struct IndicatorProfile {
    IndicatorChoices choices;
    std::set<std::string, std::less<>> themes;  // earned by the hunter it belongs to
};

// The choices of a co-op host, kept beside the party's character and written back into the host's own save.
struct HostIndicators : IndicatorProfile {
    files::Path owner;  // the save file that they belong to
    bool dirty = false;
};

// Whose choices hold at this moment: a guest's, else a host's, else those of the hunter who is logged in.
struct ActiveIndicators {
    std::optional<IndicatorProfile> guest;
    std::optional<HostIndicators> host;
    std::set<std::string, std::less<>> account_themes;  // never saved

    const IndicatorChoices& choices(const HunterState& hunter) const;
    std::string_view choice(const HunterState& hunter, std::string_view skill) const;
    bool theme_available(const HunterState& hunter, std::string_view choice) const;
    bool choose(HunterState& hunter, std::string_view skill, std::string_view choice);  // true: it changed
};

namespace indicators {

bool can_customize(const HunterState& hunter, std::string_view skill);
bool is_earned(const IndicatorTheme& theme, const HunterState& hunter);  // by the hunter, not their account
std::set<std::string, std::less<>> earned_themes(const HunterState& hunter);
void sanitize(IndicatorChoices& choices);

IndicatorProfile read_profile(const files::Path& save);  // nothing where there is no sound save
bool write_choices(const files::Path& save, const IndicatorChoices& choices);  // and nothing else of it

// What the hosting page answers about the player's account; nothing of it is ever saved.
std::set<std::string, std::less<>> account_themes(int status, std::string_view reply);

}

}
