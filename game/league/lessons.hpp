#pragma once

#include "game/league/policy_gradient.hpp"

namespace qf {

// The duels from which a net learns by gradients: as many of the plan against each of its opponents.
using Fights = std::vector<PolicyGradient::Fight>;

// The net fights, and now and then tries something else than it would do. None: nobody can fight, which the
// log says.
Fights practise(const TrainingPlan& plan, const std::shared_ptr<const PolicyNet>& net, std::uint64_t seed);

// The plan's teacher fights, and its acts are noted as a pupil would have to decide them. A pupil that knows
// something begins each duel, and the teacher takes over: so it also shows the way out of what the pupil gets
// into.
Fights demonstrate(const TrainingPlan& plan, const std::shared_ptr<const PolicyNet>& pupil,
                   std::uint64_t seed);

}
