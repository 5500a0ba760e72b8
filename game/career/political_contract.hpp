#pragma once

#include "game/career/frontier.hpp"
#include "game/career/reward_skills.hpp"
#include "game/content/creature_entry.hpp"

// A father in a clearing, his son beside him, and a price on his head. What the hunter does there is
// remembered, and paid for.
namespace qf {

struct ContractWords {
    Bilingual name;
    FIELDS(name)
};

struct PoliticalContractTable {  // political_contract.json
    ContractWords father, son, avenger, patron;
    ContractWords witnessed, slain, spared, pursuit, favored, avenged;  // what the hunter is told then
    int merchant_discount = 0;
    RegionalLoot trophy;
    RewardSkillRecord spell;

    FIELDS(father, son, avenger, patron, witnessed, slain, spared, pursuit, favored, avenged,
           merchant_discount, trophy, spell)
};

const PoliticalContractTable& political_contract();

}
