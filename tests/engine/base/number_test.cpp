/*
 * Runs parse_number() over a table of texts, where anything but one complete, finite decimal
 * number must give nothing.
 */
#include "engine/base/number.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(Number, is_parsed_only_if_the_whole_text_is_one) {
    struct Case {
        std::string_view text;
        std::optional<double> number;
    };
    const Case cases[] = {{"0.25", 0.25},          {"-3e4", -30000},       {"7", 7},
                          {"", std::nullopt},      {" 7", std::nullopt},   {"7 px", std::nullopt},
                          {"1e999", std::nullopt}, {"0x10", std::nullopt}, {"nan", std::nullopt},
                          {"-", std::nullopt},     {"1-2", std::nullopt}};
    // Comparing optionals tells a refused text from a parsed 0.
    for (const Case& one : cases) EXPECT_EQ(parse_number(one.text), one.number) << one.text;
}
