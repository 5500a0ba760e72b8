/*
 * Tracks what a hunter has been asked to do and has done, by comparing fixed content tables with
 * fields of HunterState. Patrols run one at a time through advance_contract(), which accepts on
 * one call and pays on a later one. Endgame contracts run side by side, from offered to accepted
 * to claimed. Defeats of great foes are recorded once, and the size of a new dark army follows
 * from level and gear.
 */
#include "game/career/contracts.hpp"

#include "game/career/hunter_state.hpp"
#include "game/content/load.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>
#include <cmath>
#include <set>

namespace qf {

// Loaded on first use and kept until the program ends, so pointers to its contracts stay valid.
const ContractTable& contract_table() {
    static const ContractTable table = load_content<ContractTable>("hunt_contracts");
    return table;
}

const MythTable& myth_table() {
    static const MythTable table = load_content<MythTable>("hunt_myth_cycles");
    return table;
}

namespace contracts {

// --- patrols ---

const HuntContract* current_contract(const HunterState& hunter) {
    const auto& claims = hunter.contracts.contract_claims;
    // The first unclaimed entry in table order is current, so an entry inserted ahead of claimed
    // ones becomes current even for hunters who are further along.
    for (const HuntContract& contract : contract_table().contracts)
        if (std::ranges::find(claims, contract.id) == claims.end()) return &contract;
    return nullptr;
}

int contract_kills(const HunterState& hunter, const HuntContract& contract) {
    return kills_since(hunter, hunter.contracts.contract_start_kills, contract.kills);
}

int contract_equipped(const HunterState& hunter) {
    const Learner learner(hunter.class_id, hunter.level);
    // The set counts a skill once even if it sits in two slots. Its views point into
    // skill_loadout, which doesn't change meanwhile.
    std::set<std::string_view> counted;
    for (const std::string& id : hunter.skills.skill_loadout) {
        const SkillDef* def = learning::skill_def(hunter.skills, learner, id);
        if (def && def->is_active() && learning::def_learned(hunter.skills, learner, *def))
            counted.insert(id);
    }
    return static_cast<int>(counted.size());
}

bool contract_ready(const HunterState& hunter, const HuntContract& contract) {
    return hunter.contracts.contract_start_kills >= 0 && contract_kills(hunter, contract) >= contract.kills &&
           contract_equipped(hunter) >= contract.equipped;
}

// expected_id is the contract the caller means; if another one is current, nothing happens. A
// contract for 25 kills accepted at a count of 40 stores 40 and can be claimed from 65 on, if
// enough skills are equipped. Claiming sets the start back to -1, so the next contract must be
// accepted first.
Step advance_contract(HunterState& hunter, std::string_view expected_id) {
    const HuntContract* contract = current_contract(hunter);
    if (!contract || contract->id != expected_id) return Step::refused;
    if (hunter.contracts.contract_start_kills < 0) {
        hunter.contracts.contract_start_kills = hunter.kills;
        return Step::accepted;
    }
    if (!contract_ready(hunter, *contract)) return Step::refused;
    hunter.contracts.contract_claims.push_back(contract->id);
    hunter.contracts.contract_start_kills = -1;
    hunter.skills.skill_points += contract->points;
    return Step::claimed;
}

// --- endgame contracts ---

State endgame_contract_state(const HunterState& hunter, std::string_view id) {
    auto found = hunter.biomes.endgame_contracts.find(std::string(id));
    if (found == hunter.biomes.endgame_contracts.end()) return State::offered;
    // Having no entry means offered, and any word other than "claimed" reads as accepted.
    return found->second == "claimed" ? State::claimed : State::accepted;
}

std::vector<const EndgameDrop*> endgame_contracts(const HunterState& hunter, State state) {
    std::vector<const EndgameDrop*> found;
    for (const EndgameDrop& drop : endgame_drops::all())
        if (hunter.level >= drop.level && endgame_contract_state(hunter, drop.id) == state)
            found.push_back(&drop);
    return found;
}

bool owns_ornament(const HunterState& hunter, const EndgameDrop& contract) {
    return std::ranges::any_of(belongings::owned_items(hunter), [&](const ItemRecord* item) {
        // Compares addresses, not ids, so a copy of the contract's table entry would not match.
        return items::prestige_source(*item) == &contract;
    });
}

bool accept_endgame_contract(HunterState& hunter, std::string_view id) {
    const EndgameDrop* drop = endgame_drops::by_id(id);
    if (!drop || hunter.level < drop->level || endgame_contract_state(hunter, id) != State::offered)
        return false;
    hunter.biomes.endgame_contracts[drop->id] = "accepted";
    return true;
}

EndgamePay claim_endgame_contract(HunterState& hunter, std::string_view id, std::string_view boss_id) {
    const EndgameDrop* drop = endgame_drops::by_id(id);
    if (!drop || hunter.level < drop->level || endgame_contract_state(hunter, id) != State::accepted)
        return {};
    if (drop->boss.id != boss_id) return {};
    // The gear is made before anything is handed over. If that fails, the contract stays accepted
    // and can be claimed later.
    ItemRecord gear = items::make_fixed_gear(drop->gear.id, drop->gear.name.pt, hunter.level);
    if (gear.empty()) return {};
    gear.endgame_contract = drop->id;

    const Destination destination = rewards::keep_gear(hunter, gear);
    wardrobe::earn(hunter, drop->cosmetic);
    hunter.biomes.endgame_contracts[drop->id] = "claimed";
    return {std::move(gear), &drop->cosmetic, destination};
}

// --- great foes ---

bool is_myth_boss(std::string_view id) {
    return std::ranges::any_of(myth_table().cycles, [&](const MythCycle& cycle) {
        return std::ranges::find(cycle.bosses, id, &MythCycle::Boss::id) != cycle.bosses.end();
    });
}

bool record_myth_boss(HunterState& hunter, std::string_view id, std::int64_t unix_seconds) {
    // try_emplace keeps the time of the first defeat and reports false for a repeat.
    return is_myth_boss(id) && hunter.biomes.myths.try_emplace(std::string(id), unix_seconds).second;
}

bool has_giant_defeat(const HunterState& hunter, std::string_view species) {
    return is_set(hunter.biomes.giant_defeats, species);
}

bool record_giant_defeat(HunterState& hunter, std::string_view species) {
    if (has_giant_defeat(hunter, species)) return false;
    hunter.biomes.giant_defeats[std::string(species)] = true;
    return true;
}

// --- the dark army ---

double horde_progress(const HunterState& hunter) {
    constexpr double level_span = progression::mastery_start - 1;
    // Item level 1 adds nothing, and neither does a piece without a level. A hunter at
    // mastery_start with every slot at ilvl_cap gets 0.8 + 0.2 = 1.
    constexpr double gear_span = gear_slot_count * (items::ilvl_cap - 1);
    double gear = 0;
    for (const ItemRecord& worn : hunter.items.equipment)
        gear += std::clamp(worn.ilvl.value_or(1), 1, items::ilvl_cap) - 1;
    const double level = (std::clamp(hunter.level, 1, progression::mastery_start) - 1) / level_span;
    return 0.8 * level + 0.2 * gear / gear_span;
}

int dark_army_contract_size(const HunterState& hunter) {
    if (hunter.contracts.dark_army_remaining > 0) return hunter.contracts.dark_army_remaining;
    const double progress = horde_progress(hunter);
    constexpr int least = Contracts::dark_army_min, most = Contracts::dark_army_max;
    // Squaring keeps armies small for longer: progress 0 gives 16 soldiers, 0.5 gives 16 + 2032 *
    // 0.25 = 524, and 1 gives 2048.
    return static_cast<int>(std::round(least + (most - least) * progress * progress));
}

void call_dark_army(HunterState& hunter) {
    const int size = dark_army_contract_size(hunter);
    Contracts& army = hunter.contracts;
    // Calling the rest of an army keeps its agreed size: with 524 called and 200 remaining, both
    // numbers stay. A new army replaces the old size even if it is smaller, and a called size
    // below the remainder is raised to it.
    if (army.dark_army_remaining == 0 || army.dark_army_called < size) army.dark_army_called = size;
    army.dark_army_remaining = size;
}

}

}
