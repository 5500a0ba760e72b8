#include "screens/character/pets_tab.hpp"

#include "engine/ui/label.hpp"
#include "game/companions/pet.hpp"
#include "game/session/deeds/companions.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/theme.hpp"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace qf {

using namespace ui;
using namespace theme;
using lang::t;

namespace {

int percent(double share) { return static_cast<int>(std::lround(share * 100)); }

std::string facts_of(const PetRecord& pet) {
    const int bond = bonds::bond_level(pet);
    return fmt::format("{}% {} · {} · {}", pet.roll_pct, t("companion_potential"), t("companion_bond", bond),
                       t("companion_equipped", bonds::companion_build(pet).definitions.size(),
                         bonds::bond_skill_slots(bond)));
}

std::string move_of(const CompanionSkillDef& skill) {
    const CompanionSkillNumbers& numbers = skill.numbers;
    auto decimal = [](float seconds) { return lang::decimal(seconds); };
    switch (skill.behavior) {
        case CompanionMove::buff:
            return t("pet_does.buff", std::lround(std::max(numbers.attack_speed_pct, numbers.cast_speed_pct)),
                     decimal(numbers.duration_s));
        case CompanionMove::summon:
            return t("pet_does.summon", std::lround(numbers.summon_count),
                     decimal(numbers.summon_lifetime_s));
        case CompanionMove::projectile:
            if (numbers.projectile_count > 1)
                return t("pet_does.volley", std::lround(numbers.projectile_count));
            break;
        case CompanionMove::aoe_field:
        case CompanionMove::channel:
            if (numbers.meteor_count > 1) return t("pet_does.rain", std::lround(numbers.meteor_count));
            return std::string(t(numbers.line_length_m > 0 ? "pet_does.line" : "pet_does.burst"));
        default: break;
    }
    return std::string(t(fmt::format("pet_does.{}", word_of(skill.behavior))));
}

// What a technique does, how hard it hits and how often.
std::string technique_text(const CompanionSkillDef& skill) {
    const CompanionSkillNumbers& numbers = skill.numbers;
    const float burns_s = numbers.field_duration_s.value_or(0);
    const bool is_shared = burns_s > 0 || numbers.line_length_m > 0 || numbers.meteor_count > 1;
    std::vector<std::string> facts{move_of(skill)};
    auto add = [&](bool has, std::string_view key, auto... number) {
        if (has) facts.emplace_back(t(key, number...));
    };
    add(numbers.damage_coeff > 0 && (!is_shared || skill.behavior == CompanionMove::projectile), "pet_power",
        percent(numbers.damage_coeff));
    add(numbers.blood_leech_pct > 0, "pet_heals");
    add(numbers.slow_pct > 0, "pet_slows");
    add(numbers.knockback_m > 0, "pet_pushes");
    add(burns_s > 0, "pet_ground", lang::decimal(burns_s));
    add(numbers.trigger_below_hp_pct.has_value(), "pet_when_hurt",
        std::lround(numbers.trigger_below_hp_pct.value_or(0)));
    add(true, "cp_cd", lang::decimal(numbers.cooldown_s));
    return fmt::format("{}", fmt::join(facts, " · "));
}

std::string technique_text(std::string_view id) {
    const CompanionSkillDef* skill = id.empty() ? nullptr : pet_skill_def(id);
    return skill ? technique_text(*skill) : "";
}

// How the chosen techniques strengthen each other.
std::string synergy_of(const CompanionBuildEffects& effects) {
    std::vector<std::string> lines;
    if (!effects.damage.empty()) {
        std::vector<std::string> names;
        for (const auto& [skill, factor] : effects.damage) names.push_back(pet_skill_name(skill));
        lines.push_back(t("companion_resonance", percent(effects.damage.begin()->second - 1),
                          fmt::format("{}", fmt::join(names, ", "))));
    }
    if (effects.cooldown < 1) lines.push_back(t("companion_support", percent(1 - effects.cooldown)));
    return fmt::format("{}", fmt::join(lines, "\n"));
}

}

void PetsTab::build() {
    const Companions& companions = session_.hunter().companions;
    fight_ = deeds::companions_fight(session_);
    auto& rows = add_list();
    rows.add<Label>(t("cp_pets_header", companions.pets.size(), companions::max_pets)).variation("Accent");
    if (companions.pets.empty()) rows.add<Label>(t("cp_pets_none")).wrapped().color(dim);
    for (const PetRecord& pet : companions.pets) add_card(rows, card_of(pet, true));
    if (!companions.stables.empty())
        rows.add<Label>(t("cp_stables_header", companions.stables.size())).variation("Accent");
    for (const auto& pet : companions.stables) add_card(rows, card_of(*pet, false));
    if (fight_) rows.add<Label>(t("cp_companion_swap_combat")).wrapped().color(dim);
    rows.add<Label>(t("cp_stables_note")).wrapped().color(dim);
}

