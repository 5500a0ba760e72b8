#include "game/combat/cast.hpp"
#include "game/skills/guise_groups.hpp"
#include "game/stage/colours.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float thrust_arc_deg = 55;

// Spells can be cast from a flying mount, but weapons need both feet on the ground.
bool is_free_to_cast(Hunter& hunter, const SkillDef& def) {
    if (def.kind == SkillKind::none || def.kind == SkillKind::projectile_fan) return false;
    if (def.kind == SkillKind::ground_burst && hunter.ground_bursts.is_pending(def.id)) return false;
    if (def.kind == SkillKind::melee_sequence && hunter.melee_sequence.running()) return false;
    const bool from_the_air = !def.is_weapon_blow() && def.params.element != Element::steel;
    return (hunter.mounting.flying() && from_the_air) || hunter.mounting.dismount();
}

// Also spends the charge, whether the skill hits or not.
float settle_damage(Hunter& hunter, const SkillDef& def, bool crit) {
    const HunterStats& stats = hunter.stats;
    float damage = stats.damage_of(def) * hunter.damage_multiplier(crit);
    if (def.charge_spend && hunter.charge_stacks > 0) {
        damage *= 1 + stats.charge_per_stack * static_cast<float>(hunter.charge_stacks);
        hunter.charge_stacks = 0;
    }
    return damage;
}

void strike_a_pose(Hunter& hunter, const SkillDef& def, Vec2 aim) {
    const std::optional<CastPose> pose = pose_of(def, aim, !hunter.mounting.mounted());
    if (!pose) return;
    hunter.play_action(pose->action, pose->seconds);
    hunter.motion = pose->motion;
}

bool run(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    switch (cast.def->kind) {
        case SkillKind::melee_arc:
        case SkillKind::cone: return cast_arc(cast);
        case SkillKind::nova: return cast_nova(cast);
        case SkillKind::projectile: return cast_projectile(cast);
        case SkillKind::chain: return cast_chain(cast);
        case SkillKind::dash_strike: return cast_dash(cast);
        case SkillKind::buff: return cast_buff(cast);
        case SkillKind::field: return cast_field(cast);
        case SkillKind::melee_sequence:
            hunter.melee_sequence.start(hunter, cast.def, cast.aim, cast.damage);
            return false;
        case SkillKind::ground_burst:
            hunter.ground_bursts.cast(hunter, cast.def, cast.damage, cast.at);
            return false;
        case SkillKind::none:
        case SkillKind::projectile_fan: break;
    }
    return false;
}

bool shows_crit(SkillKind kind) {
    return kind == SkillKind::melee_arc || kind == SkillKind::cone || kind == SkillKind::nova ||
           kind == SkillKind::chain || kind == SkillKind::dash_strike;
}

// The remaining burn of a body explodes.
void detonate(Hunter& hunter, const SkillDef& def, Vec2 at, float total) {
    const float radius = (def.detonate->radius > 0 ? def.detonate->radius : 2.2f) * tile_size;
    Stage& stage = hunter.stage();
    stage.tell(CastEffect{
        .shape = CastShape::nova, .who = hunter.id(), .at = at, .radius = radius, .tone = Tone::ember});
    stage.tell(ShaderBurst{.kind = ShaderKind::firestorm, .at = at, .size = 2 * radius, .life = 0.55f});
    stage.tell(HeatHaze{.at = at, .radius = 1.3f * radius, .strength = 2.6f, .life = 0.7f});
    stage.tell(PlaySfx{Sfx::hit, at, -6});
    hunter.for_foes_within(at, radius, [&](Body& foe, Vec2 away) {
        foe.take_damage({.amount = total,
                         .direction = away,
                         .type = DamageType::fire,
                         .source = stage.ref<Body>(hunter),
                         .by = def.id});
    });
}

}

