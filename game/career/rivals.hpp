#pragma once

#include "game/career/flags.hpp"
#include "game/career/rewards.hpp"

// What hunters win from rivals: one reward from each, and the techniques of weekly encounters.
namespace qf {

struct RivalRecords {
    Flags rival_hunter_claims;
    std::map<std::string, RewardSkillRecord> weekly_rival_skills;  // and world spells, which no table has

    FIELDS(rival_hunter_claims, weekly_rival_skills)
    bool operator==(const RivalRecords&) const = default;
};

struct RivalClaim {
    enum Status : std::uint8_t { refused, save_failed, claimed } status = refused;
    Destination destination = Destination::inventory;
    Bilingual name;
    std::optional<PetRecord> pet;  // now follows the hunter, or is in the stables
    explicit operator bool() const { return status == claimed; }
};

namespace rivals {

using RewardsByRival = std::vector<std::pair<std::string, Reward>>;
struct RewardTable {  // hunt_rival_rewards.json
    RewardsByRival hunters;
    FIELDS(hunters)
};

const RewardsByRival& reward_table();
const Reward* rival_hunter_reward(std::string_view hunter_id);  // null if there is nothing to win

// `weekly` is the technique of this week's encounter, or null.
bool rival_hunter_reward_claimed(const HunterState& hunter, std::string_view hunter_id,
                                 const RewardSkillRecord* weekly = nullptr);
RivalClaim claim_rival_hunter(HunterState& hunter, std::string_view hunter_id,
                              const RewardSkillRecord* weekly = nullptr);

void restore_skills(HunterState& hunter);  // the skills that a loaded hunter has won

}

}
