/*
 * Keeps the list of open rifts, chooses places for new ones, and answers how they affect movement.
 * Changes to the list end in `show_rifts`, which first refreshes each chunk's own list of gaps and
 * then announces the changed ground. `place_for_rift` proposes positions inside a crater and lets
 * `may_tear` judge them. Walking is tested against the full list, but a vault only against the
 * gaps of the hunter's chunk.
 */
#include "game/world/world.hpp"

// Rifts in the ground: where they open, how they block the way, and how hunters vault over them.
namespace qf {

namespace {

bool holds_any(const Rect& area, std::span<const Vec2> places) {
    return std::ranges::any_of(places, [&](Vec2 place) { return area.contains(place); });
}

// The centre is rounded to whole pixels.
SpellRift rift_at(Vec2 center, double length, int axis) {
    const Vec2 whole = glm::round(center);
    return {whole.x, whole.y, length, static_cast<double>(axis)};
}

}

// --- open rifts ---

void World::open_rift(const SpellRift& rift) {
    std::vector<SpellRift> rows = rifts_.rows;
    // At full capacity, the oldest rift closes to make room.
    if (rows.size() == world_marks::rift_capacity) rows.erase(rows.begin());
    rows.push_back(rift);
    replace_rifts(std::move(rows));
}

void World::replace_rifts(std::vector<SpellRift> rows) {
    const std::vector<SpellRift> before = std::exchange(rifts_.rows, std::move(rows));
    ++rifts_.revision;
    show_rifts(before);
}

void World::show_rifts(std::span<const SpellRift> before) {
    // Must come before the signals, so that listeners who query the ground already find the new
    // gaps.
    index_rifts();
    const auto show_those_not_in = [this](std::span<const SpellRift> known,
                                          std::span<const SpellRift> rifts) {
        for (const SpellRift& rift : rifts)
            if (std::ranges::find(known, rift) == known.end())
                ground_changed.emit(spell_rift::bounds(rift).grown(spell_rift::cracks));
    };
    // Announces the rifts that opened, then those that closed. Rifts in both lists cause no
    // signal.
    show_those_not_in(before, rifts_.rows);
    show_those_not_in(rifts_.rows, before);
}

// An outdated or invalid state is ignored as a whole.
void World::sync_spell_rifts(const SpellRiftState& received) {
    // `take` overwrites the rows, so the old ones are copied for the comparison.
    const std::vector<SpellRift> before = rifts_.rows;
    if (!rifts_.take(received)) return;
    show_rifts(before);
}

void World::index_rifts() {
    for (const auto& chunk : chunks()) {
        chunk->rifts.clear();
        // A rift that reaches over a border is listed in each chunk it overlaps.
        for (const SpellRift& rift : rifts_.rows)
            if (const Rect gap = spell_rift::bounds(rift); gap.overlaps(ground_of(chunk->key)))
                chunk->rifts.push_back(gap);
    }
}

// --- where a rift may open ---

std::optional<SpellRift> World::place_for_rift(const CraterDisk& impact, Vec2 axis,
                                               std::span<const Vec2> occupants) const {
    constexpr float farthest_aside = 32, elbow_room = 5;
    if (impact.radius < world_marks::min_rift_length) return std::nullopt;
    // Three quarters of the radius, kept within the limits and rounded to an even number, so that
    // half of it is whole. A radius of 100 gives 75, then 2 * round(37.5) = 76, if the limits
    // allow it.
    const double length = 2 * std::round(0.5 * std::clamp(0.75 * impact.radius, world_marks::min_rift_length,
                                                          world_marks::max_rift_length));
    const int along = std::abs(axis.x) >= std::abs(axis.y) ? 0 : 1;
    const float aside = std::min(0.25f * impact.radius, farthest_aside);
    // The first place that fits wins: the centre before the four places beside it, and at each of
    // them the wanted direction before the turned one.
    for (Vec2 off : {Vec2(0, 0), Vec2(0, -aside), Vec2(0, aside), Vec2(-aside, 0), Vec2(aside, 0)})
        for (int turned : {along, 1 - along}) {
            const SpellRift rift = rift_at(impact.at + off, length, turned);
            const Rect gap = spell_rift::bounds(rift);
            // A disk that holds all four corners holds the whole rectangle.
            const bool within = impact.holds(gap.pos) && impact.holds(gap.end()) &&
                                impact.holds({gap.pos.x, gap.end().y}) &&
                                impact.holds({gap.end().x, gap.pos.y});
            if (within && may_tear(gap) && !holds_any(gap.grown(elbow_room), occupants)) return rift;
        }
    return std::nullopt;
}

// Only natural ground can tear, and never where people live, or where hunters arrive or must pass.
bool World::may_tear(const Rect& gap) const {
    constexpr float from_entrances = 5 * tile_px, from_people = 7 * tile_px;
    const Rect banks = gap.grown(tile_px);
    const Chunk* here = chunk(chunk_of(banks.center()));
    // The gap and its banks must lie in a single chunk, because the tiles below are read from this
    // chunk alone.
    if (!here || chunk_of(banks.pos) != chunk_of(banks.end()) || !can_fracture(*here)) return false;
    if (holds_any(banks.grown(tile_px), std::array{Vec2(0, 0), boot_position_})) return false;
    for (const LairEntrance& lair : here->entrances)
        if (banks.grown(from_entrances).contains(here->place_of(lair))) return false;
    const Rect from_town = banks.grown(from_people);
    if (town_site_ && from_town.contains(town_site_->site())) return false;
    if (market_hamlet_ && from_town.contains(market_hamlet_->site())) return false;
    const auto meets = [&](const Rect& built) { return built.overlaps(banks); };
    if (std::ranges::any_of(here->foundations, meets)) return false;
    for (const auto& chunk : chunks())  // a house may reach over the border of its chunk
        for (const HousePlan& house : chunk->houses) {
            // A ruined shelter is the one kind of house that doesn't keep its ground.
            const bool is_gone = is_ruined(house) && house.front.kind == HouseKind::shelter;
            if (is_gone) continue;  // all others are rebuilt
            if (meets(house.front.roadside ? house.near : house.bounds) || meets(house.porch)) return false;
        }
    for (const SpellRift& rift : rifts_.rows)
        if (meets(spell_rift::bounds(rift).grown(tile_px))) return false;
    const Vec2i low = tile_of(banks.pos), high = tile_of(banks.end());
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x) {
            const std::size_t index = index_in_chunk({x, y});
            const Tile ground = here->tiles[index];
            if ((ground != Tile::grass && ground != Tile::forest) || here->shows_water(index)) return false;
        }
    return true;
}

