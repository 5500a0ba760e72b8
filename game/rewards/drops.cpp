#include "game/rewards/drops.hpp"

#include "game/career/begun_sets.hpp"
#include "game/career/dragon_gifts.hpp"
#include "game/content/progression.hpp"
#include "game/creatures/creature.hpp"
#include "game/items/forge.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/rarity.hpp"
#include "game/items/roll_item.hpp"
#include "game/items/worth.hpp"
#include "game/rewards/hunt_eggs.hpp"
#include "game/session/deeds/belongings.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/session/deeds/places.hpp"
#include "game/settings/display.hpp"
#include "game/settings/key_bindings.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr Color refusal(0xff8a7a);
constexpr Vec2 higher{0, -14};  // for a second line above the first

// To wear it from the bag, a hunter needs attributes that fit the item's level.
void set_requirement(ItemRecord& item) {
    if (item.ilvl.value_or(1) <= 1 || !from_word<GearSlot>(item.slot)) return;
    item.required_attribute = base_attribute + progression::per_attribute(*item.ilvl - 1);
}

// From level 60 on, plain gear is useless, and from level 80 on, so is almost all of the next rarity: it
// would only fill bags. A great one's drop must be one rarity above that.
bool is_worth_a_place(const ItemRecord& item, const BuildSource& finder, bool is_prize) {
    const int least_rank = std::clamp(finder.level() / 20 - 2, 0, 2) + is_prize;
    return items::rarity_rank(item.rarity) >= least_rank ||
           finder.equipment()[*from_word<GearSlot>(item.slot)].empty();
}

}

DropOrigin drop_origin(const Creature& creature, Vec2 aside) {
    constexpr int great_falls = 30;  // steps
    return {creature.place, aside, creature.rank() >= CreatureRank::boss ? great_falls : 0};
}

void Drops::begin() {
    loot_ = &stage().show<GroundLoot>();
    loot_->hand_over = [this](Pickup& pickup, const Body& by) { return hand_over(pickup, by); };
}

// --- what falls ---

// Beside water and rock, things fall nearer to the body, where hunters can reach them.
void Drops::lay(Pickup pickup, const DropOrigin& where, float scatter) {
    constexpr int tries = 4;
    Rng& rng = stage().rng;
    const float x = rng.range(-scatter, scatter), y = rng.range(-scatter, scatter);
    Vec2 aside = where.aside + Vec2(x, y);
    for (int i = 0; i < tries && !stage().world.is_walkable(where.body + aside); ++i) aside /= 2.0f;
    pickup.from = where.body;
    pickup.at = where.body + aside;
    pickup.laid_at = stage().step_count + static_cast<std::uint64_t>(where.later);
    stage().tell(Dropped{loot_->lay(std::move(pickup)).id});
}

void Drops::drop(PickupKind kind, int amount, const DropOrigin& where) {
    lay({.kind = kind, .amount = amount}, where, 8);
}

void Drops::drop_item(ItemRecord item, const DropOrigin& where, const Hunter& whose) {
    set_requirement(item);
    Pickup pickup{.kind = PickupKind::item, .recipient = &whose == &hunter_ ? 0 : whose.id()};
    pickup.item.edit() = std::move(item);
    lay(std::move(pickup), where, 6);
}

void Drops::drop_egg(PetRecord egg, const DropOrigin& where) {
    Pickup pickup{.kind = PickupKind::egg};
    pickup.egg.edit() = std::move(egg);
    lay(std::move(pickup), where, 0);
}

std::vector<const Hunter*> Drops::recipients(Vec2 at) const {
    if (!guests) return {&hunter_};
    std::vector<const Hunter*> near;
    for (const Hunter& hunter : stage().hunters)
        if (guests->finds_gear(hunter) && glm::distance(hunter.place, at) <= party_px)
            near.push_back(&hunter);
    return near;
}

