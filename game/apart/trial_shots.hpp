#pragma once

#include "game/apart/trial_bodies.hpp"
#include "game/apart/trial_skills.hpp"

namespace qf {

// What flies in a trial of another program. It tells only where; each is known again by where it was.
class TrialShots {
public:
    TrialShots(Stage& stage, const TrialSkills& skills) : stage_(stage), skills_(skills) {}

    void show(const TrialUpdate& now, const TrialUpdate& before);
    void strike(Vec2 at, Vec2 way);                    // one of them has, there
    Vec2 basic_begun() const { return basic_begun_; }  // the way of a plain shot that is new; none: none is

private:
    struct Shot {
        Vec2 at{0, 0};
        float source = 0;  // as the state says it; 0: a foe's
        Vec2 heading{0, 0};
        BodyId id = 0;
        Vec2 from{0, 0};  // where it was seen first
        float age = 0;    // seconds since then
    };
    bool is_known(Shot& shot, float farthest);
    std::vector<Shot> shots_in(const TrialUpdate& now) const;
    ShotLook look_of(const Shot& shot) const;

    Stage& stage_;
    const TrialSkills& skills_;
    std::vector<Shot> shots_, ended_;  // in the air, and those that were there a word ago
    Vec2 basic_begun_{0, 0};
    BodyId last_id_ = trial_bodies::first_shot;
};

}
