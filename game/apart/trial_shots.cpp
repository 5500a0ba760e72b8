#include "game/apart/trial_shots.hpp"

#include "game/apart/trial_visuals.hpp"
#include "game/combat/cast.hpp"
#include "game/combat/projectile.hpp"
#include "game/stage/puppet.hpp"

namespace qf {

void TrialShots::show(const TrialUpdate& now, const TrialUpdate& before) {
    constexpr float fastest = 30 * tile_size;  // pixels a second
    const float farthest = fastest * trial_tick_s * (1 + now.state.tick - before.state.tick);
    ended_ = std::exchange(shots_, shots_in(now));
    const Shot* first = nullptr;  // the first new one: a volley is heard once
    for (Shot& shot : shots_) {
        if (!is_known(shot, farthest)) {
            shot.id = ++last_id_;
            shot.from = shot.at;
            if (!first) first = &shot;
        }
        trial_bodies::place(stage_, shot.id, Side::nobody, shot.at, look_of(shot));
    }
    for (const Shot& shot : ended_)
        if (auto* puppet = static_cast<Puppet*>(stage_.find(shot.id)))
            puppet->end(trial_bodies::steps_per_tick);
    basic_begun_ = first && first->source >= TrialLairState::arcane_bolt ? first->heading : Vec2(0);
    if (!first) return;
    tell_shot(stage_, first->at, first->heading, look_of(*first));
    stage_.tell(PlaySfx{Sfx::bolt, first->at, -12});
}

// Takes the id of the nearest shot in the last update. Returns false if there is none.
bool TrialShots::is_known(Shot& shot, float farthest) {
    auto was = ended_.end();
    for (auto other = ended_.begin(); other != ended_.end(); ++other) {
        const float away = glm::distance(other->at, shot.at);
        if (other->source == shot.source && away < farthest) was = other, farthest = away;
    }
    if (was == ended_.end()) return false;
    shot.id = was->id;
    shot.from = was->from;
    shot.age = was->age + trial_tick_s;
    shot.heading = was->at == shot.at ? was->heading : direction_of(shot.at - was->at);
    ended_.erase(was);
    return true;
}

std::vector<TrialShots::Shot> TrialShots::shots_in(const TrialUpdate& now) const {
    std::vector<Shot> shots;
    for (const TrialLairState::Shot& shot : now.lair.shots)
        if (shot.source != 0)
            shots.push_back({shot.at, shot.source, direction_of(shot.at - now.state.hunter)});
    const float own =
        skills_.kit() == ClassKit::mage ? TrialLairState::arcane_bolt : TrialLairState::steel_bolt;
    for (const TrialState::Visual& seen : now.state.visuals)
        if (is_shot(seen))
            shots.push_back({seen.from, seen.hostile > 0 ? 0 : own, direction_of(seen.to - seen.from)});
    return shots;
}

ShotLook TrialShots::look_of(const Shot& shot) const {
    const SkillDef* skill = shot.source > 0 ? skills_.in(static_cast<std::size_t>(shot.source) - 1) : nullptr;
    Element element = Element::arcane;
    if (shot.source == 0) element = Element::violet;
    if (shot.source == TrialLairState::steel_bolt) element = Element::steel;
    if (skill) element = skill->params.element == Element::none ? Element::ember : skill->params.element;
    ShotLook look = ShotMaterial::of(element, skill ? skill->params.tint() : Color()).look();
    look.from = shot.from, look.heading = shot.heading;
    look.age = shot.age;
    look.hostile = shot.source == 0;
    look.shooter = look.hostile ? 0 : trial_bodies::hunter;
    if (shot.source == TrialLairState::steel_bolt) look.guise = Guise::dagger;
    if (skill) look.guise = skill->params.cast_style, look.grade = grade_of(*skill);
    return look;
}

// Ends the nearest shot, since it must be the one that has hit.
void TrialShots::strike(Vec2 at, Vec2 way) {
    constexpr float pace = 200;  // of its sparks
    const Shot* nearest = nullptr;
    for (const std::vector<Shot>* list : {&ended_, &shots_})
        for (const Shot& shot : *list)
            if (!nearest || glm::distance(shot.at, at) < glm::distance(nearest->at, at)) nearest = &shot;
    if (!nearest) return;
    if (auto* puppet = static_cast<Puppet*>(stage_.find(nearest->id))) puppet->end_at(at);
    const ShotLook look = look_of(*nearest);
    stage_.tell(ImpactPop{at, way * pace, look.tone, look.colour, nearest->id});
}

}
