#pragma once

#include "game/bosses/hag.hpp"

namespace qf {

// The ferryman who waits in the temple behind the keep. He fights as a hag does, but his mire moors on both
// sides of a hunter: the dry place is where they stand.
class Ferrier : public Hag {
public:
    Ferrier();

protected:
    void release_skill(const CreatureCast& cast, Body& target) override;
    Footprint ground_of(const CreatureCast& cast) const override;
    std::vector<Footprint> other_grounds(const CreatureCast& cast) const override;

private:
    static bool moors(const CreatureCast& cast) { return cast.skill && cast.skill->id == mires; }
    static Footprint mooring_of(const CreatureCast& cast, float side);
};

}
