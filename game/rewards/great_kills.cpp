#include "game/rewards/great_kills.hpp"

#include "engine/text/turns.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/creatures/creature.hpp"
#include "game/items/item_tables.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/population/great_homes.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr std::string_view sovereign = "core.creature.pyre_sovereign";  // a dragon that fights in a pair
constexpr Color rubble(0.5f, 0.32f, 0.2f);
constexpr float falls_s = 0.42f;  // how long the clip of a great one's death takes

bool is_one_of_two(const Creature& creature) {
    return creature.species_identity().id == sovereign || creature.archetype().end == GreatEnd::pair;
}

}

bool GreatKills::waits_for_fall(const Creature& creature) {
    return creature.rank() >= CreatureRank::boss && is_one_of_two(creature) && creature.has_death_clip();
}

void GreatKills::creature_died(Creature& creature, const Hit&) {
    if (creature.is_legendary()) return on_legend_killed(creature);
    if (!creature.is_boss()) return;
    if (is_one_of_two(creature)) return on_duo_member_killed(creature);
    if (creature.archetype().end == GreatEnd::witch) return on_hag_killed(creature);
    if (creature.archetype().end == GreatEnd::dragon) return on_dragon_killed(creature);
}

// --- kinds of great ones ---

void GreatKills::on_dragon_killed(const Creature& creature) {
    present(creature, 1, true);
    drop_prize(creature, items::LootSource::matriarch, 0.35);
    say(creature, "msg_matriarch_felled", colours::gold);
    hint("msg_victory_matriarch");
}

void GreatKills::on_hag_killed(const Creature& creature) {
    present(creature, 0.8f, true);
    if (creature.placed_as.frontier_boss)
        say(creature, "msg_leg_falls", colours::wonder,
            {lang::in_capitals(creature.species_identity().name)});
    else
        say(creature, "msg_fenwitch", colours::wonder);
}

void GreatKills::on_duo_member_killed(const Creature& creature) {
    Creature* mate = creature.mate();
    present(creature, mate ? 0.7f : 1, !mate);
    drop_prize(creature, items::LootSource::duo, 0.35);
    say(creature, mate ? "msg_one_falls" : "msg_duo_falls", colours::gold);
    hint(mate ? "msg_duo_hint" : "msg_victory_duo");
    if (!mate) return;
    mate->avenge();
    const std::string& fallen = creature.species_identity().id;
    if (fallen != mate->species_identity().id && is_one_of_two(*mate)) bereaved_.push_back(mate->id());
}

bool GreatKills::completes_duo(const Creature& creature) const {
    return std::ranges::find(bereaved_, creature.id()) != bereaved_.end();
}

void GreatKills::on_legend_killed(const Creature& creature) {
    const CreatureEntry* avenger = records_ ? record_legend(creature) : nullptr;
    present(creature, 1.2f, true);
    drop_prize(creature, items::LootSource::legendary, 0.5);
    drop_regional_loot(creature);
    if (stage().rng.chance(snare_shower)) shower_snares(creature);
    say(creature, "msg_leg_falls", colours::legend, {lang::in_capitals(creature.entry().name)});
    if (avenger && session_.level() < avenger->min_level)
        return hint("msg_giant_followup", {avenger->name, avenger->min_level});
    if (avenger) return hint("msg_giant_comes", {avenger->name});
    hint(lang::in_turn(creature.placed_as.frontier_boss ? "msg_victory_frontier_legend" : "msg_victory_leg"));
}

const CreatureEntry* GreatKills::record_legend(const Creature& creature) {
    const std::string& id = creature.entry().id;
    deeds::record_myth_boss(session_, id);
    const auto& avengers = dragon_encounters().giant_alternates;
    const std::string_view home = word_of(stage().world.biome_at(creature.pack_anchor));
    const auto avenger = std::ranges::find_if(
        avengers, [&](const auto& one) { return one.first == home && one.second.requires_defeat == id; });
    const bool comes = avenger != avengers.end() && deeds::record_giant_defeat(session_, id);
    return comes ? &avenger->second : nullptr;
}

void GreatKills::drop_prize(const Creature& creature, items::LootSource source, double quality) {
    drops_.drop_gear(
        {.elite = true, .source = source, .quality = quality, .enemy_level = creature.spawn_level()},
        drop_origin(creature, {-12, 0}));
}

