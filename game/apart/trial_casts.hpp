#pragma once

#include "game/apart/trial_shots.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

// Shows the casts and blows of a trial in another program. That program sends their shape; their look comes
// from the skill behind them.
class TrialCasts {
public:
    TrialCasts(Stage& stage, const TrialSkills& skills, TrialShots& shots)
        : stage_(stage), skills_(skills), shots_(shots) {}

    using Visual = TrialState::Visual;

    void tell(const TrialUpdate& now, const TrialUpdate& before);
    std::span<const Visual> begun() const { return begun_; }  // by the hunter, in the last update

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
    std::vector<Vec2> struck_;  // where foes were that have just been hit
};

}
