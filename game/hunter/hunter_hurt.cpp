/*
 * Carries a hunter through harm, death and recovery. A hit passes the checks for grace and
 * dodging, then armour or resistances, then a ward, and may throw a rider before it lowers health.
 * What it did is gathered in hurt_, which is told once and cleared, while a dodge leaves a record
 * that the first blow it avoids uses up. Burial deals its damage through the same path, and a
 * revival resets the state that the fight left behind.
 */
#include "game/hunter/hunter.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float grace_s = 2, burial_s = 2, burial_share = 0.15f;
constexpr float heavy_hit = 0.15f, heavy_wound = 0.2f;    // shares of full health
constexpr float fall_damage = 0.05f, fall_slow_s = 1.5f;  // of a thrown rider; the first is a share, too
constexpr Color ward_colour = colours::cyan;

}

void Hunter::take_damage(const Hit& hit) {
    // Written as a negation so that an amount that is not a number is refused as well.
    if (dead || timers_.grace > 0 || !(hit.amount > 0)) return;
    if (dodge.running()) {
        // Lasting fields and statuses are avoided too, but don't count as a blow dodged in time.
        if (hit.kind != HitKind::field && hit.type != DamageType::status) tell_dodged(hit.direction);
        return;
    }
    stage().tell(Hurt{*this, hit});
    float damage = hit.amount;
    const bool status = hit.type == DamageType::status;
    // Reduction and buffs multiply: 100 damage at a reduction of 0.2 and an armor factor of 1.25
    // becomes 80 / 1.25 = 64.
    if (hit.type == DamageType::physical)
        damage *= (1 - stats.phys_reduction) / buffs.now().armor;
    else
        damage *= (1 - stats.resist_pct) * (status ? 1 - stats.status_resist_pct : 1);

    if (damage > 0 && !status && traits.has_career) {
        // Taken only here, after the dodge check, so an avoided blow doesn't use up a ward. A ward
        // of 0.3 leaves 70% of the damage.
        if (const float ward = stage().host.take_discovery_ward(); ward > 0) {
            damage *= 1 - ward;
            stage().tell(Aura{.who = id(), .tone = Tone::azure, .life = 0.7f});
            stage().tell(FloatingText{place - Vec2(0, 34), "discovery_ward_block", ward_colour});
        }
    }
    if (damage <= 0) return;

    mounting.cancel_preparation();
    // With 100 max_hp, a hit of 15 or more after reductions throws the rider. If the dismount
    // succeeds, a hit of 20 costs 25 with the fall, and the hunter is slowed.
    if (mounting.mounted() && !status && damage >= heavy_hit * max_hp && mounting.dismount(true)) {
        damage += fall_damage * max_hp;
        apply_slow(fall_slow_s);
    } else if (mounting.mounted() && damage >= hp) {
        mounting.dismount(true);  // a rider dies on foot, if there is ground nearby
    }

    hp = std::max(hp - damage, 0.0f);
    pose.flash = 1;
    hurt_.damage += damage;
    if (!status) {
        // The first wound of the step sets the place and direction shown; later ones only add to
        // the amount. Statuses never count as wounds.
        if (hurt_.wound == 0) hurt_.at = place, hurt_.direction = hit.direction;
        hurt_.wound += damage;
    }
    if (hp <= 0) die(hit);
}

// The blow would have hit if the hunter hadn't dodged.
void Hunter::missed_by(const Footprint& ground) {
    // Tests where the dodge began, not where the hunter is now.
    if (dodged_ && ground.touches(dodged_->from, body_radius))
        tell_dodged(ground.push_direction(dodged_->from));
}

// Once per dodge, and only shortly after it.
void Hunter::tell_dodged(Vec2 direction) {
    constexpr double fresh_s = 0.35;
    if (dodged_ && stage().real_time - dodged_->at <= fresh_s)
        stage().tell(DodgedInTime{id(), dodged_->from, direction_of(direction)});
    // Cleared even when the dodge was too long ago, so that one dodge is told at most once.
    dodged_.reset();
}

