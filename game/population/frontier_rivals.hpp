#pragma once

#include "game/bosses/rival_roster.hpp"
#include "game/population/wilds.hpp"

#include <set>

namespace qf {

// Places rival hunters at the frontier. This week's rival comes first, then each of the others comes once
// before any comes again.
class FrontierRivals : public Encounter {
public:
    FrontierRivals(Wilds& wilds, std::vector<RivalHuntEntry> entries)
        : wilds_(wilds), entries_(std::move(entries)) {}

    bool try_frontier_rival(Vec2 at, Rng& rng);  // returns whether one was placed

private:
    using Eligible = std::vector<const RivalHuntEntry*>;
    bool has_room(Vec2 at) const;
    const RivalHuntEntry& next_frontier_rival(Eligible eligible, Rng& rng);

    Wilds& wilds_;
    std::vector<RivalHuntEntry> entries_;
    std::set<std::pair<int, int>> spent_;  // chunks that have had one
    std::map<std::string, int> counts_;    // how often each has come
    std::string last_;
    bool featured_ = false;  // this week's rival has come
    int misses_ = 0;
};

}
