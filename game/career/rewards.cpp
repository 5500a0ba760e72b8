/*
 * Turns reward rows into records and stores gear and companions with the hunter. Building and
 * storing are separate: the first functions don't touch the hunter, while keep_gear() and
 * keep_pet() take a finished record and return where it went. Potions and companions draw a new
 * uid each time they are built.
 */
#include "game/career/rewards.hpp"

#include "game/career/hunter_state.hpp"
#include "game/content/creatures.hpp"
#include "game/content/tiles.hpp"
#include "game/items/roll_item.hpp"

namespace qf::rewards {

CosmeticRecord cosmetic_of(const Reward& reward) {
    return {reward.id, std::string(word_of(reward.kind)), reward.name, reward.style, reward.color, ""};
}

ItemRecord make_potion(const Reward& reward) {
    ItemRecord potion;
    potion.base_id = reward.id;
    potion.uid = items::next_uid();
    potion.name = reward.name.en;
    potion.name_pt = reward.name.pt;
    potion.slot = item_slot::potion;
    potion.sprite_key = "potion";
    potion.rarity = "rare";
    potion.qty = reward.charges;
    potion.mitigation_pct = reward.mitigation_pct;
    return potion;
}

std::optional<PetRecord> make_reward_pet(const Reward& reward) {
    const CreatureEntry* species = creature_entry(reward.species);
    // Without stats the body would keep its default numbers, so no companion is made.
    if (!species || !species->stats) return std::nullopt;
    CaptureProfile body;
    body.bundle = reward.bundle;
    body.tint = reward.tint;
    body.base_hp = species->stats->hp;
    body.base_damage = species->stats->damage;
    // Stats are in tiles but bodies are in pixels, so speed and radius are converted; health and
    // damage are not.
    body.base_speed = species->stats->move_speed * tile_px;
    body.body_radius = species->stats->radius * tile_px;

    PetRecord pet;
    pet.uid = items::next_uid();
    pet.species = reward.species;
    pet.reward_id = reward.id;
    pet.name = reward.name;
    pet.bundle = reward.bundle;
    pet.skills = reward.skills;
    pet.chassis = std::move(body);
    // Comes last, when the species and the signature kit are already set.
    companions::choose_lessons(pet);
    return pet;
}

Destination keep_gear(HunterState& hunter, ItemRecord item) {
    // Asked once, before the item is added: if it takes the last free place, a second question
    // would answer "full" and report the chest for an item in the bag.
    const bool fits = belongings::has_room(hunter);
    (fits ? hunter.items.inventory : hunter.items.stash).push_back(std::move(item));
    return fits ? Destination::inventory : Destination::stash;
}

Destination keep_pet(HunterState& hunter, PetRecord pet) {
    if (!companions::can_carry_more(hunter.companions)) {
        companions::add_to_stables(hunter.companions, std::move(pet));
        return Destination::stables;
    }
    hunter.companions.pets.push_back(std::move(pet));
    return Destination::active_pet;
}

}
