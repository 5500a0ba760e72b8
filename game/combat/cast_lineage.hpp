#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/body.hpp"

namespace qf {

class Hunter;

// Shared by all shots of one cast: which bodies the cast has hit, and how often it may still leap on or
// splinter. Shots that leap from body to body never hit one twice. Plain shots may all hit the same body at
// close range.
class CastLineage {
public:
    CastLineage(const Hunter& caster, SkillRef skill);

    // Called when a shot hits a body: the body takes the hit, and the cast leaps on to others from there.
    void strike(Body& body, const Hit& hit, bool by_splinter);
    bool has_struck(const Body& body) const;
    int take_splinters(int wanted);  // returns no more than are left

private:
    struct Leap {
        Vec2 from, link_from;  // the body's place, and where the last link met it
        Hit hit;
    };
    struct Way {
        bool fork = false;  // all from the first body, instead of each from the last one
        float falloff = 0;
    };
    int leap(Hunter& caster, Leap leap, int count, Way way);
    Body* next_target(const Hunter& caster, Vec2 from) const;
    void touch_ground(Hunter& caster, Vec2 at, float damage);

    Ref<Hunter> caster_;
    SkillRef skill_;
    bool mastered_, hits_once_;
    bool ground_touched_ = false;
    int hops_, forks_, chains_, splinters_;  // left of each
    std::vector<BodyId> struck_;
    std::vector<Vec2> links_;  // of the leaps: from, to, from, to...
};

}
