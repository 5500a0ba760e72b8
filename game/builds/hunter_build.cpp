#include "game/builds/hunter_build.hpp"

#include "game/items/item_tables.hpp"
#include "game/items/roll_item.hpp"

#include <algorithm>

namespace qf {

const ClassTree& HunterBuild::tree() const { return qf::class_tree(values_.class_id, values_.reach); }

const std::vector<SkillDef>& HunterBuild::class_tree() const { return tree().nodes(); }

const SkillDef* HunterBuild::skill_def(std::string_view id) const { return tree().find(id); }

std::span<const std::string> HunterBuild::skill_loadout() const { return values_.skill_loadout; }

bool HunterBuild::node_learned(std::string_view id) const {
    return std::ranges::find(values_.learned_nodes, id) != values_.learned_nodes.end();
}

SkillRef HunterBuild::effective_skill_def(const SkillDef& def, double) const {
    return effective_skills_.get(def, {.level = values_.level, .mastery_level = values_.mastery_level});
}

std::string_view HunterBuild::rune_effect(std::string_view socket) const {
    auto rune = values_.skill_runes.find(socket);
    return rune == values_.skill_runes.end() ? std::string_view() : rune->second;
}

std::string_view HunterBuild::cast_sign(std::string_view skill) const {
    const auto chosen = values_.cast_signs.find(skill);
    return chosen == values_.cast_signs.end() ? BuildSource::cast_sign(skill) : chosen->second;
}

static void wear(Equipment& equipment, const BuildGear& gear, int level, Rng& rng, bool exhibition) {
    auto slot = from_word<GearSlot>(gear.slot);
    if (!slot) return;
    const std::int64_t uid = exhibition ? static_cast<std::int64_t>(*slot) : -1;
    equipment[*slot] = items::roll_item(
        rng,
        {.base_key = gear.base, .rarity = gear.rarity, .level = level, .quality = gear.quality, .uid = uid});
}

HunterBuild make_player_build(const BuildDef& def, Rng& rng, bool exhibition, std::size_t slot_count) {
    HunterBuild build;
    HunterBuild::Values& values = build.change();
    values.class_id = def.class_id;
    values.level = def.level;
    values.attributes = def.attributes;
    for (const BuildGear& gear : def.equipment) wear(values.equipment, gear, def.level, rng, exhibition);
    for (const auto& [socket, key] : def.runes)
        if (items::rune_def(key)) values.skill_runes[socket] = key;
    values.learned_nodes = def.learned;
    values.skill_loadout = def.loadout;
    values.skill_loadout.resize(slot_count);
    return build;
}

}
