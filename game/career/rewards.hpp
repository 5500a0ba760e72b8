#pragma once

#include "game/career/pet_record.hpp"
#include "game/career/reward_skills.hpp"
#include "game/content/cosmetic_record.hpp"
#include "game/items/item_record.hpp"

// What quests and rivals pay: gear, potions, companions, skills and ornaments.
namespace qf {

struct HunterState;

WORDS(RewardKind, item, potion, pet, skill, wings, aura, attack_effect);

// One row of content. Each kind uses its own fields beside the id and the name.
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

WORDS(Destination, inventory, stash, active_pet, stables, skills, cosmetics);

namespace rewards {

CosmeticRecord cosmetic_of(const Reward& reward);
ItemRecord make_potion(const Reward& reward);
std::optional<PetRecord> make_reward_pet(const Reward& reward);  // none: nobody knows how strong it is

// A reward always finds a place: the chest holds it when the bag is full, the stables when three are carried.
Destination keep_gear(HunterState& hunter, ItemRecord item);
Destination keep_pet(HunterState& hunter, PetRecord pet);

}

}
