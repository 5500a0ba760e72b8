#pragma once

#include "game/apart/trial_bodies.hpp"
#include "game/apart/trial_skills.hpp"

namespace qf {

// Shows the shots of a trial in another program, which sends only their places. Each one is matched with the
// nearest of the last update.
class TrialShots {
public:
    TrialShots(Stage& stage, const TrialSkills& skills) : stage_(stage), skills_(skills) {}

    void show(const TrialUpdate& now, const TrialUpdate& before);
    void strike(Vec2 at, Vec2 way);                    // the nearest shot has hit something at `at`
    Vec2 basic_begun() const { return basic_begun_; }  // direction of a new basic shot, or (0, 0)

private:
    struct Shot {
        Vec2 at{0, 0};
        float source = 0;  // as in the state; 0: a foe's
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
    std::vector<Shot> shots_, ended_;  // in the air, and those that ended with the last update
    Vec2 basic_begun_{0, 0};
    BodyId last_id_ = trial_bodies::first_shot;
};

}
