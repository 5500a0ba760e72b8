#pragma once

#include "game/bosses/hag.hpp"

namespace qf {

// The ferryman who waits in the temple behind the keep. He fights like a hag, but his mires appear on both
// sides of a hunter, so the hunter's own place stays dry.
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
