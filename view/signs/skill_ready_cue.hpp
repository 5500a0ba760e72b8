#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/skills/skill_def.hpp"

#include <functional>
#include <span>

namespace qf {

Color tint_of(SkillKind kind);

// Just below the hunter's feet: how far each skill has cooled, and a badge when one is ready again. Callers
// call `advance`, and then `observe` for each slot; between samples it counts on by itself.
class SkillReadyCue {
public:
    struct Sample {
        std::string skill;  // empty: an empty slot
        SkillKind kind = SkillKind::none;
        float left_s = 0, duration_s = 0;
    };
    struct Signs {
        std::string key, sigil;
    };
    using SignsOf = std::function<Signs(int slot, std::string_view skill)>;

    void advance(float seconds, float between_samples_s = 0);
    void observe(int slot, Sample now);
    void reset() { slots_ = {}; }

    float remaining_s(int slot) const;
    float fraction(int slot) const;  // share of the cooldown that is left
    float flash(int slot) const;     // 1 when the skill has just become ready, then fading

    void draw(Canvas& canvas, Vec2 feet, bool on_touch, const SignsOf& signs_of) const;

private:
    struct Slot {
        Sample sample;
        float notice_s = 0;
    };
    template <class IsShown, class Draw>
    void draw_row(Vec2 middle, float pitch, IsShown is_shown, Draw draw) const;
    void draw_tracks(Canvas& canvas, Vec2 feet, const SignsOf& signs_of) const;
    void draw_badge(Canvas& canvas, Vec2 middle, const Slot& slot, const Signs& signs) const;

    std::array<Slot, 6> slots_;
    float sample_age_s_ = 0;
};

// Also at the feet: a red tick for each slot whose skill was refused, and how soon a mount strikes again.
void draw_denied_slots(Canvas& canvas, Vec2 feet, std::span<const float> flashes);
void draw_mount_attack(Canvas& canvas, Vec2 feet, float ready, Color tint);

}
