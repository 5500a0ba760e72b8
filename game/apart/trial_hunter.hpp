#pragma once

#include "game/apart/trial_casts.hpp"
#include "game/hunter/body_motion.hpp"
#include "game/hunter/footfalls.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

// The hunter in a trial of another program, on the stage that shows it: what they do follows from what they
// have begun.
class TrialHunter {
public:
    TrialHunter(Stage& stage, const WornLook& worn, const TrialSkills& skills);

    void show(const TrialUpdate& now, const TrialUpdate& before, const TrialCasts& casts,
              const TrialShots& shots);

private:
    void act(const TrialUpdate& now, const TrialUpdate& before, const TrialCasts& casts,
             const TrialShots& shots);
    void strike(const TrialState::Visual& cast);
    void walk(Vec2 step);
    void play(HunterAction action, float seconds, const BodyMotion& motion, Vec2 way);
    void take_form(const TrialUpdate& now);
    void bend();

    Stage& stage_;
    const TrialSkills& skills_;
    HunterLook look_;
    BodyMotion motion_;
    Footfalls feet_;
    float acts_s_ = 0;  // for so long their last blow is still seen
};

}
