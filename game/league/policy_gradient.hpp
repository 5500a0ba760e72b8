#pragma once

#include "game/league/trainable_net.hpp"

namespace qf {

// A choice during learning, and the reward until the next one.
struct Decision {
    Observation seen{};
    PolicyNet::Mask allowed{};
    NetChoice choice;
    double reward = 0;
};

// Mostly chooses what the net prefers. The less certain the net is, the more often it chooses something else.
NetChoice try_out(const PolicyNet::Output& out, const Observation& seen, const PolicyNet::Mask& allowed,
                  Rng& rng);

// Trains a net with its own decisions: those with better results than expected become more likely, but never
// by much at once (PPO). A second net learns what to expect.
class PolicyGradient {
public:
    // Some inputs hardly vary, and would be learned last. So all inputs are scaled alike during training, and
    // `weights` converts the first layer back for duels.
    struct Scale {
        std::array<double, std::tuple_size_v<Observation>> usual{}, spread{};
        FIELDS(usual, spread)
    };
    // The complete state of a training, from which it can continue later as if nothing had happened.
    struct Memory {
        std::vector<double> player, judge;  // the judge's first output predicts how a fight will go on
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

    using Fight = std::vector<Decision>;  // from the first decision to the last
    // The number of threads doesn't change the result.
    void learn(const std::vector<Fight>& fights, Rng& rng, int threads);
    void copy(const std::vector<Fight>& fights, Rng& rng, int threads);  // learns to make the same decisions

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
