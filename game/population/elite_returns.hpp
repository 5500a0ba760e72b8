#pragma once

#include "game/population/wilds.hpp"

#include <unordered_map>

namespace qf {

// An elite of the wilderness that was slain comes back to its place: fresh, ten minutes later at the
// earliest, and only once everybody has gone and nobody looks.
class EliteReturns : public Encounter {
public:
    explicit EliteReturns(Wilds& wilds) : wilds_(wilds) {}

    void set_home(const Creature& elite, const SpawnSpec& made);  // it belongs where it stands now
    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;

private:
    static constexpr double rest_s = 600;
    static constexpr float clearance = 40 * tile_size;

    struct Site {
        Vec2 at, anchor;
        SpawnSpec who;
        double due = 0;        // seconds of the hunt
        bool settled = false;  // everybody has gone since
    };
    bool comes_back(Site& site);

    Wilds& wilds_;
    std::unordered_map<BodyId, Site> homes_;  // of those who live
    std::vector<Site> resting_;
    std::size_t next_ = 0;  // of the resting: one is looked at in each step
};

}
