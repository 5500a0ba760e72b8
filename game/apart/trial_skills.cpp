#include "game/apart/trial_skills.hpp"

namespace qf {

void TrialSkills::hear(const TrialUpdate& now, const TrialUpdate& before) {
    cast_now_ = nullptr;
    innate_now_.reset();
    if (now.state.beast_waits > before.state.beast_waits) innate_now_ = bestial_slot;
    if (now.state.class_waits > before.state.class_waits) innate_now_ = class_slot;
    for (std::size_t slot = 0; slot < slots_.size(); ++slot) {
        if (!slots_[slot] || now.left(slot) <= before.left(slot)) continue;
        cast_now_ = &slots_[slot];
        cast_at_[slot] = now.state.tick + 1;
    }
    const bool says = now.state.room > 0 && now.state.stamina < 0;
    strengthens_ = says ? static_cast<unsigned>(-1 - now.state.stamina) : 0;
}

const SkillDef* TrialSkills::in(std::size_t slot) const {
    return slot < slots_.size() && slots_[slot] ? &slots_[slot] : nullptr;
}

const SkillDef* TrialSkills::last(SkillKind kind) const {
    const SkillDef* last = nullptr;
    float latest = 0;
    for (std::size_t slot = 0; slot < slots_.size(); ++slot)
        if (slots_[slot].kind == kind && cast_at_[slot] > latest)
            last = &slots_[slot], latest = cast_at_[slot];
    return last;
}

}
