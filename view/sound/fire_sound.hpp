#pragma once

#include "engine/audio/audio.hpp"
#include "game/stage/stage.hpp"

namespace qf {

// Burning ground, heard from where it burns nearest to the listener.
class FireSound {
public:
    FireSound(Audio& audio, const Stage& stage);

    void step();  // after each step of the rules

private:
    void look_for_fire();

    Audio& audio_;
    const Stage& stage_;
    Voice voice_;
    int revision_ = 0;
    float wanted_ = 0, loudness_ = 0;  // 0 to 1
};

}
