#include "game/league/policy_gradient.hpp"
#include "game/league/ppo.hpp"

#include <gtest/gtest.h>

using namespace qf;

// The net must go where a light is and then do what its colour says. Its only feedback is how well it did.
class LightTest : public testing::Test {
protected:
    static double worth(const Observation& seen, const NetChoice& choice) {
        const double way = choice.way.x * seen[seen::foe_x];
        return std::clamp(way, -1.0, 1.0) + (choice.action == (seen[seen::health] > 0 ? 1u : 2u) ? 1 : 0);
    }
    static Observation any_light(Rng& rng) {
        Observation seen{};
        seen[seen::foe_x] = rng.chance(0.5) ? 1.0f : -1.0f;
        seen[seen::health] = rng.chance(0.5) ? 1.0f : -1.0f;
        return seen;
    }
    std::vector<double> taught() const {
        Rng rng(7);
        PolicyGradient teacher(shape, shape.random(rng), rng);
        for (int lesson = 0; lesson < 60; ++lesson) {
            const auto net = PolicyNet::from(shape.file(teacher.weights()), "pupil");
            std::vector<PolicyGradient::Fight> fights(200);
            for (auto& fight : fights) {
                const Observation seen = any_light(rng);
                const NetChoice choice = try_out(*net->forward(seen, ""), seen, allowed, rng);
                fight = {{seen, allowed, choice, worth(seen, choice)}};
            }
            teacher.learn(fights, rng, 1);
        }
        return teacher.weights();
    }

    const NetShape shape{.hidden = {8}};
    const PolicyNet::Mask allowed{true, true, true};
};

TEST_F(LightTest, is_found_from_rewards_alone) {
    const auto net = PolicyNet::from(shape.file(taught()), "pupil");
    Rng rng(1);
    double sum = 0;
    for (int i = 0; i < 100; ++i) {
        const Observation seen = any_light(rng);
        const PolicyNet::Output out = *net->forward(seen, "");
        sum += worth(seen, {{out[0], out[1]}, PolicyNet::best(out, allowed)}) / 100;
    }
    EXPECT_GT(sum, 1.9);
}

class GradientsTest : public testing::Test {
protected:
    GradientsTest() {
        plan.build = boar;
        plan.opponents = {{boar, "scripted"}, {boar, "native"}};
    }
    std::vector<double> trained(const GradientProgress& progress = {}) {
        const GradientCallbacks news{
            [](auto&) {}, [](auto&) {}, [&](const feed::Event& event) { told.push_back(event); },
            [&](const GradientProgress& now) { return kept.push_back(to_json(now)), true; }};
        return train_by_gradients(plan, progress, news).value();
    }

    const std::string boar = "core.arena.fen_boar_alpha";
    TrainingPlan plan{.generations = 2, .episodes = 2, .shape = {.hidden = {4}}, .steps = 4000, .duels = 8};
    std::vector<feed::Event> told;
    std::vector<std::string> kept;
};

TEST_F(GradientsTest, have_the_same_result_on_any_number_of_threads_and_after_a_pause) {
    const std::vector<double> net = trained();
    plan.jobs = 3;
    EXPECT_EQ(trained(), net);
    EXPECT_EQ(trained(from_json<GradientProgress>(kept.front())), net);
    plan.seed = 6;
    EXPECT_NE(trained(), net);
}

TEST_F(GradientsTest, stop_early_without_progress) {
    plan.generations = 1000, plan.steps = 1000000, plan.patience = 1;
    trained();
    const auto* last = std::get_if<feed::PpoUpdate>(&told.back());
    ASSERT_TRUE(last);
    EXPECT_TRUE(last->plateau);
    EXPECT_LT(last->steps, plan.steps);
}

TEST_F(GradientsTest, start_only_after_a_net_has_learned_to_imitate) {
    plan.teacher = "scripted";
    plan.shape.hidden = {1};
    plan.build = "core.arena.bloodwarrant";  // it relies on dodging
    plan.episodes = 8;
    EXPECT_TRUE(trained().empty());
    ASSERT_TRUE(std::holds_alternative<feed::SupervisedBlocked>(told.back()));
    const auto& blocked = std::get<feed::SupervisedBlocked>(told.back());
    EXPECT_EQ(blocked.matchups.size(), 2u);
    EXPECT_GT(blocked.samples, 100);
    EXPECT_FALSE(trained(from_json<GradientProgress>(kept.back())).empty())
        << "a resumed training practises anyway";
}
