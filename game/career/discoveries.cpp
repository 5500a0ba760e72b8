/*
 * Turns places a hunter has found into quests, and claimed quests into rewards. A quest's state
 * isn't stored but worked out by status() from the discovery flags, the quest history, the kill
 * count and the defeated myth bosses; accepting and claiming check it first and report it again
 * afterwards. Items, pets and skills are handed over on claiming, while cosmetics are looked up
 * from the claims whenever they are needed. Potions arm a ward that the next hit uses up.
 */
#include "game/career/discoveries.hpp"

#include "game/career/hunter_state.hpp"
#include "game/content/load.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf::discoveries {

const DiscoveryTable& discovery_table() {
    static const DiscoveryTable table = load_content<DiscoveryTable>("hunt_discoveries");
    return table;
}

namespace {

bool is_for(const DiscoveryQuest& quest, const HunterState& hunter) {
    return quest.class_id.empty() || quest.class_id == hunter.class_id;
}

bool is_claimed(const HunterState& hunter, const DiscoveryQuest& quest) {
    auto history = hunter.discoveries.discovery_quest_history.find(quest.id);
    return history != hunter.discoveries.discovery_quest_history.end() && history->second.claimed;
}

DiscoveryQuestStatus status(const HunterState& hunter, const DiscoveryQuest& quest) {
    // This check precedes the history, so even a claimed quest reads as locked for a hunter of
    // another class.
    if (!is_for(quest, hunter) || !is_set(hunter.discoveries.hunt_discoveries, quest.discovery_id))
        return {QuestState::locked, &quest, 0};
    // Boss progress is all or nothing, and a defeat from before the quest counts. Such a quest
    // already shows full progress while offered and is ready as soon as it is accepted.
    const int boss_progress = hunter.biomes.myths.contains(quest.target_boss) ? quest.kills : 0;
    auto history = hunter.discoveries.discovery_quest_history.find(quest.id);
    if (history == hunter.discoveries.discovery_quest_history.end())
        return {QuestState::offered, &quest, boss_progress};
    if (history->second.claimed) return {QuestState::claimed, &quest, quest.kills};

    // A quest for 30 kills accepted at a count of 100 is ready at 130. With a target boss, the
    // next line replaces this count.
    int kills = kills_since(hunter, history->second.started_at, quest.kills);
    if (!quest.target_boss.empty()) kills = boss_progress;
    return {kills >= quest.kills ? QuestState::ready : QuestState::active, &quest, kills};
}

// The reason is the state itself, so claiming a quest that is still running answers "active".
DiscoveryQuestAnswer refused(const DiscoveryQuestStatus& status) { return {status, word_of(status.state)}; }

// The rewards for the bag and the stables, created before anything is handed over.
struct Goods {
    std::vector<ItemRecord> items;
    std::vector<PetRecord> pets;
};

ItemRecord make_gear(const Reward& reward, int level, Rng& rng) {
    ItemRecord item = items::roll_item(
        rng,
        {.base_key = items::content_key(reward.id), .rarity = reward.rarity, .level = level, .quality = 1});
    item.name = reward.name.en;
    item.name_pt = reward.name.pt;
    return item;
}

// One pet that can't be made cancels the whole batch, so a claim never pays in part. Skills and
// cosmetics are passed over here: learn_skills() teaches the former, and quest_cosmetic() derives
// the latter from the claim.
std::optional<Goods> make_goods(const DiscoveryQuest& quest, int level, Rng& rng) {
    Goods goods;
    for (const Reward& reward : quest.rewards) {
        if (reward.kind == RewardKind::item) goods.items.push_back(make_gear(reward, level, rng));
        if (reward.kind == RewardKind::potion) goods.items.push_back(rewards::make_potion(reward));
        if (reward.kind != RewardKind::pet) continue;
        std::optional<PetRecord> pet = rewards::make_reward_pet(reward);
        if (!pet) return std::nullopt;
        goods.pets.push_back(std::move(*pet));
    }
    return goods;
}

void learn_skills(HunterState& hunter, const DiscoveryQuest& quest, reward_skills::Slot slot) {
    for (const Reward& reward : quest.rewards)
        if (reward.kind == RewardKind::skill)
            reward_skills::learn(hunter.skills, {hunter.class_id, hunter.level}, reward, slot);
}

struct QuestCosmetic {
    const DiscoveryQuest* quest;
    CosmeticRecord piece;
};

std::vector<QuestCosmetic> all_cosmetics() {
    std::vector<QuestCosmetic> pieces;
    for (const DiscoveryQuest& quest : discovery_table().quests)
        for (const Reward& reward : quest.rewards)
            if (reward.is_cosmetic()) pieces.push_back({&quest, rewards::cosmetic_of(reward)});
    return pieces;
}

}

bool record_hunt_discovery(HunterState& hunter, std::string_view discovery_id) {
    const auto& known = discovery_table().discoveries;
    if (std::ranges::find(known, discovery_id) == known.end()) return false;
    // second is true only if the id had no entry yet; an existing one is set to true but isn't
    // reported as new.
    return hunter.discoveries.hunt_discoveries.insert_or_assign(std::string(discovery_id), true).second;
}

// An unknown id gives state unknown and a null quest. Accepting and claiming refuse that state
// before they use the pointer.
DiscoveryQuestStatus discovery_quest_status(const HunterState& hunter, std::string_view quest_id) {
    const auto& quests = discovery_table().quests;
    auto quest = std::ranges::find(quests, quest_id, &DiscoveryQuest::id);
    return quest == quests.end() ? DiscoveryQuestStatus{} : status(hunter, *quest);
}

