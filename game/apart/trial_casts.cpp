#include "game/apart/trial_casts.hpp"

#include "game/apart/trial_visuals.hpp"
#include "game/combat/cast.hpp"
#include "game/hunter/innates.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

using Visual = TrialState::Visual;

// Casts are recognised by when and where they began.
const Visual* known_as(const Visual& cast, const TrialState& now, const TrialState& before) {
    auto began = [](const TrialState& state, const Visual& seen) {
        return state.tick - seen.total + seen.left;
    };
    const auto known = std::ranges::find_if(before.visuals, [&](const Visual& other) {
        return other.left > 0 && other.kind == cast.kind && other.from == cast.from &&
               began(before, other) == began(now, cast);
    });
    return known == before.visuals.end() ? nullptr : &*known;
}

bool falls(const Visual& star) {  // whether its warning is over
    return kind_of(star) == TrialVisual::star_falls || (star.to.x > 0 && star.left <= star.to.x);
}

bool is_star(TrialVisual kind) {
    return kind == TrialVisual::star_falls || kind == TrialVisual::meteor_falls;
}

// Effects that only follow from a blow don't count as one.
bool is_blow(TrialVisual kind) {
    using enum TrialVisual;
    constexpr std::array others{chain,     refill, ward,         field,  conduction,
                                rock_lift, steam,  mastery_link, contact};
    return std::ranges::find(others, kind) == others.end();
}

// The tip of an arc. The distance from `from` to `to` is its angle in degrees.
Vec2 tip_of(const Visual& arc) { return arc.from + direction_of(arc.to - arc.from) * arc.radius; }

}

void TrialCasts::tell(const TrialUpdate& now, const TrialUpdate& before) {
    const Body* hunter = stage_.find(trial_bodies::hunter);
    if (!hunter) return;
    struck_.clear(), begun_.clear();
    for (std::size_t nth = 0; nth < now.state.foes.size(); ++nth)
        if (now.state.foes[nth].hp < before.state.foes[nth].hp) struck_.push_back(before.state.foes[nth].at);
    if (const SkillDef* buff = skills_.just_cast(); buff && buff->kind == SkillKind::buff)
        tell_buff(*hunter, *buff);

    for (const Visual& cast : now.state.visuals) {
        if (cast.left <= 0 || is_shot(cast)) continue;
        const Visual* known = known_as(cast, now.state, before.state);
        if (is_star(kind_of(cast))) {
            if (!known) tell_star(cast, Starfall::Moment::armed);
            if (falls(cast) && !(known && falls(*known))) tell_star(cast, Starfall::Moment::descent);
        } else if (!known && cast.hostile > 0) {
            tell_foes(cast);
        } else if (!known) {
            if (is_blow(kind_of(cast))) begun_.push_back(cast);
            tell_own(cast, *hunter);
        }
    }
    if (!begun_.empty() && !struck_.empty()) stage_.tell(Shake{2, hunter->place});
}

// --- casts of the hunter ---

const SkillDef* TrialCasts::skill_behind(const Visual& cast) const {
    switch (kind_of(cast)) {
        case TrialVisual::star_falls:
        case TrialVisual::star_lands:
        case TrialVisual::meteor_falls:
        case TrialVisual::meteor_lands:
        case TrialVisual::reaper_charge:
        case TrialVisual::reaper_bolt: return skills_.last(SkillKind::ground_burst);
        case TrialVisual::omnislash:
        case TrialVisual::rune_sweep:
        case TrialVisual::rune_charge:
        case TrialVisual::rune_storm:
        case TrialVisual::rune_fire: return skills_.last(SkillKind::melee_sequence);
        case TrialVisual::mastery_link:
            return skills_.in(static_cast<std::size_t>(std::max(cast.radius, 0.0f)) - 1);
        default: return skills_.just_cast();
    }
}

