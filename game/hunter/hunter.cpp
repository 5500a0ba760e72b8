/*
 * Brings a hunter's body onto a stage and keeps it in line with its build. Entering derives the
 * stats, which set the health limit, the innate skills and the look of the gear; a level-up
 * derives them again, then refills health, dodge and flask. Travel copies lasting state from the
 * old body and drops motion and attacks underway.
 */
#include "game/hunter/hunter.hpp"

#include "game/hunter/dressing.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

Hunter::Hunter(const BuildSource& build, HunterRole role) : Body(Side::hunters), build(build), role(role) {}

void Hunter::enter() {
    stage().hunters.add(*this);
    set_seated(false);
    apply_stats();
    show();
}

void Hunter::apply_stats() {
    stats = compute_hunter_stats(build, traits.duels ? Balance::arena : Balance::hunt);
    max_hp = stats.max_hp;
    // The first call fills health; later ones only cap it. With 80 health, a maximum that falls to
    // 60 leaves 60, and one that rises again still leaves 60.
    hp = stats_applied_ ? std::min(hp, max_hp) : max_hp;
    stats_applied_ = true;
    stats_revision_ = build.revision();
    innates_ = {innate_skill(class_slot, stats), innate_skill(bestial_slot, stats)};

    WornLook worn = *look_.worn;
    put_on_gear(worn, build, stats);
    dress(worn);
}

void Hunter::dress(const WornLook& worn) {
    if (worn == *look_.worn) return;
    look_.worn.edit() = worn;
    set_seated(mounting.mounted());  // some gear replaces the plain cape
}

void Hunter::refresh_on_level_up(std::vector<TextValue> points) {
    apply_stats();
    // The dead get the new stats but no health, since only a revival may bring them back.
    if (dead) return;
    stage().tell(LevelCrest{id(), build.level(), std::move(points)});
    hp = max_hp;
    dodge.refill();
    flask.refill();
}

void Hunter::inherit_travel_state(const Hunter& origin) {
    // Needs this body's own max_hp, so its stats must be applied before.
    hp = glm::clamp(origin.hp, 0.0f, max_hp);
    flask = origin.flask;
    dodge = origin.dodge;
    dodge.stop();
    charge_stacks = origin.charge_stacks;
    cooldowns = origin.cooldowns;
    buffs = origin.buffs;
    // Each stage has its own clock. Going from one at 65 s to one at 5 s shifts the buffs by -60
    // s.
    buffs.shift(stage().real_time - origin.stage().real_time);
    timers_ = origin.timers_;
    statuses = origin.statuses;
    statuses.forget_sources();

    knockback_ = {0, 0};
    melee_sequence.stop();
    mounting.cancel_attack();
    const auto uid_of = [](const Hunter& hunter) {
        return hunter.mounting.mounted() ? std::optional(hunter.mounting.mount()->record.uid) : std::nullopt;
    };
    // A different mount is left first, so that the toggle below can bring up the right one.
    if (mounting.mounted() && uid_of(*this) != uid_of(origin)) mounting.dismount();
    if (origin.mounting.mounted() && !mounting.mounted()) mounting.toggle();
    mounting.take_cooldown_of(origin.mounting);
}

Bilingual Hunter::localized_name() const {
    const std::string name(stage().host.name_of(*this));
    return {name, name};
}

bool Hunter::is_at_rest() const {
    const bool moved = mounting.mounted() || is_airborne() || dodge.running() || glm::length(knockback_) > 1;
    const bool strikes = pose.action_left > 0 || melee_sequence.running() || !ground_bursts.pending().empty();
    return can_act() && !moved && !strikes && pose.flash <= 0;
}

void Hunter::hold(float seconds) {
    // A shorter hold never cuts a longer one: with 2 s left, hold(0.5) keeps 2.
    timers_.held = std::max(timers_.held, seconds);
    clear_input_buffers();
}

void Hunter::clear_input_buffers() {
    ++aims_dropped_;
    buffered_s_ = {};
    cast_buffer.clear();
}

}
