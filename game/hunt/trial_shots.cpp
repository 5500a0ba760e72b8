#include "game/hunt/trial_shots.hpp"

#include "game/combat/cast.hpp"
#include "game/combat/proto_projectile.hpp"
#include "game/lairs/trial_visuals.hpp"

namespace qf {

void TrialShots::show(const TrialWord& now, const TrialWord& before) {
    constexpr float fastest = 30 * tile_size;  // pixels a second
    const float farthest = fastest * trial_tick_s * (1 + now.state.tick - before.state.tick);
    ended_ = std::exchange(shots_, shots_in(now));
    const Shot* first = nullptr;  // of those that are new; a volley is heard once
    for (Shot& shot : shots_) {
        if (!is_known(shot, farthest)) {
            shot.id = ++last_id_;
            if (!first) first = &shot;
        }
        trial_bodies::place(stage_, shot.id, Side::nobody, shot.at, look_of(shot));
    }
    for (const Shot& shot : ended_) trial_bodies::remove(stage_, shot.id);
    basic_begun_ = first && first->source >= TrialLairState::arcane_bolt ? first->heading : Vec2(0);
    if (!first) return;
    tell_shot(stage_, first->at, first->heading, look_of(*first));
    stage_.tell(PlaySfx{Sfx::bolt, first->at, -12});
}

// It takes the name of the one that was nearest.
bool TrialShots::is_known(Shot& shot, float farthest) {
    auto was = ended_.end();
    for (auto other = ended_.begin(); other != ended_.end(); ++other) {
        const float away = glm::distance(other->at, shot.at);
        if (other->source == shot.source && away < farthest) was = other, farthest = away;
    }
    if (was == ended_.end()) return false;
    shot.id = was->id;
    shot.heading = was->at == shot.at ? was->heading : direction_of(shot.at - was->at);
    ended_.erase(was);
    return true;
}

std::vector<TrialShots::Shot> TrialShots::shots_in(const TrialWord& now) const {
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
    look.heading = shot.heading;
    look.hostile = shot.source == 0;
    look.shooter = look.hostile ? 0 : trial_bodies::hunter;
    if (shot.source == TrialLairState::steel_bolt) look.guise = Guise::dagger;
    if (skill) look.guise = guise_of(*skill), look.grade = grade_of(*skill);
    return look;
}

ShotLook TrialShots::look_near(Vec2 at) const {
    const Shot* nearest = nullptr;
    for (const std::vector<Shot>* list : {&ended_, &shots_})
        for (const Shot& shot : *list)
            if (!nearest || glm::distance(shot.at, at) < glm::distance(nearest->at, at)) nearest = &shot;
    return look_of(nearest ? *nearest : Shot{.source = TrialLairState::arcane_bolt});
}

}
