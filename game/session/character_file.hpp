#pragma once

#include "engine/files/files.hpp"
#include "game/career/saved_hunter.hpp"

// The paths of character files, and how to write them: completely or not at all.
namespace qf {

// A character file as it was found. If it is damaged, the save before it is used; if that one is unreadable,
// too, the character is lost.
struct SavedCharacter {
    enum State { missing, unreadable, damaged, intact } state = missing;
    JsonDocument document = JsonDocument::parse("");
    files::Path backup;  // the new path of a damaged file

    bool is_lost() const { return state == damaged && !document.root(); }
};

namespace character_file {

// Names with the same stem belong to the same hunter: "Ana Lu" and "ana_lu".
std::string stem(std::string_view hunter);
files::Path main_save(std::string_view hunter);
files::Path solo_world(std::string_view hunter, std::string_view label);
files::Path hosted_party(int port);
files::Path checkpoint(const files::Path& character);
files::Path lock(const files::Path& character);  // held by the program that plays the character

SavedCharacter peek(const files::Path& path);

// For callers that will write the file: renames a damaged file and restores the save before it. A file that
// can't be read at the moment, or can't be copied, stays as it is.
SavedCharacter read(const files::Path& path);

// Use this to write every file that belongs to a hunter. It keeps the previous file as a backup. If the path
// was `read`, a file that this program neither read nor wrote is renamed first, so that no hunter is lost
// when a disk is mounted during the game, or a copy is put back.
bool write(const files::Path& path, std::string text);
std::vector<files::Path> take_strangers();  // the new paths of these files, once

}

}
