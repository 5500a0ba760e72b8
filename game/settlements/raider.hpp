#pragma once

#include "game/bosses/proto_boss.hpp"

namespace qf {

// A young dragon that comes for one of the townspeople. It only dives and beats its wings, and leaves nothing
// behind: the town has driven it away, not hunted it.
class Raider : public ProtoBoss {
public:
    Raider();
    void fly_off();

protected:
    void _set_up() override;
    void _chase(Body& target) override;
    void _die(const Hit&) override { fly_off(); }
    bool strikes_everybody() const override { return true; }
};

}
