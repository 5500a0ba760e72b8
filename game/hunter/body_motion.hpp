#pragma once

#include "engine/base/geometry.hpp"

namespace qf {

// How far a body's picture is moved, rotated and scaled from its resting pose.
struct BodyPose {
    Vec2 offset{0, 0};
    float turn = 0;  // radians
    Vec2 scale{1, 1};
};

// Short movements that give weight to a hunter's actions: leaning into a blow, a pulse with a spell, a squash
// on landing. Only one runs at a time, and each depends only on its age.
class BodyMotion {
public:
    void reset() { *this = {}; }
    void lean(Vec2 direction, float strength, bool thrust, float seconds = 0);
    void pulse(Vec2 aim, bool on_foot);  // a zero aim pulses in place
    void spin();
    void squash(Vec2 scale, float seconds);
    void dodge(Vec2 direction);
    void land_heavily(Vec2 aim);  // from a height, onto both feet
    void hold(const BodyPose& pose) { *this = {}, kind_ = Kind::held, from_ = pose; }

    void step(float seconds);
    bool free() const { return kind_ == Kind::none; }
    BodyPose pose() const;

private:
    enum class Kind { none, lean, pulse, spin, squash, fall, held };
    void begin(Kind kind, const BodyPose& from, float seconds, float delay = 0);

    Kind kind_ = Kind::none;
    BodyPose from_;
    float age_ = 0, seconds_ = 0, delay_ = 0;
};

}
