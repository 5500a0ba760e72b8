/*
 * Fills the land around hunters with packs, one sector at a time. A scan collects the sectors near
 * hunters who have few creatures around them, and populate() tries a few of them until one
 * receives a pack. The sector's random generator is passed from the search for a place to the
 * choice of members, so the order of draws is part of the result. After the pack is built, a
 * neighbouring spot is offered to the bosses and, if they decline, to the rivals. Finished sectors
 * are kept in spent_ and skipped from then on.
 */
#include "game/population/frontier_packs.hpp"

#include "engine/base/hash.hpp"
#include "game/stage/countdown.hpp"
#include "game/world/frontier_weather.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf {

namespace {

constexpr float sector_size = chunk_size / 3.0f;
constexpr int smallest_pack = 3, largest_pack = 5;

// Rounds down and not towards zero, so a place just below 0 belongs to sector -1 and doesn't share
// sector 0.
Vec2i sector_of(Vec2 at) { return Vec2i(glm::floor(at / sector_size)); }

float distance_to_sector(Vec2i sector, Vec2 from) {
    const Vec2 corner = Vec2(sector) * sector_size;
    // Clamping gives the sector's nearest point to the hunter, so the distance is 0 for one who
    // stands inside.
    return glm::distance(from, glm::clamp(from, corner, corner + sector_size));
}

Vec2 around(Vec2 middle, float distance, float phase, int eighth) {
    return middle + direction_at(phase + static_cast<float>(eighth) * tau / 8) * distance;
}

}

void FrontierPacks::step() {
    constexpr float cadence_s = 0.2f;
    if (wilds_.swarm_comes || wilds_.at_war) return;
    if (timer_fired(next_scan_s_, cadence_s, Body::step_s)) scan();
}

// --- places ---

void FrontierPacks::scan() {
    constexpr std::size_t room_for_swarms = 14, tries = 4;
    // Leaves space for swarms after the largest pack: with fewer than 19 places free, nothing is
    // scanned.
    if (wilds_.room() < largest_pack + room_for_swarms) return;
    const Scan found = look_around();
    for (std::size_t i = 0; i < std::min(tries, found.sectors.size()); ++i) {
        // The cursor survives between scans, so sectors take turns and one that keeps failing
        // doesn't block the rest. With no sectors found the loop doesn't run, and the remainder is
        // never taken by zero.
        cursor_ = (cursor_ + 1) % found.sectors.size();
        if (populate(found.sectors[cursor_], found)) return;
    }
}

FrontierPacks::Scan FrontierPacks::look_around() const {
    constexpr int local_cap = 24;  // creatures around one hunter
    Scan found{.radius = wilds_.sleep_distance() - 3 * tile_px, .observers = {}, .sectors = {}};
    for (const Hunter& hunter : stage().hunters) {
        const Vec2 from = hunter.place;
        int near = 0;
        for (const Creature& creature : stage().creatures)
            near += glm::distance(creature.place, from) <= found.radius;
        // Assumes the largest pack: a hunter with 19 creatures nearby still counts, one with 20
        // doesn't.
        if (near + largest_pack > local_cap) continue;
        found.observers.push_back(from);
        for (int y = -2; y <= 2; ++y)
            for (int x = -2; x <= 2; ++x) {
                const Vec2i sector = sector_of(from) + Vec2i(x, y);
                // Hunters who are close together share sectors, and a duplicate would get two
                // turns.
                const bool known = std::ranges::find(found.sectors, sector) != found.sectors.end();
                if (!known && distance_to_sector(sector, from) <= found.radius)
                    found.sectors.push_back(sector);
            }
    }
    return found;
}

// A sector is done once it has received its pack, or if it has no room for one. A hunter who stands in the
// way or sees it only delays that.
bool FrontierPacks::populate(Vec2i sector, const Scan& scan) {
    // Land that isn't ready yet is left unspent, so the sector is tried again later.
    if (spent_.contains({sector.x, sector.y}) || !wilds_.world.is_ready_at(Vec2(sector) * sector_size))
        return false;
    // Seeded from the hunt and the sector alone, so a sector that was delayed starts again with
    // the same draws and doesn't roll for a better place.
    Rng rng(hash32(fmt::format("{}|pack|({}, {})", wilds_.world.hunt_seed(), sector.x, sector.y)));
    const auto size = static_cast<std::size_t>(rng.range(smallest_pack, largest_pack));
    const std::optional<Place> place = find_place(sector, size, rng);
    if (place && is_in_the_way(*place, scan)) return false;
    // Marked before the check for a place, so that a sector without room isn't searched again at
    // each scan.
    spent_.insert({sector.x, sector.y});
    if (!place) return false;
    build_pack(*place, elite_leads(place->anchor(), rng), rng);
    offer_company(*place, sector);
    return true;
}

