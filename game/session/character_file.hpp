#pragma once

#include "engine/files/files.hpp"
#include "engine/records/json.hpp"
#include "game/career/hunter_state.hpp"

// Where character files lie, and how they are written: whole or not at all.
namespace qf {

// A character file as it was found. A damaged one has been put aside, so that nothing is written over it; one
// that can't be read, or not be kept, is left alone.
struct SavedCharacter {
    enum State { missing, unreadable, damaged, sound } state = missing;
    JsonDocument document = JsonDocument::parse("");
    files::Path kept_as;
};

namespace character_file {

// Names that give the same stem are the same hunter: "Ana Lu" and "ana_lu".
std::string stem(std::string_view hunter);
files::Path main_save(std::string_view hunter);
files::Path solo_world(std::string_view hunter, std::string_view label);
files::Path hosted_party(int port);
files::Path checkpoint(const files::Path& character);
files::Path lock(const files::Path& character);  // held by the program that plays it

SavedCharacter read(const files::Path& path);

// Every file that belongs to a hunter is written here.
bool write(const files::Path& path, std::string_view text);

}

}
