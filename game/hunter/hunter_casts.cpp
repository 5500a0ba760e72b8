/*
 * Turns a slot number into a skill and casts it. Slots of the loadout go through the build and
 * use_skill, while the class and bestial slots go to the innates. The same lookup by slot serves
 * direct casts, cooldown queries and the buffer of early requests, which is worked through once
 * per step.
 */
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

std::string_view Hunter::cast_skill_id(CastSlot slot) const {
    if (slot == class_slot) return innates_[0]->id;
    // The bestial skill counts as absent while the host has no stones, so the slot can't be cast
    // then.
    if (slot == bestial_slot) return stage().host.stones() >= 1 ? std::string_view(innates_[1]->id) : "";
    const std::span<const std::string> loadout = build.skill_loadout();
    if (slot < 0 || static_cast<std::size_t>(slot) >= loadout.size()) return "";
    const std::string& id = loadout[static_cast<std::size_t>(slot)];
    return !id.empty() && build.node_learned(id) ? std::string_view(id) : "";
}

SkillRef Hunter::effective_cast_skill(CastSlot slot) const {
    const std::string_view id = cast_skill_id(slot);
    if (id.empty()) return nullptr;
    // The index is 0 for the class and 1 for the beast, which needs bestial_slot to follow
    // class_slot directly.
    if (slot >= class_slot) return innates_[static_cast<std::size_t>(slot - class_slot)];
    const SkillDef* def = build.skill_def(id);
    return def ? build.effective_skill_def(*def, stats.cdr_mult) : nullptr;
}

float Hunter::cast_slot_cd(CastSlot slot) const {
    if (slot == class_slot) return timers_.class_skill;
    if (slot == bestial_slot) return timers_.rend;
    const std::span<const std::string> loadout = build.skill_loadout();
    const auto index = static_cast<std::size_t>(slot);
    return slot >= 0 && index < loadout.size() ? cooldowns.left(loadout[index]) : 0;
}

bool Hunter::cast_slot(CastSlot slot, Vec2 at) {
    const std::string id(cast_skill_id(slot));  // a kill may cause a level-up, which changes skills
    if (id.empty()) return false;
    const Vec2 origin = place;
    const SkillDef* def = slot < class_slot ? build.skill_def(id) : nullptr;
    const bool committed = def ? use_skill(*this, *def, at) : execute_innate_cast(slot, at);
    if (committed) stage().tell(SlottedSpellCast{this->id(), id, origin, std::string(build.cast_sign(id))});
    return committed;
}

// Runs after the step's presses and cooldowns, before the step shows which skills are ready. So a cast that
// was requested early fires in the very step in which its cooldown ends.
void Hunter::cast_buffered() {
    if (cast_buffer.casts.empty()) return;
    const bool open = !dodge.running() && can_act() && !is_held();
    // The buffer is emptied before anything is cast, and due casts wait in a list of their own, so
    // a cast that changes the buffer can't disturb this loop.
    std::vector<BufferedCast> waiting = std::move(cast_buffer.casts), due;
    cast_buffer.casts.clear();
    for (BufferedCast& cast : waiting) {
        cast.left -= step_s;
        // A request is dropped when its time runs out, or when its slot now holds another skill
        // than the one asked for.
        if (cast.left <= 0 || cast_skill_id(cast.slot) != cast.skill_id) continue;
        if (open && cast_slot_cd(cast.slot) <= 0)
            due.push_back(std::move(cast));
        else
            cast_buffer.casts.push_back(std::move(cast));
    }
    // A directional aim is a heading, applied from where the hunter stands now: at (100, 50) with
    // aim (1, 0) it targets (228, 50). Other aims are points on the stage and stay put.
    for (const BufferedCast& cast : due)
        cast_slot(cast.slot, cast.directional ? place + cast.aim * 128.0f : cast.aim);
}

}
