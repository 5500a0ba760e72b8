#pragma once

#include "game/career/pet_record.hpp"
#include "game/career/reward_skills.hpp"
#include "game/content/cosmetic_record.hpp"
#include "game/items/item_record.hpp"

// The rewards of quests and rivals: gear, potions, companions, skills and ornaments.
namespace qf {

struct HunterState;

WORDS(RewardKind, item, potion, pet, skill, wings, aura, attack_effect);

// One row of content. Each kind uses its own fields besides the id and the name.
struct Reward : RewardSkillRecord {
    RewardKind kind = RewardKind::skill;
    std::string rarity = "rare";          // of gear
    int charges = 1, mitigation_pct = 0;  // of a potion
    std::string species, bundle;          // of a companion, and its kit
    std::vector<float> tint;
    std::vector<std::string> skills;
    std::string style, color;  // of an ornament

    bool is_cosmetic() const { return kind >= RewardKind::wings; }
    static void fields(auto& field, auto& reward) {
        RewardSkillRecord::fields(field, reward);
        field("kind", reward.kind);
        field("rarity", reward.rarity);
        field("charges", reward.charges);
        field("mitigation_pct", reward.mitigation_pct);
        field("species", reward.species);
        field("bundle", reward.bundle);
        field("tint", reward.tint);
        field("skills", reward.skills);
        field("style", reward.style);
        field("color", reward.color);
    }
};

// Where a reward goes. `next_party`: the chest of a party's hunter, which only opens when a party begins.
WORDS(Destination, inventory, stash, next_party, active_pet, stables, skills, cosmetics);

namespace rewards {

CosmeticRecord cosmetic_of(const Reward& reward);
ItemRecord make_potion(const Reward& reward);
std::optional<PetRecord> make_reward_pet(const Reward& reward);  // empty for unknown species

// There is always room for a reward: in the chest if the bag is full, or in the stables.
Destination keep_gear(HunterState& hunter, ItemRecord item);
Destination keep_pet(HunterState& hunter, PetRecord pet);

}

}
