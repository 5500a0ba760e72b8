/*
 * Decides when a great one appears at the frontier and which one. There are two ways in: step()
 * looks about once a second for giants whose home is near the hunter, while try_frontier_boss() is
 * offered a single spot and picks a ruler, a giant, a legend or a witch for it. Both mark a giant
 * in wilds_.giants, so that it comes once whichever way it was found. The second way also keeps
 * counters of misses, which put a limit on bad luck, and marks the chunk as spent after a success.
 */
#include "game/population/frontier_bosses.hpp"

#include "game/career/contracts.hpp"
#include "game/content/dragon_encounters.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/population/great_homes.hpp"
#include "game/population/great_ones.hpp"
#include "game/stage/countdown.hpp"

#include <algorithm>

namespace qf {

bool FrontierBosses::frontier_boss_slot_available(const Stage& stage) {
    constexpr int most = 6;
    int living = 0;
    for (const Creature& creature : stage.creatures) living += creature.placed_as.frontier_boss;
    return living < most;
}

bool FrontierBosses::has_room(Vec2 at) const {
    // The creature cap, the boss cap and the distance to the nearest hunter all pass with time,
    // whereas a spent chunk stays closed for the life of this object.
    constexpr float spacing = 24 * tile_px;
    const Vec2i chunk = chunk_of(at);
    return frontier_boss_slot_available(stage()) && wilds_.room() > 0 &&
           !spent_.contains({chunk.x, chunk.y}) && wilds_.nearest_hunter(at) <= wilds_.wake_distance() &&
           !boss_within(stage(), at, spacing);
}

bool FrontierBosses::fits(const CreatureEntry& entry, Vec2 at) const {
    // The body is probed at four points on its edge. At scale 3 the radius is 60, so the ground is
    // tested 60 away on each side, and the spot must be out of sight by a margin of 120.
    const float radius = 20 * entry.scale;
    if (wilds_.swarm_spawn_visible(at, 2 * radius)) return false;
    return std::ranges::all_of(
        std::array{Vec2(-radius, 0), Vec2(radius, 0), Vec2(0, -radius), Vec2(0, radius)},
        [&](Vec2 edge) { return wilds_.frontier_ground(at + edge); });
}

// Hunters who come to the middle of a giant's country always meet it, regardless of other creatures there.
void FrontierBosses::step() {
    constexpr float cadence_s = 1, heart = 50 * tile_px, nearest = 18 * tile_px, farthest = 60 * tile_px;
    if (wilds_.at_war || !timer_fired(next_look_s_, cadence_s, Body::step_s)) return;
    const Vec2 hunter = wilds_.hunter.place;
    for (const auto& [_, giant] : dragon_encounters().giants) {
        // The giant is checked first, so no home is looked up for one that has already come or is
        // above the hunt's level. The homes are built from this same table of giants, so the
        // lookup finds an entry.
        const std::optional<Vec2> home = comes(giant) ? home_of(giant.id)->place(wilds_.world) : std::nullopt;
        if (!home || glm::distance(*home, hunter) > heart) continue;
        // Placing the giant makes comes() false, which ends the tries. If none of the ten spots
        // fits, the next look tries again.
        for (int tries = 0; tries < 10 && comes(giant); ++tries)
            if (const Vec2 at = wilds_.natural_spawn_in_ring(hunter, nearest, farthest); fits(giant, at))
                place_giant(giant, at);
    }
}

void FrontierBosses::place(const CreatureEntry& entry, Vec2 at) {
    place_catalog_boss(wilds_, entry, at, at, "legendary_suffix").placed_as.frontier_boss = true;
}

void FrontierBosses::place_giant(const CreatureEntry& giant, Vec2 at) {
    place(giant, at);
    wilds_.giants.insert(giant.id);
}

bool FrontierBosses::try_frontier_boss(Vec2 at, Rng& rng) {
    constexpr double odds = 0.4, legendary_odds = 0.35;
    constexpr int max_misses = 2, max_legendary_misses = 2;
    if (!has_room(at)) return false;
    const Vec2i chunk = chunk_of(at);
    const Biome biome = wilds_.world.biome_at(at);
    // The cliffs are settled here, before the giants and the counters, so a failed ruler doesn't
    // count as a miss.
    if (biome == Biome::eclipse_cliffs) return place_ruler(at);
    if (const Species giant = pending_frontier_giant(biome, rng)) {
        // A giant that doesn't fit gives up the spot without spending the chunk or falling back to
        // a lesser boss, so it stays due for the next spot.
        if (!fits(*giant, at)) return false;
        place_giant(*giant, at);
    } else {
        // The first two offers may fail at odds of 0.4 each; after two misses the third succeeds
        // regardless of the roll.
        if (!rng.chance(odds) && misses_ < max_misses) {
            ++misses_;
            return false;
        }
        const Species legend =
            wilds_.allows_hunt_rank(HuntRank::legendary) ? random_legend(wilds_, rng) : nullptr;
        // Works like the misses above: two witches in a row where a legend could have come make
        // the next available legend certain.
        if (legend && (rng.chance(legendary_odds) || legendary_misses_ >= max_legendary_misses)) {
            place(*legend, at);
            legendary_misses_ = 0;
        } else {
            place_frontier_epic(at, rng);
            // Counts only if there was a legend to miss. Where none is allowed or found, the witch
            // leaves the counter alone.
            legendary_misses_ += legend != nullptr;
        }
    }
    spent_.insert({chunk.x, chunk.y});
    misses_ = 0;
    return true;
}

// Each stretch of the cliffs has a legend of its own, and no other great ones.
bool FrontierBosses::place_ruler(Vec2 at) {
    const Vec2i chunk = chunk_of(at);
    const auto& legends = biomes::profile(Biome::eclipse_cliffs).regional_legends;
    // The ruler is looked up by the chunk's legend, so it depends on the world and not on a roll.
    const auto ruler = std::ranges::find(legends, wilds_.world.regional_legend_at(chunk),
                                         [](const auto& row) { return row.first; });
    if (ruler == legends.end() || !wilds_.allows_hunt_rank(HuntRank::legendary) || !fits(ruler->second, at))
        return false;
    place(ruler->second, at);
    spent_.insert({chunk.x, chunk.y});
    return true;
}

bool FrontierBosses::comes(const CreatureEntry& giant) const {
    return wilds_.level() >= giant.min_level && !wilds_.giants.contains(giant.id);
}

// The giant of the country, once per hunt. Hunters who have killed it before sometimes meet its other shape.
Species FrontierBosses::pending_frontier_giant(Biome biome, Rng& rng) const {
    auto pending = [&](const DragonEncounters::ByBiome& giants) -> Species {
        const auto giant =
            std::ranges::find(giants, word_of(biome), [](const auto& row) { return row.first; });
        return giant != giants.end() && comes(giant->second) ? &giant->second : nullptr;
    };
    // The ordinary giant has precedence. Its other shape is considered only when the first isn't
    // due, needs the recorded defeat, and then still has to pass its own chance.
    if (const Species giant = pending(dragon_encounters().giants)) return giant;
    const Species other = pending(dragon_encounters().giant_alternates);
    if (!other || !contracts::has_giant_defeat(wilds_.session.hunter(), other->requires_defeat))
        return nullptr;
    return rng.chance(other->spawn_chance) ? other : nullptr;
}

void FrontierBosses::place_frontier_epic(Vec2 at, Rng& rng) {
    constexpr float aggro_range = 6 * tile_px;
    Creature& witch = wilds_.place(frontier_witch(rng), at, at);
    // Set after placing, so this range replaces the one the witch came with.
    witch.numbers.aggro_range = aggro_range;
    witch.placed_as.frontier_boss = true;
}

}
