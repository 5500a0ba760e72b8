#pragma once

#include "game/career/pet_record.hpp"

// Mounts: which ones exist, which ones a hunter owns, and the first one, earned by a few kills.
namespace qf {

struct HunterState;

// The attack of a mount as content describes it; lengths are in pixels.
struct MountAttack {
    float windup = 0, cooldown = 0, radius = 0, damage = 0;
    std::string tint;
    std::string effect;  // "shove", or the status that it applies
    float power = 0, duration = 0;

    FIELDS(windup, cooldown, radius, damage, tint, effect, power, duration)
};

struct MountProfile {
    Bilingual name;
    std::string kind;  // "fly", or "walk"
    float speed_mult = 1;
    std::string rarity, tint;
    std::string source;  // "stable": sold there; "species_egg": hatches from the egg of `egg_species`
    std::string egg_species, bundle;
    bool bonded = false;  // the hatched companion carries the hunter itself
    int gold = 0, min_level = 1;
    std::string requires_mount;
    std::optional<MountAttack> signature_attack;

    FIELDS(name, kind, speed_mult, rarity, tint, source, egg_species, bundle, bonded, gold, min_level,
           requires_mount, signature_attack)
};

struct Mounts {
    std::vector<MountRecord> mounts;
    std::int64_t active_mount = -1;
    bool mount_duo_victory = false;    // both duo bosses were defeated together
    int first_mount_quest_start = -1;  // the kill count when it was accepted

    FIELDS(mounts, active_mount, mount_duo_victory, first_mount_quest_start)
    bool operator==(const Mounts&) const = default;
};

// The catalogue: hunt_mounts.json.
namespace mounts {

inline constexpr std::string_view eagle = "gloam_eagle", strider = "gloam_strider",
                                  drakeling = "emberwing_drakeling";

using Profiles = std::vector<std::pair<std::string, MountProfile>>;
struct MountTable {
    Profiles mounts;
    FIELDS(mounts)
};

const Profiles& profiles();
const MountProfile* profile(std::string_view key);  // null if there is none
std::string key_for(const MountRecord& mount);      // old records only have a name
std::string egg_mount_key(std::string_view species);
MountRecord new_instance(std::string_view key, std::int64_t egg_uid = 0);

}

enum class FirstMountState : std::uint8_t { unavailable, offered, active, ready, owned };
struct FirstMountQuestStatus {
    FirstMountState state = FirstMountState::unavailable;
    int kills = 0, target = 0;
};

namespace mounts {

bool owns_mount(const Mounts& mounts, std::string_view key);
const MountRecord* active_mount_data(const Mounts& mounts);  // null if the hunter walks
void grant_mount(Mounts& mounts, MountRecord mount);         // the first one becomes the active mount
bool select_mount(Mounts& mounts, std::int64_t uid);         // makes it the active mount

bool mount_prerequisites_met(const HunterState& hunter, std::string_view key);
bool can_buy_mount(const HunterState& hunter, std::string_view key);
void hand_over(HunterState& hunter, std::string_view key);  // the caller charges the price
bool can_bond_dragon(const HunterState& hunter);

// A contract that pays the eagle. Only solo hunters are offered it.
FirstMountQuestStatus first_mount_quest_status(const HunterState& hunter);
bool quest_just_completed(const HunterState& hunter);  // by the last kill
void claim_quest(HunterState& hunter);                 // must be ready

}

}