std::vector<const DiscoveryQuest*> hunt_discovery_quests(const HunterState& hunter) {
    std::vector<const DiscoveryQuest*> open;
    for (const DiscoveryQuest& quest : discovery_table().quests) {
        const QuestState state = status(hunter, quest).state;
        // Relies on the order of QuestState: offered, active and ready must stay next to each
        // other.
        if (state >= QuestState::offered && state <= QuestState::ready) open.push_back(&quest);
    }
    return open;
}

DiscoveryQuestAnswer accept_discovery_quest(HunterState& hunter, std::string_view quest_id) {
    const DiscoveryQuestStatus before = discovery_quest_status(hunter, quest_id);
    if (before.state != QuestState::offered) return refused(before);
    hunter.discoveries.discovery_quest_history[before.quest->id] = {hunter.kills, false};
    return {status(hunter, *before.quest), ""};
}

DiscoveryQuestAnswer claim_discovery_quest(HunterState& hunter, std::string_view quest_id, Rng& rng) {
    const DiscoveryQuestStatus before = discovery_quest_status(hunter, quest_id);
    if (before.state != QuestState::ready) return refused(before);
    std::optional<Goods> goods = make_goods(*before.quest, hunter.level, rng);
    if (!goods) return refused(before);
    std::vector<ItemRecord>& bag = hunter.items.inventory;
    // Counts one place for each item and none for pets. Nothing has been handed over yet, so the
    // quest stays ready and can be claimed once there is room.
    if (bag.size() + goods->items.size() > items::inventory_cap) return {before, "bag_full"};

    auto& history = hunter.discoveries.discovery_quest_history;
    // Counted before this quest is marked as claimed, or it would count itself. After two claims
    // the third gets nth_claim 3; claims without a number are included, so new ones still rank
    // above them.
    const auto claims =
        std::ranges::count_if(history, [](const auto& quest) { return quest.second.claimed; });
    DiscoveryQuestHistory& own = history[before.quest->id];
    own.claimed = true;
    own.nth_claim = static_cast<int>(claims) + 1;
    for (ItemRecord& item : goods->items) belongings::add_item(hunter, std::move(item));
    for (PetRecord& pet : goods->pets) rewards::keep_pet(hunter, std::move(pet));
    learn_skills(hunter, *before.quest, reward_skills::Slot::first_empty);
    return {status(hunter, *before.quest), ""};
}

const CosmeticRecord* quest_cosmetic(const HunterState& hunter, std::string_view kind) {
    // Built once and never changed, so the returned pointer stays valid. The records also keep
    // pointers to quests in the static table.
    static const std::vector<QuestCosmetic> pieces = all_cosmetics();
    const CosmeticRecord* latest = nullptr;
    int latest_claim = 0;
    for (const auto& [quest, piece] : pieces) {
        if (piece.kind != kind || !is_for(*quest, hunter) || !is_claimed(hunter, *quest)) continue;
        const int claim = hunter.discoveries.discovery_quest_history.at(quest->id).nth_claim;
        // Claims numbered 2, 0 and 3 yield the piece of the third. With > instead of >=, a claim
        // numbered 0 could never win, as latest_claim starts at 0; on a tie the later piece in the
        // table wins.
        if (claim >= latest_claim) latest = &piece, latest_claim = claim;
    }
    return latest;
}

// Teaches the skills of claimed quests again, but with Slot::none where a claim uses first_empty.
void restore_skills(HunterState& hunter) {
    for (const DiscoveryQuest& quest : discovery_table().quests)
        if (is_for(quest, hunter) && is_claimed(hunter, quest))
            learn_skills(hunter, quest, reward_skills::Slot::none);
}

bool use_discovery_potion(HunterState& hunter, std::int64_t uid) {
    ItemRecord* potion = belongings::find_item(hunter, uid);
    if (!potion || potion->slot != item_slot::potion || potion->qty.value_or(0) < 1) return false;
    const int mitigation = potion->mitigation_pct.value_or(0);
    // Refuses before the potion is used up if it has no effect or a ward is still armed, so wards
    // neither stack nor replace each other.
    if (mitigation <= 0 || hunter.discoveries.armed_discovery_ward > 0) return false;
    // The limit of 100 keeps the share from take_discovery_ward() at 1 or below.
    hunter.discoveries.armed_discovery_ward = std::min(mitigation, 100);
    if (--*potion->qty == 0) belongings::remove_item(hunter, uid);
    return true;
}

// Reading the ward also clears it: 35 gives 0.35 once, then 0 until another potion is used.
double take_discovery_ward(HunterState& hunter) {
    return std::exchange(hunter.discoveries.armed_discovery_ward, 0) / 100.0;
}

bool discover_world_spell(HunterState& hunter, const RewardSkillRecord& spell) {
    const auto& learned = hunter.skills.learned_nodes;
    if (!reward_skills::can_be_cast(spell)) return false;
    if (std::ranges::find(learned, spell.id) != learned.end()) return false;
    // The full record is stored under the spell's id before it is learned, and replaces an earlier
    // record with that id.
    hunter.rivals.weekly_rival_skills[spell.id] = spell;
    reward_skills::learn(hunter.skills, {hunter.class_id, hunter.level}, spell, reward_skills::Slot::none);
    return true;
}

}
