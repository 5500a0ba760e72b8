#include "paint/bodies/boss_move.hpp"

#include "paint/bodies/strike.hpp"

namespace qf::paint {

namespace {

const std::array<Strike<BossMove>, 10> strikes{{
    {"",
     {.raise = 1.2f, .lean = -0.55f, .crouch = -1.5f, .jaw = 0.6f},
     {.reach = 1.1f, .lean = 0.7f, .crouch = 3, .jaw = 0.8f}},
    {"hex",  // it draws its hand back, as if to throw a stone
     {.reach = -0.7f, .lean = -0.45f, .glow = 0.8f},
     {.reach = 1.2f, .lean = 0.4f, .glow = 1}},
    {"blink", {.lean = 0.5f, .crouch = 7, .glow = 0.3f}, {.raise = 0.9f, .crouch = -2, .glow = 0.5f}},
    {"summon",
     {.reach = 0.3f, .lean = 0.5f, .crouch = 5, .glow = 0.4f},
     {.raise = 1.2f, .lean = -0.2f, .glow = 0.8f}},
    {"mire",
     {.raise = 1.1f, .lean = -0.35f, .glow = 0.3f},
     {.reach = 0.6f, .lean = 0.7f, .crouch = 5, .glow = 0.6f}},
    {"curse",  // it rises above its normal height
     {.raise = 0.3f, .lean = -0.5f, .crouch = -8, .jaw = 0.8f, .glow = 0.9f},
     {.reach = 1, .lean = 0.6f, .crouch = 2, .jaw = 1, .glow = 0.9f}},
    {"quake",  // it rears up as high as it can, and falls
     {.raise = 0.35f, .lean = -0.6f, .crouch = -11, .jaw = 0.4f},
     {.reach = 0.35f, .lean = 0.6f, .crouch = 10, .jaw = 0.9f}},
    {"upheaval", {.reach = 0.5f, .lean = 0.5f, .crouch = 7}, {.raise = 1.1f, .lean = -0.4f, .jaw = 1}},
    {"spikes",
     {.raise = 0.6f, .crouch = 4, .jaw = 0.3f, .glow = 0.8f},
     {.reach = 0.4f, .lean = 0.5f, .crouch = 8, .jaw = 0.5f, .glow = 1}},
    {"boulder",
     {.raise = 1, .lean = -0.5f, .jaw = 0.2f, .load = 1},
     {.reach = 1.2f, .lean = 0.5f, .jaw = 0.6f}},
}};

}

BossMove boss_move(const Moment& moment) {
    BossMove rest{.phase = moment.at * tau, .breath = std::sin(moment.at * tau)};
    if (moment.is("idle")) return rest;
    if (moment.is("walk")) {
        rest.gait = moment.at;
        rest.breath = std::sin(2 * rest.phase);
        return rest;
    }
    if (moment.is("death"))
        return mixed<BossMove>({.raise = 0.6f, .lean = -0.5f, .jaw = 1}, {.lean = 0.4f, .fallen = 1},
                               smooth(0, 1, moment.at));
    return strike_at(strikes, moment);
}

Clip windup(std::string_view skill) { return clip(std::string(skill) + "_windup", {1, 1, 2.5f}, 8); }
Clip release(std::string_view skill) { return clip(std::string(skill) + "_release", {1.5f, 1, 1.5f}, 8); }

std::vector<Clip> boss_clips(const std::vector<std::string_view>& skills) {
    std::vector<Clip> clips{clip("idle", 6, 5, true), clip("walk", 8, 9, true),
                            clip("lunge", {1, 1, 2.5f}, 8), clip("attack", {1.5f, 1, 1.5f}, 8),
                            clip("death", {1, 1, 1, 2}, 10)};
    for (std::string_view skill : skills) {
        clips.push_back(windup(skill));
        clips.push_back(release(skill));
    }
    return clips;
}

Body boss(std::string name, float span, std::vector<Clip> clips) {
    Body body;
    body.set.name = std::move(name);
    body.set.clips = std::move(clips);
    body.set.contact_span = span;
    body.set.capture_ground_root = true;
    body.set.authored_palette = true;
    return body;
}

}
