#pragma once

#include "game/career/travels.hpp"
#include "game/career/wardrobe.hpp"

// The hunters that this installation knows. A hunter is known by name alone.
namespace qf {

struct HunterState;

// Yes, or what to tell the player why not.
struct Answer {
    std::string problem;
    explicit operator bool() const { return problem.empty(); }
};

// What the player chose for a new hunter.
struct NewHunter {
    std::string class_id;
    std::vector<std::string> starter;  // skill ids; none: what the class recommends
    TrailLook look;
};

struct SaveListRow {
    std::string name;
    int level = 1;
    TrailLook look;
    std::string class_id;
    HuntResume resume;
    std::filesystem::file_time_type last_played;
    bool damaged = false;  // so this is the save before
};

namespace accounts {

bool is_valid_name(std::string_view name);  // 1 to 24 characters, none of them a control character
std::string_view class_name(std::string_view class_id);  // the base_class_display
std::string class_display(const HunterState& hunter);    // the title earned, else that of the class
bool character_save_exists(std::string_view name);
bool is_free(std::string_view name);  // nobody has it, or nobody can read their save any more

// Saves that came from elsewhere under a name that no hunter can have, like "Mira (1).json", get one that
// leads to them.
void rename_misnamed_saves();
std::vector<SaveListRow> list_saves();     // main saves only, by file name
std::optional<SaveListRow> last_played();  // whom the title names; none: there is nobody yet
// Who looks around in lairs for a player. They have no life of their own, so all others come before them.
inline constexpr std::string_view lair_visitor = "Lair Explorer";
bool played_later(const SaveListRow& a, const SaveListRow& b);
std::vector<std::string> lost_saves();  // hunters of whom no file can be read

// How a hunter looks to others, if a saved one of that name and class exists.
TrailLook saved_hunter_look_for(std::string_view name, std::string_view class_id);

}

}
