#pragma once

#include "paint/bodies/body.hpp"
#include "paint/bodies/skeleton.hpp"

namespace qf::paint {

// The pose of a beast at a moment: all of them breathe, walk, crouch before they strike and follow through.
struct Motion {
    float phase = 0;             // of breath and tail, radians
    float breath = 0, tail = 0;  // -1 to 1
    float gait = -1;             // 0 to 1 through a walk, else -1
    float pitch = 0;             // nose down
    float push = 0, crouch = 0;  // forward and down, logical pixels
    float head = 0, jaw = 0;     // head up; 1: wide open
    static constexpr std::array parts{&Motion::pitch, &Motion::push, &Motion::crouch, &Motion::head,
                                      &Motion::jaw};

    bool leaps() const { return push > 7; }
    float draw() const { return std::max(-push, 0.0f) / 6.5f; }  // 1: drawn back as far as possible
    float strike() const { return std::max(push, 0.0f) / 12; }   // 1: the blow reaches its farthest point
};
Motion motion(const Moment& moment);

// How a spirit moves: it contracts before it strikes, and flares when it does.
struct Flare {
    float strike, draw, phase, trail;
    explicit Flare(const Motion& motion);
};

// Hip, knee, hock and toes. `bend` 1 bends forward like a hind leg, -1 back; hoofed beasts have a hock of 0.
struct Leg {
    float thickness, bone, bend, hock;
};
void leg(ClayModel& model, const Stance& stance, Vec3 hip, Vec3 foot, const Leg& leg, const Clay& hide,
         const Clay& toes);

}
