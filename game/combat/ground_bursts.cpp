/*
 * Turns a cast aimed at the ground into timed impacts and counts them down until they land. cast
 * fixes the points, damage and times of all bursts up front; step takes the same slice of time off
 * each, announces the start of a fall, and passes those that are due to land, which hits the foes
 * in the radius and then the terrain. Announcer tells the stage about each phase in one of three
 * looks. The number given to each burst lets a SpellWarning held elsewhere ask whether it is still
 * to come.
 */
#include "game/combat/ground_bursts.hpp"

#include "game/combat/cast.hpp"

#include <algorithm>

namespace qf {

namespace {

// Shows how a burst approaches and lands, depending on its skill's look.
class Announcer {
public:
    // Holds only references, so it is built for a single call. Adding to or erasing from pending_
    // could leave burst_ dangling.
    Announcer(const Hunter& caster, const GroundBurst& burst)
        : caster_(caster), burst_(burst), params_(burst.def->params) {}

    // A reaper burst shows its whole approach here and nothing when it starts to fall. A star is
    // told as armed even while it waits, but an advanced look stays silent until the fall.
    void arm() const {
        if (is_reaper()) return tell_reaper(CastShape::reaper_charge, burst_.lead);
        if (!is_advanced()) tell_star(Starfall::Moment::armed);
        if (!burst_.waiting) begin_to_fall();
    }
    void begin_to_fall() const {
        if (is_reaper()) return;
        // The remaining time is used as the life, so the charge ends as the burst lands.
        if (is_advanced()) return tell_advanced(AdvancedShape::charge, burst_.warning.remaining, {});
        tell_star(Starfall::Moment::descent);
    }
    void land(std::vector<Vec2> contacts) const {
        if (is_reaper()) return tell_reaper(CastShape::reaper_bolt, 0.34f);
        if (is_advanced()) return tell_advanced(AdvancedShape::disk, 0.4f, std::move(contacts));
        tell_star(Starfall::Moment::impact);
    }

private:
    bool is_reaper() const { return params_.cast_style == Guise::reaper_bolt; }
    bool is_advanced() const { return params_.advanced_fx.has_value(); }

    void tell_reaper(CastShape shape, float life) const {
        tell_cast(
            caster_, *burst_.def,
            {.shape = shape, .at = burst_.warning.point, .radius = burst_.warning.radius, .life = life});
    }
    void tell_advanced(AdvancedShape shape, float life, std::vector<Vec2> contacts) const {
        tell_advanced_cast(caster_.stage(), *burst_.def,
                           {.shape = shape,
                            .at = burst_.warning.point,
                            .to = burst_.warning.point,
                            .radius = burst_.warning.radius,
                            .life = life,
                            .lands = true,
                            .contacts = std::move(contacts)});
    }
    void tell_star(Starfall::Moment moment) const {
        caster_.stage().tell(Starfall{.moment = moment,
                                      .who = caster_.id(),
                                      .burst = burst_.warning.number,
                                      .at = burst_.warning.point,
                                      .radius = burst_.warning.radius,
                                      .left = burst_.warning.remaining,
                                      .beat = burst_.beat,
                                      .tone = row_of(params_.element).tone,
                                      .tint = params_.tint(),
                                      .guise = params_.cast_style,
                                      .grade = grade_of(*burst_.def)});
    }

