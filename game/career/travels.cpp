/*
 * Records where a hunter is in each world and which chunks they have seen, and tidies these
 * records. The current place is in `hunt_resume`, and those of other worlds are in
 * `earlier_resumes`. Each atlas stays sorted by chunk, because look-ups and inserts use binary
 * search.
 */
#include "game/career/travels.hpp"

#include <algorithm>

namespace qf {

namespace {

using Visited = std::pair<GridKey, Biome>;

constexpr auto chunk_of_visit = &Visited::first;

}

const Biome* HuntAtlasEntry::biome_at(GridKey chunk) const {
    auto found = std::ranges::lower_bound(visited, chunk, {}, chunk_of_visit);
    return found != visited.end() && found->first == chunk ? &found->second : nullptr;
}

namespace travels {

// The seed must fit a `HuntSeed`, because `record_resume` casts it to one when the hunter moves to
// another world.
bool is_valid_resume(const HuntResume& resume) {
    auto is_known = [](std::string_view biome) { return from_word<Biome>(biome).has_value(); };
    return !resume.empty() && std::ranges::all_of(resume.biomes, is_known) && resume.seed >= 0 &&
           resume.seed <= std::numeric_limits<HuntSeed>::max() &&
           waypoints::valid_position(resume.x, resume.y);
}

void record_resume(Travels& travels, HuntResume resume) {
    HuntResume& last = travels.hunt_resume;
    // Only a change of world files the old place away. In the same world the new place just
    // replaces it.
    if (!last.empty() && last.seed != resume.seed)
        travels.earlier_resumes[static_cast<HuntSeed>(last.seed)].edit() = last;
    last = std::move(resume);
}

const HuntResume& last_place(const Travels& travels, HuntSeed seed) {
    const HuntResume& last = travels.hunt_resume;
    // The current place comes first, since `earlier_resumes` may still hold an older one for the
    // same seed.
    return last.seed == seed ? last : recorded(travels.earlier_resumes, seed);
}

bool record_visit(Travels& travels, HuntSeed seed, const Visit& visit) {
    const HuntAtlasEntry& known = recorded(travels.hunt_atlas, seed);
    // An empty atlas has no real `last` yet, so its default must not pass for the chunk of a first
    // visit.
    if (!known.visited.empty() && known.last == visit.chunk) return false;
    HuntAtlasEntry& atlas = travels.hunt_atlas[seed].edit();
    auto place = std::ranges::lower_bound(atlas.visited, visit.chunk, {}, chunk_of_visit);
    // Inserting at the lower bound keeps the order. A chunk that is already known is not added
    // twice, but takes the biome of this visit.
    if (place == atlas.visited.end() || place->first != visit.chunk)
        place = atlas.visited.insert(place, {visit.chunk, visit.biome});
    place->second = visit.biome;
    atlas.last = visit.chunk;
    return true;
}

static void sanitize(HuntAtlasEntry& atlas) {
    auto is_far = [](int coordinate) { return coordinate < -100'000 || coordinate > 100'000; };
    std::erase_if(atlas.visited,
                  [&](const Visited& visit) { return is_far(visit.first.x) || is_far(visit.first.y); });
    std::ranges::sort(atlas.visited, {}, chunk_of_visit);  // files sort them as texts
}

void sanitize(Travels& travels) {
    if (!is_valid_resume(travels.hunt_resume)) travels.hunt_resume = {};
    std::erase_if(travels.earlier_resumes, [](const auto& entry) { return !is_valid_resume(*entry.second); });
    for (auto& [_, atlas] : travels.hunt_atlas) sanitize(atlas.edit());
    // Runs after the sorting above, which `biome_at` depends on. An atlas whose last chunk is not
    // among those visited is dropped, and so is an empty one.
    std::erase_if(travels.hunt_atlas,
                  [](const auto& entry) { return !entry.second->biome_at(entry.second->last); });
    for (auto& [_, waypoints] : travels.hunt_waypoints) waypoints::sanitize(waypoints.edit());
}

}

}