std::optional<FrontierPacks::Place> FrontierPacks::find_place(Vec2i sector, std::size_t size,
                                                              Rng& rng) const {
    constexpr float margin = 4 * tile_px, apart = 2.5f * tile_px;
    constexpr int tries = 16;
    for (int i = 0; i < tries; ++i) {
        const float x = rng.range(margin, sector_size - margin), y = rng.range(margin, sector_size - margin);
        const Vec2 anchor = tile_center(tile_of(Vec2(sector) * sector_size + Vec2(x, y)));
        if (!wilds_.frontier_ground(anchor)) continue;
        Place place{{anchor}, rng.range(0.0f, tau)};
        // Looks around the anchor in steps of 45 degrees. The anchor counts as a member, so a pack
        // of 4 needs three good spots among the eight.
        for (int eighth = 0; eighth < 8 && place.positions.size() < size; ++eighth)
            if (const Vec2 at = around(anchor, apart, place.phase, eighth); wilds_.frontier_ground(at))
                place.positions.push_back(at);
        // Three are enough even if five were wanted; the pack is then just smaller.
        if (place.positions.size() >= smallest_pack) return place;
    }
    return {};
}

bool FrontierPacks::is_in_the_way(const Place& place, const Scan& scan) const {
    constexpr float too_close = 11 * tile_px, screen_margin = 32;
    auto is_near = [&](Vec2 observer) { return glm::distance(observer, place.anchor()) <= scan.radius; };
    auto is_seen = [&](Vec2 at) { return wilds_.swarm_spawn_visible(at, screen_margin); };
    // The place must be near one of the observers, not just its sector, because a sector can reach
    // well beyond the radius.
    return std::ranges::none_of(scan.observers, is_near) ||
           wilds_.nearest_hunter(place.anchor()) < too_close || std::ranges::any_of(place.positions, is_seen);
}

// --- members ---

bool FrontierPacks::elite_leads(Vec2 anchor, Rng& rng) const {
    constexpr int always_beyond = 8;  // chunks from the start
    constexpr double chance = 0.2;
    if (!wilds_.allows_hunt_rank(HuntRank::elite)) return false;
    // Within 8 chunks of the start an elite leads one pack in five, farther out it leads each.
    return wilds_.chunks_from_start(anchor) > always_beyond || rng.chance(chance);
}

void FrontierPacks::build_pack(const Place& place, bool elite_lead, Rng& rng) {
    const BiomeRoster here = wilds_.roster_at(place.anchor());
    const auto front = frontier_weather::sky(wilds_.world.biome_at(place.anchor()),
                                             frontier_weather::phase(stage().step_count));
    // Danger 5 gives each follower a chance of 0.2 to be an elite; from 10 on it stays at 0.4.
    const double affix_chance = std::min(wilds_.danger_at(place.anchor()) * 0.04, 0.4);
    const Species rear_guard = elite_lead && !here.casters.empty() ? rng.pick(here.casters) : nullptr;
    const Species lead = frontier_pack_species(here.ground, rng);
    const std::vector<Species> strays = pack_stray_pool(here.ground, lead);
    FamilyCounts counts;

    const std::size_t bodies = std::min(place.positions.size(), wilds_.room());
    for (std::size_t i = 0; i < bodies; ++i) {
        const bool is_elite =
            i == 0 ? elite_lead : wilds_.allows_hunt_rank(HuntRank::elite) && rng.chance(affix_chance);
        const EliteAffix affix = is_elite ? random_affix(rng) : EliteAffix::none;
        Species species = lead;
        // Behind an elite leader, the last position goes to a caster, if the roster has one.
        if (rear_guard && i + 1 == place.positions.size()) {
            species = rear_guard;
        } else if (lead) {
            if (i > 0 && rng.chance(pack_off_species) && !strays.empty())
                species = pick_roster_species(strays, rng, counts);
            // The weather may swap an ordinary member for another resident; elites keep the
            // species picked for them.
            if (!is_elite) species = &frontier_weather::resident(*species, here.ground, front);
        }
        const SpawnSpec who = SpawnSpec::of(species, rng, affix);
        const Creature& placed = wilds_.place(who.make(), place.positions[i], place.anchor());
        // Registered with the spec that made it, so the same kind of elite can return after its
        // death.
        if (is_elite) elites_.set_home(placed, who);
    }
}

// A boss may live beside the pack, or a rival may hunt there.
void FrontierPacks::offer_company(const Place& place, Vec2i sector) {
    constexpr float beside = 5 * tile_px;
    auto chance_of = [&](std::string_view what) {
        // Bosses and rivals draw from separate generators, so the number of draws made for a boss
        // doesn't change the outcome for a rival.
        return Rng(hash32(fmt::format("{}|{}|({}, {})", wilds_.world.hunt_seed(), what, sector.x, sector.y)));
    };
    for (int eighth = 0; eighth < 8; ++eighth) {
        const Vec2 at = around(place.anchor(), beside, place.phase, eighth);
        if (!wilds_.frontier_ground(at) || wilds_.swarm_spawn_visible(at)) continue;
        Rng for_bosses = chance_of("boss"), for_rivals = chance_of("rival");
        if (!beside_.bosses.try_frontier_boss(at, for_bosses))
            beside_.rivals.try_frontier_rival(at, for_rivals);
        // Only the first suitable spot is offered, whether or not anything was placed there.
        return;
    }
}

}
