#pragma once

#include "game/league/taught_net.hpp"

namespace qf {

// A choice that somebody made while learning, and what came of it before the next one.
struct Decision {
    Observation seen{};
    PolicyNet::Mask allowed{};
    NetChoice choice;
    double reward = 0;
};

// Mostly what the net would do, and now and then something else: the surer the net is, the more rarely.
NetChoice try_out(const PolicyNet::Output& out, const Observation& seen, const PolicyNet::Mask& allowed,
                  Rng& rng);

// Teaches a net by its own decisions: those that came out better than expected become more likely, but never
// by much at once (PPO). What to expect, it learns beside that.
class PolicyGradient {
public:
    PolicyGradient(const NetShape& shape, std::vector<double> start, std::uint64_t seed);

    std::vector<double> weights() const;
    using Fight = std::vector<Decision>;  // from its first to its last
    // On so many threads; their number changes nothing of what it learns.
    void learn(const std::vector<Fight>& fights, int threads);

private:
    struct Lesson;
    void get_used_to(const std::vector<Fight>& fights);
    Observation scaled(Observation seen) const;
    std::vector<Lesson> lessons_of(const Fight& fight) const;
    void learn(std::span<const Lesson> lessons, bool only_judge, int threads);

    // Some of what a net sees hardly ever changes by much, and would be learned last. So its teacher sees all
    // on the same scale, and reckons the first layer back for whoever plays.
    struct Scale {
        std::array<double, std::tuple_size_v<Observation>> usual{}, spread{};
    };

    TaughtNet net_;
    std::vector<double> player_, judge_;  // the judge says with its first output how a fight will go on
    Ascent player_ascent_, judge_ascent_;
    std::optional<Scale> scale_;
    Rng rng_;
};

}
