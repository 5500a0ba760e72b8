/*
 * Writes a hunter's lasting changes to a world under that world's seed, and reads them back as one
 * set. New marks go to the end of their list and trimming takes from the front, so the oldest are
 * lost first. The stored marks are changed through edit(), and sanitize applies the same limits to
 * marks that come from outside these functions.
 */
#include "game/career/world_marks.hpp"

#include "game/career/waypoints.hpp"

#include <algorithm>

namespace qf::world_marks {

namespace {

template <class Row>
void keep_latest(std::vector<Row>& rows, int count) {
    // With 100 rows and a count of 96, the first 4 go. The size is checked first, because in a
    // shorter list the end of the range would lie before its beginning.
    if (std::ssize(rows) > count) rows.erase(rows.begin(), rows.end() - count);
}

template <class Row>
void drop_invalid(std::vector<Row>& rows, bool (*is_valid)(const Row&)) {
    std::erase_if(rows, [&](const Row& row) { return !is_valid(row); });
}

}

SeedMarks of_world(const WorldMarks& marks, HuntSeed seed) {
    return {recorded(marks.shelter_ruins, seed), recorded(marks.meteor_craters, seed),
            recorded(marks.trampled, seed), recorded(marks.spell_rifts, seed)};
}

bool is_valid_crater(const MeteorCrater& crater) {
    constexpr double farthest = 16'000'000;
    const auto& [x, y, radius] = crater;
    // Comparisons with NaN are false, so a crater with such a value is refused too.
    return std::abs(x) < farthest && std::abs(y) < farthest && radius > 0 && radius <= max_crater_radius;
}

bool is_valid_rift(const SpellRift& rift) {
    const auto& [x, y, length, axis] = rift;
    return waypoints::valid_position(x, y) && length >= min_rift_length && length <= max_rift_length &&
           (axis == 0 || axis == 1);
}

// --- ruined houses ---

void record_shelter_ruin(WorldMarks& marks, HuntSeed seed, GridKey cell, double work) {
    ShelterRuins& ruins = marks.shelter_ruins[seed].edit();
    // Zero is kept: it is a ruin on which no rebuilding has been done.
    if (work < 0)
        ruins.erase(cell);
    else
        ruins[cell] = work;
}

// --- marks on the ground ---

void record_trampled(WorldMarks& marks, HuntSeed seed, std::span<const Vec2i> tiles) {
    auto& trampled = marks.trampled[seed].edit();
    for (Vec2i tile : tiles) trampled.push_back({tile.x, tile.y});
    keep_latest(trampled, trample_limit);
}

bool record_meteor_crater(WorldMarks& marks, HuntSeed seed, const MeteorCrater& crater) {
    // Checked before the seed is looked up, so a refused crater doesn't leave an empty entry for
    // its world.
    if (!is_valid_crater(crater)) return false;
    auto& craters = marks.meteor_craters[seed].edit();
    auto same = std::ranges::find_if(
        craters, [&](const MeteorCrater& known) { return known[0] == crater[0] && known[1] == crater[1]; });
    // A crater with exactly the same centre keeps its place in the list and takes the larger
    // radius, so repeated impacts don't push out other craters.
    if (same != craters.end()) {
        (*same)[2] = std::max((*same)[2], crater[2]);
        return true;
    }
    craters.push_back(crater);
    keep_latest(craters, crater_capacity);
    return true;
}

void record_spell_rifts(WorldMarks& marks, HuntSeed seed, std::vector<SpellRift> rifts) {
    drop_invalid(rifts, is_valid_rift);
    keep_latest(rifts, rift_capacity);
    // Replaces the whole list, so a rift that isn't passed in is gone afterwards.
    marks.spell_rifts[seed].edit() = std::move(rifts);
}

void record_found(WorldMarks& marks, HuntSeed seed, Vec2i tile) {
    marks.found_places[seed].edit().push_back({tile.x, tile.y});
}

// --- loading ---

void sanitize(WorldMarks& marks) {
    // Negative work becomes 0 here, so the house stays a ruin, whereas record_shelter_ruin would
    // remove it.
    for (auto& [_, ruins] : marks.shelter_ruins)
        for (auto& [cell, work] : ruins.edit()) work = std::max(work, 0.0);
    for (auto& [_, tiles] : marks.trampled) keep_latest(tiles.edit(), trample_limit);
    for (auto& [_, craters] : marks.meteor_craters) {
        keep_latest(craters.edit(), crater_capacity);
        drop_invalid(craters.edit(), is_valid_crater);
    }
    for (auto& [_, rifts] : marks.spell_rifts) {
        keep_latest(rifts.edit(), rift_capacity);
        drop_invalid(rifts.edit(), is_valid_rift);
    }
}

}
