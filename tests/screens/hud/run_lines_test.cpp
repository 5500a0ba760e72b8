#include "screens/hud/run_lines.hpp"

#include "game/skills/class_tree.hpp"

#include <gtest/gtest.h>

namespace qf {
namespace {

TEST(ChargeText, full_charge_names_an_equipped_skill) {
    const ClassTree& reaver = class_tree("core.class.reaver");
    HunterSheet hunter;
    hunter.charge_stacks = reaver.charge()->max;
    EXPECT_EQ(charge_text(reaver, hunter, 1), "Fury x5 · for Reckoning, from level 5");
    EXPECT_EQ(charge_text(reaver, hunter, 30), "Fury x5 · for Reckoning");
    hunter.slots[2].skill_id = "rv_last_word";
    EXPECT_EQ(charge_text(reaver, hunter, 30), "Fury x5 · for Full Stop");
    --hunter.charge_stacks;
    EXPECT_EQ(charge_text(reaver, hunter, 30), "Fury x4");
}

}
}
