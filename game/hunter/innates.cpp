#include "game/hunter/innates.hpp"

#include "game/combat/projectile.hpp"
#include "game/combat/use_skill.hpp"
#include "game/content/effect_catalog.hpp"
#include "game/hunter/hunter.hpp"

namespace qf {

namespace {

constexpr float whirlwind_radius = 2.6f, frost_nova_radius = 3.3f;  // tiles
constexpr int knife_count = 5;
constexpr float knife_arc_deg = 56, knife_speed = 15;  // degrees; tiles a second

// How many bodies each knife of the rogue's fan pierces.
int fan_pierce_count() {
    static const int count = [] {
        for (const EffectGroup& group : effect_catalog().groups)
            for (const EffectEntry& entry : group.entries)
                if (entry.key == "fan_of_knives") return entry.pierce_count;
        return 0;
    }();
    return count;
}

SkillDef class_innate(const HunterStats& stats) {
    SkillDef def;
    SkillParams& params = def.params;
    switch (stats.kit) {
        case ClassKit::archer:
            def.id = innate::threefold_shot;
            def.kind = SkillKind::projectile;
            params.element = Element::arrow;
            params[Param::speed] = 22;
            params[Param::lifetime] = 0.82f;
            params[Param::count] = 3;
            params[Param::spread_deg] = 34;
            params[Param::mult] = class_blow(stats).mult;
            break;
        case ClassKit::mage:
            def.id = innate::frost_nova;
            def.kind = SkillKind::nova;
            params[Param::radius] = frost_nova_radius;
            break;
        case ClassKit::rogue:
            def.id = innate::fan_of_knives;
            def.kind = SkillKind::projectile_fan;
            params[Param::range] = knife_speed * stats.knife_lifetime;
            params[Param::arc_deg] = knife_arc_deg;
            params[Param::count] = knife_count;
            break;
        case ClassKit::melee:
            def.id = innate::whirlwind;
            def.kind = SkillKind::nova;
            params[Param::radius] = whirlwind_radius;
            break;
    }
    return def;
}

SkillDef shadow_rend_def(const HunterStats& stats) {
    SkillDef def;
    def.id = innate::shadow_rend;
    def.kind = SkillKind::melee_arc;
    def.params[Param::reach] = stats.rend_reach / tile_px;
    def.params[Param::arc_deg] = stats.rend_arc_deg;
    return def;
}

}

InnateBlow class_blow(const HunterStats& stats) {
    switch (stats.kit) {
        case ClassKit::archer: return {0.6f, Power::spell};
        case ClassKit::mage: return {0.7f, Power::spell};
        case ClassKit::rogue: return {0.5f * stats.basic_attack_mult, Power::weapon};
        case ClassKit::melee: break;
    }
    return {0.8f * stats.basic_attack_mult, Power::weapon};
}

void tell_whirlwind(const Body& hunter, Vec2 way) {
    constexpr float radius = whirlwind_radius * tile_px;
    Stage& stage = hunter.stage();
    stage.tell(PlaySfx{Sfx::swing, hunter.place, -6});
    for (CastShape shape : {CastShape::circle, CastShape::tornado, CastShape::shockwave})
        stage.tell(CastEffect{.shape = shape, .who = hunter.id(), .at = hunter.place, .radius = radius});
    stage.tell(BladeArc{.who = hunter.id(),
                        .at = hunter.place,
                        .direction = way,
                        .reach = radius,
                        .arc_deg = 360,
                        .life = 0.28f});
    stage.tell(ShaderBurst{.kind = ShaderKind::vortex,
                           .at = hunter.place,
                           .direction = way,
                           .size = 2 * radius,
                           .life = 0.55f,
                           .tone = Tone::blade});
}

void tell_frost_nova(const Body& hunter) {
    hunter.stage().tell(PlaySfx{Sfx::bolt, hunter.place, -8});
    hunter.stage().tell(CastEffect{.shape = CastShape::nova,
                                   .who = hunter.id(),
                                   .at = hunter.place,
                                   .radius = frost_nova_radius * tile_px,
                                   .tone = Tone::frost});
}

void tell_rend(const Body& hunter, Vec2 way, float reach, float arc_deg) {
    Stage& stage = hunter.stage();
    const Vec2 middle = hunter.place + way * (reach / 2);
    const float inside = reach / 2 * std::sin(glm::radians(arc_deg) / 2);
    stage.tell(PlaySfx{Sfx::swing, hunter.place, -4});
    stage.tell(ShaderBurst{.kind = ShaderKind::vortex,
                           .at = middle,
                           .direction = way,
                           .size = 2 * inside,
                           .life = 0.5f,
                           .tone = Tone::umbral});
    stage.tell(
        ShaderBurst{.kind = ShaderKind::umbra, .at = middle, .size = inside * std::sqrt(2.0f), .life = 0.8f});
    stage.tell(BladeArc{.who = hunter.id(),
                        .at = hunter.place,
                        .direction = way,
                        .reach = reach,
                        .arc_deg = arc_deg,
                        .tone = Tone::umbral});
    stage.tell(CastEffect{.shape = CastShape::shockwave,
                          .who = hunter.id(),
                          .at = middle,
                          .radius = inside,
                          .tone = Tone::umbral});
    stage.tell(ScreenPulse{0.8f, hunter.id()});
}

SkillRef innate_skill(CastSlot slot, const HunterStats& stats) {
    if (slot == class_slot) return std::make_shared<const SkillDef>(class_innate(stats));
    return slot == bestial_slot ? std::make_shared<const SkillDef>(shadow_rend_def(stats)) : nullptr;
}

bool Hunter::execute_innate_cast(CastSlot slot, Vec2 at) {
    if (!can_act() || cast_slot_cd(slot) > 0) return false;
    if (slot == bestial_slot) {
        if (stage().host.stones() < 1 || !mounting.dismount())
            return false;  // requires a stone, but doesn't spend it
        mounting.cancel_preparation();
        shadow_rend(at);
        return true;
    }
    if (slot != class_slot) return false;
    const bool from_the_air = stats.kit == ClassKit::mage && mounting.flying();
    if (!from_the_air && !mounting.dismount()) return false;
    mounting.cancel_preparation();
    if (stats.kit == ClassKit::archer && !use_skill(*this, *innates_[0], at)) return false;
    timers_.class_skill = stats.class_skill_cd_s;
    if (stats.kit == ClassKit::mage) frost_nova();
    if (stats.kit == ClassKit::rogue) fan_of_knives(at);
    if (stats.kit == ClassKit::melee) whirlwind();
    return true;
}

float Hunter::innate_damage(bool crit) const {
    const InnateBlow blow = class_blow(stats);
    return damage_of(blow.mult, blow.power, crit);
}

void Hunter::whirlwind() {
    constexpr float radius = whirlwind_radius * tile_px;
    const float damage = innate_damage(roll_crit());
    const bool touched = for_foes_within(place, radius, [&](Body& foe, Vec2 away) {
        foe.take_damage({.amount = damage,
                         .direction = away,
                         .source = stage().ref<Body>(*this),
                         .by = innate::whirlwind});
        foe.shove(away, 8);
        leave_class_effect(foe);
    });
    if (touched) leech(damage);
    play_action(HunterAction::spin, 0.28f);
    motion.spin();

    tell_whirlwind(*this, swing_direction_);
    if (!touched) return;
    stage().tell(Hitstop{});
    stage().tell(Shake{3, place});
}

void Hunter::frost_nova() {
    constexpr float radius = frost_nova_radius * tile_px;
    const float damage = innate_damage();
    const bool touched = for_foes_within(place, radius, [&](Body& foe, Vec2 away) {
        foe.take_damage({.amount = damage,
                         .direction = away,
                         .type = DamageType::frost,
                         .source = stage().ref<Body>(*this),
                         .by = innate::frost_nova});
        foe.apply_slow(1.5f);
    });
    play_action(HunterAction::call, 0.24f);
    motion.pulse({0, 0}, !mounting.mounted());
    tell_frost_nova(*this);
    if (touched) stage().tell(Shake{2.5f, place});
}

void Hunter::fan_of_knives(Vec2 at) {
    const Vec2 target = projectile_target(at), heading = ground_aim::projectile_heading(hand(), target);
    face(heading);
    play_action(HunterAction::attack, 0.2f);
    motion.pulse(heading, true);
    for (int i = 0; i < knife_count; ++i) {
        const float turn = glm::radians(knife_arc_deg) * projectile_arcs::share_of_spread(i, knife_count);
        auto knife = std::make_unique<Projectile>(ShotMaterial::of(Element::steel));
        knife->set_shooter(*this, true, innate::fan_of_knives);
        knife->place = hand();
        knife->velocity = Transform::turn(turn)(heading) * (knife_speed * tile_px);
        knife->lifetime = stats.knife_lifetime;
        knife->damage = innate_damage();
        knife->pierces = fan_pierce_count();
        knife->leave_hand(*this, glm::distance(hand(), target));
        knife->compact_flight = i != knife_count / 2;
        knife->guise = Guise::dagger;
        stage().add(std::move(knife));
    }
    const Vec2 before = place + heading * 12.0f;
    stage().tell(PlaySfx{Sfx::swing, place, -6});
    stage().tell(CastEffect{.shape = CastShape::arc_slash,
                            .who = id(),
                            .at = before,
                            .to = before + heading,
                            .tone = Tone::steel});
    stage().tell(CastEffect{.shape = CastShape::ribbon_arc,
                            .who = id(),
                            .at = before,
                            .to = before + heading,
                            .arc_deg = glm::degrees(1.4f),
                            .width = 5,
                            .tone = Tone::steel});
}

void Hunter::shadow_rend(Vec2 at) {
    timers_.rend = stats.rend_cd_s;
    const Vec2 direction = ground_aim::projectile_heading(place, at);
    face(direction);
    play_action(HunterAction::heavy, 0.28f);
    motion.lean(direction, 1.35f, false);

    tell_rend(*this, direction, stats.rend_reach, stats.rend_arc_deg);
    const bool touched = arc_hit({.direction = direction,
                                  .reach = stats.rend_reach,
                                  .arc_deg = stats.rend_arc_deg,
                                  .power = Power::beast,
                                  .rune = stats.rune_rend,
                                  .by = innate::shadow_rend});
    if (stats.rune_rend == Rune::echoes) echoes.add({AttackEcho::Kind::rend, direction});
    if (!touched) return;
    stage().tell(Hitstop{});
    stage().tell(Shake{3, place});
}

}
