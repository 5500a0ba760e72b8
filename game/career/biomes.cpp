#include "game/career/biomes.hpp"

#include "engine/text/lang.hpp"
#include "game/career/hunter_state.hpp"
#include "game/content/load.hpp"

#include <algorithm>

namespace qf {

bool BiomeUnlockRule::matches(const BiomeFacts& facts) const {
    return std::ranges::all_of(match, [&](const auto& filter) {
        auto fact = std::ranges::find(facts, filter.first, &BiomeFacts::value_type::first);
        return fact != facts.end() && std::ranges::find(filter.second, fact->second) != filter.second.end();
    });
}

std::string BiomeUnlockRule::caption() const {
    const std::string& text = lang::pick(name);
    return event == BiomeEvent::level ? fill(text, target) : text;
}

const BiomeUnlockRule* BiomeUnlockEntry::rule_of(BiomeEvent event) const {
    auto rule = std::ranges::find(rules, event, &BiomeUnlockRule::event);
    return rule == rules.end() ? nullptr : &*rule;
}

namespace biomes {

static const BiomeUnlockTable& unlock_table() {
    static const BiomeUnlockTable table = load_content<BiomeUnlockTable>("hunt_biome_unlocks");
    return table;
}

std::span<const BiomeUnlockEntry> biome_definitions() { return unlock_table().biomes; }

const BiomeUnlockEntry* biome_definition(std::string_view id) {
    const auto found = std::ranges::find(biome_definitions(), id, &BiomeUnlockEntry::id);
    return found == biome_definitions().end() ? nullptr : &*found;
}

std::string biome_name(std::string_view id) {
    const BiomeUnlockEntry* known = biome_definition(id);
    return known ? lang::pick(known->name) : "";
}

const EncounterLevels& encounter_levels() { return unlock_table().encounter_levels; }

int hunt_rank_level(HuntRank rank) {
    const auto& ranks = encounter_levels().ranks;
    auto found = ranks.find(rank);
    return found == ranks.end() ? 1 : found->second;
}

int bundle_level(std::string_view bundle) {
    const auto& bundles = encounter_levels().normal_bundles;
    auto found = bundles.find(bundle);
    return found == bundles.end() ? 1 : found->second;
}

// --- open biomes ---

bool has_guarded_hunt_entrance(const HunterState& hunter, std::string_view entrance) {
    return value_or_default(hunter.biomes.entrances, entrance) > 0;
}

static std::string_view entrance_of(const BiomeUnlockRule& rule) {
    auto filter = rule.match.find("entrance");
    return filter == rule.match.end() || filter->second.empty() ? "" : std::string_view(filter->second[0]);
}

static bool is_legacy(const HunterState& hunter, const BiomeUnlockEntry& biome) {
    return !biome.starter && std::ranges::find(hunter.biomes.legacy, biome.id) != hunter.biomes.legacy.end();
}

bool is_open(const HunterState& hunter, const BiomeUnlockEntry& biome, bool logged_in) {
    const bool earned = !logged_in || hunter.biomes.unlocks.contains(biome.id);
    if (biome.regional_event)
        return earned && !biome.rules.empty() && hunter.level >= biome.rules.front().target;
    if (const BiomeUnlockRule* entrance = biome.entrance())
        return has_guarded_hunt_entrance(hunter, entrance_of(*entrance));
    return earned || biome.starter || is_legacy(hunter, biome);
}

std::vector<std::string> hunt_biome_pool(const HunterState& hunter, bool logged_in) {
    std::vector<std::string> pool;
    for (const BiomeUnlockEntry& biome : biome_definitions())
        if (is_open(hunter, biome, logged_in)) pool.push_back(biome.id);
    return pool;
}

std::vector<std::string> hunt_travel_pool(const HunterState& hunter, bool logged_in) {
    std::vector<std::string> pool = hunt_biome_pool(hunter, logged_in);
    for (const BiomeUnlockEntry& biome : biome_definitions()) {
        const bool by_level_alone = biome.rules.size() == 1 && biome.rules[0].event == BiomeEvent::level;
        if (by_level_alone && std::ranges::find(pool, biome.id) == pool.end()) pool.push_back(biome.id);
    }
    return pool;
}

// --- the journal ---

std::vector<BiomeJournalRow> hunt_biome_journal(const HunterState& hunter, bool logged_in) {
    std::vector<BiomeJournalRow> rows;
    for (const BiomeUnlockEntry& biome : biome_definitions()) {
        BiomeJournalRow& row = rows.emplace_back();
        row.biome = &biome;
        row.unlocked = is_open(hunter, biome, logged_in);
        row.legacy = is_legacy(hunter, biome);
        row.receipt = value_or_default(hunter.biomes.unlocks, biome.id);
        row.interior_boss = value_or_default(hunter.biomes.interior_bosses, biome.id);
        for (const BiomeUnlockRule& rule : biome.rules) {
            const bool by_level = rule.event == BiomeEvent::level;
            const int reached = by_level ? hunter.level : value_or_default(hunter.biomes.progress, rule.id);
            row.progress.push_back(std::clamp(reached, 0, rule.target));
        }
    }
    return rows;
}

// --- opening biomes ---

Opened reach_level(HunterState& hunter, std::int64_t at) {
    Opened opened;
    for (const BiomeUnlockEntry& biome : biome_definitions()) {
        if (is_open(hunter, biome)) continue;
        auto reached = std::ranges::find_if(biome.rules, [&](const BiomeUnlockRule& rule) {
            return rule.event == BiomeEvent::level && rule.target <= hunter.level;
        });
        if (reached == biome.rules.end()) continue;
        hunter.biomes.unlocks[biome.id] = {reached->id, at, {}, {}};
        opened.push_back(&biome);
    }
    return opened;
}

Counted count_event(HunterState& hunter, BiomeEvent event, const BiomeFacts& facts, std::int64_t at) {
    Counted counted;
    if (event == BiomeEvent::level || event == BiomeEvent::guarded_entrance) return counted;
    for (const BiomeUnlockEntry& biome : biome_definitions())
        for (const BiomeUnlockRule& rule : biome.rules) {
            if (rule.event != event || !rule.matches(facts)) continue;
            int& progress = hunter.biomes.progress[rule.id];
            if (progress >= rule.target) continue;
            counted.any = true;
            if (++progress < rule.target || is_open(hunter, biome)) continue;
            hunter.biomes.unlocks[biome.id] = {rule.id, at, {}, {}};
            counted.opened.push_back(&biome);
        }
    return counted;
}

Opened record_entrance_victory(HunterState& hunter, const EntranceVictory& won, std::int64_t at) {
    Opened opened;
    if (has_guarded_hunt_entrance(hunter, won.entrance)) return opened;
    for (const BiomeUnlockEntry& biome : biome_definitions())
        for (const BiomeUnlockRule& rule : biome.rules) {
            if (rule.event != BiomeEvent::guarded_entrance || entrance_of(rule) != won.entrance) continue;
            hunter.biomes.progress[rule.id] = rule.target;
            hunter.biomes.unlocks[biome.id] = {rule.id, at, std::string(won.entrance),
                                               std::string(won.guardian)};
            opened.push_back(&biome);
        }
    if (!opened.empty()) hunter.biomes.entrances[std::string(won.entrance)] = at;
    return opened;
}

bool record_interior_boss(HunterState& hunter, const InteriorVictory& won, std::int64_t at) {
    const std::string biome(won.biome);
    if (!has_guarded_hunt_entrance(hunter, won.entrance) || hunter.biomes.interior_bosses.contains(biome))
        return false;
    if (value_or_default(hunter.biomes.unlocks, biome).entrance != won.entrance) return false;
    hunter.biomes.interior_bosses[biome] = {std::string(won.boss), at};
    return true;
}

void sanitize(BiomeRecords& records) {
    std::erase_if(records.endgame_contracts, [](const auto& contract) {
        return contract.second != "accepted" && contract.second != "claimed";
    });
}

}

}
