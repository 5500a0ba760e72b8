/*
 * Derives a companion's strength from its record and keeps its health through wounds, rest and
 * travel. A rest_left_ above 0 is what makes it rest: take_damage() sets it when health runs out,
 * recover() counts it down and refills health, and hits and shots are ignored in between. A spirit
 * vanishes instead of resting. relocate_at() and inherit_travel_state() decide what survives a
 * move: cooldowns and haste do, a target or a begun cast doesn't.
 */
#include "game/companions/pet.hpp"

#include "game/career/companions.hpp"
#include "game/content/progression.hpp"
#include "game/creatures/archetypes.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float heavy_wound = 0.2f;
constexpr Color words_over_it = colours::cyan;

// Records may come from an old file, so every number is limited.
CaptureProfile sound(CaptureProfile body) {
    if (body.empty()) body.power_edge = 0, body.sprite_lift = 6;  // an unknown body never grows
    body.scale = glm::clamp(body.scale, 0.3f, 8.0f);
    body.body_radius = std::max(body.body_radius, 3.0f);
    body.attack_reach = std::max(body.attack_reach, 8.0f);
    body.attack_cd = glm::clamp(body.attack_cd, 0.4f, 3.0f);
    body.base_speed = glm::clamp(body.base_speed, 2.0f * tile_size, 9.0f * tile_size);
    body.base_hp = std::max(body.base_hp, 1.0f);
    body.base_damage = std::max(body.base_damage, 0.5f);
    body.power_edge = glm::clamp(body.power_edge, 0.0f, 4.0f);
    return body;
}

}

Pet::Pet(const PetRecord& record, int level) : Body(Side::hunters) {
    may_sleep = false;
    hp = max_hp;  // follow_record keeps this share
    follow_record(record, level);
    body_radius = record_.chassis.body_radius;
    // A record that asks for 40 s of rest gets 15. A companion still at rest starts without
    // health, whatever share its record holds.
    rest_left_ = glm::clamp(record.recovery_left.value_or(0), 0.0f, rest_s);
    hp = resting() ? 0 : max_hp * glm::clamp(record.health_fraction.value_or(1), 0.0f, 1.0f);
}

// Growing doesn't heal a companion: it keeps its share of health.
void Pet::follow_record(const PetRecord& record, int level) {
    record_ = record;
    record_.chassis = sound(record.chassis);
    plan_ = bonds::companion_build(record);
    const CaptureProfile& body = record_.chassis;
    // The share must be taken before max_hp changes below: 30 of 60 health is a half, so growth to
    // 80 leaves it with 40.
    const float share = hp / std::max(max_hp, 1.0f);
    const float bond = 1 + bonds::power_per_level * static_cast<float>(bonds::bond_level(record) - 1);
    const float grown = static_cast<float>(progression::power_mult(level, body.power_edge)) * bond *
                        static_cast<float>(record.roll_pct) / 100;
    level_ = level;
    max_hp = body.base_hp * grown;
    damage_ = body.base_damage * grown;
    hp = max_hp * share;
}

void Pet::enter() {
    stage().companions.add(*this);
    // Comes before show(), which mixes the tint from the one that dress() stores.
    dress();
    show();
}

Bilingual Pet::localized_name() const { return companions::name_of(record_); }

// --- being hurt, and resting ---

std::optional<ShotContact> Pet::sweep_projectile(const ShotSweep& shot) const {
    return resting() ? std::nullopt : Body::sweep_projectile(shot);
}

void Pet::take_damage(const Hit& hit) {
    if (resting() || leaving() || hit.amount <= 0) return;
    stage().tell(Hurt{*this, hit});
    hp = std::max(hp - hit.amount, 0.0f);
    flash_ = 1;
    // Measured against full health, not what is left: with a maximum of 50, a hit of 10 or more is
    // heavy.
    const bool heavy = hit.amount >= heavy_wound * max_hp;
    motion_.hit(hit.direction, heavy);
    if (hit.kind != HitKind::field)
        stage().tell(WoundContact{
            .at = place,
            .direction = hit.direction,
            .material = spirit_ ? Material::spirit
                                : wound_material(archetype_of(kind_from_word(record_.chassis.archetype)),
                                                 record_.bundle),
            .heavy = heavy,
            .by_shot = hit.kind == HitKind::bolt});
    if (hp > 0) return;
    if (spirit_) return vanish();
    rest_left_ = rest_s;
    target_ = {};
    clear_fight();
    dismiss_summons();
    say("msg_companion_downed");
}

void Pet::recover(float seconds) {
    if (!resting()) return;
    rest_left_ = counted_down(rest_left_, seconds);
    // Passed only by the call that ends the rest, so the refill and the message happen once for
    // each rest.
    if (resting()) return;
    hp = max_hp;
    clear_fight();
    say("msg_companion_recovered");
}

void Pet::say(std::string_view key) const {
    stage().tell(
        FloatingText{place - Vec2(0, 20), std::string(key), words_over_it, {companions::call_name(record_)}});
}

void Pet::drop_cast() {
    cast_ = {};
    windup_left_ = 0;
}

void Pet::clear_fight() {
    drop_cast();
    haste_left_ = 0;
    haste_ = 1;
    used_once_.clear();
    // Only equipped skills become ready. One that was taken off keeps its entry, so putting it
    // back on doesn't make it ready early.
    for (const CompanionSkillDef* skill : plan_.definitions) cooldowns_.erase(skill);
}

// --- moving between places ---

void Pet::relocate_at(Vec2 at) {
    teleport(at);
    target_ = {};
    drop_cast();
    dismiss_summons();
}

void Pet::inherit_travel_state(const Pet& origin) {
    // Carries over the share, not the amount, because the two maxima may differ: 45 of 90 there
    // becomes half of max_hp here. A resting origin has 0 health, which agrees with the rest time
    // copied next.
    hp = max_hp * glm::clamp(origin.hp / std::max(origin.max_hp, 1.0f), 0.0f, 1.0f);
    rest_left_ = origin.rest_left_;
    target_ = {};
    drop_cast();
    cooldown_ = origin.cooldown_;
    haste_left_ = origin.haste_left_;
    haste_ = origin.haste_;
    used_once_ = origin.used_once_;
    cooldowns_ = origin.cooldowns_;
}

void Pet::dismiss() {
    dismiss_summons();
    leave();
}

void Pet::dismiss_summons() {
    // The list is emptied before the loop, so nothing that leave() sets off can change what is
    // being walked. Spirits already gone aren't found and are skipped.
    for (Ref<Pet> spirit : std::exchange(summons_, {}))
        if (Pet* called = stage().find(spirit)) called->leave();
}

// Ends a spirit whose time is over, or that was struck down.
void Pet::vanish() {
    stage().tell(Burst{
        .at = place, .amount = 10, .lifetime = 0.35f, .v_min = 20, .v_max = 70, .colour = {0.68f, 0.45f, 1}});
    leave();
}

}
