#include "engine/base/utf8.hpp"
#include "engine/text/lang.hpp"
#include "engine/text/turns.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(Fill, formats_numbers_the_same_on_every_machine) {
    EXPECT_EQ(fill("%s has %d gold (%.1f%%)", "Ana", 12, 2.25), "Ana has 12 gold (2.3%)");
    EXPECT_EQ(fill("%+.0f %+d %03d %5s|%-5s|", 2.5, -3, 7, "a", "b"), "+3 -3 007     a|b    |");
    EXPECT_EQ(fill("%d of %s", 2.9), "2 of %s") << "placeholders without a value stay";
    EXPECT_EQ(fill("100% sure %", 1), "100% sure %");
    EXPECT_EQ(fill("%.0f", -0.2), "0");
}

TEST(Fill, short_numbers_have_no_needless_decimals) {
    for (auto [number, text] :
         {std::pair(3.0, "3"), {2.5, "2.5"}, {1.254, "1.25"}, {-100.0, "-100"}, {0.001, "0"}})
        EXPECT_EQ(short_number(number), text);
}

TEST(Fill, lists_placeholders_in_order) { EXPECT_EQ(placeholders("%s: %+.1f%% of %03d, 5 % x"), "%s%f%d"); }

TEST(Utf8, counts_characters_not_bytes) {
    EXPECT_EQ(utf8::length("ação"), 4u);
    EXPECT_EQ(utf8::first("ação", 2), "aç");
    EXPECT_EQ(utf8::lower("ÁRVORE Ç"), "árvore ç");
    EXPECT_EQ(utf8::trimmed("\n  a b\t "), "a b");
    EXPECT_EQ(utf8::valid("a\xff"), "a\xEF\xBF\xBD");
    EXPECT_EQ(utf8::printable("\x1b[2Jé\xC2\x9B"), "\xEF\xBF\xBD[2Jé\xEF\xBF\xBD");
    EXPECT_EQ(utf8::length("\xc3"), 1u);
}

TEST(Lang, answers_in_the_chosen_language) {
    EXPECT_EQ(lang::t("yes"), "Yes");
    lang::set_lang("pt");
    EXPECT_EQ(lang::t("yes"), "Sim");
    EXPECT_EQ(lang::pick({"Ash", "Cinza"}), "Cinza");
    EXPECT_EQ(lang::pick({"Ash", ""}), "Ash");
    EXPECT_EQ(lang::in_a_sentence({"The Deaf Sexton", "O Sacristão Surdo"}),
              (Bilingual{"the Deaf Sexton", "o Sacristão Surdo"}));
    EXPECT_EQ(lang::decimal(2.5), "2,5");
    EXPECT_EQ(lang::fill("%+.1f. %s", 2.5, "3.5"), "+2,5. 3.5") << "only numbers are reformatted";
    lang::set_lang("en");
    EXPECT_EQ(lang::t(std::string("no such key")), "no such key");
    EXPECT_EQ(lang::term("rarity", "no such rarity"), "no such rarity");
    EXPECT_EQ(lang::missing_texts(), (std::vector<std::string>{"no such key", "no such rarity"}));
    std::string_view elsewhere;
    std::thread([&] { elsewhere = lang::t("no such key"); }).join();
    EXPECT_EQ(elsewhere.data(), lang::t("no such key").data()) << "it must outlive the thread";
}

TEST(Lang, texts_for_the_same_occasion_take_turns) {
    std::string told;
    for (int i = 0; i < 4; ++i) told += "abc"[lang::told_longest_ago({"a", "b", "c"})];
    EXPECT_EQ(told, "abca");
    EXPECT_EQ(lang::told_longest_ago({"a", "c"}), 1u) << "also if the list has changed";
    EXPECT_EQ(lang::in_turn("yes"), "yes");
}

TEST(Utf8Test, sort_keys_order_numbers_by_value) {
    std::vector<std::string> names{"Wolf 10", "wolf 2", "Wolf 010b", "\u00c1guia", "wolf", "Ant 3", "ant 12"};
    std::ranges::sort(names, {}, utf8::sort_key);
    EXPECT_EQ(names, (std::vector<std::string>{"Ant 3", "ant 12", "wolf", "wolf 2", "Wolf 10", "Wolf 010b",
                                               "\u00c1guia"}));
}
