#include "game/session/deeds/skills.hpp"

#include "game/career/alchemy.hpp"

namespace qf::deeds {

// --- skills ---

bool learn_node(Session& session, std::string_view id, int cost) {
    return session.mark_changed(learning::learn_node(session.edit().skills, session.learner(), id, cost));
}

bool assign_skill(Session& session, int slot, std::string_view id) {
    return session.mark_changed(learning::assign_skill(session.edit().skills, session.learner(), slot, id));
}

bool set_skill_modifier(Session& session, std::string_view id, std::string_view key) {
    return session.mark_changed(
        learning::set_skill_modifier(session.edit().skills, session.learner(), id, key));
}

bool discover_world_spell(Session& session, const RewardSkillRecord& spell) {
    return may::earn_rewards(session.play_mode()) &&
           session.mark_changed(discoveries::discover_world_spell(session.edit(), spell));
}

bool inscribe_alchemical_skill(Session& session, std::string_view base_id, std::string_view recipe_id) {
    return session.commit(
        [&](HunterState& hunter) { return alchemy::inscribe_alchemical_skill(hunter, base_id, recipe_id); });
}

// --- mastery ---

std::optional<mastery::Gain> record_mastery_kill(Session& session, int credit) {
    if (session.hunter().level < progression::mastery_start) return std::nullopt;
    auto gain = mastery::record_kill(session.edit().skills, session.hunter().level, credit);
    session.mark_changed(true);
    if (gain) session.indicator_themes_changed.emit();
    return gain;
}

bool reset_specialization(Session& session) {
    return session.in_haven() &&
           session.mark_changed(mastery::reset_specialization(session.edit().skills, session.learner()));
}

bool retrain_tree(Session& session, int expected_refund) {
    if (!session.plays_alone() || !session.in_haven() || session.hunter().gold < tree_retrain_gold)
        return false;
    const Learner learner = session.learner();
    const int refund = mastery::tree_retrain_refund(session.hunter().skills, learner);
    if (refund <= 0 || refund != expected_refund) return false;
    return session.commit([&](HunterState& hunter) {
        mastery::retrain_tree(hunter.skills, learner);
        gold_metrics::change_gold(hunter, -tree_retrain_gold, "skill_retraining", true);
        return true;
    });
}

}
