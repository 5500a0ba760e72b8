#pragma once

#include "game/rewards/drops.hpp"
#include "game/settlements/landmarks.hpp"

namespace qf {

// The sights of the wild. The map shows the next one. A hunter who reaches a sight for the first time finds
// loot there, once.
class Sights : public Encounter {
public:
    Sights(Session& session, const Hunter& hunter, const World& world, Drops& drops);

    void step() override;

private:
    static constexpr float cadence_s = 0.5f;

    void show_on_map() const;
    void lay_find(bool great);
    void comment_on_find();

    Session& session_;
    const Hunter& hunter_;
    const World& world_;
    Landmarks landmarks_;
    Drops& drops_;
    float next_look_s_ = cadence_s, comment_fits_s_ = 0;
};

}