void Drops::drop_gear(const GearDrop& gear, const DropOrigin& where) {
    Rng& rng = stage().rng;
    for (const Hunter* hunter : recipients(where.body + where.aside)) {
        if (gear.chance < 1 && !rng.chance(gear.chance)) continue;
        const items::LootRoll roll{.elite = gear.elite,
                                   .level = std::max(hunter->build.level(), gear.enemy_level),
                                   .class_id = hunter->build.class_id(),
                                   .quality = gear.quality,
                                   .unarmed = hunter->build.equipment()[GearSlot::weapon].empty()};
        const bool is_prize = gear.source != items::LootSource::kill;
        ItemRecord item;
        bool is_welcome = false;
        do {
            item = items::roll_hunt_equipment(rng, gear.source, roll);
            is_welcome = is_worth_a_place(item, hunter->build, is_prize);
        } while (is_prize && !is_welcome);
        if (is_welcome) drop_item(std::move(item), where, *hunter);
    }
}

void Drops::drop_dragon_trophies(const DragonTrophies& trophies, const DropOrigin& where) {
    const std::vector<const ItemRecord*> owned = belongings::owned_items(session_.hunter()), unknown;
    const DragonGift* gift = dragon_gift(trophies.dragon);
    for (const Hunter* hunter : recipients(where.body + where.aside)) {
        const int level = std::max(hunter->build.level(), trophies.enemy_level);
        ItemRecord piece =
            items::dragon_trophy(stage().rng, trophies.set_of, level, hunter == &hunter_ ? owned : unknown);
        if (!piece.empty()) drop_item(std::move(piece), where, *hunter);
        ItemRecord legendary = items::dragon_legendary(trophies.legendary, level);
        if (legendary.empty()) continue;
        if (gift) {
            legendary.enchant = gift->enchant;
            legendary.power = items::power(legendary);
        }
        drop_item(std::move(legendary), {where.body, where.aside + Vec2(24, 0), where.later}, *hunter);
    }
}

// --- collecting ---

void Drops::step() {
    loot_->bag_has_room = belongings::has_room(session_.hunter());
    if (guests) reach_guests();
    if (hunter_.dead) return;
    for (Pickup* pickup : loot_->within(Rect{hunter_.place, {}}.grown(magnet_px)))
        if (pickup->recipient == 0 && !is_passed_over(*pickup)) draw_in(*pickup);
}

bool Drops::is_passed_over(const Pickup& pickup) const {
    return pickup.kind == PickupKind::item && settings().display.skip_hidden_loot &&
           !display::loot_rarity_visible(pickup.rarity());
}

void Drops::draw_in(Pickup& pickup) {
    const Vec2 way = hunter_.place - pickup.at;
    const float distance = glm::length(way);
    if (pickup.kind == PickupKind::item && !belongings::has_room(session_.hunter()) &&
        !deeds::can_stash_find(session_, *pickup.item))
        return distance < warning_px ? warn_of_full_bag(pickup) : void();
    if (distance >= magnet_px) return;
    const float pulled = std::min(distance, magnet_speed * Body::step_s);
    if (distance > 0) loot_->move(pickup, pickup.at + way * (pulled / distance));
    if (distance >= collect_px) return;
    pickup.retry_s = counted_down(pickup.retry_s, Body::step_s);
    if (pickup.retry_s <= 0 && !loot_->take(pickup.id, hunter_)) pickup.retry_s = egg_retry_s;
}

void Drops::warn_of_full_bag(Pickup& pickup) {
    if (std::exchange(pickup.warned, true)) return;
    stage().tell(
        FloatingText{pickup.at - Vec2(0, 18), "msg_bag_full", refusal, {items::inventory_cap}, hunter_.id()});
}

void Drops::reach_guests() {
    for (Hunter& hunter : stage().hunters)
        for (Pickup* pickup : loot_->within(Rect{hunter.place, {}}.grown(guest_px)))
            if (pickup->recipient == hunter.id() && glm::distance(pickup->at, hunter.place) < guest_px)
                loot_->take(pickup->id, hunter);
}

