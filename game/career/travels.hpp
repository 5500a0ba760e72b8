#pragma once

#include "game/career/grid_key.hpp"
#include "game/career/per_seed.hpp"
#include "game/career/waypoints.hpp"
#include "game/content/biome.hpp"

// Where a hunter has been: the place to resume from, and the atlas and waypoint journal of each world.
namespace qf {

struct HuntResume {
    std::vector<std::string> biomes;  // all biomes of the world; if empty, there is nothing to resume
    std::int64_t seed = -1;
    double x = 0, y = 0;  // world pixels
    bool mountain_passes = false;

    bool empty() const { return biomes.empty(); }
    static void fields(auto& field, auto& resume) {
        field("biomes", resume.biomes);
        if (resume.empty()) return;
        field("seed", resume.seed);
        field("x", resume.x);
        field("y", resume.y);
        field("mountain_passes", resume.mountain_passes);
    }
    bool operator==(const HuntResume&) const = default;
};

struct HuntAtlasEntry {
    std::vector<std::pair<GridKey, Biome>> visited;  // chunks in ascending order, each with its biome
    GridKey last;

    const Biome* biome_at(GridKey chunk) const;  // null if the hunter was never there
    FIELDS(visited, last)
    bool operator==(const HuntAtlasEntry&) const = default;
};

struct Travels {
    HuntResume hunt_resume;
    PerSeed<HuntResume> earlier_resumes;  // the last places in other worlds
    PerSeed<HuntAtlasEntry> hunt_atlas;
    PerSeed<WaypointEntry> hunt_waypoints;

    FIELDS(hunt_resume, earlier_resumes, hunt_atlas, hunt_waypoints)
    bool operator==(const Travels&) const = default;
};

namespace travels {

bool is_valid_resume(const HuntResume& resume);
void record_resume(Travels& travels, HuntResume resume);
const HuntResume& last_place(const Travels& travels, HuntSeed seed);  // empty if never there

struct Visit {
    GridKey chunk;
    Biome biome;
};
bool record_visit(Travels& travels, HuntSeed seed, const Visit& visit);  // false if still there

void sanitize(Travels& travels);  // removes invalid entries

}

}
