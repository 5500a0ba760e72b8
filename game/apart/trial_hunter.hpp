#pragma once

#include "game/apart/trial_casts.hpp"
#include "game/hunter/body_motion.hpp"
#include "game/hunter/footfalls.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

// Shows the hunter of a trial in another program. What they are doing is derived from the casts and shots
// that have just begun.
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
    float acts_s_ = 0;  // seconds for which their last act is still shown
};

}
