#include "game/apart/trial_hunter.hpp"

#include "game/apart/trial_visuals.hpp"
#include "game/combat/cast.hpp"
#include "game/hunter/dressing.hpp"
#include "game/stage/countdown.hpp"

namespace qf {

TrialHunter::TrialHunter(Stage& stage, const WornLook& worn, const TrialSkills& skills)
    : stage_(stage), skills_(skills), look_(standing_hunter(worn)) {}

void TrialHunter::show(const TrialUpdate& now, const TrialUpdate& before, const TrialCasts& casts,
                       const TrialShots& shots) {
    const TrialState &is = now.state, &was = before.state;
    look_.body.anim.step(trial_tick_s);
    motion_.step(trial_tick_s);
    acts_s_ = counted_down(acts_s_, trial_tick_s);
    look_.reaper_swing_left = counted_down(look_.reaper_swing_left, trial_tick_s);
    if (is.level > 0 && look_.worn->level != static_cast<int>(is.level))
        look_.worn.edit().level = static_cast<int>(is.level);

    look_.dead = is.hp <= 0;
    look_.health = is.max_hp > 0 ? is.hp / is.max_hp : 0;
    if (!look_.dead) {
        act(now, before, casts, shots);
        walk(is.hunter - was.hunter);
    } else if (was.hp > 0) {
        play(HunterAction::death, 0.55f, {}, {0, 0});
    }
    take_form(now);
    bend();
    trial_bodies::place(stage_, trial_bodies::hunter, Side::hunters, is.hunter, look_);
}

// If several acts begin at once, the last one is shown.
void TrialHunter::act(const TrialUpdate& now, const TrialUpdate& before, const TrialCasts& casts,
                      const TrialShots& shots) {
    BodyMotion motion;
    if (now.state.dodging > before.state.dodging) {
        const Vec2 from = before.state.hunter, way = direction_of(now.state.hunter - from);
        motion.dodge(way);
        play(HunterAction::dodge, now.state.dodging * trial_tick_s, motion, way);
        tell_dodge(stage_, trial_bodies::hunter, from, from + way * Dodge::distance);
    }
    if (const Vec2 way = shots.basic_begun(); way != Vec2(0)) {
        motion.pulse(way, true);
        play(HunterAction::cast, 0.22f, motion, way);
    }
    for (const TrialState::Visual& cast : casts.begun()) strike(cast);
    if (skills_.just_cast_innate() == bestial_slot) play(HunterAction::heavy, 0.28f, motion_, {0, 0});
    const SkillDef* skill = skills_.just_cast();
    if (!skill) return;
    const Vec2 way = casts.begun().empty() ? Vec2(0) : direction_of(casts.begun()[0].to - now.state.hunter);
    if (const std::optional<CastPose> pose = pose_of(*skill, way, true))
        play(pose->action, pose->seconds, pose->motion, way);
}

void TrialHunter::strike(const TrialState::Visual& cast) {
    constexpr float all_around_deg = 360;
    const Vec2 way = direction_of(cast.to - cast.from);
    const float seconds = cast.total * trial_tick_s;
    BodyMotion motion;
    switch (kind_of(cast)) {
        case TrialVisual::basic_sector:
            if (glm::distance(cast.from, cast.to) >= all_around_deg) {
                motion.spin();
                return play(HunterAction::spin, seconds, motion, way);
            }
            motion.lean(way, 1, skills_.kit() == ClassKit::rogue, seconds);
            return play(HunterAction::attack, seconds, motion, way);
        case TrialVisual::omnislash:
            motion.lean(way, 1.2f, true);
            return play(HunterAction::dodge, 0.2f, motion, way);
        case TrialVisual::rune_sweep:
            motion.lean(way, 1.35f, false);
            return play(HunterAction::heavy, 0.28f, motion, way);
        case TrialVisual::rune_storm:
        case TrialVisual::rune_fire:
            motion.pulse(way, true);
            return play(HunterAction::cast, 0.24f, motion, way);
        case TrialVisual::reaper_sweep: look_.reaper_swing_left = 0.27f; return;
        default: return;
    }
}

void TrialHunter::play(HunterAction action, float seconds, const BodyMotion& motion, Vec2 way) {
    look_.body.anim.play_phase(clip_of(action), seconds);
    if (way.x != 0) look_.body.place.flip = way.x < 0;
    motion_ = motion;
    acts_s_ = seconds;
    const bool strikes = action != HunterAction::dodge && action != HunterAction::death;
    if (strikes) stage_.tell(WornPulse{trial_bodies::hunter});
}

void TrialHunter::walk(Vec2 step) {
    constexpr float least = 0.3f;  // pixels per tick
    const Body* body = stage_.find(trial_bodies::hunter);
    const std::optional<Vec2> foot = body ? feet_.step(body->place, step) : std::nullopt;
    if (foot) stage_.tell(Footstep{*foot, direction_of(step), true});
    if (acts_s_ > 0) return;
    if (std::abs(step.x) > least) look_.body.place.flip = step.x < 0;
    look_.body.anim.play(glm::length(step) > least ? "walk" : "idle");
}

// How long a form still lasts is derived from the cooldown of its skill.
void TrialHunter::take_form(const TrialUpdate& now) {
    look_.form.clear();
    look_.form_left = look_.form_duration = 0;
    for (std::size_t slot = 0; slot < now.cooldowns.whole.size() && look_.form.empty() && !look_.dead;
         ++slot) {
        const SkillDef* skill = skills_.in(slot);
        if (!skill || !skills_.strengthens(slot) || skill->params.form.empty()) continue;
        const float since = (now.cooldowns.whole[slot] - now.left(slot)) * trial_tick_s;
        look_.form = skill->params.form;
        look_.form_duration = skill->number(Param::duration);
        look_.form_left = std::max(look_.form_duration - since, 0.0f);
    }
    look_.body.tint = hunter_class(look_.worn->class_id).tint * form_tint(look_.form, look_.form_left);
}

void TrialHunter::bend() {
    const BodyPose moved = motion_.pose();
    BodyPlace& body = look_.body.place;
    body.position = Vec2(0, -body_pivot) + moved.offset;
    body.scale = moved.scale;
    look_.body.pose =
        Transform::move(body.position) * Transform::turn(moved.turn) * Transform::move(-body.position);
}

}
