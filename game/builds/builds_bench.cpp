#include "game/builds/build_catalog.hpp"
#include "game/content/check_reading.hpp"
#include "game/items/item_tables.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/learning.hpp"

#include <algorithm>

namespace qf {

namespace {

using BuildFault = std::function<void(std::string_view fault)>;

bool is_one_of(const std::string& word, std::initializer_list<std::string_view> known) {
    return std::ranges::find(known, word) != known.end();
}

// Fighters may only know what a hunter of their class and level could have learned.
void check_skills(const BuildFault& fault, const BuildDef& def) {
    const ClassTree& tree = class_tree(def.class_id);
    auto is_known = [&](const std::string& id) {
        const SkillDef* node = tree.find(id);
        return node && (node->cost <= 0 || std::ranges::find(def.learned, id) != def.learned.end());
    };
    for (const std::string& id : def.learned) {
        const SkillDef* node = tree.find(id);
        if (!node)
            fault("learned " + id + ", which isn't in its class's tree");
        else if (node->min_level > def.level)
            fault("has too low a level for " + id);
        else if (!std::ranges::all_of(node->requires_, is_known))
            fault("lacks what " + id + " requires");
    }
    for (const std::string& id : def.loadout)
        if (!is_known(id) || !tree.find(id)->is_active()) fault("carries " + id + ", which it cannot cast");
    if (def.loadout.size() != 4) fault("does not have four skills in slots");
}

void check_gear(const BuildFault& fault, const BuildDef& def) {
    for (const BuildGear& gear : def.equipment) {
        const ItemBase* base = items::item_base(gear.base);
        if (!base || word_of(base->slot) != gear.slot) fault("cannot wear " + gear.base + " as " + gear.slot);
    }
    for (const auto& [socket, key] : def.runes)
        if (!items::rune_def(key) || !is_one_of(socket, {"cleave", "rend", "dodge"}))
            fault("has no such rune or socket: " + key);
}

void check_rival(const BuildFault& fault, const BuildDef& def) {
    if ((def.role == "bounty_hunter") != def.hunt.has_value())
        fault("needs both the role and a profile to roam hunts");
    if (!def.hunt) return;
    if (def.hunt->style.en.empty() || def.hunt->style.pt.empty()) fault("its style lacks a language");
    if (!is_one_of(def.hunt->tactic,
                   {"duelist", "pounce", "slam", "guarded_slam", "fire_bolt", "frost_bolt", "storm_bolt"}))
        fault("has an unknown tactic");
}

void check_body(const BuildFault& fault, const BuildDef& def) {
    for (const BuildKit& kit : def.skills) {
        const bool known =
            def.real_pyre_kit
                ? is_one_of(kit.id, {"meteor_call", "wing_gust", "cinder_breath", "ember_bolt"})
                : is_one_of(kit.id, {"bolt_volley", "radial_slam", "pounce", "field_cast", "enrage"});
        if (!known) fault("has an ability that never fires: " + kit.id);
    }
}

void check_builds(const bench::Report& report) {
    check_reading<BuildCatalog>(report, "arena/builds");
    const BuildCatalog& catalog = build_catalog();
    for (const BuildDef& def : catalog.builds) {
        BuildFault fault = [&](std::string_view what) { report("data/arena/builds.json", def.id, what); };
        if (catalog.find(def.id) != &def) fault("is listed twice");
        if (def.name.en.empty() || def.name.pt.empty()) fault("its name lacks a language");
        if (def.kind == BuildKind::player)
            check_skills(fault, def), check_gear(fault, def), check_rival(fault, def);
        else
            check_body(fault, def);
    }
    for (const auto& pair : catalog.rotation)
        for (const std::string& id : pair)
            if (!catalog.find(id))
                report("data/arena/builds.json", "rotation", "names " + id + ", which does not exist");
}

const bench::Check builds{"builds", check_builds};

}

}