void TrialCasts::tell_own(const Visual& cast, const Body& hunter) {
    const SkillDef* skill = skill_behind(cast);
    const float life = cast.total * trial_tick_s;
    auto reaction = [&](ReactionKind kind) {
        stage_.tell(ElementReactions{{{cast.from, cast.radius, 0, kind}}});
    };
    switch (kind_of(cast)) {
        case TrialVisual::advanced: return tell_advanced(cast);
        case TrialVisual::swing:
        case TrialVisual::basic_sector: return tell_blade(cast, hunter, skill);
        case TrialVisual::star_lands:
        case TrialVisual::meteor_lands: return tell_star(cast, Starfall::Moment::impact);
        case TrialVisual::chain: return stage_.tell(SparkLinks{{cast.from, cast.to}});
        case TrialVisual::mastery_link:
            return stage_.tell(SparkLinks{{cast.from, cast.to},
                                          skill ? row_of(skill->params.element).tone : Tone::storm,
                                          skill ? skill->params.tint() : Color()});
        case TrialVisual::refill:
            return stage_.tell(Aura{.who = hunter.id(), .tone = refill_tone, .life = life});
        case TrialVisual::ward: return stage_.tell(Aura{.who = hunter.id(), .tone = ward_tone, .life = life});
        case TrialVisual::contact: return shots_.strike(cast.from, cast.to - cast.from);
        case TrialVisual::conduction: return reaction(ReactionKind::conduction);
        case TrialVisual::rock_lift: return reaction(ReactionKind::rock_lift);
        case TrialVisual::steam: return reaction(ReactionKind::steam);
        case TrialVisual::field: return;  // shown with the ground
        default: return tell_shape(cast, hunter, skill);
    }
}

void TrialCasts::tell_blade(const Visual& cast, const Body& hunter, const SkillDef* skill) {
    const WornLook& worn = *std::get<const HunterLook*>(hunter.look())->worn;
    const Vec2 way = direction_of(cast.to - cast.from);
    const float arc_deg = glm::length(cast.to - cast.from);
    if (skills_.just_cast_innate() == bestial_slot) return tell_rend(hunter, way, cast.radius, arc_deg);
    if (skills_.just_cast_innate() == class_slot && skills_.kit() == ClassKit::melee)
        return tell_whirlwind(hunter, way);
    BladeArc blade{.who = hunter.id(),
                   .at = cast.from,
                   .direction = way,
                   .reach = cast.radius,
                   .arc_deg = arc_deg,
                   .tone = worn.attack_fire ? Tone::ember : Tone::blade,
                   .thrust = skills_.kit() == ClassKit::rogue,
                   .life = cast.total * trial_tick_s};
    if (skill && skill->kind == SkillKind::melee_arc) {
        blade.tone = row_of(skill->params.element).tone;
        blade.tint = skill->params.tint();
        blade.heavy = has_combo_bonus(*skill);
        blade.guise = skill->params.cast_style;
    }
    stage_.tell(blade);
    stage_.tell(PlaySfx{Sfx::swing, cast.from, -10});
}

void TrialCasts::tell_shape(const Visual& cast, const Body& hunter, const SkillDef* skill) {
    const TrialVisual kind = kind_of(cast);
    CastEffect shown{
        .shape = shape_of(kind), .who = hunter.id(), .at = cast.from, .to = cast.to, .radius = cast.radius};
    if (spans_arc(kind)) shown.to = tip_of(cast), shown.arc_deg = glm::length(cast.to - cast.from);
    if (skills_.just_cast_innate()) {  // most are shown with their blade
        const bool freezes = skills_.just_cast_innate() == class_slot && skills_.kit() == ClassKit::mage;
        return freezes ? tell_frost_nova(hunter) : void();
    }
    if (!skill)
        return kind == TrialVisual::dash_corridor ? void()
                                                  : stage_.tell(shown);  // dodges are shown elsewhere
    if (skill->kind == SkillKind::buff) return;                          // already shown
    const CastGeometry geometry = ground_aim::shape(*skill);
    const bool burns = row_of(skill->params.element).tone == Tone::ember;
    switch (kind) {
        case TrialVisual::frost_corridor: shown.shape = lane_of(skill->params); break;
        case TrialVisual::ember_relay:
        case TrialVisual::veil_relay:
        case TrialVisual::reaper_chain: shown.shape = link_of(skill->params); break;
        case TrialVisual::rune_storm:
        case TrialVisual::rune_fire:
            shown.shape = burns ? CastShape::rune_fire : CastShape::rune_storm;
            break;
        case TrialVisual::circle:
            if (skill->kind == SkillKind::nova) shown.shape = CastShape::nova;
            break;
        case TrialVisual::veil_cut:
            shown.arc_deg = glm::degrees(2 * geometry.half_arc);
            shown.cut_arc_deg = glm::degrees(2 * geometry.cut_half_arc);
            break;
        case TrialVisual::rune_charge:
        case TrialVisual::reaper_charge: shown.life = cast.total * trial_tick_s; break;
        default: break;
    }
    tell_cast(hunter, *skill, shown);
    stage_.tell(PlaySfx{skill->is_weapon_blow() ? Sfx::swing : Sfx::bolt, cast.from, -8});
}

