/*
 * Collects where the great ones live from several content tables into one list, built on first use
 * and kept. Lookups by id return pointers into that list, which doesn't change afterwards. The
 * position isn't stored: place() works it out for a given world, since it can depend on routes, on
 * an opened gate and on the hunt's seed.
 */
#include "game/population/great_homes.hpp"

#include "game/career/hunter_state.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/content/regional_legends.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/realm.hpp"
#include "game/population/creature_levels.hpp"

#include <algorithm>

namespace qf {

static std::vector<GreatHome> find_homes() {
    std::vector<GreatHome> homes;
    auto add = [&](const CreatureEntry& who, Biome country) -> GreatHome& {
        // The level is the higher of the creature's own minimum and its country's floor: minimum
        // 20 in a country with floor 30 gives 30. The returned reference is used at once, before
        // another entry can move the list.
        return homes.emplace_back(GreatHome{&who, country, std::max(who.min_level, region_level(country))});
    };
    for (const EndgameDrop& contract : endgame_drops::all())
        add(contract.boss, *from_word<Biome>(contract.biome)).contract = &contract;
    for (const RegionalLegend& legend : regional_legends())
        add(legend.boss, *from_word<Biome>(legend.biome)).once = !legend.repeatable;
    for (const auto& [country, giant] : dragon_encounters().giants) add(giant, *from_word<Biome>(country));
    if (const CreatureEntry* giant = bridge_giant()) add(*giant, Biome::duduzivor_keep);
    add(myth_table().ferrier, Biome::veilbone_temple);
    return homes;
}

std::optional<Vec2> GreatHome::place(const World& world) const {
    // A route known to the world takes precedence over the fixed places below.
    if (const World::RegionalRoute* route = world.route_to(country)) return route->point;
    if (country == Biome::duduzivor_keep) return keep_bridge;
    if (country == Biome::veilbone_temple) {  // it lies behind the keep
        const GuardedEntranceRecord keep(worldgen::keep_site, worldgen::first_keep);
        // Until the keep's gate is open, the way to the temple leads to the gate, so that is the
        // place given.
        return world.guarded_entrance_is_open(duduzivor_gate) ? keep.temple_boss : keep.gate;
    }
    if (country != Biome::gloamfen) return std::nullopt;
    const worldgen::Realm realm(world.hunt_seed(), word_of(country), true);
    // The middle of the chunk in which the realm's first fen lies.
    return tile_center(first_tile(realm.first_fen) + chunk_side / 2);
}

const GreatHome* home_of(std::string_view great_one) {
    static const std::vector<GreatHome> homes = find_homes();
    // The first match wins, so if an id were listed twice, the order in find_homes() would decide.
    const auto home = std::ranges::find(homes, great_one, [](const GreatHome& each) { return each.who->id; });
    return home == homes.end() ? nullptr : &*home;
}

const CreatureEntry* bridge_giant() {
    const auto& others = dragon_encounters().giant_alternates;
    // The giant of the bridge is the other shape listed for the ridge. Without such an entry there
    // is none, and find_homes() leaves it out.
    const auto widow = std::ranges::find(others, word_of(Biome::thunderbreak_ridge),
                                         [](const auto& row) { return row.first; });
    return widow == others.end() ? nullptr : &widow->second;
}

const GreatHome* next_great_one(const HunterState& hunter) {
    const GreatHome* next = nullptr;
    for (const MythCycle& cycle : myth_table().cycles)
        for (const MythCycle::Boss& boss : cycle.bosses) {
            const GreatHome* home = home_of(boss.id);
            // Great ones with a contract are passed over, as are those above the hunter's level
            // and those already among the hunter's myths.
            const bool is_left = home && !home->contract && home->level <= hunter.level &&
                                 !hunter.biomes.myths.contains(boss.id);
            // The lowest level comes first, and the earlier entry wins a tie. At level 25, with
            // homes at 12, 20 and 40, it is the one at 12, then the one at 20, then null.
            if (is_left && (!next || home->level < next->level)) next = home;
        }
    return next;
}

}