// Shows all hits of one step as one.
void Hunter::tell_hurt() {
    if (hurt_.damage <= 0) return;
    stage().tell(Struck{.who = id(),
                        .at = place,
                        .direction = hurt_.direction,
                        .share = hurt_.damage / max_hp,
                        .fatal = dead});
    // Steps with nothing but status damage show no wound. At 100 max_hp, wounds of 20 together
    // make it heavy.
    if (hurt_.wound > 0)
        stage().tell(WoundContact{.who = id(),
                                  .at = hurt_.at,
                                  .direction = hurt_.direction,
                                  .heavy = hurt_.wound >= heavy_wound * max_hp});
    if (hurt_.damage >= 0.5f)  // less would be shown as 0
        stage().tell(
            DamageNumber{.at = place - Vec2(0, 20), .amount = hurt_.damage, .colour = Color(0xff8a7a)});
    stage().tell(PlaySfx{Sfx::player_hurt, place, -8});
    stage().tell(Shake{4, place});
    hurt_ = {};
}

void Hunter::die(const Hit& last) {
    dead = true;
    burial_left_ = 0;
    clear_input_buffers();
    buffs.clear_form();
    melee_sequence.stop();
    play_action(HunterAction::death, 0.55f);
    motion.reset();
    const Body* by = stage().find(last.source);
    stage().tell(HunterFell{id(), by ? by->localized_name() : Bilingual(), std::string(last.by)});
    stage().hunter_died(*this);
}

void Hunter::respawn(Vec2 at) {
    mounting.cancel_preparation();
    burial_left_ = 0;
    mounting.dismount(true);
    teleport(at);
    pose = {};
    hp = max_hp;
    dead = false;
    dodge.refill();
    dodge.stop();
    flask.refill();
    // Sets grace and zeroes every other countdown, so attacks and the class's skills are ready at
    // once and a hold ends.
    timers_ = {.grace = grace_s};
    knockback_ = {0, 0};
    melee_sequence.stop();
    statuses = {};
    buffs.clear();
    cooldowns.clear();
    charge_stacks = 0;
    echoes.clear();
    clear_input_buffers();
    motion.reset();
    look_.body.anim.restart("idle");
    show();
    stage().tell(Revived{*this});
}

void Hunter::knockback(Vec2 push) {
    if (timers_.grace <= 0) knockback_ = push;
}

// Undoes the factor that knockback applies: a shove of 40 pixels needs a push of 50.
void Hunter::shove(Vec2 direction, float distance) { knockback(direction * (distance / 0.8f)); }

// A hunter who has just been revived takes no status. No hunter is ever staggered or exposed.
void Hunter::apply_status(Status status, float power, float seconds, Ref<Body> source) {
    if (timers_.grace > 0 || status == Status::stagger || status == Status::expose) return;
    Body::apply_status(status, power, seconds, source);
}

bool Hunter::apply_burial(float raw_damage) {
    if (dead || is_buried() || is_airborne() || timers_.grace > 0) return false;
    clear_input_buffers();
    melee_sequence.stop();
    dodge.stop();
    knockback_ = {0, 0};
    motion.reset();
    burial_left_ = burial_s;
    // Comes after dodge.stop(), because a running dodge would swallow the damage. A negative
    // raw_damage stands for the default share: 18 at 120 max_hp, before reductions. If it kills,
    // die() ends the burial again.
    take_damage({.amount = raw_damage >= 0 ? raw_damage : burial_share * max_hp, .by = "burial"});
    return true;
}

bool Hunter::drink_flask() {
    if (is_buried()) return false;
    const float before = hp;
    const bool drunk = can_act() && flask.drink(*this);
    if (drunk) {
        statuses.slow(0.8f);
        stage().tell(Aura{.who = id(), .tone = Tone::mending, .life = 0.6f});
    }
    if (!traits.plays_here) return drunk;

    if (!drunk) {
        // The first reason that fits is told, so a hunter at full health who is still healing
        // hears about the healing.
        stage().tell(FieldHint{id(), dead                      ? "msg_flask_dead"
                                     : flask.heal_left_s() > 0 ? "msg_flask_healing"
                                     : hp >= max_hp            ? "msg_flask_full"
                                                               : "msg_flask_empty"});
        return false;
    }
    stage().tell(PlayUi{Sfx::victory, -14, id()});
    stage().tell(FieldHint{id(), "msg_flask_sip"});
    tell_healed(hp - before);
    return true;
}

void Hunter::tell_healed(float health) const {
    constexpr float rounding_error = 0.01f;
    // Rounds up, but forgives tiny excesses: 12.005 shows as 12, and 12.3 as 13.
    if (traits.plays_here && health > rounding_error)
        stage().tell(HealNumber{place - Vec2(0, 20), std::ceil(health - rounding_error)});
}

}
