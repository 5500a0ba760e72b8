#include "game/combat/arc_contact.hpp"
#include "game/combat/projectile.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float bow_speed = 22 * tile_size, bolt_speed = 13 * tile_size;  // pixels a second
constexpr float bow_lifetime = 0.82f;
constexpr float longest_lead = 8;

}

// Each class attacks in its own way. All of them dismount first.
void Hunter::attack() {
    if (!can_act() || !mounting.dismount()) return;
    mounting.cancel_preparation();
    if (stats.kit == ClassKit::mage || stats.kit == ClassKit::archer)
        return ranged_attack(stats.kit == ClassKit::archer);

    timers_.attack = stats.attack_cd_s / buffs.now().attack_speed;
    swing_direction_ = ground_aim::projectile_heading(place, intent.aim);
    const bool thrust = stats.kit == ClassKit::rogue;
    const float pose_s = std::min(0.65f * timers_.attack, thrust ? 0.1f : 0.14f);
    face(swing_direction_);
    play_action(HunterAction::attack, pose_s);
    motion.lean(swing_direction_, 1, thrust, pose_s);

    stage().tell(PlaySfx{Sfx::swing, place, -10});
    stage().tell(BladeArc{.who = id(),
                          .at = place,
                          .direction = swing_direction_,
                          .reach = stats.attack_reach,
                          .arc_deg = stats.attack_arc_deg,
                          .tone = stats.attack_burn.dps > 0 ? Tone::ember : Tone::blade,
                          .thrust = thrust,
                          .life = pose_s});
    const bool touched = arc_hit({.direction = swing_direction_,
                                  .reach = stats.attack_reach,
                                  .arc_deg = stats.attack_arc_deg,
                                  .mult = stats.basic_attack_mult,
                                  .rune = stats.rune_cleave,
                                  .burn = stats.attack_burn,
                                  .shows_contact = !traits.duels});
    if (stats.rune_cleave == Rune::echoes) echoes.add({AttackEcho::Kind::swing, swing_direction_});
    if (touched) stage().tell(Shake{2, place});
}

bool Hunter::roll_crit(float bonus) {
    return stage().rng.chance(glm::clamp(stats.crit_chance + bonus, 0.0f, 1.0f));
}

float Hunter::damage_of(float mult, Power power, bool crit) const {
    return stats.damage_of(mult, power) * damage_multiplier(crit);
}

float Hunter::damage_multiplier(bool crit) const { return buffs.now().damage * (crit ? stats.crit_mult : 1); }

void Hunter::leech(float damage, float at_least) {
    const float share = std::max(stats.leech_pct + buffs.now().leech, at_least);
    if (share > 0 && !dead) hp = std::min(hp + damage * share, max_hp);
}

// One crit roll counts for all foes that the blow touches, and it heals by leech once.
bool Hunter::arc_hit(const ArcBlow& blow) {
    const Arc arc(blow.direction, blow.reach, blow.arc_deg);
    const bool crit = blow.may_crit && roll_crit();
    Hit hit{.amount = damage_of(blow.mult, blow.power, crit),
            .direction = blow.direction,
            .source = stage().ref<Body>(*this),
            .by = blow.by};
    bool touched = false;
    for (Body& foe : stage().foes_of(*this)) {
        const Vec2 offset = foe.place - place;
        if (!arc.touches(offset, foe.body_radius)) continue;
        touched = true;
        const float hp_before = foe.hp;
        const Vec2 foe_at = foe.place;
        if (blow.shows_contact) hit.at = place + arc.contact(offset, foe.body_radius);
        foe.take_damage(hit);
        if (blow.burn.dps > 0 && foe.hp < hp_before)
            foe.ignite(blow.burn.dps, blow.burn.duration, hit.source);
        leave_class_effect(foe);
        if (crit) tell_crit(foe_at);
        if (blow.rune == Rune::cinders) {
            foe.ignite(stats.cinders().dps, stats.cinders().duration, hit.source);
            stage().tell(SpawnScorch{foe_at});
        }
    }
    if (touched) leech(hit.amount);
    return touched;
}

void Hunter::tell_crit(Vec2 at) const {
    stage().tell(ShaderBurst{.kind = ShaderKind::impact, .at = at, .size = 46, .tone = Tone::gold});
    stage().tell(FloatingText{at - Vec2(0, 30), "msg_crit", colours::gold});
}

void Hunter::leave_class_effect(Body& foe) {
    if (stats.class_fx == ClassFx::ignite && stage().rng.chance(0.2))
        foe.ignite(2 * stats.skill_mult, 2, stage().ref<Body>(*this));
    if (stats.class_fx == ClassFx::chill) foe.apply_slow(1);
}

// --- shots ---

// A policy aims at a creature's feet, so its shot flies level at hand height. A player's shot passes exactly
// through the point.
Vec2 Hunter::projectile_target(Vec2 requested) const {
    return traits.duels ? requested + (hand() - place) : requested;
}

