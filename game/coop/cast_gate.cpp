#include "game/coop/cast_gate.hpp"

namespace qf {

void CastGate::watch(const Hunter& hunter) {
    for (CastSlot slot = 0; slot < cast_slot_count; ++slot) {
        Slot& known = slots_[static_cast<std::size_t>(slot)];
        const std::string_view now = hunter.cast_skill_id(slot);
        if (known.skill_id == now) continue;
        known.skill_id = now;
        known.since = hunter.stage().step_count;
    }
}

// Casts are counted from the start, so refused ones are subtracted from all later counts.
void CastGate::pass(const GuestInput& input, Intent& intent) {
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        Slot& slot = slots_[i];
        const std::uint32_t asked = input.intent.casts[i].count;
        if (input.cast_seen[i] < slot.since) slot.refused += asked - slot.asked;
        slot.asked = asked;
        intent.casts[i].count = asked - slot.refused;
    }
}

}
