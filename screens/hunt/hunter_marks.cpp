#include "screens/hunt/hunter_marks.hpp"

#include "game/settings/settings.hpp"
#include "view/kit/depths.hpp"

namespace qf {

bool HunterMarks::step() {
    const ProtoPlayer& hunter = given_.hunter;
    if (hunter.dead) return ready_.reset(), false;
    bool news = false;
    ready_.advance(Body::step_s);
    for (CastSlot slot = 0; slot < skill_slot_count; ++slot) {
        const float before = ready_.flash(slot);
        const SkillRef skill = hunter.effective_cast_skill(slot);
        if (skill)
            ready_.observe(slot, {.skill = skill->id,
                                  .kind = skill->kind,
                                  .left_s = hunter.cooldowns.left(skill->id),
                                  .duration_s = hunter.cooldowns.duration(skill->id)});
        else
            ready_.observe(slot, {});
        news |= ready_.flash(slot) > before;
    }
    return news;
}

void HunterMarks::draw(Canvas& canvas, Vec2 feet) {
    if (settings().display.cast_indicators) draw_aim(canvas, feet);
    if (!given_.hunter.dead) draw_cues(canvas, feet);
}

void HunterMarks::draw_aim(Canvas& canvas, Vec2 feet) {
    std::optional<CastPreview> preview = given_.input.preview(given_.hunter);
    if (!preview) return;
    const Vec2 ahead = feet - preview->origin;  // the marker moves as evenly as the hunter
    preview->origin += ahead;
    if (preview->endpoint) *preview->endpoint += ahead;
    aim_.draw(canvas, {.preview = *preview,
                       .ready = given_.hunter.cast_slot_cd(preview->slot) <= 0,
                       .sigil = sigil_of(preview->geometry.skill_id)});
}

void HunterMarks::draw_cues(Canvas& canvas, Vec2 feet) const {
    auto scope = canvas.push();
    canvas.depth(depth::ready_cue);
    if (const auto& mount = given_.hunter.mounting.mount()) {
        if (mount->signature)
            draw_mount_attack(canvas, feet, given_.hunter.mounting.attack_ready(), mount->signature->tint);
        return;
    }
    std::array<float, skill_slot_count> denied;
    for (int slot = 0; slot < skill_slot_count; ++slot)
        denied[static_cast<std::size_t>(slot)] = given_.input.skill_deny_flash(slot);
    draw_denied_slots(canvas, feet, denied);
    const CastInput& hands = given_.input.cast_input;
    ready_.draw(canvas, feet, hands.device() == CastInput::Device::touch,
                [&](int slot, std::string_view skill) -> SkillReadyCue::Signs {
                    return {hands.slot_key_label(slot, given_.keys), sigil_of(skill)};
                });
}

std::string HunterMarks::sigil_of(std::string_view skill) const {
    const Session& session = given_.session;
    return SpellSigil::resolve(skill, session.indicators().choice(session.hunter(), skill));
}

}
