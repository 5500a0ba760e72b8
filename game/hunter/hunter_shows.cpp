#include "game/hunter/dressing.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float turns_at = 2;  // pixels; an aim closer to the body's middle doesn't turn it

// A buried hunter sinks in and heaves up again and again.
float sunk_by(float burial_left) {
    constexpr float whole_s = 2, depth = 5, heaves_per_s = 1.5f;
    const float gone = whole_s - burial_left, heave = std::sin(pi * glm::fract(heaves_per_s * gone));
    return glm::smoothstep(0.0f, 0.45f, burial_left) * (depth - (2 + gone) * heave);
}

}

std::string_view clip_of(HunterAction action) {
    constexpr std::array<std::string_view, 7> clips{"attack", "cast",  "heavy", "spin",
                                                    "dodge",  "death", "call"};
    return clips[static_cast<std::size_t>(action)];
}

void Hunter::set_seated(bool seated) { fit_body(look_.body, *look_.worn, seated); }

void Hunter::play_action(HunterAction action, float seconds) {
    const bool spell = action == HunterAction::cast || action == HunterAction::call;
    if (mounting.mounted() && spell) return;
    if (action != HunterAction::dodge) stage().tell(WornPulse{id()});
    AnimState& anim = look_.body.anim;
    const std::string_view clip = clip_of(action);
    const bool has_clip = anim.set() && anim.set()->has(clip);
    if (action == HunterAction::death && !has_clip) {
        look_.visible = false;
        return;
    }
    anim.play_phase(has_clip ? clip : "attack", seconds);
    pose.action_left = seconds;
}

// An action plays to its end. After that, the body walks or stands. A local player's hunter faces its aim,
// unless it walks while its intent looks ahead; all others face the way they walk.
void Hunter::animate(Vec2 moved) {
    mounting.follow(step_s, moved);
    AnimState& anim = look_.body.anim;
    pose.action_left = std::max(pose.action_left - step_s, 0.0f);
    if (is_buried() || mounting.mounted()) return anim.play("idle");
    if (pose.action_left > 0) return;

    const float distance = glm::length(moved);
    const bool walks = distance > 0.05f;
    if (!traits.plays_here || (intent.looks_ahead && walks))
        face({std::abs(moved.x) > 0.01f ? moved.x : 0, 0});
    else if (const float aside = intent.aim.x - place.x; std::abs(aside) > turns_at)
        face({aside, 0});
    if (!walks) return anim.play("idle");

    const float pace = glm::clamp(distance / std::max(stats.move_speed * step_s, 0.01f), 0.45f, 1.7f);
    const Clip* walk = anim.set() ? anim.set()->find("walk") : nullptr;
    if (walk && anim.clip() == "attack" && !traits.duels) {  // continues with the next foot
        const float phase =
            ((pose.feet.left_foot ? 1 : 0) + pose.feet.phase()) / 2 * static_cast<float>(walk->frames.size());
        anim.join("walk", static_cast<int>(phase), phase - std::floor(phase), pace);
    } else {
        anim.play("walk", pace);
    }
}

void Hunter::finish_step() {
    tell_hurt();
    motion.step(step_s);
    look_.body.anim.step(step_s);
    show();
}

void Hunter::show() {
    BodyPlace& sprite = look_.body.place;
    const BodyPose moved = motion.pose();
    sprite.position = Vec2(0, -body_pivot) + moved.offset;
    sprite.scale = moved.scale;
    if (look_.body.anim.clip() == "walk" && motion.free())
        sprite.position.y -= std::sin(pi * pose.feet.phase()) * 1.4f;
    sprite.position.y -= dodge.height();
    if (is_buried()) sprite.position.y += sunk_by(burial_left_);
    look_.body.tint = body_tint();
    look_.mount = mounting.look();
    look_.shadow = mounting.shadow();
    if (look_.mount) {
        sprite.position = look_.mount->place.position + Mounting::seat + moved.offset;
        sprite.flip = look_.mount->place.flip;
        if (mounting.mount()->signature) look_.mount_attack_tint = mounting.mount()->signature->tint;
    }
    look_.body.pose =
        Transform::move(sprite.position) * Transform::turn(moved.turn) * Transform::move(-sprite.position);
    look_.mount_attack_ready = mounting.attack_ready();

    if (!dead) look_.visible = true;
    look_.dead = dead;
    look_.airborne = is_airborne();
    look_.health = max_hp > 0 ? hp / max_hp : 0;
    look_.form = buffs.form();
    look_.form_left = buffs.form_left();
    look_.form_duration = buffs.form_duration();
    look_.burial_left = burial_left_;
    look_.reaper_swing_left = timers_.reaper_swing;
}

Color Hunter::body_tint() const {
    Color tint = hunter_class(build.class_id()).tint;
    if (dead) return tint;
    tint = tint * form_tint(buffs.form(), buffs.form_left());
    if (has_status(Status::chill)) tint = tint * Color(0.72f, 0.9f, 1.2f);
    tint = tint.mixed({1.25f, 1.25f, 0.85f}, timers_.grace / 2);
    return tint.mixed({3, 1.5f, 1.5f}, pose.flash);
}

}
