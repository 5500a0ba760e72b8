#include "game/rewards/kill_rewards.hpp"

#include "engine/base/utf8.hpp"
#include "game/career/dragon_gifts.hpp"
#include "game/content/progression.hpp"
#include "game/creatures/creature.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/named_gear.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/session/deeds/looks.hpp"
#include "game/session/deeds/places.hpp"
#include "game/session/deeds/skills.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

// Soldiers of the dark army die by the hundred in a short battle. If each of them were worth as much as other
// creatures, levels would fly past unnoticed, and hunts would pay less than battles.
void KillRewards::creature_died(Creature& creature, const Hit& last) {
    constexpr int soldiers_a_kill = 4, soldiers_a_drop = 2;
    record_for_party(creature);
    record_defeat(creature);
    const bool is_soldier = creature.placed_as.army && !creature.placed_as.warlord;
    soldiers_ += is_soldier;
    const bool counts = !is_soldier || soldiers_ % soldiers_a_kill == 0;
    if (counts) ++session_.change().kills;
    if (counts && deeds::first_mount_quest_just_completed_objective(session_)) session_.mounts_changed.emit();
    show_death(creature, last);
    if (!is_soldier || soldiers_ % soldiers_a_drop == 0) drop_spoils(creature);
    feed_flasks();
    if (counts) credit_experience(creature);
    crown_duo(creature);
    claim_trophy(creature);
}

void KillRewards::hint(std::string_view key, std::vector<TextValue> with) {
    stage().tell(FieldHint{hunter_.id(), std::string(key), std::move(with)});
}

// --- records ---

void KillRewards::record_for_party(const Creature& creature) {
    constexpr std::size_t most = 12, longest = 64;
    const bool great =
        creature.is_legendary() || (creature.is_boss() && creature.archetype().end != GreatEnd::witch);
    if (!hosts(session_.play_mode()) || !great || felled_.size() >= most) return;
    std::string name = std::string(utf8::first(creature.species_identity().name.en, longest));
    if (!name.empty() && std::ranges::find(felled_, name) == felled_.end())
        felled_.push_back(std::move(name));
}

void KillRewards::record_defeat(const Creature& creature) {
    const CreatureEntry& species = creature.species_identity();
    if (records_) {
        const std::string_view home = word_of(stage().world.biome_at(creature.pack_anchor));
        if (creature.is_boss())
            deeds::record_hunt_biome_event(session_, BiomeEvent::boss, {{"biome", home}});
        else
            deeds::record_hunt_biome_event(
                session_, BiomeEvent::mob,
                {{"archetype", species.archetype}, {"elite", creature.is_elite() ? "true" : "false"}});
        if (creature.placed_as.rival.empty()) grant_cosmetic(creature);
    }
    deeds::record_hunt_annals(session_,
                              {AnnalsEvent::defeat, species.id, species.name, creature.pays_as_elite()});
}

// Legends always leave something to wear from their country, elites sometimes.
void KillRewards::grant_cosmetic(const Creature& creature) {
    const bool legend = creature.is_legendary();
    if (!legend &&
        (!creature.pays_as_elite() || !trophy_luck_.chance(wardrobe::biome_cosmetics().elite_chance)))
        return;
    const Biome biome = stage().world.biome_at(legend ? creature.pack_anchor : creature.place);
    const CosmeticRecord* piece = deeds::grant_hunt_cosmetic(session_, word_of(biome), legend);
    if (!piece) return;
    const int count = wardrobe::hunt_cosmetic_count(session_.hunter(), piece->id);
    stage().tell(FloatingText{creature.place - Vec2(0, 65),
                              count == 1 ? "hunt_cosmetic_found" : "hunt_cosmetic_repeat",
                              Color::from_hex(piece->color, {}),
                              {piece->name, count},
                              hunter_.id()});
}

// --- visuals ---

