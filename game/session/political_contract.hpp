#pragma once

#include "game/content/creature_entry.hpp"
#include "game/session/frontier.hpp"
#include "game/session/reward_skills.hpp"

// A father in a clearing, his son beside him, and a price on his head. What the hunter does there is
// remembered, and paid for.
namespace qf {

struct ContractWords {
    Bilingual name;
    static void fields(auto& field, auto& words) { field("name", words.name); }
};

struct PoliticalContractTable {  // political_contract.json
    ContractWords father, son, avenger, patron;
    ContractWords witnessed, slain, spared, pursuit, favored, avenged;  // what the hunter is told then
    int merchant_discount = 0;
    RegionalLoot trophy;
    RewardSkillRecord spell;

    static void fields(auto& field, auto& contract) {
        field("father", contract.father);
        field("son", contract.son);
        field("avenger", contract.avenger);
        field("patron", contract.patron);
        field("witnessed", contract.witnessed);
        field("slain", contract.slain);
        field("spared", contract.spared);
        field("pursuit", contract.pursuit);
        field("favored", contract.favored);
        field("avenged", contract.avenged);
        field("merchant_discount", contract.merchant_discount);
        field("trophy", contract.trophy);
        field("spell", contract.spell);
    }
};

const PoliticalContractTable& political_contract();

}
