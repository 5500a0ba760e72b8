/*
 * Keeps a hunter's creatures in two lists, followers held by value and stabled records behind
 * CopyOnWrite, and moves records between them. A creature is rolled from a capture profile, which
 * settles its skills, quality and lessons, or comes from an egg that may become a mount, a
 * companion or both. Lookups, moves and renaming go by uid. Stabled records are changed through
 * edit(), so that other copies of the hunter keep theirs.
 */
#include "game/career/companions.hpp"

#include "engine/base/log.hpp"
#include "game/career/bonds.hpp"
#include "game/career/hunter_state.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::companions {

bool can_carry_more(const Companions& companions) { return companions.pets.size() < max_pets; }

bool follows(const Companions& companions, std::int64_t uid) {
    return std::ranges::find(companions.pets, uid, &PetRecord::uid) != companions.pets.end();
}

const PetRecord* find(const Companions& companions, std::int64_t uid) {
    const auto follower = std::ranges::find(companions.pets, uid, &PetRecord::uid);
    if (follower != companions.pets.end()) return &*follower;
    const auto stabled = std::ranges::find(companions.stables, uid, &PetRecord::uid);
    return stabled != companions.stables.end() ? &**stabled : nullptr;
}

// Searches the stables first, because a stabled record must be unshared with edit() before it is
// handed out for writing. After that loop the const overload can match a follower only, which is
// an element of a non-const vector, so the cast is valid.
PetRecord* find(Companions& companions, std::int64_t uid) {
    for (CopyOnWrite<PetRecord>& pet : companions.stables)
        if (pet->uid == uid) return &pet.edit();
    return const_cast<PetRecord*>(find(std::as_const(companions), uid));
}

// --- a new companion ---

namespace {

using Skills = std::vector<std::string>;

const Skills& listed(const CompanionFamily::Signatures& signatures, const std::string& key) {
    static const Skills none;
    auto found = signatures.find(key);
    return found == signatures.end() ? none : found->second;
}

// The first technique of the body, then those of its element, then the others of the body.
Skills kit_by_build(const CaptureProfile& profile, const CompanionFamily& family) {
    const Skills& body = listed(family.archetype_signatures, profile.archetype);
    Skills kit = listed(family.element_signatures, profile.element);
    if (body.empty()) return kit;
    // With body skills a, b, c and element skills x, y this builds a, x, y, a, b, c; species_kit()
    // then drops the second a. front() needs the empty check above.
    kit.insert(kit.begin(), body.front());
    kit.insert(kit.end(), body.begin(), body.end());
    return kit;
}

Skills species_kit(const CaptureProfile& profile, const CompanionFamily& family) {
    auto own = std::ranges::find(family.species, profile.species, &SpeciesKit::creature);
    // The first source with entries wins: the profile, then the species, then the build. The
    // choice precedes the filter below, so a kit of unknown ids ends up empty instead of falling
    // through to the next source.
    Skills kit = profile.kit;
    if (kit.empty() && own != family.species.end()) kit = own->signature_skills;
    if (kit.empty()) kit = kit_by_build(profile, family);

    Skills usable;
    for (const std::string& id : kit)
        if (usable.size() < bonds::max_skills && std::ranges::find(usable, id) == usable.end() &&
            pet_skill_def(id))
            usable.push_back(id);
    return usable;
}

}

// Both refusals come before the first use of rng and next_uid(), so a rejected profile uses up
// neither a roll nor a uid.
std::optional<PetRecord> roll_pet(const CaptureProfile& profile, Rng& rng) {
    if (profile.species.empty() || profile.species_name.en.empty()) {
        log::warning("Capture profile missing a species identity");
        return std::nullopt;
    }
    const CompanionFamily& family = companion_family(profile.family);
    PetRecord pet;
    pet.skills = species_kit(profile, family);
    if (pet.skills.empty()) {
        log::warning("Capture profile has no executable skills for " + profile.species);
        return std::nullopt;
    }
    const AttributeRolls rolls = family.attribute_roll_range.value_or(AttributeRolls());
    pet.roll_pct = rng.range(rolls.min_pct, rolls.max_pct);
    pet.uid = items::next_uid();
    pet.species = profile.species;
    pet.bundle = profile.bundle;
    pet.chassis = profile;
    pet.name.en = fill("%s %d%%", profile.species_name.en, pet.roll_pct);
    if (!profile.species_name.pt.empty())
        pet.name.pt = fill("%s %d%%", profile.species_name.pt, pet.roll_pct);
    choose_lessons(pet);
    return pet;
}

// Does nothing once lessons exist, so a repeated call can't change them. Without skills the field
// stays unset, and a later call can still fill it.
void choose_lessons(PetRecord& pet) {
    if (!pet.bond_lessons && !pet.skills.empty()) pet.bond_lessons = bonds::lessons_of(pet);
}

void add_to_stables(Companions& companions, PetRecord pet) {
    companions.stables.emplace_back().edit() = std::move(pet);
}

// New followers are appended, so the front has followed longest. With A, B, C following, adopting
// D leaves B, C, D; A is copied into the stables and also returned.
std::optional<PetRecord> adopt(Companions& companions, PetRecord pet) {
    std::optional<PetRecord> sent_home;
    if (!can_carry_more(companions)) {
        sent_home = std::move(companions.pets.front());
        companions.pets.erase(companions.pets.begin());
        add_to_stables(companions, *sent_home);
    }
    companions.pets.push_back(std::move(pet));
    return sent_home;
}