// If many of a swarm die in the same step, only one of those that are close together bursts.
void KillRewards::show_death(const Creature& creature, const Hit& last) {
    constexpr float cell_px = 24;
    if (GreatKills::waits_for_fall(creature) || (last.legend && !creature.is_elite())) return;
    if (creature.placed_as.swarm) {
        if (std::exchange(burst_step_, stage().step_count) != stage().step_count) burst_cells_.clear();
        const Vec2i cell(floored(creature.place.x / cell_px),
                         2 * floored(creature.place.y / cell_px) + (creature.is_elite() ? 1 : 0));
        if (std::ranges::find(burst_cells_, cell) != burst_cells_.end()) return;
        burst_cells_.push_back(cell);
    }
    stage().tell(Felled{creature.place, creature.is_elite()});
    stage().tell(PlaySfx{Sfx::hit, creature.place, -5});
    stage().tell(Shake{1.5f, creature.place});
}

// --- loot ---

void KillRewards::drop_spoils(const Creature& creature) {
    const CreatureLoot& loot = creature.loot;
    const bool as_elite = creature.pays_as_elite();
    Rng& rng = stage().rng;
    drops_.drop(PickupKind::gold, rng.range(loot.gold_min, loot.gold_max), drop_origin(creature));
    if (loot.guaranteed_stone || rng.chance(loot.stone_chance))
        drops_.drop(PickupKind::stone, 1, drop_origin(creature, {10, 0}));
    if (rng.chance(loot.snare_chance)) drops_.drop(PickupKind::snare, 1, drop_origin(creature, {-10, 4}));
    drops_.drop_gear({.elite = as_elite, .chance = loot.item_chance, .enemy_level = creature.spawn_level()},
                     drop_origin(creature, {4, 10}));
    drop_dragon_gifts(creature);
    if (loot.drops_essence && rng.chance(essence_chance))
        drops_.drop_item(items::make_essence(), drop_origin(creature, {-14, -4}));
    if (as_elite) drop_rune(drop_origin(creature, {0, -14}));
}

// A great dragon leaves a trophy, and the first kill of its kind teaches its spell. Giants leave only what
// they carry themselves, which is nothing if the hunter hasn't earned it yet.
void KillRewards::drop_dragon_gifts(const Creature& creature) {
    const CreatureEntry& species = creature.species_identity();
    const DropOrigin where = drop_origin(creature, {-12, 8});
    const std::optional<CreatureGear>& own = species.legendary_drop;
    const bool is_giant = !species.giant_attack.empty();
    const DragonGift* gift = creature.rank() >= CreatureRank::boss ? dragon_gift(species.id) : nullptr;
    if (gift && !is_giant)
        drops_.drop_dragon_trophies({species.id, species.id, *gift, creature.spawn_level()}, where);
    if (gift && deeds::discover_world_spell(session_, gift->skill))
        hint("msg_world_spell", {gift->skill.name});
    if (!creature.is_legendary() || !is_giant || !own) return;
    const std::string& set_of = species.trophy_species.empty() ? species.id : species.trophy_species;
    drops_.drop_dragon_trophies({species.id, set_of, *own, creature.spawn_level()}, where);
}

// A hunter's first elite always leaves a rune. Runes of which the hunter has the fewest come first. More than
// a few of each would only fill the bag.
void KillRewards::drop_rune(const DropOrigin& where) {
    if (session_.hunter().rune_granted && !stage().rng.chance(rune_chance)) return;
    session_.change().rune_granted = true;
    constexpr std::ptrdiff_t a_few = 3;
    const std::vector<std::string> owned = belongings::owned_rune_keys(session_.hunter());
    std::vector<std::string_view> scarcest;
    std::ptrdiff_t fewest = a_few;
    for (const RuneDef& rune : items::rune_defs()) {
        const std::ptrdiff_t count = std::ranges::count(owned, rune.key);
        if (count < fewest) scarcest.clear(), fewest = count;
        if (count == fewest && count < a_few) scarcest.push_back(rune.key);
    }
    if (!scarcest.empty()) drops_.drop_item(items::make_rune(stage().rng.pick(scarcest)), where);
}

void KillRewards::feed_flasks() {
    for (Hunter& hunter : stage().hunters) {
        if (!hunter.flask.count_kill()) continue;
        if (&hunter == &hunter_) hint("msg_flask_charge");
        stage().tell(Aura{.who = hunter.id(), .tone = Tone::mending, .life = 0.5f});
    }
}

