#pragma once

#include "game/population/wilds.hpp"

namespace qf {

// Keeps an endless hunt from filling up: creatures far from every hunter sleep, and wake where they lay, as
// they were, once a hunter comes near. Nobody sees them come.
class Residency : public Encounter {
public:
    explicit Residency(const Wilds& wilds) : wilds_(wilds) {}
    void step() override;

private:
    void sweep();
    bool may_sleep(const Creature& creature, float far) const;  // `far`: from every hunter
    bool is_in_danger(const Creature& creature) const;          // a blow on its way may reach it
    void wake_one();
    void mark_sleeping_bosses();
    Body* partner_of(const Body& sleeper) const;  // that sleeps as well
    bool may_wake(const Body& sleeper, std::size_t together) const;

    const Wilds& wilds_;
    float next_sweep_s_ = 0, wake_distance_ = 0;
    std::size_t next_ = 0, marked_ = 0;  // of the sleepers; how many there were
};

}
