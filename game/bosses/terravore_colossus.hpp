#pragma once

#include "game/bosses/duo_boss.hpp"

namespace qf {

// The stone giant of the pair: it always closes in. Its sweep covers a third of the ground around it, but it
// neither turns nor moves between the warning and the blow.
class TerravoreColossus : public DuoBoss {
public:
    static constexpr float sweep_arc = tau * 90 / 255;  // in the precision that guests receive

    TerravoreColossus();

    bool sweeps = true;  // false: a plain blow, for fighters of the arena

protected:
    enum Skill { quakes, upheaves, spikes, hurls };

    void set_up() override;
    void chase(Body& target) override;
    void begin_windup(Vec2 direction) override;
    void release_blow(Body& target) override;
    void release_skill(const CreatureCast& cast, Body& target) override;
    void move_by(Vec2 step) override;
    Footprint ground_of(const CreatureCast& cast) const override;
    float melee_radius() const override;

private:
    void quake(const CreatureCast& cast, Body& target);
    void upheave(const CreatureCast& cast);
    void drive_spikes(const CreatureCast& cast, Body& target);
    void hurl(const CreatureCast& cast);
};

}
