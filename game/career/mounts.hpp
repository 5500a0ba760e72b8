#pragma once

#include "game/career/pet_record.hpp"

// Mounts: what there is to ride, what a hunter owns of it, and the first one, earned by a few kills.
namespace qf {

struct HunterState;

// The attack of a mount as content tells it; lengths are pixels.
struct MountAttack {
    float windup = 0, cooldown = 0, radius = 0, damage = 0;
    std::string tint;
    std::string effect;  // "shove", or the status it leaves
    float power = 0, duration = 0;

    FIELDS(windup, cooldown, radius, damage, tint, effect, power, duration)
};

struct MountProfile {
    Bilingual name;
    std::string kind;  // "fly", or "walk"
    float speed_mult = 1;
    std::string rarity, tint;
    std::string source;  // "stable": sold there; "species_egg": drawn like its species
    std::string egg_species, bundle;
    bool bonded = false;  // the hatched companion itself carries the hunter
    int gold = 0, min_level = 1;
    std::string requires_mount;
    std::optional<MountAttack> signature_attack;

    FIELDS(name, kind, speed_mult, rarity, tint, source, egg_species, bundle, bonded, gold, min_level,
           requires_mount, signature_attack)
};

struct Mounts {
    std::vector<MountRecord> mounts;
    std::int64_t active_mount = -1;
    bool mount_duo_victory = false;    // both duo bosses fell together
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
const MountProfile* profile(std::string_view key);  // none: there is no such mount
std::string key_for(const MountRecord& mount);      // old records are known by their name alone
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
const MountRecord* active_mount_data(const Mounts& mounts);  // none: the hunter walks
void grant_mount(Mounts& mounts, MountRecord mount);         // the first one is ridden at once
bool select_mount(Mounts& mounts, std::int64_t uid);         // to be ridden from now on

bool mount_prerequisites_met(const HunterState& hunter, std::string_view key);
bool can_buy_mount(const HunterState& hunter, std::string_view key);
void hand_over(HunterState& hunter, std::string_view key);  // whoever calls it has taken the price
bool can_bond_dragon(const HunterState& hunter);

// A contract that pays the eagle. It is offered to hunters who play alone.
FirstMountQuestStatus first_mount_quest_status(const HunterState& hunter);
bool quest_just_completed(const HunterState& hunter);  // by the last kill
void claim_quest(HunterState& hunter);                 // one that is ready

}

}
