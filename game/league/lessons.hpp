#pragma once

#include "game/league/policy_gradient.hpp"

namespace qf {

// The duels from which a net learns by gradients: equally many against each opponent of the plan.
using Fights = std::vector<PolicyGradient::Fight>;

// The net fights, and sometimes explores other choices. The result is empty if no duel can be fought; the log
// says why.
Fights practise(const TrainingPlan& plan, const std::shared_ptr<const PolicyNet>& net, std::uint64_t seed);

// The net fights as in practice, but uses an ability exactly when the drill says so, and is to copy that.
Fights drill(const TrainingPlan& plan, const std::shared_ptr<const PolicyNet>& net, std::uint64_t seed);

// The plan's teacher fights, and its acts are recorded as decisions of the pupil. If there is a pupil
// already, it begins each duel before the teacher takes over, which shows how to get out of the situations
// that the pupil gets into.
Fights demonstrate(const TrainingPlan& plan, const std::shared_ptr<const PolicyNet>& pupil,
                   std::uint64_t seed);

}
