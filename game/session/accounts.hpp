#pragma once

#include "game/career/travels.hpp"
#include "game/career/wardrobe.hpp"

// The hunters that are saved on this installation. Hunters are identified by name.
namespace qf {

struct HunterState;

// Success, or a text for the player that explains the refusal
struct Answer {
    std::string problem;
    explicit operator bool() const { return problem.empty(); }
};

// What the player chose for a new hunter.
struct NewHunter {
    std::string class_id;
    std::vector<std::string> starter;  // skill ids; empty: the recommended ones
    TrailLook look;
};

struct SaveListRow {
    std::string name;
    int level = 1;
    TrailLook look;
    std::string class_id;
    HuntResume resume;
    std::filesystem::file_time_type last_played;
    bool damaged = false;  // so this row shows the save before it
};

namespace accounts {

bool is_valid_name(std::string_view name);  // 1 to 24 characters, none of them a control character
std::string_view class_name(std::string_view class_id);  // in the player's language
std::string class_display(const HunterState& hunter);    // the earned title, or the name of the class
bool character_save_exists(std::string_view name);
bool is_free(std::string_view name);  // no hunter has it, or their save can't be read any more

// Renames saves that were copied here under a name that no hunter can have, like "Mira (1).json", so that
// players can log in.
void rename_misnamed_saves();
std::vector<SaveListRow> list_saves();  // main saves only, by file name
// The hunter with whom players visit lairs from the title screen. All others sort before this one.
inline constexpr std::string_view lair_visitor = "Lair Explorer";
bool played_later(const SaveListRow& a, const SaveListRow& b);
// The last hunter played. Visitors of lairs have never hunted, so they don't count. Null or empty if there is
// no hunter yet.
const SaveListRow* last_played(const std::vector<SaveListRow>& saves);
std::optional<SaveListRow> last_played();
std::vector<std::string> lost_saves();  // hunters without a readable file

// How a hunter looks to other players, if one with that name and class is saved here.
TrailLook saved_hunter_look_for(std::string_view name, std::string_view class_id);

}

}
