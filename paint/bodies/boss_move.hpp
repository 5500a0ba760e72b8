#pragma once

#include "paint/bodies/body.hpp"

namespace qf::paint {

// The pose of an upright boss at a moment.
struct BossMove {
    float phase = 0, breath = 0;
    float gait = -1;             // 0 to 1 through a walk, else -1
    float raise = 0, reach = 0;  // arms above the head; arms thrown forward
    float lean = 0, crouch = 0;  // forward; down, logical pixels
    float jaw = 0, glow = 0;     // 1: wide open; its magic at its brightest
    float load = 0;              // it carries something heavy
    float fallen = 0;            // 1: dead on the ground

    static constexpr std::array parts{&BossMove::raise, &BossMove::reach, &BossMove::lean, &BossMove::crouch,
                                      &BossMove::jaw,   &BossMove::glow,  &BossMove::load, &BossMove::fallen};
};
BossMove boss_move(const Moment& moment);

Clip windup(std::string_view skill);
Clip release(std::string_view skill);
// idle, walk, lunge, attack and death, and a windup and a release for each skill.
std::vector<Clip> boss_clips(const std::vector<std::string_view>& skills);

// The game scales the picture so that `span` becomes twice the radius of the body. If it is twice the usual
// radius already, the body is drawn as painted.
Body boss(std::string name, float span, std::vector<Clip> clips);

}