std::optional<CastPose> pose_of(const SkillDef& def, Vec2 aim, bool on_foot) {
    const SkillParams& params = def.params;
    CastPose pose;
    switch (def.kind) {
        case SkillKind::melee_arc: {
            const bool narrow = def.number(Param::arc_deg) <= thrust_arc_deg;
            const bool thrust = params.pattern == SkillPattern::line_strike ||
                                (params.pattern != SkillPattern::crosscut && narrow);
            pose = {thrust ? HunterAction::attack : HunterAction::heavy, thrust ? 0.17f : 0.28f, {}};
            pose.motion.lean(aim, 1, thrust);
            return pose;
        }
        case SkillKind::dash_strike:
            pose = {HunterAction::dodge, 0.24f, {}};
            pose.motion.lean(aim, 1, false);
            return pose;
        case SkillKind::melee_sequence: return std::nullopt;
        case SkillKind::nova:
        case SkillKind::buff:
        case SkillKind::field:
            if (params.advanced_fx && params.element == Element::steel) {
                pose = {HunterAction::heavy, 0.32f, {}};
                pose.motion.lean(aim, 1.4f, false);
                return pose;
            }
            pose.action = HunterAction::call;
            pose.motion.pulse({0, 0}, on_foot);
            return pose;
        case SkillKind::ground_burst:
            pose.action = HunterAction::call;
            if (def.number(Param::count) > 1) pose.seconds = def.number(Param::delay);
            break;
        case SkillKind::projectile:
            if (params.element == Element::steel) pose.action = HunterAction::attack;
            break;
        default: break;
    }
    pose.motion.pulse(aim, on_foot);
    return pose;
}

Hit Cast::hit(Vec2 direction) const {
    return {.amount = damage,
            .direction = direction,
            .type = element().damage,
            .source = hunter.stage().ref<Body>(hunter),
            .by = def->id};
}

void Cast::touch_ground(std::span<const Vec2> points, float radius, Vec2 axis) const {
    hunter.stage().terrain_touched(
        {params().terrain_cast, points, radius, damage, axis, hunter.stage().ref<Body>(hunter)});
}

int grade_of(const SkillDef& def) { return def.min_level >= 100 ? 2 : def.min_level >= 60 ? 1 : 0; }

bool has_combo_bonus(const SkillDef& def) {
    return def.charge_spend || def.detonate || !def.bonus_vs.empty() || !def.consumes.empty();
}

void tell_cast(const Body& hunter, const SkillDef& def, CastEffect how) {
    how.who = hunter.id();
    how.guise = def.params.cast_style;
    how.grade = grade_of(def);
    how.tone = row_of(def.params.element).tone;
    how.tint = def.params.tint();
    hunter.stage().tell(how);
}

void tell_advanced_cast(Stage& stage, const SkillDef& def, AdvancedCast how) {
    constexpr std::size_t most_contacts = 6;
    how.motif = *def.params.advanced_fx;
    how.tone = row_of(def.params.element).tone;
    how.tint = def.params.tint();
    how.cuts = def.is_weapon_blow();
    how.guise = def.params.cast_style;
    how.grade = grade_of(def);
    if (how.contacts.size() > most_contacts) how.contacts.resize(most_contacts);
    stage.tell(how);
}

bool use_skill(Hunter& hunter, const SkillDef& skill, Vec2 at) {
    if (!hunter.can_act() || hunter.cooldowns.left(skill.id) > 0) return false;
    const bool innate = skill.id == innate::threefold_shot;
    const SkillRef def = innate ? std::make_shared<const SkillDef>(skill)
                                : hunter.build.effective_skill_def(skill, hunter.stats.cdr_mult);
    if (!is_free_to_cast(hunter, *def)) return false;
    hunter.mounting.cancel_preparation();

    const Vec2 aim = def->kind == SkillKind::projectile
                         ? ground_aim::projectile_heading(hunter.hand(), hunter.projectile_target(at))
                         : ground_aim::projectile_heading(hunter.place, at);
    const bool crit = hunter.roll_crit(def->number(Param::crit_bonus));
    const float damage = settle_damage(hunter, *def, crit);
    const Cast cast{hunter, def, aim, at, damage, crit};
    hunter.face(aim);
    strike_a_pose(hunter, *def, aim);
    const bool struck = run(cast);

    if (def->charge_gain > 0 && hunter.stats.has_charge)
        hunter.charge_stacks = std::min(hunter.charge_stacks + def->charge_gain, hunter.stats.charge_max);
    if (innate) return true;  // the class slot has its own cooldown
    const float cooldown = hunter.stats.cooldown_of(*def);
    hunter.cooldowns.start(def->id, def->kind == SkillKind::chain && !struck ? cooldown / 2 : cooldown);
    if (crit && struck && shows_crit(def->kind))
        cast.tell(FloatingText{hunter.place - Vec2(0, 34), "msg_crit", colours::gold});
    return true;
}