bool send_home(Companions& companions, std::int64_t uid) {
    const auto pet = std::ranges::find(companions.pets, uid, &PetRecord::uid);
    if (pet == companions.pets.end()) return false;
    add_to_stables(companions, std::move(*pet));
    companions.pets.erase(pet);
    return true;
}

bool take_along(Companions& companions, std::int64_t uid) {
    const auto pet = std::ranges::find(companions.stables, uid, &PetRecord::uid);
    if (pet == companions.stables.end() || !can_carry_more(companions)) return false;
    // Copied, not moved, since other copies of the hunter may share the stabled record.
    companions.pets.push_back(**pet);
    companions.stables.erase(pet);
    return true;
}

// --- eggs ---

namespace {

bool owns(const HunterState& hunter, std::int64_t uid) {
    const auto uids = owned_uids(hunter);
    return std::ranges::find(uids, uid) != uids.end();
}

void saddle(HunterState& hunter, MountRecord mount, const PetRecord& egg, bool ride) {
    mount.species = egg.species;
    mount.chassis = egg.chassis;
    if (ride && hunter.mounts.active_mount < 0) hunter.mounts.active_mount = mount.uid;
    hunter.mounts.mounts.push_back(std::move(mount));
}

}

EggClaim claim_hunt_egg(HunterState& hunter, const PetRecord& egg) {
    if (egg.uid <= 0 || egg.species.empty()) return EggClaim::refused;
    if (owns(hunter, egg.uid)) return EggClaim::already_claimed;

    const std::string key = mounts::egg_mount_key(egg.species);
    const bool hatches_mount = !key.empty() && !mounts::owns_mount(hunter.mounts, key);
    const bool bonded = hatches_mount && mounts::profile(key)->bonded;
    if (hatches_mount && !bonded) {
        saddle(hunter, mounts::new_instance(key, egg.uid), egg, true);
        return EggClaim::mount;
    }
    // The companion is placed first, because whether it follows decides if its mount may become
    // the active one.
    const bool follows = rewards::keep_pet(hunter, egg) == Destination::active_pet;
    if (bonded) {
        // The companion keeps the egg's uid, so the mount isn't given it and points back through
        // bond_uid instead. For egg 12, a plain mount takes uid 12 above; here the companion has
        // 12 and the mount's bond_uid is 12.
        MountRecord mount = mounts::new_instance(key);
        mount.bond_uid = egg.uid;
        saddle(hunter, std::move(mount), egg, follows);
    }
    return follows ? EggClaim::active_pet : EggClaim::stables;
}

// --- names ---

static Bilingual shown_name(const std::string& nickname, const Bilingual& name) {
    // A nickname of blanks counts as none, so renaming to blanks brings the species name back.
    const std::string_view own = utf8::trimmed(nickname);
    if (!own.empty()) return {std::string(own), ""};
    return name.en.empty() ? Bilingual{"?", ""} : name;
}

Bilingual name_of(const PetRecord& pet) { return shown_name(pet.nickname, pet.name); }

// Rebuilds the ending that roll_pet() gave the name, so the two formats must stay alike. With
// roll_pct 77, "Wisp 77%" becomes "Wisp"; the record itself keeps its full name.
Bilingual call_name(const PetRecord& pet) {
    Bilingual name = name_of(pet);
    const std::string quality = fill(" %d%%", pet.roll_pct);
    for (std::string* text : {&name.en, &name.pt})
        if (text->ends_with(quality)) text->resize(text->size() - quality.size());
    return name;
}

std::string companion_name(const PetRecord& pet) { return lang::pick(name_of(pet)); }
std::string companion_name(const MountRecord& mount) {
    return lang::pick(shown_name(mount.nickname, mount.name));
}

static std::string cleaned(std::string_view nickname) {
    std::string name(utf8::trimmed(nickname));
    // Where char is signed, the bytes of non-ASCII characters are negative and would count as
    // below 32; the unsigned parameter keeps accented letters from being erased.
    std::erase_if(name, [](unsigned char c) { return c < 32 || c == 127; });
    return std::string(utf8::first(name, 24));
}

bool rename_companion(HunterState& hunter, std::int64_t uid, std::string_view nickname) {
    if (PetRecord* pet = find(hunter.companions, uid)) {
        pet->nickname = cleaned(nickname);
        return true;
    }
    auto mount = std::ranges::find(hunter.mounts.mounts, uid, &MountRecord::uid);
    if (mount == hunter.mounts.mounts.end()) return false;
    mount->nickname = cleaned(nickname);
    return true;
}

// --- recovery ---

static bool recover(PetRecord& pet, float seconds) {
    if (pet.recovery_left.value_or(0) <= 0) return false;
    // With 10 seconds left, a step of 4 leaves 6; a further step of 6 completes the recovery,
    // since equal counts as done.
    if (*pet.recovery_left > seconds) {
        *pet.recovery_left -= seconds;
        return false;
    }
    pet.recovery_left.reset();
    pet.health_fraction.reset();
    return true;
}

bool recover(Companions& companions, float seconds) {
    bool recovered = false;
    // |= still calls recover() when the flag is already true; || would leave the remaining pets
    // without their step.
    for (PetRecord& pet : companions.pets) recovered |= recover(pet, seconds);
    // recovery_left is read before edit() is called, so records that aren't recovering stay
    // shared.
    for (CopyOnWrite<PetRecord>& pet : companions.stables)
        if (pet->recovery_left) recovered |= recover(pet.edit(), seconds);
    return recovered;
}

}
