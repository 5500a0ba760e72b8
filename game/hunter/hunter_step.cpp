#include "game/hunter/hunter.hpp"
#include "game/hunter/hunter_sheet.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

// The order of a hunter's step is part of the rules. Cooldowns are counted down before blows, dodges and
// buffered casts are tried, so one that was requested a little early happens in the first possible step.
void Hunter::step() {
    ground_bursts.step(*this);  // pending bursts land, even if the caster has died
    mounting.cool_down(step_s);
    if (build.revision() != stats_revision_) apply_stats();
    act_on_intent();
    if (dead || !apply_status_damage()) {
        last_intent_ = intent;
        return;
    }

    melee_sequence.step(*this, step_s);
    count_down();
    tell_healed(flask.step(step_s, *this));
    cooldowns.step(step_s);
    buffs.step(step_s, stage().real_time);
    dodge.recharge(step_s, stats.dodge_recharge_s);
    echoes.step(*this, step_s);

    const bool walking = !dodge.running();
    Vec2 stride = choose_stride();
    cast_buffered();
    if (mounting.mounted() && traits.hastened) stride *= mounting.speed_mult();
    if (mounting.mounted() && pressed(Act::mount_attack)) mounting.begin_attack();
    if (mounting.winding_up()) {
        mounting.wind_up(step_s);
        stride = {0, 0};
    }

    const Vec2 pushed = knockback_ * (8 * step_s), before = place;
    knockback_ *= 1 - 10 * step_s;
    try_move(stride, walking && !dodge.running(), pushed);
    const Vec2 moved = place - before;
    if (!dodge.running()) tread(moved);
    mounting.prepare(step_s, moved);
    animate(moved);
    last_intent_ = intent;
}

// Handles what doesn't depend on the order: aiming, the flask, the mount, offers and casts. A local player's
// casts are only buffered here; others cast at once.
void Hunter::act_on_intent() {
    if (pressed(Act::aim)) buffered_s_.attack = 0;
    if (pressed(Act::flask)) drink_flask();
    if (pressed(Act::mount)) mounting.request();
    if (pressed(Act::accept) && can_act()) accept_offer();
    for (CastSlot slot = 0; slot < cast_slot_count; ++slot) {
        const auto index = static_cast<std::size_t>(slot);
        const Intent::Cast& cast = intent.casts[index];
        if (cast.count == last_intent_.casts[index].count) continue;
        if (!traits.buffers_casts) {
            cast_slot(slot, cast.at);
            continue;
        }
        const SkillRef skill = effective_cast_skill(slot);
        if (!skill || cast_slot_cd(slot) > CastBuffer::window_s) continue;
        const bool directional = !ground_aim::is_thrown(skill->kind) &&
                                 skill->kind != SkillKind::projectile &&
                                 skill->kind != SkillKind::projectile_fan;
        const Vec2 aim = directional ? direction_of(cast.at - place) : cast.at;
        cast_buffer.add({slot, skill->id, directional, aim});
    }
}

// Accepts the requested offer if it still exists: a late press never accepts another one.
void Hunter::accept_offer() {
    for (const Offer* offer : stage().offers_to(*this))
        if (intent.offer.empty() || intent.offer == SaidText::of(*offer).name())
            return offer->whose->accepted(*offer, *this);
}

bool Hunter::pressed(Act act) const {
    const auto index = static_cast<std::size_t>(act);
    return intent.presses[index] != last_intent_.presses[index];
}

void Hunter::count_down() {
    timers_.step(step_s);
    for (float* left : {&buffered_s_.attack, &buffered_s_.dodge}) *left = counted_down(*left, step_s);
    pose.flash = std::max(pose.flash - 5 * step_s, 0.0f);
}

Vec2 Hunter::choose_stride() {
    if (is_buried()) {
        burial_left_ = counted_down(burial_left_, step_s);
        knockback_ = {0, 0};
        return {0, 0};
    }
    if (dodge.running()) return rush();
    return is_held() ? Vec2(0) : walk_and_fight();
}

Vec2 Hunter::walk_and_fight() {
    const Vec2 way = intent.move / std::max(glm::length(intent.move), 1.0f);

    if (pressed(Act::dodge)) ask_for_dodge();
    if (buffered_s_.dodge > 0 && !mounting.mounted() && dodge.charges() > 0) begin_dodge(way);

    const bool fresh = pressed(Act::attack);
    if (fresh && (stats.kit != ClassKit::mage || mounting.mounted()))
        buffered_s_.attack = CastBuffer::window_s;
    if (timers_.attack <= 0 &&
        (fresh || buffered_s_.attack > 0 || (intent.holds(Act::attack) && !mounting.mounted()))) {
        buffered_s_.attack = 0;
        attack();
    }
    return way * (walking_speed() * step_s);
}

float Hunter::walking_speed() const {
    const float speed = stats.move_speed * (has_status(Status::chill) ? 0.65f : 1.0f);
    return traits.hastened ? speed * buffs.now().move : speed;
}

// A rider dismounts and dodges at once, unless there is no ground to stand on.
void Hunter::ask_for_dodge() {
    if (mounting.mounted() && !mounting.dismount()) return;
    if (dodge.charges() > 0) {
        buffered_s_.dodge = CastBuffer::window_s;
    } else if (traits.plays_here) {
        stage().tell(PlaySfx{Sfx::swing, place, -22});
        stage().tell(CastEffect{
            .shape = CastShape::ring, .at = place, .radius = 14, .life = 0.2f, .tone = Tone::danger});
    }
}

}
