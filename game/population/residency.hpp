#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// Keeps an endless hunt from filling up: creatures far from every hunter fall asleep, and wake in the same
// place and state once a hunter comes near. Hunters never see them appear, unless they appear there
// themselves.
class Residency : public Encounter {
public:
    explicit Residency(const Wilds& wilds) : wilds_(wilds) {}
    void step() override;

private:
    BodyId find_jump();  // of a hunter in this step; 0: nobody
    void sweep();
    bool may_sleep(const Creature& creature, float far) const;  // `far`: from every hunter
    bool is_in_danger(const Creature& creature) const;          // a pending attack may reach it
    void wake_one();
    void wake_all();
    bool wake_near(Body& sleeper);  // and its partner; returns false if it goes on sleeping
    void mark_sleeping_bosses();
    Body* partner_of(const Body& sleeper) const;                 // if that sleeps, too
    bool is_in_view(const Body& sleeper, BodyId but = 0) const;  // of any hunter `but` this one
    bool may_wake(const Body& sleeper, std::size_t together) const;

    const Wilds& wilds_;
    std::map<BodyId, Vec2> places_;  // of hunters in the last step
    BodyId arrived_ = 0;             // who has jumped, until all ground in view is ready
    float next_sweep_s_ = 0, wake_distance_ = 0;
    std::size_t next_ = 0, marked_ = 0;  // index of the next sleeper; number of sleepers at the last marking
};

}
