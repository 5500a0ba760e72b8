#include "screens/panels/outing.hpp"

#include "engine/text/lang.hpp"
#include "game/career/annals.hpp"
#include "game/career/begun_sets.hpp"
#include "game/career/biomes.hpp"
#include "game/career/contracts.hpp"
#include "game/career/mounts.hpp"
#include "game/content/endgame_drops.hpp"
#include "game/content/progression.hpp"
#include "game/items/forge.hpp"
#include "game/items/item_texts.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/rarity.hpp"
#include "game/population/great_homes.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

using lang::t;

namespace {

// What is still missing for Eron's next patrol, or that it is done.
std::string next_pay(const HunterState& hunter) {
    const HuntContract* patrol = contracts::current_contract(hunter);
    if (!patrol) return {};
    const std::string_view name = lang::pick(patrol->name);
    if (hunter.contracts.contract_start_kills < 0) return t("home_contract_open", name);
    if (contracts::contract_ready(hunter, *patrol)) return t("home_contract_done", name);
    const int left = patrol->kills - contracts::contract_kills(hunter, *patrol);
    return left > 0 ? t("home_contract", name, left) : std::string();
}

std::string names_of(const std::vector<const EndgameDrop*>& contracts) {
    std::vector<std::string> names;
    for (const EndgameDrop* contract : contracts) names.push_back(lang::pick(contract->name));
    return fmt::format("{}", fmt::join(names, ", "));
}

// While no contract is open: what the bosses of the paid ones may still drop.
std::string next_ornament(const HunterState& hunter) {
    for (const EndgameDrop* contract : contracts::endgame_contracts(hunter, contracts::State::claimed))
        if (contract->prestige && !contracts::owns_ornament(hunter, *contract))
            return t("home_ornament", lang::pick(contract->boss.name), lang::pick(contract->prestige->name),
                     biomes::biome_name(contract->biome));
    return {};
}

std::string next_expedition(const Session& session) {
    using contracts::State;
    if (!session.plays_alone()) return {};
    for (auto [state, says] :
         {std::pair(State::accepted, "home_expedition_taken"), std::pair(State::offered, "home_expedition")})
        if (const auto those = contracts::endgame_contracts(session.hunter(), state); !those.empty())
            return t(says, names_of(those));
    return next_ornament(session.hunter());
}

std::string next_legend(const HunterState& hunter) {
    const GreatHome* home = next_great_one(hunter);
    if (!home) return {};
    return t("home_great_one", lang::pick(home->who->name), biomes::biome_name(word_of(home->country)));
}

int kills_left(int all, double progress) {
    return std::max(static_cast<int>(std::lround(all * (1 - progress))), 1);
}

// After the last level come prestige ranks, as long as they give something.
std::string next_level(const HunterState& hunter) {
    using namespace progression;
    const LevelStatus young = pre_mastery_status(hunter.kills + hunter.risk_xp);
    const MasteryStatus grown = mastery_status(hunter.skills.mastery.kills);
    if (hunter.level < mastery_cap)
        return t("home_next_level", hunter.level + 1,
                 kills_left(kills_for_level(hunter.level),
                            hunter.level < mastery_start ? young.progress : grown.progress));
    if (grown.prestige >= prestige_reward_ranks) return {};
    return t("home_next_prestige", grown.prestige + 1, kills_left(prestige_kills, grown.progress));
}

// Great ones without a country of their own are near the start of each hunt.
std::string met_at(const CreatureEntry& great_one) {
    const GreatHome* home = home_of(great_one.id);
    return home ? biomes::biome_name(word_of(home->country)) : std::string(t("home_near_start"));
}

std::string next_set(const HunterState& hunter) {
    const std::vector<BegunSet> begun = begun_sets(hunter);
    if (begun.empty()) return {};
    const BegunSet& fullest = begun.front();
    return t("home_set", lang::pick(fullest.set->name), fullest.owned, fullest.set->pieces.size(),
             lang::pick(fullest.next->name), met_at(*fullest.next));
}

std::string next_title(const HuntAnnals& annals) {
    const AchievementRule* nearest = nullptr;
    double most = 0;
    for (const AchievementGroup& group : annals::achievements())
        for (const AchievementRule& rule : group.achievements) {
            const double done = static_cast<double>(annals::progress(annals, rule)) / rule.target;
            if (done > most && done < 1) nearest = &rule, most = done;
        }
    if (!nearest) return {};
    return t("home_title", lang::pick(nearest->title), annals::progress(annals, *nearest), nearest->target);
}

std::string joined(const std::vector<std::string>& facts) {
    return fmt::format("{}", fmt::join(facts, "  ·  "));
}

}

std::vector<std::string> nearly_reached(const Session& session) {
    const HunterState& hunter = session.hunter();
    const int points = points_to_spend(hunter);
    const bool eagle = mounts::first_mount_quest_status(hunter).state == FirstMountState::ready;
    std::vector<std::string> promises{next_expedition(session),
                                      next_pay(hunter),
                                      std::string(eagle ? t("home_eagle") : ""),
                                      next_legend(hunter),
                                      next_level(hunter),
                                      next_set(hunter),
                                      next_title(hunter.hunt_annals),
                                      points > 0 ? t("home_points", points) : std::string()};
    std::erase(promises, "");
    constexpr std::size_t readable = 5;
    promises.resize(std::min(promises.size(), readable));
    return promises;
}

Outing::Outing(const Session& session)
    : kills_(session.hunter().kills), level_(session.hunter().level), gold_(session.hunter().gold) {
    for (const ItemRecord* item : belongings::owned_items(session.hunter())) owned_.insert(item->uid);
    for (const BiomeJournalRow& country : biomes::hunt_biome_journal(session.hunter()))
        if (country.unlocked) open_to_.insert(country.biome->id);
}

const ItemRecord* Outing::best_find(const HunterState& now) const {
    const ItemRecord* best = nullptr;
    auto worth = [](const ItemRecord& item) {
        return std::pair(items::rarity_rank(item.rarity), item.power);
    };
    for (const ItemRecord* item : belongings::owned_items(now))
        if (items::is_gear(*item) && !owned_.contains(item->uid) && (!best || worth(*item) > worth(*best)))
            best = item;
    return best;
}

std::string Outing::summary(const Session& session) const {
    const HunterState& now = session.hunter();
    if (now.kills < kills_) return {};  // an older copy of the hunter has been restored
    std::vector<std::string> lines;
    if (now.kills > kills_) lines.push_back(t("home_felled", now.kills - kills_));
    if (now.gold != gold_) lines.push_back(t("home_gold", fmt::format("{:+}", now.gold - gold_)));
    if (now.level > level_) lines.push_back(t("home_level", level_, now.level));
    if (const ItemRecord* find = best_find(now)) lines.push_back(t("home_find", items::item_name(*find)));
    for (const BiomeJournalRow& country : biomes::hunt_biome_journal(now))
        if (country.unlocked && !open_to_.contains(country.biome->id))
            lines.push_back(t("home_country", lang::pick(country.biome->name)));
    if (lines.empty()) return {};
    constexpr std::size_t at_a_glance = 3;
    std::vector<std::string> next = nearly_reached(session);
    next.resize(std::min(next.size(), at_a_glance));
    return joined(lines) + "\n" + joined(next);
}

}
