#include "game/skills/spell_sigil.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(SpellSigil, a_choice_replaces_the_skills_own_mark) {
    struct Case {
        std::string_view skill, choice, style;
    };
    for (const Case& c :
         {Case{"gm_meteor_shower", "auto", "shower"}, Case{"gm_starfall_rupture", "auto", "rupture"},
          Case{"gm_meteor_shower", "crown", "crown"}, Case{"innate_whirlwind", "auto", "whirl"},
          Case{"gm_meteor_shower", "cave_echo", "cave_echo"},
          Case{"gm_meteor_shower", "a theme that is gone", "shower"}, Case{"", "auto", ""},
          Case{"", "thorn", "thorn"}})
        EXPECT_EQ(spell_sigil::resolve(c.skill, c.choice), c.style) << c.skill << ' ' << c.choice;
}

TEST(SpellSigil, skills_of_one_class_share_a_mark_in_variants_of_their_own) {
    const std::string gash = spell_sigil::resolve("rv_gash"), rush = spell_sigil::resolve("rv_bull_rush");
    EXPECT_TRUE(gash.starts_with("cleave:"));
    EXPECT_TRUE(rush.starts_with("cleave:"));
    EXPECT_NE(gash, rush);
    EXPECT_TRUE(spell_sigil::resolve("zz_unheard_of").starts_with("astral:"));
}

}
}
