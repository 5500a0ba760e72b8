#pragma once

#include "game/bosses/great_dragon.hpp"

namespace qf {

// A young dragon that comes for one of the townspeople. It only dives and beats its wings, and leaves nothing
// behind: the town has driven it away, not hunted it.
class Raider : public GreatDragon {
public:
    Raider();
    void fly_off();

protected:
    void set_up() override;
    void chase(Body& target) override;
    void die(const Hit&) override { fly_off(); }
    bool hits_all_hunters() const override { return true; }
};

}