    const Hunter& caster_;
    const GroundBurst& burst_;
    const SkillParams& params_;
};

}

// A number is unique only within one hunter's bursts, so the caster has to be found first. If the
// stage no longer finds it, the answer is false.
bool SpellWarning::is_pending(const Stage& stage) const {
    const Hunter* hunter = stage.find(caster);
    return hunter && hunter->ground_bursts.is_pending(number);
}

void GroundBursts::cast(Hunter& caster, SkillRef def, float damage, Vec2 at) {
    const CastGeometry shape = ground_aim::shape(*def);
    const std::vector<Vec2> points =
        ground_aim::ground_points(caster.place, at, shape.reach, shape.count, shape.spacing);
    const float delay = def->number(Param::delay), interval = def->number(Param::impact_interval);
    // With a delay of 0.8, an interval of 0.3 and three points, the bursts land after 0.8, 1.1 and
    // 1.4 seconds. Each falls for 0.8, so the second starts at 0.3 and the third at 0.6. The first
    // never waits: arm announces its fall at once.
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float left = delay + static_cast<float>(i) * interval;
        pending_.push_back({.warning = {.number = ++last_number_,
                                        .caster = caster.stage().ref(caster),
                                        .point = points[i],
                                        .origin = caster.place,
                                        .radius = shape.radius,
                                        .duration = left,
                                        .remaining = left},
                            .lead = delay,
                            .beat = shape.count > 1 ? static_cast<int>(i) + 1 : 0,
                            .waiting = i > 0,
                            .def = def,
                            .damage = damage});
        Announcer(caster, pending_.back()).arm();
    }
    caster.stage().tell(PlaySfx{Sfx::bolt, caster.place, -12});
}

// Of several that land in the same step, the newest lands first.
void GroundBursts::step(Hunter& caster) {
    // Going backwards, an erase shifts only bursts that have already been stepped. One added while
    // another lands would sit above i and first count down in the next step.
    for (std::size_t i = pending_.size(); i-- > 0;) {
        GroundBurst& burst = pending_[i];
        float& left = burst.warning.remaining;
        left -= Body::step_s;
        // Repeated subtraction can leave a tiny remainder, which would otherwise delay the landing
        // by a step.
        if (left <= timer_epsilon_s) {
            // Taken out of the list before it lands, so whatever the landing sets off no longer
            // sees it as pending. The erase also makes burst and left unusable, hence the move
            // into landed.
            const GroundBurst landed = std::move(burst);
            pending_.erase(pending_.begin() + static_cast<std::ptrdiff_t>(i));
            land(caster, landed);
        } else if (burst.waiting && left <= burst.lead + timer_epsilon_s) {
            burst.waiting = false;
            Announcer(caster, burst).begin_to_fall();
        }
    }
}

bool GroundBursts::is_pending(std::string_view skill_id) const {
    return std::ranges::any_of(pending_, [&](const GroundBurst& burst) { return burst.def->id == skill_id; });
}

bool GroundBursts::is_pending(std::uint32_t number) const {
    return std::ranges::any_of(pending_,
                               [&](const GroundBurst& burst) { return burst.warning.number == number; });
}

void GroundBursts::land(Hunter& caster, const GroundBurst& burst) {
    Stage& stage = caster.stage();
    const SkillDef& def = *burst.def;
    const SpellWarning& ground = burst.warning;
    std::vector<Vec2> contacts;
    caster.for_foes_within(ground.point, ground.radius, [&](Body& foe, Vec2 away) {
        // Noted before the hit, so the contact is where the foe stood when struck.
        contacts.push_back(foe.place);
        skill_hit(caster, foe,
                  {.amount = burst.damage,
                   .direction = away,
                   .type = row_of(def.params.element).damage,
                   .source = stage.ref<Body>(caster),
                   .by = def.id,
                   .quiet = def.legendary_cast},
                  def);
    });
    // Has to follow the hits, which fill contacts. Only the advanced look shows them.
    Announcer(caster, burst).land(std::move(contacts));

    const std::string& terrain = def.params.terrain_cast;
    if (burst.beat > 0 && terrain == "meteor")
        stage.tell(PlayMeteorImpact{ground.point, burst.beat});
    else
        stage.tell(PlaySfx{Sfx::hit, ground.point, burst.beat > 0 ? -8.0f : -5.0f});
    // The ground is touched even if no foe was in the radius. The direction runs from where the
    // caster stood at the cast, not from where it is now.
    if (!terrain.empty())
        stage.terrain_touched({terrain,
                               {&ground.point, 1},
                               ground.radius,
                               burst.damage,
                               direction_of(ground.point - ground.origin),
                               stage.ref<Body>(caster)});
}

}
