#pragma once

#include "engine/base/copy_on_write.hpp"
#include "engine/base/rng.hpp"
#include "game/career/pet_record.hpp"

// The creatures that follow a hunter, and those in the stables.
namespace qf {

struct HunterState;

struct Companions {
    std::vector<PetRecord> pets;                  // carried into hunts
    std::vector<CopyOnWrite<PetRecord>> stables;  // often hundreds, so copies of a hunter share them

    FIELDS(pets, stables)
    bool operator==(const Companions&) const = default;
};

WORDS(EggClaim, (refused, ""), already_claimed, save_failed, active_pet, stables, mount);

namespace companions {

inline constexpr std::size_t max_pets = 3;
bool can_carry_more(const Companions& companions);
bool follows(const Companions& companions, std::int64_t uid);
PetRecord* find(Companions& companions, std::int64_t uid);  // carried or stabled; null if there is none
const PetRecord* find(const Companions& companions, std::int64_t uid);

// Creates a companion from a captured or hatched body. Returns nothing if content has no skills for it.
std::optional<PetRecord> roll_pet(const CaptureProfile& profile, Rng& rng);
void choose_lessons(PetRecord& pet);  // the lessons that its bond will teach; fixed from then on

// An egg hatches a mount if its species has one that the hunter lacks, otherwise a companion. A dragon's egg
// hatches both: a companion that carries the hunter.
EggClaim claim_hunt_egg(HunterState& hunter, const PetRecord& egg);

// At most three follow. The one that has followed longest makes room, goes to the stables and is returned.
std::optional<PetRecord> adopt(Companions& companions, PetRecord pet);

void add_to_stables(Companions& companions, PetRecord pet);

// Move a companion between followers and stables. Return false if it isn't there, or if there is no room.
bool send_home(Companions& companions, std::int64_t uid);
bool take_along(Companions& companions, std::int64_t uid);

// The nickname, or the name of its species with its quality: "Wisp 77%".
Bilingual name_of(const PetRecord& pet);
// Without the quality, which over its head would look like its health.
Bilingual call_name(const PetRecord& pet);
std::string companion_name(const PetRecord& pet);
std::string companion_name(const MountRecord& mount);
bool rename_companion(HunterState& hunter, std::int64_t uid, std::string_view nickname);  // including mounts

bool recover(Companions& companions, float seconds);  // while in the Haven; true if one has recovered

}

}
