#pragma once

#include "game/population/elite_returns.hpp"

namespace qf {

// Fourteen packs that wait around the hunter from the start; the farther, the stronger. Great ones join them
// only once the hunter has a high enough level.
class OpeningPacks : public Encounter {
public:
    OpeningPacks(Wilds& wilds, EliteReturns& elites);
    void begin() override;

private:
    struct Pack {
        int number = 0;  // of fourteen
        Vec2 anchor{0, 0};
        BiomeRoster here;
    };
    std::optional<Vec2> find_anchor(int number, float heading);
    void spawn_pack(const Pack& pack);
    void spawn_wisps(const Pack& pack);
    void spawn_great_ones(const Pack& pack);
    void spawn_legendary(Vec2 anchor);
    Creature& spawn(std::unique_ptr<Creature> creature, const Pack& pack, float nearest, float farthest);

    Wilds& wilds_;
    EliteReturns& elites_;
    Rng species_;  // the same packs for the same world; all else is random
};

}
