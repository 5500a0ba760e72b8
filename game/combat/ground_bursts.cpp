#include "game/combat/ground_bursts.hpp"

#include "game/combat/cast.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float now = 0.00001f;  // seconds; what the last bits of a sum may leave

Starfall told(const ProtoPlayer& caster, const GroundBurst& burst, Starfall::Moment moment) {
    const SkillParams& params = burst.def->params;
    return {.moment = moment,
            .who = caster.id(),
            .burst = burst.number,
            .at = burst.point,
            .radius = burst.radius,
            .left = burst.left,
            .beat = burst.beat,
            .tone = row_of(params.element).tone,
            .tint = params.tint()};
}

}

void GroundBursts::cast(ProtoPlayer& caster, SkillRef def, float damage, Vec2 at) {
    const CastGeometry shape = GroundAim::shape(*def);
    const std::vector<Vec2> points =
        GroundAim::ground_points(caster.place, at, shape.reach, shape.count, shape.spacing);
    const float delay = def->number(Param::delay), interval = def->number(Param::impact_interval);
    for (std::size_t i = 0; i < points.size(); ++i) {
        const float left = delay + static_cast<float>(i) * interval;
        pending_.push_back({.number = ++last_number_,
                            .point = points[i],
                            .terrain_axis = direction_of(points[i] - caster.place),
                            .radius = shape.radius,
                            .left = left,
                            .duration = left,
                            .lead = delay,
                            .beat = shape.count > 1 ? static_cast<int>(i) + 1 : 0,
                            .waiting = i > 0,
                            .def = def,
                            .damage = damage});
        caster.stage().tell(told(caster, pending_.back(), Starfall::Moment::armed));
        if (i == 0) caster.stage().tell(told(caster, pending_.back(), Starfall::Moment::descent));
    }
    caster.stage().tell(PlaySfx{Sfx::bolt, caster.place, -12});
}

// The newest first: of those that land together, it lands before the others.
void GroundBursts::step(ProtoPlayer& caster) {
    for (std::size_t i = pending_.size(); i-- > 0;) {
        GroundBurst& burst = pending_[i];
        burst.left -= Body::step_s;
        if (burst.left <= now) {
            const GroundBurst landed = std::move(burst);
            pending_.erase(pending_.begin() + static_cast<std::ptrdiff_t>(i));
            land(caster, landed);
        } else if (burst.waiting && burst.left <= burst.lead + now) {
            burst.waiting = false;
            caster.stage().tell(told(caster, burst, Starfall::Moment::descent));
        }
    }
}

bool GroundBursts::is_pending(std::string_view skill_id) const {
    return std::ranges::any_of(pending_, [&](const GroundBurst& burst) { return burst.def->id == skill_id; });
}

void GroundBursts::land(ProtoPlayer& caster, const GroundBurst& burst) const {
    Stage& stage = caster.stage();
    const std::string& terrain = burst.def->params.terrain_cast;
    stage.tell(told(caster, burst, Starfall::Moment::impact));
    if (burst.beat > 0 && terrain == "meteor")
        stage.tell(PlayMeteorImpact{burst.point, burst.beat});
    else
        stage.tell(PlaySfx{Sfx::hit, burst.point, burst.beat > 0 ? -8.0f : -5.0f});

    caster.for_foes_within(burst.point, burst.radius, [&](Body& foe, Vec2 away) {
        skill_hit(caster, foe,
                  {.amount = burst.damage,
                   .direction = away,
                   .type = row_of(burst.def->params.element).damage,
                   .source = stage.ref<Body>(caster),
                   .quiet = burst.def->legendary_cast},
                  *burst.def);
    });
    if (!terrain.empty())
        stage.interact_terrain({terrain, {&burst.point, 1}, burst.radius, burst.damage, burst.terrain_axis});
}

}
