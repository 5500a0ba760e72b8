/*
 * Settles finished lair runs: record_clear decides what kind of clear a run is, stores it in the
 * hunter's progress for that lair and pays out items, shards and cosmetics. The first ordinary
 * clear gives a relic and is required before a legendary prize, which is paid once for each lair.
 * The queries read the same progress. record_clear takes the run as const, so its caller has to
 * mark it paid.
 */
#include "game/career/lairs.hpp"

#include "game/career/hunter_state.hpp"
#include "game/career/lair_run.hpp"
#include "game/content/dungeon_layout.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::lairs {

namespace {

constexpr std::string_view branch_lairs = "core.lair.";  // the lairs behind entrances, which have no rush

struct Spoils {
    std::string_view lair, relic, cosmetic;
};
constexpr std::array<Spoils, 3> branch_spoils{{
    {DungeonLayout::tower, "cinderwatch_helm", "core.cosmetic.rimecrest_wings"},
    {DungeonLayout::cave, "slagstride_boots", "core.cosmetic.summit_frost"},
    {DungeonLayout::tomb, "duskwarden_amulet", "core.cosmetic.eclipse_mantle"},
}};
// For every lair that the table above doesn't list.
constexpr Spoils other_spoils{"", "fenwarden_helm", "core.cosmetic.bell_afterglow"};

const Spoils& spoils_of(std::string_view lair) {
    auto found = std::ranges::find(branch_spoils, lair, &Spoils::lair);
    return found == branch_spoils.end() ? other_spoils : *found;
}

const LairProgress& progress_of(const HunterState& hunter, std::string_view lair) {
    // A shared empty record lets queries return a reference without adding an entry for the lair.
    static const LairProgress none;
    auto found = hunter.lairs.hunt_dungeons.find(std::string(lair));
    return found == hunter.lairs.hunt_dungeons.end() ? none : found->second;
}

ItemRecord roll_relic(const HunterState& hunter, const std::string& lair, Rng& rng) {
    ItemRecord relic = items::roll_item(
        rng, {.base_key = spoils_of(lair).relic, .rarity = "rare", .level = hunter.level, .quality = 0.5});
    // A relic carries the lair's id here, a legendary prize its quest id.
    relic.dungeon_quest = lair;
    return relic;
}

ItemRecord finish_prize(const HunterState& hunter, const LairRun& run) {
    const int level = std::clamp(hunter.level, 1, items::ilvl_cap);
    ItemRecord prize = run.reward(level);
    // An empty reward gets no uid and stays empty, which makes record_clear refuse the clear.
    if (prize.empty()) return prize;
    prize.uid = items::next_uid();
    prize.ilvl = level;
    prize.sprite_key = prize.slot;
    prize.upgrade_tier = 0;
    prize.enchant.reset();
    // Power is worked out from the record, so level, tier and enchant are set before it.
    prize.power = items::power(prize);
    prize.dungeon_quest = run.quest_id();
    return prize;
}

int add_shards(Workshop& workshop, int found) {
    int& held = workshop.materials["bell_shard"];
    // With room for 3 shards, finding 5 adds and returns 3. The count held must not exceed the
    // limit, or the bounds of clamp would be reversed.
    const int added = std::clamp(found, 0, materials::limit - held);
    held += added;
    return added;
}

const CosmeticRecord* add_cosmetic(HunterState& hunter, std::string_view lair) {
    const CosmeticRecord* piece = wardrobe::definition(spoils_of(lair).cosmetic);
    // Counts every copy earned; a cosmetic without a definition counts nothing and gives null.
    if (piece) ++hunter.wardrobe.hunt_cosmetics.earned[piece->id];
    return piece;
}

}

bool has_cleared_lair(const HunterState& hunter, std::string_view lair) {
    return progress_of(hunter, lair).ordinary.value_or(false);
}

bool hunt_dungeon_claimed(const HunterState& hunter, std::string_view lair) {
    // One entry for any quest is enough, so a lair's legendary prize can't be claimed again under
    // another quest id.
    const auto& quests = progress_of(hunter, lair).quests;
    return quests && !quests->empty();
}

DungeonClearResult record_clear(HunterState& hunter, const LairRun& run, Rng& rng) {
    const auto spoils = run.spoils();
    // Spoils are empty once paid, so a second call for the same run gives nothing.
    if (!run.finished() || !spoils) return {};
    const std::string lair = run.lair_id();

    // The result is settled before the hunter is touched, so a refusal below leaves the records as
    // they were.
    DungeonClearResult result{.status = DungeonClearResult::ordinary};
    if (!run.legendary()) {
        // This looks at the progress before this clear is stored; afterwards no relic would ever
        // be rolled.
        if (!has_cleared_lair(hunter, lair)) result.item = roll_relic(hunter, lair, rng);
    } else if (hunt_dungeon_claimed(hunter, lair)) {
        // A repeated legendary clear gives no item, but still pays shards and a cosmetic.
        result.status = DungeonClearResult::already_claimed;
    } else {
        result.status = DungeonClearResult::legendary;
        result.item = finish_prize(hunter, run);
        if (!has_cleared_lair(hunter, lair) || run.quest_id().empty() || result.item.empty()) return {};
    }

    LairProgress& progress = hunter.lairs.hunt_dungeons[lair];
    if (result.status == DungeonClearResult::ordinary) progress.ordinary = true;
    if (result.status == DungeonClearResult::legendary) {
        if (!progress.quests) progress.quests.emplace();
        (*progress.quests)[run.quest_id()] = true;
    }
    // Each clear sets this anew, so an unreported run puts a lair that was reported before back
    // among the unreported ones.
    progress.rush_synced = run.is_reported() ? std::optional(true) : std::nullopt;
    if (!result.item.empty()) result.destination = rewards::keep_gear(hunter, result.item);
    result.shards = add_shards(hunter.workshop, spoils->shards);
    if (spoils->cosmetic) result.cosmetic = add_cosmetic(hunter, lair);
    return result;
}

bool is_reported(const HunterState& hunter, std::string_view lair) {
    return progress_of(hunter, lair).rush_synced.value_or(false);
}

std::vector<std::string> unreported_clears(const HunterState& hunter) {
    std::vector<std::string> untold;
    // A lair needs an ordinary clear to be listed; a legendary entry alone doesn't count.
    for (const auto& [lair, progress] : hunter.lairs.hunt_dungeons)
        if (!lair.starts_with(branch_lairs) && has_cleared_lair(hunter, lair) && !is_reported(hunter, lair))
            untold.push_back(lair);
    return untold;
}

}