void TrialCasts::tell_advanced(const Visual& cast) {
    const std::optional<AdvancedVisual> advanced = AdvancedVisual::of(cast.kind);
    const SkillDef* skill = advanced ? skills_.in(static_cast<std::size_t>(advanced->slot)) : nullptr;
    if (!skill || !skill->params.advanced_fx) return;
    const bool sector = advanced->shape == AdvancedShape::sector,
               charges = advanced->shape == AdvancedShape::charge;
    tell_advanced_cast(
        stage_, *skill,
        {.shape = advanced->shape,
         .at = cast.from,
         .to = sector    ? tip_of(cast)
               : charges ? cast.from
                         : cast.to,
         .radius = cast.radius,
         .half_angle = sector ? glm::radians(glm::length(cast.to - cast.from)) / 2 : 0,
         .life = (charges ? cast.to.x : cast.total) * trial_tick_s,
         .lands = skill->kind == SkillKind::ground_burst || skill->params.pattern == SkillPattern::leap_slam,
         .contacts = charges ? std::vector<Vec2>() : struck_});
    if (!charges) stage_.tell(PlaySfx{skill->is_weapon_blow() ? Sfx::swing : Sfx::bolt, cast.from, -8});
}

// --- stars, of hunters and foes ---

void TrialCasts::tell_star(const Visual& cast, Starfall::Moment moment) {
    const SkillDef* skill = cast.hostile > 0 ? nullptr : skill_behind(cast);
    const bool shower =
        kind_of(cast) == TrialVisual::meteor_falls || kind_of(cast) == TrialVisual::meteor_lands;
    Starfall star{.moment = moment,
                  .who = cast.hostile > 0 ? 0 : trial_bodies::hunter,
                  .at = cast.from,
                  .radius = cast.radius,
                  .left = cast.left * trial_tick_s,
                  .beat = shower ? static_cast<int>(glm::clamp(cast.to.y, 0.0f, 3.0f)) : 0,
                  .warned = cast.hostile > 0};
    if (skill) {
        star.tone = row_of(skill->params.element).tone;
        star.tint = skill->params.tint();
        star.guise = skill->params.cast_style;
        star.grade = grade_of(*skill);
    }
    stage_.tell(star);
    if (moment != Starfall::Moment::impact) return;
    if (shower)
        stage_.tell(PlayMeteorImpact{cast.from, std::max(star.beat, 1)});
    else
        stage_.tell(PlaySfx{Sfx::hit, cast.from, -5});
}

// --- casts of foes ---

// The guardian's casts have his own colour.
void TrialCasts::tell_foes(const Visual& cast) {
    const TrialVisual kind = kind_of(cast);
    const float life = cast.total * trial_tick_s;
    if (kind == TrialVisual::star_lands || kind == TrialVisual::meteor_lands)
        return tell_star(cast, Starfall::Moment::impact);
    if (kind == TrialVisual::sector)
        return stage_.tell(BladeArc{.at = cast.from,
                                    .direction = direction_of(cast.to - cast.from),
                                    .reach = cast.radius,
                                    .arc_deg = glm::length(cast.to - cast.from),
                                    .life = life});
    const Body* guardian = stage_.find(trial_bodies::foe(0));
    CastEffect shown{
        .shape = shape_of(kind),
        .at = cast.from,
        .to = cast.to,
        .radius = cast.radius,
        .life = life,
        .tint = guardian ? std::get<const CreatureLook*>(guardian->look())->tag->accent : Color()};
    if (kind == TrialVisual::circle) shown.shape = CastShape::shockwave;
    if (kind == TrialVisual::dash_corridor)
        shown.shape = CastShape::ribbon_streak, shown.width = 2 * cast.radius;
    stage_.tell(shown);
}

}
