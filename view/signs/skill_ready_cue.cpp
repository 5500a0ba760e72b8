/*
 * Shows cooldowns and newly ready skills below a hunter's feet, and has separate arcs for refused
 * skills and a mount's attack. Samples come in through `observe`; `advance` ages them and runs
 * down the notices in between, and the getters and `draw` work from the last sample, its age and
 * the notice. The age is one value for all slots, so a round of samples has to cover each of them.
 */
#include "view/signs/skill_ready_cue.hpp"

#include "game/settings/settings.hpp"
#include "view/kit/theme.hpp"
#include "view/signs/spell_mark.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float notice_s = 0.58f;
constexpr Color back(0x101820), cream(0xfff7e2), check(0xc2ffe8);
// Angles grow clockwise on the screen, from the right through straight down at 0.5 * pi to the
// left.
constexpr float cue_from = 0.18f * pi, cue_to = 0.82f * pi;  // the lower arc around the feet

TextStyle key_style(float alpha) {
    return {.size = theme::size_micro,
            .color = cream.with_alpha(alpha),
            .outline = 1,
            .outline_color = back.with_alpha(0.5f * alpha),
            .align = Align::right};
}

}

Color tint_of(SkillKind kind) {
    switch (kind) {
        case SkillKind::melee_arc: return Color(0xc9d4e8);
        case SkillKind::projectile: return Color(0x7fd8ff);
        case SkillKind::cone: return Color(0xff9a3c);
        case SkillKind::chain: return Color(0xb78cff);
        case SkillKind::nova: return Color(0xffd166);
        case SkillKind::ground_burst: return Color(0x99dfff);
        case SkillKind::melee_sequence: return Color(0xd9aaff);
        case SkillKind::field: return Color(0x7ce7a2);
        case SkillKind::buff: return Color(0xd7d4a5);
        case SkillKind::dash_strike: return Color(0xa4c8d6);
        case SkillKind::none:
        case SkillKind::projectile_fan: break;
    }
    return cream;
}

void SkillReadyCue::advance(float seconds, float between_samples_s) {
    // The age stops where the next sample is due, so a late sample doesn't let the countdown run
    // on. With the default of 0 nothing is counted between samples.
    sample_age_s_ = std::min(sample_age_s_ + seconds, between_samples_s);
    const bool shown = settings().display.cooldown_ready;
    for (Slot& slot : slots_) slot.notice_s = shown ? std::max(slot.notice_s - seconds, 0.0f) : 0;
}

// Announces only the end of a cooldown, not a skill that was ready when it was put into its slot.
void SkillReadyCue::observe(int slot, Sample now) {
    Slot& seen = slots_.at(static_cast<std::size_t>(slot));
    // The conditions compare with the previous sample, so it may be replaced only afterwards.
    // Going from 0.2 s left to 0 starts a notice; another 0 after that lets it run on, and a
    // different skill or a new cooldown ends it.
    if (now.skill != seen.sample.skill || now.left_s > 0)
        seen.notice_s = 0;
    else if (settings().display.cooldown_ready && !now.skill.empty() && seen.sample.left_s > 0)
        seen.notice_s = notice_s;
    seen.sample = std::move(now);
    sample_age_s_ = 0;
}

float SkillReadyCue::remaining_s(int slot) const {
    constexpr float not_yet = 0.001f;  // a skill isn't ready before a sample says so
    const float left = slots_.at(static_cast<std::size_t>(slot)).sample.left_s;
    // With 0.05 s left in a sample that is 0.1 s old this gives 0.001, and 0 only once a sample
    // has nothing left.
    return left > 0 ? std::max(left - sample_age_s_, not_yet) : 0;
}

float SkillReadyCue::fraction(int slot) const {
    const float duration = slots_.at(static_cast<std::size_t>(slot)).sample.duration_s;
    return duration > 0 ? glm::clamp(remaining_s(slot) / duration, 0.0f, 1.0f) : 0;
}

float SkillReadyCue::flash(int slot) const {
    return glm::clamp(slots_.at(static_cast<std::size_t>(slot)).notice_s / notice_s, 0.0f, 1.0f);
}

// All of it is thin and transparent, because foes, danger and shots come from the south, too.
void SkillReadyCue::draw(Canvas& canvas, Vec2 feet, bool on_touch, const SignsOf& signs_of) const {
    if (!on_touch && settings().display.cooldown_progress) draw_tracks(canvas, feet, signs_of);
    draw_row(
        feet + Vec2(0, 30), 40, [](const Slot& slot) { return slot.notice_s > 0; },
        [&](const Slot& slot, int i, Vec2 middle) {
            draw_badge(canvas, middle, slot, signs_of(i, slot.sample.skill));
        });
}

