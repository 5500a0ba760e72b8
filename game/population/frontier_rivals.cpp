/*
 * Offers a spot to a rival hunter: it checks the room, gathers the entries that suit the biome and
 * level, rolls with a limit on misses, and then picks fairly by how often each has come. The
 * picking narrows the list step by step and leaves at least one entry, so the final draw has
 * something to choose from.
 */
#include "game/population/frontier_rivals.hpp"

#include "game/bosses/rival_hunter.hpp"

#include <algorithm>

namespace qf {

bool FrontierRivals::has_room(Vec2 at) const {
    constexpr float spacing = 30 * tile_size;
    const Vec2i chunk = chunk_of(at);
    if (wilds_.room() == 0 || spent_.contains({chunk.x, chunk.y}) || !wilds_.frontier_ground(at))
        return false;
    if (wilds_.nearest_hunter(at) > wilds_.wake_distance()) return false;
    for (const Creature& other : stage().creatures)
        if (!other.placed_as.rival.empty() && glm::distance(other.place, at) < spacing) return false;
    return true;
}

bool FrontierRivals::try_frontier_rival(Vec2 at, Rng& rng) {
    constexpr double odds = 0.24;
    constexpr int max_misses = 4;
    if (!has_room(at)) return false;
    Eligible eligible;
    for (const RivalHuntEntry& entry : entries_)
        if (entry.eligible(wilds_.world.biome_at(at), wilds_.level())) eligible.push_back(&entry);
    if (eligible.empty()) return false;
    // Four misses at most, then the fifth suitable offer succeeds. Spots without room or eligible
    // rivals don't count.
    if (!rng.chance(odds) && misses_ < max_misses) {
        ++misses_;
        return false;
    }
    const Vec2i chunk = chunk_of(at);
    spent_.insert({chunk.x, chunk.y});
    misses_ = 0;

    const RivalHuntEntry& entry = next_frontier_rival(std::move(eligible), rng);
    auto rival = std::make_unique<RivalHunter>(entry.hunter);
    if (entry.projectile_reward) rival->placed_as.technique = &*entry.projectile_reward;
    wilds_.place(std::move(rival), at, at);
    return true;
}

const RivalHuntEntry& FrontierRivals::next_frontier_rival(Eligible eligible, Rng& rng) {
    auto is_ordinary = [](const RivalHuntEntry* entry) { return entry->id.empty(); };
    // Entries with an id go first, once. If none is eligible here, the flag stays unset and they
    // keep their precedence for a later spot.
    if (!featured_ && !std::ranges::all_of(eligible, is_ordinary)) {
        std::erase_if(eligible, is_ordinary);
        featured_ = true;
    }
    auto met = [&](const RivalHuntEntry* entry) { return counts_[entry->hunter]; };
    const int lowest = met(std::ranges::min(eligible, {}, met));
    // Only those who have come least remain: with counts A 2, B 1 and C 1, A drops out. If C came
    // last, it is dropped next and B is chosen.
    std::erase_if(eligible, [&](const RivalHuntEntry* entry) { return met(entry) > lowest; });
    auto is_last = [&](const RivalHuntEntry* entry) { return entry->hunter == last_; };
    // Skipped if the last rival is the only one left, as the list would become empty.
    if (!std::ranges::all_of(eligible, is_last)) std::erase_if(eligible, is_last);
    const RivalHuntEntry& next = *rng.pick(eligible);
    last_ = next.hunter;
    counts_[last_] = lowest + 1;
    return next;
}

}
