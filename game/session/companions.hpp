#pragma once

#include "game/session/pet_record.hpp"

// The creatures that follow a hunter, those left in the stables, and the mounts.
namespace qf {

class Bestiary;

struct Companions {
    std::vector<PetRecord> pets;  // carried into hunts
    std::vector<PetRecord> stables;

    static void fields(auto& field, auto& companions) {
        field("pets", companions.pets);
        field("stables", companions.stables);
    }
    bool operator==(const Companions&) const = default;
};

struct Mounts {
    std::vector<MountRecord> mounts;
    std::int64_t active_mount = -1;
    bool mount_duo_victory = false;      // both duo bosses fell together
    int first_mount_quest_start = -1;    // the kill count when it was accepted

    static void fields(auto& field, auto& mounts) {
        field("mounts", mounts.mounts);
        field("active_mount", mounts.active_mount);
        field("mount_duo_victory", mounts.mount_duo_victory);
        field("first_mount_quest_start", mounts.first_mount_quest_start);
    }
    bool operator==(const Mounts&) const = default;
};

namespace companions {

// Gives a companion caught by an older game the name and look that its species has today.
void recover_capture_identity(PetRecord& pet, const Bestiary& bestiary);

}

}