void GreatKills::drop_regional_loot(const Creature& creature) {
    const std::optional<RegionalLoot>& loot = creature.entry().regional_loot;
    if (!loot || !items::fixed_gear_base(loot->id)) return;
    auto piece_for = [&](const Hunter& hunter) {
        const int level = std::max(hunter.build.level(), creature.spawn_level());
        ItemRecord item = items::make_fixed_gear(loot->id, loot->name_pt, level);
        item.sprite_key = items::content_key(loot->id);
        return item;
    };
    const std::vector<const Hunter*> near = drops_.recipients(creature.place);
    for (const Hunter* hunter : near)
        drops_.drop_item(piece_for(*hunter), drop_origin(creature, {12, 8}), *hunter);
    const GreatHome* home = home_of(creature.entry().id);
    const bool comes_again = !home || !home->once;
    if (!comes_again && std::ranges::find(near, &hunter_) == near.end()) keep_share(piece_for(hunter_));
}

// The friends of a host have felled it far away, and it counts for the host, too.
void GreatKills::keep_share(ItemRecord item) {
    const Bilingual name = items::item_names(item);
    const Destination kept = rewards::keep_gear(session_.change(), std::move(item));
    hint(kept == Destination::inventory ? "coop_share" : "msg_rival_reward_next_party", {name});
}

void GreatKills::shower_snares(const Creature& creature) {
    Rng& rng = stage().rng;
    for (int i = 0; i < 5; ++i)
        drops_.drop(PickupKind::snare, 1,
                    drop_origin(creature, {rng.range(-24.0f, 24.0f), rng.range(-24.0f, 24.0f)}));
    stage().tell(
        FloatingText{creature.place - Vec2(0, 54), "msg_snare_shower", colours::cyan, {}, hunter_.id()});
}

// --- showing their end ---

void GreatKills::say(const Creature& over, std::string_view key, Color colour, std::vector<TextValue> with) {
    stage().tell(FloatingText{over.place - Vec2(0, 40), std::string(key), colour, std::move(with)});
}

void GreatKills::hint(std::string_view key, std::vector<TextValue> with) {
    stage().tell(FieldHint{hunter_.id(), std::string(key), std::move(with)});
}

// If a clip shows how they fall, the victory waits for its end.
void GreatKills::present(const Creature& creature, float tier, bool victory) {
    const End end{creature.place, creature.bar_color, tier, victory, falls_s};
    if (!waits_for_fall(creature)) return show(end, true);
    stage().tell(PlaySfx{Sfx::hit, end.at, -5});
    stage().tell(Hitstop{0.08f, 0.09f});
    waiting_.push_back(end);
}

void GreatKills::step() {
    for (End& end : waiting_) {
        end.waits_s = counted_down(end.waits_s, Body::step_s);
        if (end.waits_s <= 0) show(end, false);
    }
    std::erase_if(waiting_, [](const End& end) { return end.waits_s <= 0; });
}

// A flash must never hide a warning that players still have to read.
void GreatKills::show(const End& end, bool with_hitstop) {
    const bool quiet = !with_hitstop && (!end.victory || stage().telegraphs.has_danger_warning());
    stage().tell(Burst{.at = end.at, .amount = 14, .lifetime = 0.6f, .s_max = 2.5f, .colour = rubble});
    if (end.victory) stage().tell(PlayUi{Sfx::victory, -4});
    if (quiet)
        return stage().tell(CastEffect{.shape = CastShape::shockwave,
                                       .at = end.at,
                                       .to = end.at,
                                       .radius = 44 * end.tier,
                                       .tone = Tone::gold,
                                       .tint = end.colour});
    stage().tell(Burst{.at = end.at, .amount = 20, .lifetime = 0.5f, .v_max = 220, .colour = end.colour});
    stage().tell(Shake{8, end.at});
    if (end.victory && end.tier >= 1)
        for (const Vec2 struck : {Vec2(-22, 0), Vec2(26, -8)})
            stage().tell(CastEffect{.shape = CastShape::arc_link,
                                    .at = end.at + struck - Vec2(0, 150),
                                    .to = end.at + struck,
                                    .tone = Tone::storm});
    finish(end, with_hitstop);
}

void GreatKills::finish(const End& end, bool with_hitstop) {
    auto burst = [&](ShaderKind kind, float size, float life) {
        stage().tell(ShaderBurst{
            .kind = kind, .at = end.at, .size = size * end.tier, .life = life, .tint = end.colour});
    };
    burst(ShaderKind::nova, 250, 0.6f);
    burst(ShaderKind::impact, 70, 0.3f);
    stage().tell(Orbital{.at = end.at,
                         .count = static_cast<int>(std::round(7 * end.tier)),
                         .radius = 52 * end.tier,
                         .life = 0.4f,
                         .colour = end.colour});
    stage().tell(ScreenPulse{1});
    stage().tell(ScreenFlash{{}, std::min(0.6f * end.tier, 1.0f)});
    if (with_hitstop) stage().tell(Hitstop{0.08f, 0.09f});
}

}
