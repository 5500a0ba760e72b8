#pragma once

#include "engine/files/files.hpp"
#include "game/career/saved_hunter.hpp"

// Where character files lie, and how they are written: whole or not at all.
namespace qf {

// A character file as it was found. The save before a damaged one stands in for it; where that can't be read
// either, nothing is left of the character.
struct SavedCharacter {
    enum State { missing, unreadable, damaged, intact } state = missing;
    JsonDocument document = JsonDocument::parse("");
    files::Path backup;  // where a damaged one was put

    bool is_lost() const { return state == damaged && !document.root(); }
};

namespace character_file {

// Names that give the same stem are the same hunter: "Ana Lu" and "ana_lu".
std::string stem(std::string_view hunter);
files::Path main_save(std::string_view hunter);
files::Path solo_world(std::string_view hunter, std::string_view label);
files::Path hosted_party(int port);
files::Path checkpoint(const files::Path& character);
files::Path lock(const files::Path& character);  // held by the program that plays it

SavedCharacter peek(const files::Path& path);

// For who will write there: a damaged file is put aside, and the save before it takes its place. A file that
// can't be read just now, or not be kept, is left alone.
SavedCharacter read(const files::Path& path);

// Every file that belongs to a hunter is written here. The one before stays beside it, in case of damage.
bool write(const files::Path& path, std::string_view text);

}

}
