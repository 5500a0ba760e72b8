#pragma once

#include "game/apart/trial_shots.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

// Casts and blows in a trial of another program, told to the stage that shows it. That program names their
// shape; how they look follows from the skill behind them.
class TrialCasts {
public:
    TrialCasts(Stage& stage, const TrialSkills& skills, TrialShots& shots)
        : stage_(stage), skills_(skills), shots_(shots) {}

    using Visual = TrialState::Visual;

    void tell(const TrialUpdate& now, const TrialUpdate& before);
    std::span<const Visual> begun() const { return begun_; }  // by the hunter, in that word

private:
    void tell_own(const Visual& cast, const Body& hunter);
    void tell_blade(const Visual& cast, const Body& hunter, const SkillDef* skill);
    void tell_shape(const Visual& cast, const Body& hunter, const SkillDef* skill);
    void tell_advanced(const Visual& cast);
    void tell_star(const Visual& cast, Starfall::Moment moment);
    void tell_foes(const Visual& cast);
    const SkillDef* skill_behind(const Visual& cast) const;

    Stage& stage_;
    const TrialSkills& skills_;
    TrialShots& shots_;
    std::vector<Visual> begun_;
    std::vector<Vec2> struck_;  // where foes stood whom a blow has just met
};

}
