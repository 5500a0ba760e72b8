#include "engine/bench/bench.hpp"
#include "game/skills/class_tree.hpp"
#include "screens/panels/skill_card.hpp"

// Checks that there are words for every skill, and for everything that a passive gives.
namespace qf {

static void check_cards(const bench::Report& report) {
    for (std::string_view id : class_ids)
        for (const SkillDef& node : class_tree(id).nodes()) {
            if (node.is_active() && skill_card::description(node).starts_with("does."))
                report("skill_pages.json", node.id, "no text for " + skill_card::description(node));
            if (skill_card::gains(node).find("gives.") != std::string::npos)
                report("skill_pages.json", node.id, "no text for " + skill_card::gains(node));
        }
}

static const bench::Check cards{"skill cards", check_cards};

}
