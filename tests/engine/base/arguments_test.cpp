/*
 * Parses one command line that mixes the ways of writing options and asks for the results by word,
 * by option and by type.
 */
#include "engine/base/arguments.hpp"

#include <gtest/gtest.h>

namespace qf {

TEST(Arguments, are_split_into_options_and_words) {
    const std::vector<std::string> line{"trace", "--seed", "7",    "boar",        "--fast",   "--note=--so",
                                        "--dye", "red",    "long", "--best_of=5", "--size=x", "--quiet"};
    const Arguments given(line);
    EXPECT_EQ(given.word(0), "trace");
    EXPECT_EQ(given.word(1), "boar");
    EXPECT_EQ(given.word(9, "none"), "none");
    EXPECT_EQ(given.seed(), 7u);
    EXPECT_EQ(given.option("note"), "--so");
    EXPECT_EQ(given.number("best-of", 1), 5);
    EXPECT_EQ(given.values("dye"), (std::vector<std::string>{"red", "long"}));
    EXPECT_TRUE(given.has("fast") && given.has("quiet") && !given.has("trace"));
    EXPECT_EQ(given.option("fast", "otherwise"), "");
    EXPECT_EQ(given.size("other", {640, 360}), Vec2i(640, 360));
    // A malformed size gives nothing, not the fallback, which is for an option that is absent.
    EXPECT_FALSE(given.size("size", {640, 360}));
}

}
