#include "screens/hud/hunter_marks.hpp"

#include "game/settings/settings.hpp"
#include "view/kit/depths.hpp"

namespace qf {

bool HunterMarks::step() {
    if (context_.hunter.dead) return ready_.reset(), false;
    bool news = false;
    ready_.advance(Body::step_s);
    for (CastSlot slot = 0; slot < skill_slot_count; ++slot) {
        const float before = ready_.flash(slot);
        const SlotSheet& skill = context_.hunter.slot(slot);
        ready_.observe(slot, {.skill = skill.skill_id,
                              .kind = skill.kind,
                              .left_s = skill.left_s,
                              .duration_s = skill.cooldown_s});
        news |= ready_.flash(slot) > before;
    }
    return news;
}

void HunterMarks::draw(Canvas& canvas, Vec2 feet) {
    if (settings().display.cast_indicators) draw_aim(canvas, feet);
    if (!context_.hunter.dead) draw_cues(canvas, feet);
}

void HunterMarks::draw_aim(Canvas& canvas, Vec2 feet) {
    std::optional<CastPreview> preview = context_.input.preview(context_.world);
    if (!preview) return;
    const Vec2 ahead = feet - preview->origin;  // makes the marker move as smoothly as the hunter
    preview->origin += ahead;
    if (preview->endpoint) *preview->endpoint += ahead;
    aim_.draw(canvas, {.preview = *preview,
                       .ready = context_.hunter.slot(preview->slot).left_s <= 0,
                       .sigil = sigil_of(preview->geometry.skill_id)});
}

void HunterMarks::draw_cues(Canvas& canvas, Vec2 feet) const {
    auto scope = canvas.push();
    canvas.depth(depth::ready_cue);
    const HunterSheet& hunter = context_.hunter;
    if (hunter.mounted) {
        if (hunter.mount_attack_ready >= 0)
            draw_mount_attack(canvas, feet, hunter.mount_attack_ready, hunter.mount_attack_tint);
        return;
    }
    std::array<float, skill_slot_count> denied;
    for (int slot = 0; slot < skill_slot_count; ++slot)
        denied[static_cast<std::size_t>(slot)] = context_.input.skill_deny_flash(slot);
    draw_denied_slots(canvas, feet, denied);
    const CastInput& hands = context_.input.cast_input;
    ready_.draw(canvas, feet, hands.device() == InputDevice::touch,
                [&](int slot, std::string_view skill) -> SkillReadyCue::Signs {
                    return {context_.keys.slot_label(slot), sigil_of(skill)};
                });
}

bool HunterMarks::aims(CastSlot slot) const {
    const CastInput& hands = context_.input.cast_input;
    return slot >= 0 && hands.aims() && hands.pending_slot() == slot;
}

std::string HunterMarks::chosen_sigil(std::string_view skill) const {
    const Session& session = context_.session;
    const std::string_view choice = session.indicators().choice(session.hunter(), skill);
    return choice == "auto" ? "" : spell_sigil::resolve(skill, choice);
}

std::string HunterMarks::sigil_of(std::string_view skill) const {
    const Session& session = context_.session;
    return spell_sigil::resolve(skill, session.indicators().choice(session.hunter(), skill));
}

}
