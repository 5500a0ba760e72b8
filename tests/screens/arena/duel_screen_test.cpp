/*
 * Checks which command lines yield duels to watch, and that a running duel screen plays on with
 * new matches. The screen is stepped by hand and its results are picked up from the file named by
 * --out.
 */
#include "screens/arena/duel_screen.hpp"
#include "engine/base/log.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

static std::size_t duels_for(const std::vector<std::string>& line) {
    return watched_duels(Arguments(line)).rotation.size();
}

// The game ends with an error if there is nothing to show.
TEST(WatchedDuels, include_only_valid_builds_and_policies) {
    // Collects the logged errors so that the test can look for one by its text.
    log::Captured errors;
    EXPECT_GT(duels_for({"--arena"}), 1u);
    EXPECT_EQ(duels_for({"--a", "dusk_revenant", "--policy_a", "statue"}), 1u);
    EXPECT_EQ(duels_for({"--a", "nobody"}), 0u);
    EXPECT_TRUE(errors.mentions("unknown build(s)"));
    EXPECT_EQ(duels_for({"--a", "dusk_revenant", "--policy-a", "/no/such/net.json"}), 0u);
    EXPECT_EQ(duels_for({"--replay", "/no/such/trace.json"}), 0u);
}

class DuelScreenTest : public ScreenTest {
protected:
    std::string next_results(DuelScreen& screen) const {
        // The old file has to go first, as its reappearance is the sign that new results are
        // ready. After 600 steps without one the answer is empty.
        std::filesystem::remove(results);
        for (int i = 0; i < 600 && !std::filesystem::exists(results); ++i) screen.fixed_step(Body::step_s);
        return files::read(results).value_or("");
    }
    const files::Path results = folder.path / "results.json";
};

TEST_F(DuelScreenTest, never_repeats_a_match_by_itself) {
    const std::vector<std::string> line{"--a", "stormwarrant", "--b", "fen_boar_alpha", "--episodes",
                                        "1",   "--time-limit", "5",   "--out",          results.string()};
    WatchedDuels watched = watched_duels(Arguments(line));
    watched.say = nullptr;
    DuelScreen screen(devices, watched);
    // The initialisers run from left to right, so first really holds the earlier match.
    const std::string first = next_results(screen), second = next_results(screen);
    EXPECT_FALSE(first.empty());
    EXPECT_NE(first, second);
}
