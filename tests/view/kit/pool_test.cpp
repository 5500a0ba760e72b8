#include "view/kit/pool.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

struct Spark {
    int number = 0;
    bool pinned = false;
    float life = 1, age = 0;
};

std::vector<int> numbers(const auto& pool) {
    std::vector<int> all;
    for (const Spark& spark : pool.live()) all.push_back(spark.number);
    return all;
}

TEST(Pool, a_new_effect_replaces_the_one_nearest_to_its_end) {
    Pool<Spark, 3> pool;
    for (int i = 1; i <= 3; ++i) pool.add({.number = i, .life = i == 2 ? 0.5f : 1});
    pool.add({4});
    EXPECT_EQ(numbers(pool), (std::vector{1, 4, 3}));
    pool.step(0.4f);
    pool.add({5});
    EXPECT_EQ(numbers(pool), (std::vector{5, 4, 3}));
    EXPECT_EQ(pool.peak(), 3u);
    pool.step(0.7f);
    EXPECT_EQ(numbers(pool), (std::vector{5}));
}

TEST(Pool, pinned_effects_are_not_replaced) {
    Pool<Spark, 2> pool;
    pool.add({.number = 1, .pinned = true, .life = 0.1f});
    pool.add({2});
    pool.add({3});
    EXPECT_EQ(numbers(pool), (std::vector{1, 3}));
    pool.add({.number = 4, .pinned = true});
    EXPECT_EQ(pool.add({5}), nullptr);
    pool.step(0.2f);  // but it ends like all others
    EXPECT_NE(pool.add({6}), nullptr);
}

TEST(EffectsQuality, changes_how_much_is_shown) {
    for (auto [intensity, contacts, labels] :
         {std::tuple(0.0f, 6u, 16u), {0.5f, 13u, 32u}, {1.0f, 20u, 48u}}) {
        EXPECT_EQ(EffectsQuality{intensity}.between(6, 20), contacts);
        EXPECT_EQ(EffectsQuality{intensity}.between(16, 48), labels);
    }
    EXPECT_FALSE(EffectsQuality{0.15f}.detailed());
    EXPECT_TRUE(EffectsQuality{0.2f}.detailed());
}

}
}
