#include "screens/hud/quest_lines.hpp"

#include "game/session/deeds/companions.hpp"

namespace qf {

using lang::t;

namespace {

std::string patrol_line(const HunterState& hunter, const HuntContract& contract) {
    if (contracts::contract_ready(hunter, contract)) return std::string(t("hunt_quest_return"));
    std::string line = t("hunt_quest_patrol", contracts::contract_kills(hunter, contract), contract.kills);
    if (contract.equipped > 0)
        line += t("hunt_quest_skills", std::min(contracts::contract_equipped(hunter), contract.equipped),
                  contract.equipped);
    return line;
}

}

std::vector<std::string> quest_lines(const Session& session, std::string_view envoy_progress,
                                     bool boss_near) {
    const HunterState& hunter = session.hunter();
    const FirstMountQuestStatus eagle = deeds::first_mount_quest_status(session);
    std::vector<std::string> lines;
    if (eagle.state == FirstMountState::active)
        lines.push_back(t("hunt_quest_eagle", eagle.kills, eagle.target));
    else if (eagle.state == FirstMountState::ready)
        lines.emplace_back(t("field_eagle_ready"));
    if (!envoy_progress.empty()) lines.emplace_back(envoy_progress);
    const HuntContract* contract = contracts::current_contract(hunter);
    if (contract && hunter.contracts.contract_start_kills >= 0)
        lines.push_back(patrol_line(hunter, *contract));
    const bool has_hunted = hunter.kills > 0;  // new players have enough to look at
    if (lines.empty() && has_hunted && !boss_near && eagle.state == FirstMountState::offered)
        lines.emplace_back(t("field_eagle_offer"));
    return lines;
}

}
