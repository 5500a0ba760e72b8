#include "game/hunter/player_bot.hpp"

#include "game/combat/projectile.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

void PlayerBot::play(float notices) {
    Intent& intent = hunter_.intent;
    const Body* foe = nearest_foe(notices);
    fights_ = foe != nullptr;
    intent.move = {0, 0};
    intent.hold(Act::attack, fights_ && !strays());
    if (!foe) return dodge();
    const Vec2 way = foe->place - hunter_.place;
    const float distance = glm::length(way) - foe->body_radius;
    const bool ranged = hunter_class(hunter_.build.class_id()).shoots();
    intent.aim = foe->shot_target();
    if (distance > (ranged ? 90 : 14)) intent.move = direction_of(way);
    if (ranged && distance < 40) intent.move = -direction_of(way);
    const auto steps_a_key = static_cast<std::uint64_t>(std::lround(habits_.key_every_s / Body::step_s));
    if (casts_ && !strays() && hunter_.stage().step_count % steps_a_key == 0) press_best(*foe, distance);
    if (hunter_.hp < hunter_.max_hp / 2) sip(foe->place);
    dodge();
}

bool PlayerBot::strays() const {
    const float round_s = habits_.strikes_s + habits_.strays_s;
    return std::fmod(static_cast<float>(hunter_.stage().step_count) * Body::step_s, round_s) >
           habits_.strikes_s;
}

void PlayerBot::sip(Vec2 from) {
    if (hunter_.flask.charges() > 0 && steps_back_s_ < habits_.steps_back_s) {
        steps_back_s_ += Body::step_s;
        hunter_.intent.move = direction_of(hunter_.place - from);
        hunter_.intent.hold(Act::attack, false);
    } else {
        steps_back_s_ = 0;
        hunter_.drink_flask();
    }
}

const Body* PlayerBot::nearest_foe(float within) const {
    const Body* nearest = nullptr;
    for (const Body& foe : hunter_.stage().foes_of(hunter_))
        if (const float distance = glm::distance(foe.place, hunter_.place);
            !foe.bystander && distance < within)
            nearest = &foe, within = distance;
    return nearest;
}

static bool reaches(const SkillDef& skill, float distance) {
    if (skill.kind == SkillKind::buff) return true;
    const CastGeometry shape = ground_aim::shape(skill);
    return distance <= std::max(shape.reach, shape.radius);
}

static float worth(const SkillDef& skill, const Body& foe) {
    if (skill.kind == SkillKind::buff) return 100;
    float worth = skill.number(Param::mult);
    for (auto [status, bonus] : skill.bonus_vs)
        if (foe.has_status(status)) worth *= bonus;
    const bool opens =
        std::ranges::any_of(skill.applies, [&](Status status) { return !foe.has_status(status); });
    return worth * (opens ? 1.5f : 1);
}

void PlayerBot::press_best(const Body& foe, float distance) {
    CastSlot best = -1;
    float most = 0;
    for (CastSlot slot = 0; slot <= class_slot; ++slot) {
        if (hunter_.cast_slot_cd(slot) > 0) continue;
        const SkillRef skill = hunter_.effective_cast_skill(slot);
        if (!skill || !reaches(*skill, distance) || waits(*skill, foe)) continue;
        if (const float value = worth(*skill, foe); value > most) most = value, best = slot;
    }
    if (best >= 0) hunter_.intent.cast(best, foe.shot_target());
}

// Briefly holds a skill back if another one that is almost ready would make it stronger.
bool PlayerBot::waits(const SkillDef& skill, const Body& foe) const {
    const bool wants_charge = skill.charge_spend && hunter_.charge_stacks < hunter_.stats.charge_max;
    for (CastSlot slot = 0; slot < class_slot; ++slot) {
        const SkillRef other = hunter_.cast_slot_cd(slot) < 1 ? hunter_.effective_cast_skill(slot) : nullptr;
        if (!other || other->id == skill.id) continue;
        if (wants_charge && other->charge_gain > 0) return true;
        for (Status status : other->applies)
            if (skill.bonus_vs.contains(status) && !foe.has_status(status)) return true;
    }
    return false;
}

static Vec2 perpendicular_towards(Vec2 line, Vec2 offset) {
    const Vec2 side = -left_of(line);
    return glm::dot(offset, side) < 0 ? -side : side;
}

// The last half second is enough to leave the edge of a warned area. Until then, a bot that has a foe keeps
// fighting.
void PlayerBot::avoid() {
    constexpr float soon_s = 0.5f, room = 4;
    const float reach = hunter_.body_radius + room;
    Vec2 out{0, 0};
    for (const Telegraphs::Desc& warning : hunter_.stage().telegraphs.all()) {
        const Footprint& ground = warning.ground;
        if (!warning.is_danger() || warning.t < habits_.reaction_s || (fights_ && warning.left() > soon_s) ||
            !ground.touches(hunter_.place, reach))
            continue;
        const Vec2 offset = hunter_.place - ground.at;
        out += ground.shape == Footprint::Shape::circle ? direction_of(offset + Vec2(0, 0.1f))
                                                        : perpendicular_towards(ground.direction, offset);
    }
    for (const Projectile& shot : hunter_.stage().hostile_shots) {
        const Vec2 heading = direction_of(shot.velocity), offset = hunter_.place - shot.place;
        const Footprint flies =
            Footprint::lane(shot.place, shot.place + shot.velocity * soon_s, shot.body_radius);
        if (flies.touches(hunter_.place, reach)) out += perpendicular_towards(heading, offset);
    }
    if (out != Vec2(0)) hunter_.intent.move = direction_of(out);
}

void PlayerBot::dodge() {
    if (!dodges_) return;
    avoid();
    int number = 0;
    for (const Telegraphs::Desc& warning : hunter_.stage().telegraphs.all()) {
        ++number;
        const bool lands = warning.active && warning.t >= habits_.reaction_s &&
                           warning.duration - warning.t < 0.1f &&
                           warning.ground.touches(hunter_.place, hunter_.body_radius);
        if (lands && !hunter_.dodge.running() && (hunter_.stage().step_count / 60 + number) % 3 > 0)
            hunter_.intent.press(Act::dodge);
    }
}

}
