#include "screens/arena/duel_screen.hpp"
#include "engine/base/log.hpp"

#include <gtest/gtest.h>

using namespace qf;

static std::size_t duels_for(const std::vector<std::string>& line) {
    return watched_duels(Arguments(line)).rotation.size();
}

// The game ends with an error if there is nothing to show.
TEST(WatchedDuels, are_those_that_somebody_can_fight) {
    log::Captured errors;
    EXPECT_GT(duels_for({"--arena"}), 1u);
    EXPECT_EQ(duels_for({"--a", "dusk_revenant", "--policy_a", "statue"}), 1u);
    EXPECT_EQ(duels_for({"--a", "nobody"}), 0u);
    EXPECT_TRUE(errors.mentions("unknown build(s)"));
    EXPECT_EQ(duels_for({"--a", "dusk_revenant", "--policy-a", "/no/such/net.json"}), 0u);
    EXPECT_EQ(duels_for({"--replay", "/no/such/trace.json"}), 0u);
}
