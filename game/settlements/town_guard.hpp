#pragma once

#include "engine/base/signal.hpp"
#include "game/creatures/creature.hpp"

namespace qf {

// A guard who keeps a town's peace. Guards follow only the target they are given: they fight monsters and
// seize hunters.
class TownGuard : public Creature {
public:
    TownGuard();

    Signal<const Hit&> hurt;
    Signal<Hunter&> apprehended;

    void pursue(const Body& whom);
    void stand_down();  // back to their post
    bool is_defeated() const { return hp <= 1; }
    bool is_threat() const override;  // only to a hunter whom they pursue and who has struck them
    void take_damage(const Hit& hit) override;

protected:
    Body* choose_target() const override { return stage().find_living(target_override); }
    void chase(Body& target) override;
    void deliver_melee_hit(Body& target) override;
    void die(const Hit&) override { hp = 1; }
};

}