// --- what happens to finds ---

static void name_find(const Pickup& pickup, bool worn, std::vector<FloatingText>& says) {
    const ItemRecord& item = *pickup.item;
    says.push_back({pickup.at,
                    worn ? "msg_equipped" : "msg_found",
                    items::rarity_color(item.rarity),
                    {items::item_names(item)}});
    if (item.slot == item_slot::rune) says.push_back({pickup.at + higher, "msg_rune_drop", colours::wonder});
}

bool Drops::hand_over(Pickup& pickup, const Body& by) {
    std::vector<FloatingText> says;
    if (pickup.recipient != 0) {
        auto* guest = static_cast<Hunter*>(stage().find(pickup.recipient));
        if (!guests || !guest || !guests->give(*guest, *pickup.item)) return false;
        const auto is_worn = [&](const ItemRecord& piece) { return piece.uid == pickup.item->uid; };
        name_find(pickup, std::ranges::any_of(guest->build.equipment(), is_worn), says);
    } else if (pickup.kind == PickupKind::egg) {
        if (!claim_hunt_egg(session_, hunter_, *pickup.egg, pickup.at)) return false;
    } else if (pickup.kind == PickupKind::item) {
        if (!give_item(pickup, says)) return false;
    } else if (pickup.kind == PickupKind::gold) {
        session_.change_gold(pickup.amount, "hunt_pickup");
    } else if (pickup.kind == PickupKind::snare) {
        session_.edit().snares += pickup.amount;
        session_.mark_unsaved(true);
        says.push_back({pickup.at, "msg_snare", colours::cyan});
    } else {
        give_stones(pickup, says);
    }
    for (FloatingText& text : says) text.who = pickup.recipient ? pickup.recipient : hunter_.id();
    stage().tell(Collected{pickup.id, by.id(), std::move(says)});
    return true;
}

// The first stone unlocks the skill of the beast.
void Drops::give_stones(const Pickup& pickup, std::vector<FloatingText>& says) {
    const bool first = session_.hunter().stones == 0;
    session_.edit().stones += pickup.amount;
    session_.mark_unsaved(true);
    says.push_back({pickup.at, "msg_stone", colours::stone});
    if (first) says.push_back({pickup.at + higher, "msg_rend_awake", colours::wonder});
}

// Players don't open their bag for each find during a fight, so the game tells them which ones are worth it.
static void praise_find(const Session& session, const Pickup& pickup, std::vector<FloatingText>& says) {
    const ItemRecord& item = *pickup.item;
    if (!items::is_gear(item) || !belongings::meets_gear_requirement(session.hunter(), item)) return;
    const stats::Beats beats = stats::beats_worn(session, item);
    if (beats == stats::Beats::no) return;
    says.push_back({pickup.at + higher, beats == stats::Beats::now ? "msg_find_better" : "msg_find_forge",
                    colours::gold});
}

bool Drops::give_item(const Pickup& pickup, std::vector<FloatingText>& says) {
    const ItemRecord& item = *pickup.item;
    const bool worn = deeds::wear_find(session_, item);
    const bool stashed = !worn && deeds::stash_find(session_, item);
    if (!worn && !stashed && !deeds::add_item(session_, item)) return false;
    deeds::record_hunt_annals(session_, {AnnalsEvent::loot, item.base_id});
    if (records_) deeds::record_hunt_biome_event(session_, BiomeEvent::loot, {{"item", item.base_id}});
    name_find(pickup, worn, says);
    if (stashed) says.push_back({pickup.at + higher, "msg_find_stashed", colours::gold});
    if (!worn && !stashed) praise_find(session_, pickup, says);
    // Other sets than those of great ones are found again and again, also by hunters who have outgrown them.
    const ArmorSetDef* set = completed_set(session_.hunter(), item);
    if (set && (set->trophy || worn || stats::is_stronger(session_, item)))
        stage().tell(FieldHint{hunter_.id(), "msg_set_whole", {set->name}});
    return true;
}

}