void Hunter::ranged_attack(bool arrow) {
    timers_.attack = stats.attack_cd_s / buffs.now().attack_speed;
    const Vec2 target = projectile_target(intent.aim);
    swing_direction_ = ground_aim::projectile_heading(hand(), target);
    const float distance = glm::distance(hand(), target);
    face(swing_direction_);
    play_action(HunterAction::cast, arrow ? 0.16f : 0.22f);
    motion.pulse(swing_direction_, true);

    if (stats.rune_cleave == Rune::echoes)
        echoes.add({arrow ? AttackEcho::Kind::arrow : AttackEcho::Kind::bolt, swing_direction_,
                    damage_of(AttackEcho::strength * stats.basic_attack_mult, Power::weapon), distance});
    const float damage = damage_of(stats.basic_attack_mult, Power::weapon, roll_crit());
    const bool by_rune = stats.rune_cleave == Rune::cinders && stats.cinders().dps > stats.attack_burn.dps;
    launch_basic_projectile(swing_direction_, damage, by_rune ? stats.cinders() : stats.attack_burn, distance,
                            arrow);
}

void Hunter::launch_basic_projectile(Vec2 direction, float damage, AttackBurn burn, float distance,
                                     bool arrow) {
    const Vec2 muzzle = hand() + direction * std::min(longest_lead, distance);
    auto shot = std::make_unique<Projectile>(ShotMaterial::of(arrow ? Element::arrow : Element::arcane));
    shot->set_shooter(*this, true, arrow ? "arrow" : "bolt");
    shot->place = muzzle;
    shot->velocity = direction * (arrow ? bow_speed : bolt_speed);
    shot->lifetime = arrow ? bow_lifetime : stats.bolt_lifetime;
    shot->damage = damage;
    shot->attack_burn = burn;
    shot->leave_hand(*this, distance);
    const ShotLook look = shot->material.look();
    stage().add(std::move(shot));
    arrow ? bow_release(muzzle, direction) : tell_shot(stage(), muzzle, direction, look);
    stage().tell(PlaySfx{arrow ? Sfx::swing : Sfx::bolt, place, -12});
}

void Hunter::bow_release(Vec2 muzzle, Vec2 direction) {
    stage().tell(Burst{.at = muzzle,
                       .direction = -direction,
                       .amount = 5,
                       .lifetime = 0.17f,
                       .spread_deg = 31,
                       .v_min = 24,
                       .v_max = 66,
                       .s_min = 0.5f,
                       .s_max = 1.1f,
                       .colour = row_of(Element::arrow).colour});
}

// --- runes ---

void AttackEchoes::step(Hunter& hunter, float seconds) {
    for (AttackEcho& echo : waiting_) echo.left -= seconds;
    while (!waiting_.empty() && waiting_.front().left <= 0) {
        const AttackEcho due = waiting_.front();
        waiting_.erase(waiting_.begin());
        hunter.fire_echo(due);
    }
}

// Starts from where the hunter is now, in the direction of the first blow. It has no weapon burn, and never
// crits or echoes again.
void Hunter::fire_echo(const AttackEcho& echo) {
    if (echo.kind == AttackEcho::Kind::bolt || echo.kind == AttackEcho::Kind::arrow)
        return launch_basic_projectile(echo.direction, echo.damage, {}, echo.distance,
                                       echo.kind == AttackEcho::Kind::arrow);

    const bool rend = echo.kind == AttackEcho::Kind::rend;
    if (motion.free()) motion.lean(echo.direction, 0.5f, false);
    const float reach = rend ? stats.rend_reach : stats.attack_reach,
                arc = rend ? stats.rend_arc_deg : stats.attack_arc_deg;
    stage().tell(BladeArc{.who = id(),
                          .at = place,
                          .direction = echo.direction,
                          .reach = reach,
                          .arc_deg = arc,
                          .tone = rend ? Tone::umbral : Tone::blade,
                          .thrust = !rend && stats.kit == ClassKit::rogue});
    arc_hit({.direction = echo.direction,
             .reach = reach,
             .arc_deg = arc,
             .mult = AttackEcho::strength * (rend ? 1 : stats.basic_attack_mult),
             .power = rend ? Power::beast : Power::weapon,
             .rune = rend ? stats.rune_rend : stats.rune_cleave,
             .may_crit = false,
             .by = rend ? innate::shadow_rend : "blow"});
}

void Hunter::wind_burst() {
    constexpr float radius = 24;
    stage().tell(PlaySfx{Sfx::swing, place, -6});
    stage().tell(CastEffect{
        .shape = CastShape::circle, .who = id(), .at = place, .radius = radius, .tone = Tone::azure});
    stage().tell(CastEffect{
        .shape = CastShape::tornado, .who = id(), .at = place, .radius = radius, .tone = Tone::azure});
    for_foes_within(place, radius, [&](Body& foe, Vec2 away) {
        foe.take_damage({.amount = 10 * stats.skill_mult,
                         .direction = away,
                         .source = stage().ref<Body>(*this),
                         .by = "gust"});
        foe.shove(away, 14);
    });
}

}
