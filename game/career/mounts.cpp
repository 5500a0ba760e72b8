/*
 * Looks mounts up in the catalogue, builds records from it and changes what a hunter owns. For a
 * sale, can_buy_mount() checks the key, the level, the prerequisites and the gold, and hand_over()
 * then adds the mount without checking anything. The quest for the first mount stores only the
 * kill count at its start; its state is worked out from that count, the kill counter and the
 * claims each time it is asked for.
 */
#include "game/career/mounts.hpp"

#include "game/career/contracts.hpp"
#include "game/career/hunter_state.hpp"
#include "game/content/load.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf {

namespace mounts {

const Profiles& profiles() {
    // Loaded on the first call and kept, so the pointers that profile() returns stay valid.
    static const MountTable table = load_content<MountTable>("hunt_mounts");
    return table.mounts;
}

const MountProfile* profile(std::string_view key) {
    auto found = std::ranges::find(profiles(), key, &Profiles::value_type::first);
    return found == profiles().end() ? nullptr : &found->second;
}

std::string key_for(const MountRecord& mount) {
    if (!mount.key.empty()) return mount.key;
    // Without a key, the first entry with the same English name decides; a renamed or unknown
    // mount gives "".
    for (const auto& [key, profile] : profiles())
        if (profile.name.en == mount.name.en) return key;
    return "";
}

std::string egg_mount_key(std::string_view species) {
    // An empty species must not match, or it would return the first mount that has no egg species.
    for (const auto& [key, profile] : profiles())
        if (!species.empty() && profile.egg_species == species) return key;
    return "";
}

MountRecord new_instance(std::string_view key, std::int64_t egg_uid) {
    MountRecord mount;
    mount.key = key;
    // A hatched mount keeps the uid of its egg; 0 or less draws a new one.
    mount.uid = egg_uid > 0 ? egg_uid : items::next_uid();
    // An unknown key still gives a record with its key and uid, but without a name and with a
    // speed factor of 1.
    if (const MountProfile* profile = mounts::profile(key)) {
        mount.name = profile->name;
        mount.kind = profile->kind;
        mount.speed_mult = profile->speed_mult;
        mount.rarity = profile->rarity;
        mount.tint = profile->tint;
    }
    return mount;
}

}

namespace mounts {

bool owns_mount(const Mounts& mounts, std::string_view key) {
    return std::ranges::any_of(mounts.mounts,
                               [&](const MountRecord& mount) { return mounts::key_for(mount) == key; });
}

const MountRecord* active_mount_data(const Mounts& mounts) {
    auto ridden = std::ranges::find(mounts.mounts, mounts.active_mount, &MountRecord::uid);
    // The sign is checked as well as the search, because a record with the default uid of -1 would
    // match a hunter who walks.
    return mounts.active_mount >= 0 && ridden != mounts.mounts.end() ? &*ridden : nullptr;
}

void grant_mount(Mounts& mounts, MountRecord mount) {
    // The uid must be read before the record is moved into the list.
    if (mounts.active_mount < 0) mounts.active_mount = mount.uid;
    mounts.mounts.push_back(std::move(mount));
}

bool select_mount(Mounts& mounts, std::int64_t uid) {
    if (std::ranges::find(mounts.mounts, uid, &MountRecord::uid) == mounts.mounts.end()) return false;
    mounts.active_mount = uid;
    return true;
}

bool mount_prerequisites_met(const HunterState& hunter, std::string_view key) {
    const MountProfile* profile = mounts::profile(key);
    if (!profile || hunter.level < profile->min_level) return false;
    return profile->requires_mount.empty() || owns_mount(hunter.mounts, profile->requires_mount);
}

bool can_buy_mount(const HunterState& hunter, std::string_view key) {
    const MountProfile* profile = mounts::profile(key);
    return profile && profile->source == "stable" && !owns_mount(hunter.mounts, key) &&
           mount_prerequisites_met(hunter, key) && hunter.gold >= profile->gold;
}

void hand_over(HunterState& hunter, std::string_view key) {
    // However the eagle is obtained, its quest is no longer running.
    if (key == mounts::eagle) hunter.mounts.first_mount_quest_start = -1;
    grant_mount(hunter.mounts, mounts::new_instance(key));
}

bool can_bond_dragon(const HunterState& hunter) {
    return hunter.mounts.mount_duo_victory && !owns_mount(hunter.mounts, mounts::drakeling) &&
           mount_prerequisites_met(hunter, mounts::drakeling);
}

// --- the first mount ---

static bool is_over(const HunterState& hunter) {
    const auto& claims = hunter.contracts.contract_claims;
    // Either sign ends the quest: the eagle may come without a claim, and a claim counts even
    // without the eagle.
    return owns_mount(hunter.mounts, mounts::eagle) ||
           std::ranges::find(claims, contract_table().first_mount.id) != claims.end();
}

FirstMountQuestStatus first_mount_quest_status(const HunterState& hunter) {
    const int target = contract_table().first_mount.kills, start = hunter.mounts.first_mount_quest_start;
    if (is_over(hunter)) return {FirstMountState::owned, 0, target};
    if (start < 0) return {FirstMountState::offered, 0, target};
    const int kills = kills_since(hunter, start, target);
    // Ready is an equality, so it relies on kills_since() stopping at the target; a higher count
    // would read as active.
    return {kills == target ? FirstMountState::ready : FirstMountState::active, kills, target};
}

bool quest_just_completed(const HunterState& hunter) {
    const int start = hunter.mounts.first_mount_quest_start;
    // True at one kill count only: with a start of 40 and a target of 10, at 50 but not at 51.
    return start >= 0 && hunter.kills - start == contract_table().first_mount.kills && !is_over(hunter);
}

void claim_quest(HunterState& hunter) {
    // The claim makes is_over() true from now on, so the quest isn't offered again.
    hunter.contracts.contract_claims.push_back(contract_table().first_mount.id);
    hand_over(hunter, mounts::eagle);
}

}

}