void skill_hit(Hunter& hunter, Body& body, Hit hit, const SkillDef& def, std::optional<Status> passed_over) {
    for (const auto& [status, bonus] : def.bonus_vs)
        if (body.has_status(status)) hit.amount *= bonus;
    const float hp_before = body.hp;
    const Vec2 at = body.place;
    hit.legend = hit.quiet && def.legendary_cast;
    body.take_damage(hit);
    if (hit.quiet && body.hp < hp_before)
        hunter.stage().tell(
            DamageNumber{.at = at - Vec2(0, 18), .amount = hp_before - body.hp, .colour = colours::damage});

    if (const Guise guise = def.params.cast_style; mark_guises.has(guise))
        hunter.stage().tell(SkillMark{body.id(), guise, row_of(def.params.element).tone});
    for (Status status : def.applies)
        if (status != passed_over)
            body.apply_status(status, hunter.stats.status_dps(status), status_seconds(status), hit.source);
    for (Status status : def.consumes) body.clear_status(status);
    if (def.spread) body.spread_ignite((def.spread->radius > 0 ? def.spread->radius : 2.5f) * tile_size);
    if (!def.detonate) return;
    if (const float total = body.statuses.detonate() * def.detonate->mult; total > 0)
        detonate(hunter, def, at, total);
}

CastShape burst_shape(std::string_view skill_id, CastShape usual) {
    if (skill_id == "core.skill.undertow_mark") return CastShape::undertow;
    return skill_id == "core.skill.eclipse_break" ? CastShape::eclipse : usual;
}

Afterimage dash_afterimage(const Hunter& hunter, Vec2 way) {
    return {.who = hunter.id(), .life = 0.15f, .tint = Color(0xbba7ff, 0.6f), .way = way};
}

void strike_with_echo(const Cast& cast, const std::vector<Body*>& targets, Vec2 from) {
    const std::optional<Status> mark = cast.params().echo_status;
    Body* marked = nullptr;
    for (Body* body : targets)
        if (mark && body->has_status(*mark) &&
            (!marked || glm::distance(body->place, from) < glm::distance(marked->place, from)))
            marked = body;
    const Vec2 marked_at = marked ? marked->place : Vec2(0);
    for (Body* body : targets)
        skill_hit(cast.hunter, *body, cast.hit(cast.aim), *cast.def, body == marked ? mark : std::nullopt);
    if (!marked) return;

    marked->clear_status(*mark);
    const float radius = cast.pixels(Param::echo_radius);
    tell_cast(cast.hunter, *cast.def, {.shape = CastShape::echo, .at = marked_at, .radius = radius});
    cast.hunter.for_foes_within(marked_at, radius, [&](Body& foe, Vec2 away) {
        if (std::ranges::find(targets, &foe) != targets.end()) return;
        Hit echo = cast.hit(away);
        echo.amount *= cast.def->number(Param::echo_mult);
        foe.take_damage(echo);
    });
}

std::vector<Vec2> places_of(const std::vector<Body*>& bodies) {
    std::vector<Vec2> places;
    for (const Body* body : bodies) places.push_back(body->place);
    return places;
}

void touch_ground_along(const Cast& cast, Vec2 from, Vec2 to, float radius) {
    if (cast.params().terrain_cast.empty()) return;
    const int steps = std::max(1, static_cast<int>(std::ceil(glm::distance(from, to) / 8)));
    std::vector<Vec2> points;
    for (int i = 0; i <= steps; ++i)
        points.push_back(lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
    cast.touch_ground(points, radius);
}

}
