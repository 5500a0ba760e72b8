#pragma once

#include "game/skills/skill_def.hpp"
#include "game/stage/body.hpp"

namespace qf {

class Hunter;

// What all shots of one cast share: whom the cast has struck, and how often it may still leap on or splinter.
// Shots that go on from body to body strike nobody twice. Plain ones may all meet in one who stands close.
class CastLineage {
public:
    CastLineage(const Hunter& caster, SkillRef skill);

    // A shot met a body: it takes the hit, and the cast leaps on to others from there.
    void strike(Body& body, const Hit& hit, bool by_splinter);
    bool has_struck(const Body& body) const;
    int take_splinters(int wanted);  // as many as are left

private:
    struct Leap {
        Vec2 from, link_from;  // the body's place, and where the last link met it
        Hit hit;
    };
    struct Way {
        bool fork = false;  // all from the first body, rather than each from the last
        float falloff = 0;
    };
    int leap(Hunter& caster, Leap leap, int count, Way way);
    Body* next_target(const Hunter& caster, Vec2 from) const;
    void touch_ground(Hunter& caster, Vec2 at, float damage);

    Ref<Hunter> caster_;
    SkillRef skill_;
    bool mastered_, goes_on_;  // by mastery, or by any means
    bool ground_touched_ = false;
    int hops_, forks_, chains_, splinters_;  // left of each
    std::vector<BodyId> struck_;
    std::vector<Vec2> links_;  // of the leaps from one body: from, to, from, to...
};

}
