#pragma once

#include "game/career/frontier.hpp"
#include "game/career/reward_skills.hpp"
#include "game/content/creature_entry.hpp"

// An event with a choice: a father and his son in a clearing, and a price on the father's head. What the
// hunter does there is remembered and rewarded.
namespace qf {

struct ContractWords {
    Bilingual name;
    FIELDS(name)
};

struct PoliticalContractTable {  // political_contract.json
    ContractWords father, son, avenger, patron;
    ContractWords witnessed, slain, spared, pursuit, favored, avenged;  // messages for each outcome
    int merchant_discount = 0;
    RegionalLoot trophy;
    RewardSkillRecord spell;

    FIELDS(father, son, avenger, patron, witnessed, slain, spared, pursuit, favored, avenged,
           merchant_discount, trophy, spell)
};

const PoliticalContractTable& political_contract();

}
