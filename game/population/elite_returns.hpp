#pragma once

#include "game/population/wilds.hpp"

#include <unordered_map>

namespace qf {

// Brings killed elites of the wilderness back to their places: with full health, after at least ten minutes,
// and only once all hunters have left and none can see it.
class EliteReturns : public Encounter {
public:
    explicit EliteReturns(Wilds& wilds) : wilds_(wilds) {}

    void set_home(const Creature& elite, const SpawnSpec& made);  // its current place
    void step() override;
    void creature_died(Creature& creature, const Hit& last) override;

private:
    static constexpr double rest_s = 600;
    static constexpr float clearance = 40 * tile_size;

    struct Site {
        Vec2 at, anchor;
        SpawnSpec who;
        double due = 0;        // seconds of the hunt
        bool settled = false;  // all hunters have left since
    };
    bool comes_back(Site& site);

    Wilds& wilds_;
    std::unordered_map<BodyId, Site> homes_;  // of living elites
    std::vector<Site> resting_;
    std::size_t next_ = 0;  // index in `resting_`: one is checked in each step
};

}