CompanionCard PetsTab::card_of(const PetRecord& pet, bool follows) {
    const std::int64_t uid = pet.uid;
    const SpriteLook portrait = Pet::portrait(pet);
    return {.uid = uid,
            .name = companions::companion_name(pet),
            .kind_name = lang::pick(pet.name),
            .nickname = pet.nickname,
            .portrait = picture_of(portrait.anim),
            .tint = portrait.tint,
            .facts = facts_of(pet),
            .status = [this, uid] { return status_of(uid); },
            .action = follows ? "cp_to_stables" : "cp_make_active",
            .able = !fight_ && (follows || companions::can_carry_more(session_.hunter().companions)),
            .act = [this, uid, follows] { follows ? stable(uid) : activate(uid); },
            .details = "companion_build",
            .more_details =
                [this, uid](Control& rows) {
                    const PetRecord* pet = companions::find(session_.hunter().companions, uid);
                    if (pet && !pet->skills.empty()) add_build(rows, *pet);
                }};
}

// --- techniques ---

void PetsTab::add_build(Control& rows, const PetRecord& pet) {
    const int bond = bonds::bond_level(pet), slots = bonds::bond_skill_slots(bond);
    const bool grown = bond == bonds::level_cap;
    const int need = bonds::bond_kills_for_level(bond);
    rows.add<Label>(
            grown ? std::string(t("companion_bond_max"))
                  : t("companion_bond_next", std::lround(bonds::bond_progress(pet) * need), need, bond + 1))
        .wrapped()
        .color(dim);
    const CompanionBuildPlan plan = bonds::companion_build(pet);
    auto& choices = rows.add<Grid>(2, 4, 3);
    for (int slot = 0; slot < slots; ++slot) add_slot(choices, pet.uid, plan, slot);
    if (!grown) rows.add<Label>(t("companion_next_slot", bonds::bond_slot_level(slots))).wrapped().color(dim);
    if (const std::string synergy = synergy_of(plan.effects); !synergy.empty())
        rows.add<Label>(synergy).named(fmt::format("CompanionSynergy_{}", pet.uid)).wrapped().color(lumen);
}

void PetsTab::add_slot(Control& choices, std::int64_t uid, const CompanionBuildPlan& plan, int slot) {
    const std::string& at_hand = plan.slots[static_cast<std::size_t>(slot)];
    auto& rows = choices.add<Column>(1).wide();
    if (!fight_ && may::decide_for_the_world(session_.play_mode()))
        add_choice(rows, uid, plan, slot);
    else if (!at_hand.empty())
        rows.add<Label>(pet_skill_name(at_hand)).shortened();
    rows.add<Label>(technique_text(at_hand)).wrapped().color(dim);
}

void PetsTab::add_choice(Control& rows, std::int64_t uid, const CompanionBuildPlan& plan, int slot) {
    const std::string& at_hand = plan.slots[static_cast<std::size_t>(slot)];
    std::vector<Option> options{Option(t("companion_empty_slot", slot + 1), "", false)};
    int picked = 0;
    for (const std::string& skill : plan.known) {
        if (skill == at_hand) picked = static_cast<int>(options.size());
        options.emplace_back(fmt::format("{} · {}", slot + 1, pet_skill_name(skill)), technique_text(skill));
    }
    rows.add<DropDown>()
        .options(std::move(options), picked)
        .on_pick([this, uid, slot, known = plan.known](int index) {
            deeds::select_companion_skill(session_, uid, slot, known[static_cast<std::size_t>(index - 1)]);
            refresh();
        })
        .named(fmt::format("CompanionSkill{}_{}", slot + 1, uid))
        .min_size(0, 20);
}

// --- who follows the hunter ---

void PetsTab::stable(std::int64_t uid) {
    deeds::stable_companion(session_, uid);
    refresh({details_of(uid)});
}

void PetsTab::activate(std::int64_t uid) {
    deeds::activate_companion(session_, uid);
    refresh({details_of(uid)});
}

// In a hunt, only companions that follow the hunter recover, and only outside a fight. At home all do.
std::string PetsTab::status_of(std::int64_t uid) const {
    const Companions& companions = session_.hunter().companions;
    const PetRecord* pet = companions::find(companions, uid);
    if (!pet) return "";
    const bool follows = companions::follows(companions, uid);
    if (pet->recovery_left.value_or(0) <= 0) return std::string(follows ? t("cp_on_hunt") : "");
    const bool rests = !session_.hunt() || (follows && !deeds::companions_fight(session_));
    return std::string(t(rests ? "cp_resting" : "cp_companion_downed"));
}

}
