#pragma once

#include "game/items/build_source.hpp"
#include "game/skills/class_tree.hpp"

#include <algorithm>

namespace qf {

// A build made of plain values.
struct TestBuild : BuildSource {
    std::string id = "core.class.reaver";
    int at_level = 1;
    Attributes points;
    Equipment worn;
    std::vector<SkillDef> tree;
    std::vector<std::string> learned, loadout;
    std::optional<int> rank;

    const std::string& class_id() const override { return id; }
    int level() const override { return at_level; }
    int mastery_level() const override { return 60; }
    const Attributes& attributes() const override { return points; }
    const Equipment& equipment() const override { return worn; }
    const std::vector<SkillDef>& class_tree() const override { return tree; }
    const SkillDef* skill_def(std::string_view) const override { return nullptr; }
    bool def_learned(const SkillDef& def) const override { return node_learned(def.id); }
    bool node_learned(std::string_view node) const override { return std::ranges::count(learned, node) > 0; }
    std::span<const std::string> skill_loadout() const override { return loadout; }
    SkillRef effective_skill_def(const SkillDef& def, double) const override {
        return std::make_shared<SkillDef>(def);
    }
    std::optional<int> mastery_rank(std::string_view) const override { return rank; }
};

}