// --- movement ---

bool World::rift_path_blocked(Vec2 from, Vec2 to) const {
    return from != to && std::ranges::any_of(rifts_.rows, [&](const SpellRift& rift) {
               return spell_rift::crosses(spell_rift::bounds(rift), from, to);
           });
}

// Returns a place beyond the nearest rift that is straight ahead.
std::optional<Vec2> World::rift_vault_landing(Vec2 from, Vec2 heading, float reach) const {
    // `least_across` rules out headings that run too much along the rift: for a heading of length
    // 1, those more than about 63 degrees from straight across.
    constexpr float half_width = spell_rift::width / 2, least_across = 0.45f, sample = 2;
    const Chunk* here = chunk(chunk_of(from));
    if (!here || here->rifts.empty() || heading == Vec2(0) || !is_walkable(from)) return std::nullopt;
    std::optional<Vec2> best;
    for (const Rect& gap : here->rifts) {
        const Vec2 across = gap.size.y > gap.size.x ? Vec2(1, 0) : Vec2(0, 1);
        // `away` is the signed distance from the rift's centre line, and `ahead` is how much of
        // the heading points across. If their signs match, the hunter moves away from the rift.
        const float away = glm::dot(from - gap.center(), across), ahead = glm::dot(heading, across),
                    to_edge = std::abs(away) - half_width;
        if (away * ahead >= 0 || std::abs(ahead) < least_across) continue;
        if (to_edge < 0 || to_edge > spell_rift::bank_reach) continue;
        // From 17 pixels off the centre line and straight across, this is 17 + 7 + 6 = 30. A
        // heading with an `ahead` of 0.5 needs twice as much.
        const float travel = (std::abs(away) + half_width + spell_rift::land_clearance) / std::abs(ahead);
        if (travel > reach) continue;
        const Vec2 landing = from + heading * travel;
        const int samples = static_cast<int>(std::ceil(travel / sample));
        bool crossed = false, clear = is_walkable(landing) && !guarded_path_blocked(from, landing);
        // Samples the path at most 2 pixels apart. At least one sample must lie in the gap, or the
        // path passes beside its end. Those outside of it must be walkable.
        for (int i = 1; i <= samples && clear; ++i) {
            const Vec2 at = from + heading * (travel * static_cast<float>(i) / static_cast<float>(samples));
            if (gap.contains(at))
                crossed = true;
            else
                clear = is_walkable(at);
        }
        if (!crossed || !clear) continue;
        best = landing;
        // From now on, a rift needs a path that is no longer than this one to replace it.
        reach = travel;
    }
    return best;
}

}
