/*
 * Turns a hunter's kill count into mastery level, prestige and skill points, and trades those
 * points for ranks and back. Level and prestige aren't kept in the skills: they are worked out
 * from `skills.mastery.kills` on each call. A purchase goes through can_buy_rank, which joins the
 * level rule, the single route and the prerequisites, before buy_rank changes anything. Refunds
 * are added up from the recorded ranks and learned nodes, so both resets must count before they
 * erase. load rebuilds ranks from a save under the same rules, but without touching skill points.
 */
#include "game/skills/mastery.hpp"

#include "game/content/progression.hpp"
#include "game/skills/class_tree.hpp"

#include <algorithm>
#include <limits>

namespace qf::mastery {

using namespace progression;

int level(const HunterSkills& skills, int hunter_level) {
    return hunter_level >= mastery_start ? mastery_status(skills.mastery.kills).level : hunter_level;
}

int prestige(const HunterSkills& skills) { return mastery_status(skills.mastery.kills).prestige; }

std::optional<Gain> record_kill(HunterSkills& skills, int hunter_level, int credit) {
    if (hunter_level < mastery_start || credit <= 0) return std::nullopt;
    const MasteryStatus before = mastery_status(skills.mastery.kills);
    // Adds only what still fits, so the count stops at the largest int instead of overflowing.
    skills.mastery.kills += std::min(credit, std::numeric_limits<int>::max() - skills.mastery.kills);
    const MasteryStatus now = mastery_status(skills.mastery.kills);
    // Pays the difference between two totals, so a credit that crosses several levels at once pays
    // for all of them.
    skills.skill_points += now.points - before.points;
    if (now.level == before.level && now.prestige == before.prestige) return std::nullopt;
    return Gain{now.level, now.prestige, now.points - before.points};
}

// --- ranks ---

int rank(const HunterSkills& skills, std::string_view id) {
    for (const auto& [node, rank] : skills.mastery.ranks)
        if (node == id) return rank;
    return 0;
}

int rank_limit(const SkillDef& node) {
    // A ranked node has one rank for each entry of the level table; other nodes can be bought
    // once.
    return node.ranked ? static_cast<int>(skill_tables().mastery_rank_levels.size()) : 1;
}

int requirement(const SkillDef& node, int rank) {
    // 0 means that there is no such rank. can_buy_rank relies on this to refuse a node that is
    // already at its limit.
    if (rank <= 0 || rank > rank_limit(node)) return 0;
    return node.ranked ? skill_tables().mastery_rank_levels[static_cast<std::size_t>(rank - 1)]
                       : node.min_level;
}

bool requirement_met(const HunterSkills& skills, int hunter_level, int requirement) {
    // Values above the cap stand for prestige: with a cap of 100, a requirement of 102 needs
    // prestige 2, whatever the mastery level is.
    if (requirement > mastery_cap) return prestige(skills) >= requirement - mastery_cap;
    return level(skills, hunter_level) >= requirement;
}

std::string_view active_specialization(const HunterSkills& skills, const Learner& learner) {
    for (const auto& [id, rank] : skills.mastery.ranks) {
        const SkillDef* node = learner.tree.find(id);
        // A route is named after its root, so the root is the node whose specialization is its own
        // id. The returned view points into the tree, not into the skills.
        if (node && node->specialization == node->id) return node->id;
    }
    return {};
}

static bool route_allowed(const SkillDef& node, std::string_view route) {
    // Nodes outside any specialization can't have ranks. With no route chosen yet, every route is
    // open.
    return !node.specialization.empty() && (route.empty() || node.specialization == route);
}

bool can_buy_rank(const HunterSkills& skills, const Learner& learner, const SkillDef& node) {
    const int needed = requirement(node, rank(skills, node.id) + 1);
    return node.cost > 0 && skills.skill_points >= node.cost && needed > 0 &&
           route_allowed(node, active_specialization(skills, learner)) &&
           learning::prerequisites_met(skills, learner, node) &&
           requirement_met(skills, learner.level, needed);
}

bool buy_rank(HunterSkills& skills, const Learner& learner, const SkillDef& node) {
    if (!can_buy_rank(skills, learner, node)) return false;
    const int next = rank(skills, node.id) + 1;
    if (next == 1)
        skills.mastery.ranks.emplace_back(node.id, 1);
    else
        std::ranges::find(skills.mastery.ranks, node.id, &std::pair<std::string, int>::first)->second = next;
    skills.skill_points -= node.cost;
    return true;
}

ProjectileMastery projectile_effect(const SkillDef& node, int rank) {
    ProjectileMastery effect;
    if (rank <= 0) return effect;
    for (auto [mode, bonus] : node.projectile_bonus) effect[mode] = bonus;
    // Runs after the flat bonuses, because a list of values per rank replaces the bonus of the
    // same mode. A rank beyond the list uses its last value: with {1, 1, 2}, rank 2 gives 1 and
    // rank 5 gives 2.
    for (const auto& [mode, ranks] : node.projectile_ranks)
        if (!ranks.empty()) effect[mode] = ranks[std::min(static_cast<std::size_t>(rank), ranks.size()) - 1];
    return effect;
}

// Adds up the bought ranks without a limit; projectile_arcs::prepare clamps the sums.
ProjectileMastery projectiles(const HunterSkills& skills, const Learner& learner) {
    ProjectileMastery sum;
    for (const auto& [id, rank] : skills.mastery.ranks) {
        const SkillDef* node = learner.tree.find(id);
        if (!node) continue;
        ProjectileMastery effect = projectile_effect(*node, rank);
        sum.forks += effect.forks;
        sum.chains += effect.chains;
        sum.volley += effect.volley;
    }
    return sum;
}

// --- refunding points ---

static bool listed(const HunterSkills& skills, const SkillDef& node) {
    return std::ranges::find(skills.learned_nodes, node.id) != skills.learned_nodes.end();
}

static void forget(HunterSkills& skills, const SkillDef& node) {
    std::erase(skills.learned_nodes, node.id);
    // An empty string marks a free slot, so the other skills keep their positions.
    std::ranges::replace(skills.skill_loadout, node.id, std::string());
}

// Each rank returns the node's cost, so three ranks at cost 2 give 6. Learned nodes on an advanced
// route are refunded too, since reset_specialization forgets them along with the ranks.
int specialization_refund(const HunterSkills& skills, const Learner& learner) {
    int refund = 0;
    for (const auto& [id, rank] : skills.mastery.ranks)
        if (const SkillDef* node = learner.tree.find(id)) refund += rank * node->cost;
    for (const SkillDef& node : learner.tree.nodes())
        if (!node.advanced_route.empty() && listed(skills, node)) refund += node.cost;
    return refund;
}

bool reset_specialization(HunterSkills& skills, const Learner& learner) {
    if (skills.mastery.ranks.empty()) return false;
    skills.skill_points += specialization_refund(skills, learner);
    for (const SkillDef& node : learner.tree.nodes())
        if (!node.advanced_route.empty()) forget(skills, node);
    skills.mastery.ranks.clear();
    return true;
}

// The points that were paid for a node
static int paid(const HunterSkills& skills, const SkillDef& node) {
    const int ranks = rank(skills, node.id);
    // A node that is learned but has no ranks counts as one purchase. Free nodes yield 0, which
    // also makes retrain_tree leave them and their slots alone.
    return node.cost > 0 && (ranks > 0 || listed(skills, node)) ? node.cost * std::max(1, ranks) : 0;
}

int tree_retrain_refund(const HunterSkills& skills, const Learner& learner) {
    int refund = 0;
    for (const SkillDef& node : learner.tree.nodes()) refund += paid(skills, node);
    return refund;
}

void retrain_tree(HunterSkills& skills, const Learner& learner) {
    skills.skill_points += tree_retrain_refund(skills, learner);
    for (const SkillDef& node : learner.tree.nodes()) {
        // paid() looks only at this node's own records, so forgetting earlier nodes doesn't affect
        // the later ones.
        if (paid(skills, node) == 0) continue;
        forget(skills, node);
        std::erase_if(skills.mastery.ranks, [&](const auto& bought) { return bought.first == node.id; });
    }
}

// --- reading a save ---

SavedProgression saved_progression(int saved_level, std::optional<int> saved_kills) {
    saved_level = clamp_level(saved_level);
    if (saved_level < mastery_start) return {saved_level, 0, 0};
    // The saved level sets a minimum for the kills, so a save without a count gets those that its
    // level implies.
    const int kills = std::max(saved_kills.value_or(0), kills_between_levels(mastery_start, saved_level));
    const int level = mastery_status(kills).level;
    // The kills decide the level. If they lead to 72 where the save says 70, the hunter also gets
    // the attribute points of two levels.
    return {level, kills, (level - saved_level) * points_per_level};
}

void load(HunterSkills& skills, const Learner& learner, const MasteryRecord& saved, int kills) {
    // The kills must be set first, because requirement_met reads them below. The ranks start empty
    // and are accepted one by one.
    skills.mastery = {std::max(kills, 0), {}};
    std::string_view route;
    for (const SkillDef& node : learner.tree.nodes()) {
        auto found = std::ranges::find(saved.ranks, node.id, &std::pair<std::string, int>::first);
        // The first accepted node in tree order fixes the route, and saved ranks of other routes
        // are dropped.
        if (found == saved.ranks.end() || !route_allowed(node, route)) continue;
        if (!learning::prerequisites_met(skills, learner, node)) continue;
        int rank = std::clamp(found->second, 0, rank_limit(node));
        while (rank > 0 && !requirement_met(skills, learner.level, requirement(node, rank))) --rank;
        if (rank == 0) continue;
        skills.mastery.ranks.emplace_back(node.id, rank);
        route = node.specialization;
    }
}

}