// --- experience ---

// Hunters who fight above their level earn more experience.
void KillRewards::credit_experience(const Creature& creature) {
    const int level = session_.hunter().level, above = std::max(creature.spawn_level() - level, 0);
    const int bonus = std::min((above + 4) / 5, 9);
    if (level < progression::mastery_start) session_.change().risk_xp += bonus;
    const std::optional<mastery::Gain> gain = deeds::record_mastery_kill(session_, 1 + bonus);
    if (!grant_level_ups(gain ? gain->points : 0) && gain) tell_mastery(*gain);
}

bool KillRewards::grant_level_ups(int mastery_points) {
    const HunterState& now = session_.hunter();
    const bool mastery = now.level >= progression::mastery_start;
    const int level =
        mastery ? session_.mastery_level() : progression::pre_mastery_status(now.kills + now.risk_xp).level;
    const int levels = level - now.level;
    if (levels <= 0) return false;

    HunterState& hunter = session_.change();
    const int attribute_points = levels * progression::points_per_level;
    hunter.level = level;
    session_.level_gained.emit(level);
    hunter.training.attribute_points += attribute_points;
    if (!mastery) hunter.skills.skill_points += levels;  // mastery has paid its own
    deeds::record_hunt_biome_level(session_);
    show_level_up({attribute_points, mastery ? mastery_points : levels});
    return true;
}

// A dead hunter is informed, but stays dead.
void KillRewards::show_level_up(std::vector<TextValue> points) {
    constexpr Color pale(0xffe9d0);
    hunter_.refresh_on_level_up(points);
    stage().tell(PlayUi{Sfx::level_up, -6, hunter_.id()});
    if (hunter_.dead)
        return stage().tell(
            FloatingText{hunter_.place, "msg_level_points", pale, std::move(points), hunter_.id()});
    stage().tell(Aura{.who = hunter_.id(), .tone = Tone::gold, .radius = 48, .life = 0.8f});
    stage().tell(GrassFootfall{.who = hunter_.id(), .at = hunter_.place, .radius = 60, .strength = 2});
    stage().tell(Orbital{.at = hunter_.place, .radius = 15, .life = 0.42f, .colour = colours::gold});
}

// Once prestige pays nothing more, it rises every minute, so only round numbers are announced.
void KillRewards::tell_mastery(const mastery::Gain& gain) {
    constexpr int round = 10;
    const bool prestige = gain.prestige > 0;
    if (prestige && gain.points == 0 && gain.prestige % round > 0) return;
    std::string key = prestige ? "msg_mastery_prestige" : "msg_mastery_level";
    std::vector<TextValue> values{prestige ? gain.prestige : gain.level};
    if (gain.points > 0) {
        key += "_points";
        values.emplace_back(gain.points);
    }
    hint(key, std::move(values));
    stage().tell(PlayUi{Sfx::level_up, -6, hunter_.id()});
}

// --- rewards of some kills only ---

void KillRewards::crown_duo(const Creature& creature) {
    if (!records_ || !great_.completes_duo(creature)) return;
    deeds::record_mount_duo_victory(session_);
    if (deeds::bond_dragon(session_)) hint("msg_mount_bonded");
}

// Rivals who teach a technique give up their own reward at a later defeat.
void KillRewards::claim_trophy(const Creature& creature) {
    const PlacedAs& placed = creature.placed_as;
    if (!records_ || placed.rival.empty()) return;
    const bool has_learned =
        rivals::rival_hunter_reward_claimed(session_.hunter(), placed.rival, placed.technique);
    const RivalClaim won =
        deeds::claim_rival_hunter(session_, placed.rival, has_learned ? nullptr : placed.technique);
    if (won.status == RivalClaim::save_failed) return hint("msg_rival_reward_retry");
    if (!won) return;
    hint("msg_rival_reward_" + std::string(word_of(won.destination)), {won.name});
    for (const Body* other : stage().hunters.all())
        if (other != &hunter_) stage().tell(FieldHint{other->id(), "coop_trophy", {won.name}});
    stage().tell(PlayUi{Sfx::victory, -6});
}

}
