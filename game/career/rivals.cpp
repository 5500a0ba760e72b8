/*
 * Gives a hunter the reward of a rival, once, and remembers it. claim_rival_hunter() checks for an
 * earlier claim, hands over the weekly skill or the reward from the table, and records the claim
 * only if that worked. An empty RivalClaim stands for failure throughout. restore_skills() later
 * rebuilds the earned skills from these records.
 */
#include "game/career/rivals.hpp"

#include "game/career/hunter_state.hpp"
#include "game/content/load.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"

#include <algorithm>

namespace qf::rivals {

const RewardsByRival& reward_table() {
    // Loaded once and kept, so pointers to its rewards stay valid.
    static const RewardTable table = load_content<RewardTable>("hunt_rival_rewards");
    return table.hunters;
}

const Reward* rival_hunter_reward(std::string_view hunter_id) {
    auto found = std::ranges::find(reward_table(), hunter_id, &RewardsByRival::value_type::first);
    return found == reward_table().end() ? nullptr : &found->second;
}

bool rival_hunter_reward_claimed(const HunterState& hunter, std::string_view hunter_id,
                                 const RewardSkillRecord* weekly) {
    // Weekly rewards are tracked by skill, not by rival: the same skill from another rival counts
    // as claimed.
    if (weekly) return hunter.rivals.weekly_rival_skills.contains(weekly->id);
    return is_set(hunter.rivals.rival_hunter_claims, hunter_id);
}

namespace {

RivalClaim teach(HunterState& hunter, const RewardSkillRecord& skill) {
    // Checked before anything is learned, so a refused skill leaves the hunter unchanged.
    if (!reward_skills::can_be_cast(skill)) return {};
    reward_skills::learn(hunter.skills, {hunter.class_id, hunter.level}, skill,
                         reward_skills::Slot::first_empty);
    return {RivalClaim::claimed, Destination::skills, skill.name, {}};
}

RivalClaim hand_over_gear(HunterState& hunter, const Reward& reward) {
    ItemRecord gear = items::make_rival_gear(reward.id, reward.name.pt, hunter.level);
    if (gear.empty()) return {};
    // The names must be read before the gear is moved away in the next line.
    const Bilingual name = items::item_names(gear);
    return {RivalClaim::claimed, rewards::keep_gear(hunter, std::move(gear)), name, {}};
}

RivalClaim hand_over_pet(HunterState& hunter, const Reward& reward) {
    std::optional<PetRecord> pet = rewards::make_reward_pet(reward);
    if (!pet) return {};
    // Stores a copy, because the claim also returns the companion.
    const Destination destination = rewards::keep_pet(hunter, *pet);
    return {RivalClaim::claimed, destination, reward.name, std::move(pet)};
}

RivalClaim hand_over(HunterState& hunter, const Reward& reward) {
    switch (reward.kind) {
        case RewardKind::item: return hand_over_gear(hunter, reward);
        case RewardKind::pet: return hand_over_pet(hunter, reward);
        case RewardKind::skill: return teach(hunter, reward);
        // Gives an empty claim, so claim_rival_hunter() records nothing for a potion.
        case RewardKind::potion: return {};
        // The remaining kinds are the ornaments: wings, auras and attack effects.
        default: wardrobe::earn(hunter, rewards::cosmetic_of(reward));
    }
    return {RivalClaim::claimed, Destination::cosmetics, reward.name, {}};
}

}

RivalClaim claim_rival_hunter(HunterState& hunter, std::string_view hunter_id,
                              const RewardSkillRecord* weekly) {
    const Reward* reward = rivals::rival_hunter_reward(hunter_id);
    // The rival must be in the table even if a weekly skill replaces its reward.
    if (!reward || rival_hunter_reward_claimed(hunter, hunter_id, weekly)) return {};
    RivalClaim won = weekly ? teach(hunter, *weekly) : hand_over(hunter, *reward);
    // Returning before the claim is recorded lets the hunter try again after a failure.
    if (!won) return won;
    // The weekly skill is stored whole, since restore_skills() builds it from this record and not
    // from the table.
    if (weekly)
        hunter.rivals.weekly_rival_skills[weekly->id] = *weekly;
    else
        hunter.rivals.rival_hunter_claims[std::string(hunter_id)] = true;
    return won;
}

void restore_skills(HunterState& hunter) {
    const Learner learner(hunter.class_id, hunter.level);
    auto restore = [&](const RewardSkillRecord& skill) {
        // No slot is assigned, so the loadout stays as the player left it. Repeated calls don't
        // add duplicates, because learn() replaces a skill with the same id.
        reward_skills::learn(hunter.skills, learner, skill, reward_skills::Slot::none);
    };
    for (const auto& [id, reward] : reward_table())
        if (reward.kind == RewardKind::skill && rival_hunter_reward_claimed(hunter, id)) restore(reward);
    // These records come from the hunter and not from the table, so they are checked again; one
    // that lacks necessary values is skipped.
    for (const auto& [id, skill] : hunter.rivals.weekly_rival_skills)
        if (reward_skills::can_be_cast(skill)) restore(skill);
}

}
