#pragma once

#include "game/league/trainable_net.hpp"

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
    // Some of what a net sees hardly ever changes by much, and would be learned last. So its teacher sees all
    // on the same scale, and reckons the first layer back for whoever plays.
    struct Scale {
        std::array<double, std::tuple_size_v<Observation>> usual{}, spread{};
        FIELDS(usual, spread)
    };
    // All that it knows. Who keeps it can go on another day as if nothing had stopped.
    struct Memory {
        std::vector<double> player, judge;  // the judge says with its first output how a fight will go on
        AdamOptimizer player_ascent, judge_ascent;
        std::optional<Scale> scale;
        bool can_judge = false;
        bool fits(std::size_t weights) const {
            return player.size() == weights && judge.size() == weights && player_ascent.fits(weights) &&
                   judge_ascent.fits(weights);
        }
        FIELDS(player, judge, player_ascent, judge_ascent, scale, can_judge)
    };

    PolicyGradient(const NetShape& shape, std::vector<double> start, Rng& rng);
    PolicyGradient(const NetShape& shape, Memory memory) : net_(shape), memory_(std::move(memory)) {}

    const Memory& memory() const { return memory_; }
    std::vector<double> weights() const;

    // On so many threads; their number changes nothing of what it learns.
    using Fight = std::vector<Decision>;  // from its first to its last
    void learn(const std::vector<Fight>& fights, Rng& rng, int threads);
    void copy(const std::vector<Fight>& fights, Rng& rng, int threads);  // of somebody who knows how

private:
    struct Lesson;
    // How the outputs of a net should change after a lesson.
    using Wanted = std::function<PolicyNet::Output(std::span<const double> out, const Lesson& lesson)>;

    void fit_scale(const std::vector<Fight>& fights);
    Observation scaled(Observation seen) const;
    std::vector<Lesson> lessons_of(const Fight& fight) const;
    std::vector<double> gradient(const std::vector<double>& weights, std::span<const Lesson> lessons,
                                 int threads, const Wanted& wanted) const;

    TrainableNet net_;
    Memory memory_;
};

}
