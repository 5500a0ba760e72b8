#pragma once

#include "engine/records/fields.hpp"
#include "game/career/grid_key.hpp"
#include "game/career/per_seed.hpp"

#include <span>

// What a hunter has permanently changed and found in each world. Worlds are generated from their seed again,
// and then these marks are applied.
namespace qf {

using ShelterRuins = std::map<GridKey, double>;  // cell of 8 pixels to seconds of rebuilding
using MeteorCrater = std::array<double, 3>;      // x, y and radius in pixels
using SpellRift = std::array<double, 4>;         // x, y, length, and 0 along x or 1 along y
using MarkedTile = std::array<int, 2>;

struct WorldMarks {
    PerSeed<ShelterRuins> shelter_ruins;
    PerSeed<std::vector<MeteorCrater>> meteor_craters;  // these lists are sorted from old to new
    PerSeed<std::vector<MarkedTile>> trampled, found_places;
    PerSeed<std::vector<SpellRift>> spell_rifts;
    PerSeed<std::uint32_t> hunts_begun;

    FIELDS(shelter_ruins, meteor_craters, trampled, found_places, spell_rifts, hunts_begun)
    bool operator==(const WorldMarks&) const = default;
};

// The marks of a single world.
struct SeedMarks {
    ShelterRuins shelter_ruins;
    std::vector<MeteorCrater> meteor_craters;
    std::vector<MarkedTile> trampled;
    std::vector<SpellRift> spell_rifts;
};

namespace world_marks {

inline constexpr int crater_capacity = 96, trample_limit = 1024, rift_capacity = 6;  // of each world
inline constexpr double max_crater_radius = 512, min_rift_length = 44, max_rift_length = 100;

SeedMarks of_world(const WorldMarks& marks, HuntSeed seed);

bool is_valid_crater(const MeteorCrater& crater);
bool is_valid_rift(const SpellRift& rift);

// `work` is the seconds of rebuilding done; a negative value means that the house is whole again.
void record_shelter_ruin(WorldMarks& marks, HuntSeed seed, GridKey cell, double work);

void record_trampled(WorldMarks& marks, HuntSeed seed, std::span<const Vec2i> tiles);
bool record_meteor_crater(WorldMarks& marks, HuntSeed seed, const MeteorCrater& crater);  // or enlarges it
void record_spell_rifts(WorldMarks& marks, HuntSeed seed, std::vector<SpellRift> rifts);  // all that are open
void record_found(WorldMarks& marks, HuntSeed seed, Vec2i tile);

void sanitize(WorldMarks& marks);  // removes invalid entries

}

}
