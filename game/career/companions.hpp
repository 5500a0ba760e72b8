#pragma once

#include "engine/base/rng.hpp"
#include "game/career/pet_record.hpp"

// The creatures that follow a hunter, and those left in the stables.
namespace qf {

struct HunterState;

struct Companions {
    std::vector<PetRecord> pets;  // carried into hunts
    std::vector<PetRecord> stables;

    FIELDS(pets, stables)
    bool operator==(const Companions&) const = default;
};

enum class EggClaim : std::uint8_t { refused, already_claimed, save_failed, active_pet, stables, mount };
template <>
inline constexpr std::array<std::string_view, 6> words<EggClaim>{
    "", "already_claimed", "save_failed", "active_pet", "stables", "mount",
};

namespace companions {

inline constexpr std::size_t max_pets = 3;
bool can_carry_more(const Companions& companions);
bool follows(const Companions& companions, std::int64_t uid);
PetRecord* find(Companions& companions, std::int64_t uid);  // carried or stabled; null where there is none
const PetRecord* find(const Companions& companions, std::int64_t uid);

// A companion made from a body that was caught or hatched; none: content knows nothing that it could do.
std::optional<PetRecord> roll_pet(const CaptureProfile& profile, Rng& rng);
void choose_lessons(PetRecord& pet);  // those that its bond will teach, once and for all

// An egg hatches a mount where its species has one that the hunter lacks, else a companion, and from a
// dragon's egg both: the dragon carries its hunter.
EggClaim claim_hunt_egg(HunterState& hunter, const PetRecord& egg);

// Three follow at most: for another one, whoever has followed longest goes to the stables, and is given back.
std::optional<PetRecord> adopt(Companions& companions, PetRecord pet);

// Between those who follow and those in the stables, as they are. False: there is no such companion on the
// other side, or no room for it.
bool send_home(Companions& companions, std::int64_t uid);
bool take_along(Companions& companions, std::int64_t uid);

Bilingual name_of(const PetRecord& pet);  // the player's own, else that of its kind
std::string companion_name(const PetRecord& pet);
std::string companion_name(const MountRecord& mount);
bool rename_companion(HunterState& hunter, std::int64_t uid, std::string_view nickname);  // mounts too

bool recover(Companions& companions, float seconds);  // in the Haven; true when one has rested enough

}

}
