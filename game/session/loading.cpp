#include "game/session/loading.hpp"

#include "engine/base/clock.hpp"
#include "game/career/alchemy.hpp"
#include "game/career/discoveries.hpp"
#include "game/career/old_captures.hpp"
#include "game/career/rivals.hpp"
#include "game/content/progression.hpp"
#include "game/items/roll_item.hpp"
#include "game/session/indicators.hpp"
#include "game/skills/class_tree.hpp"
#include "game/skills/effective_skill.hpp"
#include "game/skills/mastery.hpp"

#include <algorithm>

namespace qf {

namespace {

// Older versions wrote some flags as numbers.
bool is_set(const JsonValue& flag) { return flag.boolean().value_or(flag.number().value_or(0) != 0); }

// From level 60 on, the level depends on the kills since then. Returns the attribute points gained by this.
int sanitize_level(HunterState& hunter) {
    MasteryRecord& saved = hunter.skills.mastery;
    const mastery::SavedProgression progress = mastery::saved_progression(hunter.level, saved.kills);
    hunter.level = progress.level;
    saved.kills = progress.mastery_kills;
    return progress.attribute_points;
}

void sanitize_frontier(Frontier& frontier) {
    if (!frontier.marches_delivered) frontier.marches_envoy_outcome = EnvoyOutcome::none;
    frontier.frontier_market.bought &= frontier.frontier_market.side != MarketSide::none;
    // Accidents can't be told from assaults afterwards, so all of them heal.
    if (!std::exchange(frontier.old_injuries_healed, true)) frontier.settlement_injuries.clear();
}

void drop_empty_entries(HunterState& hunter) {
    auto is_empty = [](const ItemRecord& item) { return item.empty(); };
    std::erase_if(hunter.items.inventory, is_empty);
    std::erase_if(hunter.items.stash, is_empty);
}

// Older versions wrote zero for missing values of a body.
void sanitize_body(CaptureProfile& body) {
    const CaptureProfile usual;
    for (auto number :
         {&CaptureProfile::body_radius, &CaptureProfile::attack_reach, &CaptureProfile::attack_cd,
          &CaptureProfile::base_speed, &CaptureProfile::base_hp, &CaptureProfile::base_damage})
        if (body.*number == 0) body.*number = usual.*number;
}

void sanitize_companions(Companions& companions, const Bestiary& bestiary) {
    auto sanitize = [&](PetRecord& pet) {
        sanitize_body(pet.chassis);
        recover_capture_identity(pet, bestiary);
        companions::choose_lessons(pet);
    };
    std::ranges::for_each(companions.pets, sanitize);
    for (CopyOnWrite<PetRecord>& pet : companions.stables) sanitize(pet.edit());
}

// The order matters: ranks depend on learned nodes, advanced techniques on both, the loadout on all.
void sanitize_skills(HunterSkills& skills, const Learner& learner) {
    if (learner.tree.nodes().empty()) return;  // a class of a newer version; leave it as it is
    const MasteryRecord saved = std::exchange(skills.mastery, {});
    mastery::load(skills, learner, saved, saved.kills);

    for (const SkillDef& node : learner.tree.nodes())
        if (!node.advanced_route.empty() && !learning::def_learned(skills, learner, node))
            std::erase(skills.learned_nodes, node.id);

    for (std::string& slot : skills.skill_loadout) {
        const SkillDef* def = learner.tree.find(slot);
        if (!def || def->advanced_route.empty()) continue;
        const bool learned = learning::def_learned(skills, learner, *def);
        slot = learned ? learning::current_advanced_skill(skills, learner, slot) : "";
    }
}

// Skills outside the trees are created again from what is saved.
void restore_skills(HunterState& hunter, const Learner& learner) {
    alchemy::restore(hunter.skills, learner);
    discoveries::restore_skills(hunter);
    rivals::restore_skills(hunter);
    const std::vector<std::string>& learned = hunter.skills.learned_nodes;  // in the order of learning
    std::ranges::sort(hunter.skills.reward_skills, {},
                      [&](const SkillRef& skill) { return std::ranges::find(learned, skill->id); });
}

void sanitize_skill_modifiers(HunterSkills& skills, const Learner& learner) {
    if (learner.tree.nodes().empty()) return;
    for (const auto& [id, key] : std::exchange(skills.skill_modifiers, {}))
        learning::set_skill_modifier(skills, learner, id, key);
}

// In the first version, hunters began without skills.
bool give_missing_starter_build(HunterState& hunter, int version) {
    HunterSkills& skills = hunter.skills;
    const Learner learner(hunter.class_id, hunter.level);
    auto is_root = [&](const std::string& id) { return learning::is_starter_root(skills, learner, id); };
    const bool without_skills = std::ranges::all_of(skills.skill_loadout, &std::string::empty) &&
                                std::ranges::all_of(skills.learned_nodes, is_root);
    return version < 2 && hunter.level == 1 && without_skills &&
           learning::equip_starter_loadout(skills, learner);
}

}

LoadedHunter load_hunter(const JsonValue& saved, std::string_view class_held, const Bestiary& bestiary) {
    HunterState hunter;
    hunter.class_id = class_held;
    // Only new hunters have these.
    hunter.skills.skill_points = hunter.training.attribute_points = 0;
    hunter.frontier.old_injuries_healed = false;
    read_json(saved, hunter);

    // The order matters: each step relies on those before it.
    travels::sanitize(hunter.travels);
    world_marks::sanitize(hunter.world_marks);
    const int gained_points = sanitize_level(hunter);
    sanitize_frontier(hunter.frontier);
    for (int* start : {&hunter.contracts.contract_start_kills, &hunter.mounts.first_mount_quest_start})
        *start = std::clamp(*start, -1, hunter.kills);
    const bool without_biomes = saved["hunt_biomes"].kind() != JsonValue::Kind::object;
    if (without_biomes)
        hunter.biomes.legacy = {biomes::pre_achievement_biomes.begin(), biomes::pre_achievement_biomes.end()};
    biomes::sanitize(hunter.biomes);
    const bool opened = !biomes::reach_level(hunter, 0).empty();  // earned earlier, so no message is shown
    hunter.has_blade = is_set(saved["has_blade"]);
    hunter.rune_granted = is_set(saved["rune_granted"]);
    hunter.training.attribute_points += gained_points;
    drop_empty_entries(hunter);
    sanitize_companions(hunter.companions, bestiary);
    for (MountRecord& mount : hunter.mounts.mounts)
        if (mount.chassis) sanitize_body(*mount.chassis);
    annals::sanitize(hunter.hunt_annals);
    workshop::sanitize(hunter.workshop, clock::unix_seconds());

    const Learner learner(hunter.class_id, hunter.level);
    sanitize_skills(hunter.skills, learner);
    restore_skills(hunter, learner);
    wardrobe::sanitize(hunter);
    indicators::sanitize(hunter.wardrobe.indicator_choices);
    sanitize_skill_modifiers(hunter.skills, learner);
    reserve_uids(hunter);

    int version = 1;
    read_json(saved["version"], version);
    const bool given = give_missing_starter_build(hunter, version);
    return {std::move(hunter), gained_points > 0 || without_biomes || opened || given};
}

}
