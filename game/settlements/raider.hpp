#pragma once

#include "game/bosses/great_dragon.hpp"

namespace qf {

// A young dragon that attacks one of the townspeople. It only dives and beats its wings. It leaves no loot,
// because the town drives it away instead of killing it.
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
