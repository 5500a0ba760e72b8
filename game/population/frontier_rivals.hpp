#pragma once

#include "game/bosses/rival_roster.hpp"
#include "game/population/wilds.hpp"

#include <set>

namespace qf {

// Others hunt here too. This week's rival comes first, then each is met once before anybody is met again.
class FrontierRivals : public Encounter {
public:
    FrontierRivals(Wilds& wilds, std::vector<RivalHuntEntry> entries)
        : wilds_(wilds), entries_(std::move(entries)) {}

    bool try_frontier_rival(Vec2 at, Rng& rng);  // whether one came

private:
    using Eligible = std::vector<const RivalHuntEntry*>;
    bool has_room(Vec2 at) const;
    const RivalHuntEntry& next_frontier_rival(Eligible eligible, Rng& rng);

    Wilds& wilds_;
    std::vector<RivalHuntEntry> entries_;
    std::set<std::pair<int, int>> spent_;  // chunks that have had theirs
    std::map<std::string, int> counts_;    // how often each was met
    std::string last_;
    bool featured_ = false;  // this week's has come
    int misses_ = 0;
};

}
