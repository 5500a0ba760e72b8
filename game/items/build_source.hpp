#pragma once

#include "game/items/attributes.hpp"
#include "game/items/item_record.hpp"
#include "game/skills/skill_def.hpp"

#include <span>

namespace qf {

// A hunter's build as bodies, stats and panels read it: that of the logged-in hunter, of an arena fighter, or
// of a hunter whom a guest plays.
class BuildSource {
public:
    virtual ~BuildSource() = default;

    virtual const std::string& class_id() const = 0;
    virtual int level() const = 0;
    virtual int mastery_level() const = 0;
    virtual const Attributes& attributes() const = 0;
    virtual const Equipment& equipment() const = 0;

    virtual const std::vector<SkillDef>& class_tree() const = 0;  // every node, branch by branch
    virtual const SkillDef* skill_def(std::string_view id) const = 0;
    virtual bool def_learned(const SkillDef& def) const = 0;         // also true for free nodes
    virtual bool node_learned(std::string_view id) const = 0;        // false for free nodes
    virtual std::span<const std::string> skill_loadout() const = 0;  // "" for an empty cast slot
    virtual SkillRef effective_skill_def(const SkillDef& def, double cdr_mult) const = 0;  // as it is cast

    // Ranks bought in a ranked node. A source that keeps no ranks counts each learned node once.
    virtual std::optional<int> mastery_rank(std::string_view) const { return std::nullopt; }

    // The key of the rune in the socket of "cleave", "rend" or "dodge".
    virtual std::string_view rune_effect(std::string_view) const { return {}; }

    // The mark that the player chose to see where that skill is aimed. Other players see it above the caster.
    virtual std::string_view cast_sign(std::string_view) const { return "auto"; }

    // Changes whenever stats calculated earlier are outdated; bodies then refresh theirs.
    virtual std::uint64_t revision() const { return 0; }
};

}