// Centred below the feet, whichever slots are shown.
template <class IsShown, class Draw>
void SkillReadyCue::draw_row(Vec2 middle, float pitch, IsShown is_shown, Draw draw) const {
    // The first of n shown slots stands (n - 1) / 2 pitches to the left: three at a pitch of 40
    // are at -40, 0 and 40. `draw` still gets the slot's own index, by which its signs are looked
    // up.
    middle.x -= static_cast<float>(std::ranges::count_if(slots_, is_shown) - 1) * pitch / 2;
    for (int i = 0; i < static_cast<int>(slots_.size()); ++i) {
        const Slot& slot = slots_[static_cast<std::size_t>(i)];
        if (!is_shown(slot)) continue;
        draw(slot, i, middle);
        middle.x += pitch;
    }
}

// In frames like those of the slots. Without them, a key and its track look like a foe's level and health.
void SkillReadyCue::draw_tracks(Canvas& canvas, Vec2 feet, const SignsOf& signs_of) const {
    constexpr Vec2 size(20, 2);
    constexpr float pitch = 44, opacity = 0.6f;
    draw_row(
        feet + Vec2(4, 16), pitch, [](const Slot& slot) { return slot.sample.left_s > 0; },
        [&](const Slot& slot, int i, Vec2 middle) {
            const Rect track{middle - size / 2.0f, size};
            const std::string key = signs_of(i, slot.sample.skill).key;
            const TextStyle style = key_style(opacity);
            const float key_width = std::ceil(text_width(key, style)) + 5;
            const Rect frame{track.pos - Vec2(key_width, 4), size + Vec2(key_width + 3, 8)};
            canvas.rect(frame, theme::recess.with_alpha(0.4f));
            canvas.outline(frame, theme::brass_light.with_alpha(opacity));
            // The bar fills from the left as the skill cools: with a quarter of the cooldown left
            // it is 15 of 20 pixels wide.
            canvas.rect({track.pos, {std::floor((1 - fraction(i)) * size.x), size.y}},
                        tint_of(slot.sample.kind).with_alpha(opacity));
            canvas.text(key, track.pos + Vec2(-3, 4), style);
        });
}

// A badge rises a little as it appears, and fades at the end.
void SkillReadyCue::draw_badge(Canvas& canvas, Vec2 middle, const Slot& slot, const Signs& signs) const {
    constexpr float fades_s = 0.14f, opacity = 0.85f;
    // `awake` falls from 1 to 0 within the first 1/7 s, so the badge starts cream and 3 pixels low
    // and then settles. `alpha` fades it during the last 0.14 s.
    const float awake = glm::smoothstep(0.0f, 1.0f, 1 - (notice_s - slot.notice_s) * 7),
                alpha = opacity * glm::smoothstep(0.0f, fades_s, slot.notice_s);
    const Color tint = tint_of(slot.sample.kind).mixed(cream, awake);
    middle.y += std::round(3 * awake);
    draw_spell_mark(canvas, middle, 7, signs.sigil, tint.with_alpha(alpha));
    canvas.text(signs.key, middle + Vec2(-10, 3), key_style(alpha));
    const std::array tick{middle + Vec2(9, 0), middle + Vec2(11, 2), middle + Vec2(15, -3)};
    canvas.polyline(tick, check.with_alpha(alpha), {.width = 1.5f});
}

void draw_denied_slots(Canvas& canvas, Vec2 feet, std::span<const float> flashes) {
    constexpr float radius = 9.5f, gap = 0.07f;
    constexpr Color denied(1, 0.36f, 0.3f);
    const float span = (cue_to - cue_from) / static_cast<float>(flashes.size());
    float to = cue_to;  // the first slot's tick is the leftmost
    for (float flash : flashes) {
        // Each slot has an equal part of the arc, and its tick leaves half a gap free at both
        // ends. The dark arc beneath is one gap longer on either side.
        const float from = to - span + gap / 2;
        if (flash > 0) {
            canvas.arc(feet - Vec2(0, 2), radius, from - gap, to + gap / 2, back.with_alpha(0.85f * flash),
                       {.width = 3.5f});
            canvas.arc(feet - Vec2(0, 2), radius, from, to - gap / 2, denied.with_alpha(flash), {.width = 2});
        }
        // This moves on for slots without a flash too, so each tick keeps its place.
        to -= span;
    }
}

void draw_mount_attack(Canvas& canvas, Vec2 feet, float ready, Color tint) {
    constexpr float radius = 13;
    constexpr Color track(0.07f, 0.08f, 0.12f, 0.7f);
    canvas.arc(feet, radius, cue_from, cue_to, track, {.width = 3});
    // `ready` is a share from 0 to 1 and fills the arc from the right; 0.5 ends straight below the
    // feet.
    if (ready > 0) canvas.arc(feet, radius, cue_from, lerp(cue_from, cue_to, ready), tint, {.width = 2});
}

}
