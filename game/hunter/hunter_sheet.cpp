#include "game/hunter/hunter_sheet.hpp"

#include "game/hunter/hunter.hpp"

namespace qf {

namespace {

float cooldown_of(const Hunter& hunter, CastSlot slot, const SkillDef& skill) {
    if (slot == class_slot) return hunter.stats.class_skill_cd_s;
    if (slot == bestial_slot) return hunter.stats.rend_cd_s;
    const bool cools = hunter.cooldowns.left(skill.id) > 0;
    return cools ? hunter.cooldowns.duration(skill.id) : hunter.stats.cooldown_of(skill);
}

float pace_of(const Hunter& hunter) {
    const bool walks = hunter.can_act() && !hunter.is_held() && !hunter.mounting.mounted();
    return walks ? hunter.walking_speed() : 0;
}

SlotSheet slot_of(const Hunter& hunter, CastSlot slot) {
    const SkillRef skill = hunter.effective_cast_skill(slot);
    if (!skill) return {};
    return {.skill_id = skill->id,
            .name = skill->name,
            .kind = skill->kind,
            .shape = ground_aim::shape(*skill),
            .left_s = hunter.cast_slot_cd(slot),
            .cooldown_s = cooldown_of(hunter, slot, *skill)};
}

}

HunterSheet sheet_of(const Hunter& hunter) {
    HunterSheet sheet{.who = hunter.id(),
                      .place = hunter.place,
                      .faces_left = hunter.faces_left(),
                      .dead = hunter.dead,
                      .buried = hunter.is_buried(),
                      .blocked = hunter.is_held(),
                      .hp = hunter.hp,
                      .max_hp = hunter.max_hp,
                      .dodges = hunter.dodge.charges(),
                      .flasks = hunter.flask.charges(),
                      .next_dodge = hunter.dodge.recharge_progress(hunter.stats.dodge_recharge_s),
                      .next_flask = static_cast<float>(hunter.flask.kills()) / Flask::kills_per_charge,
                      .flask_heal_left_s = hunter.flask.heal_left_s(),
                      .charge_stacks = hunter.charge_stacks,
                      .mounted = hunter.mounting.mounted(),
                      .pace = pace_of(hunter),
                      .mount_attack_ready = hunter.mounting.attack_ready(),
                      .aims_dropped = hunter.aims_dropped()};
    if (hunter.can_act())
        for (const Offer* offer : hunter.stage().offers_to(hunter))
            sheet.offers.push_back(SaidText::of(*offer));
    if (const Task* task = hunter.stage().task_of(hunter)) {
        sheet.task = SaidText::of(*task);
        sheet.task_health = task->health;
    }
    for (CastSlot slot = 0; slot < cast_slot_count; ++slot)
        sheet.slots[static_cast<std::size_t>(slot)] = slot_of(hunter, slot);
    if (sheet.mount_attack_ready >= 0) sheet.mount_attack_tint = hunter.mounting.mount()->signature->tint;
    return sheet;
}

}
