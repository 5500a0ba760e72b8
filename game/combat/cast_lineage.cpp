/*
 * Carries the hits of one cast on from body to body within fixed budgets. strike deals the direct
 * hit, touches the ground, then has leap spend what is left of the hops, forks and chains, with
 * next_target choosing each body. All shots of the cast draw on the same struck_ list and
 * counters, so what one spends is gone for the others. links_ gathers only the leaps of a single
 * strike, which are told together.
 */
#include "game/combat/cast_lineage.hpp"

#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/skills/projectile_arcs.hpp"

#include <algorithm>

namespace qf {

namespace {

using namespace projectile_arcs;

constexpr Vec2 chest{0, -8};

// Fractions are cut off before clamping: 2.9 gives 2 and -1 gives 0, so no count starts below
// zero.
int budget(const SkillDef& skill, Param key, int most) {
    return std::clamp(static_cast<int>(skill.number(key)), 0, most);
}

// Where a spark coming from there meets the visible body.
Vec2 rim_of(const Body& body, Vec2 from) {
    const Vec2 middle = body.place + chest;
    const auto met = body.sweep_projectile({.from = from, .step = middle - from, .start = 1});
    return met ? met->at : middle;
}

}

// skill is moved from here, so the later members read skill_, which must stay declared before
// them.
CastLineage::CastLineage(const Hunter& caster, SkillRef skill)
    : caster_(caster.stage().ref(caster)),
      skill_(std::move(skill)),
      mastered_(has_mastery(skill_->params)),
      hits_once_(hits_once(skill_->params)),
      hops_(budget(*skill_, Param::arc_hops, max_authored_hops)),
      forks_(budget(*skill_, Param::mastery_forks, max_forks)),
      chains_(budget(*skill_, Param::mastery_chains, max_chains)),
      splinters_(max_fork_shots) {}

bool CastLineage::has_struck(const Body& body) const {
    return hits_once_ && std::ranges::find(struck_, body.id()) != struck_.end();
}

int CastLineage::take_splinters(int wanted) {
    const int taken = std::min(wanted, splinters_);
    splinters_ -= taken;
    return taken;
}

// After the first body, hits of a mastered cast are shown small. Otherwise a volley would hide the fight.
void CastLineage::strike(Body& body, const Hit& hit, bool by_splinter) {
    const Vec2 at = body.place;
    // Must be worked out before this body joins struck_, or the first body would already count as
    // a later one.
    const bool quiet = by_splinter || (mastered_ && !struck_.empty());
    struck_.push_back(body.id());
    Hunter* caster = body.stage().find(caster_);
    // Without its caster the hit still does its damage, but nothing leaps and the ground stays
    // untouched.
    if (!caster) return body.take_damage(hit);

    Hit shown = hit;
    shown.quiet = quiet;
    skill_hit(*caster, body, shown, *skill_);
    touch_ground(*caster, at, hit.amount);
    if (hops_ + forks_ + chains_ == 0) return;
    const Leap from{at, hit.at.value_or(at), hit};
    // With 5 hops left and 2 per hit, three hits that find enough targets spend 2, 2 and 1.
    const int per_hit =
        std::clamp(static_cast<int>(skill_->number(Param::hops_per_hit)), 1, max_authored_hops);
    hops_ -= leap(*caster, from, std::min(per_hit, hops_),
                  {skill_->params.arc_mode == "fork", skill_->number(Param::arc_falloff)});
    forks_ -= leap(*caster, from, forks_, {true, mastery_falloff});
    chains_ -= leap(*caster, from, chains_, {false, mastery_falloff});
    if (links_.empty()) return;
    caster->stage().tell(
        SparkLinks{links_, row_of(skill_->params.element).tone, skill_->params.tint(), skill_->id});
    links_.clear();
}

// Returns how many bodies it reached. Leaps without a target are kept for the next body that a shot hits.
int CastLineage::leap(Hunter& caster, Leap leap, int count, Way way) {
    const Leap first = leap;
    for (int made = 0; made < count; ++made) {
        Body* next = next_target(caster, leap.from);
        if (!next) return made;
        struck_.push_back(next->id());
        const Vec2 at = next->place, rim = rim_of(*next, leap.link_from);
        links_.insert(links_.end(), {leap.link_from, rim});
        // At a falloff of 0.8, a hit of 100 chains on as 80, 64 and 51.2. A fork goes back to
        // first after each leap, so its branches deal 80 each.
        leap.hit.amount *= way.falloff;
        leap.hit.direction = direction_of(at - leap.from);
        leap.hit.at = rim;
        leap.hit.quiet = mastered_;
        skill_hit(caster, *next, leap.hit, *skill_);
        leap = way.fork ? first : Leap{at, rim, leap.hit};
    }
    return count;
}

// Prefers a body with the skill's mark, then the nearest, then the one that has been on the stage longest.
// Sparks don't pass through rock.
Body* CastLineage::next_target(const Hunter& caster, Vec2 from) const {
    const float range = skill_->number(Param::jump_range) * tile_size;
    const std::optional<Status> mark = skill_->params.priority_status;
    const WorldQueries& world = caster.stage().world;
    // False sorts before true, so a marked body at 50 pixels beats an unmarked one at 10. Without
    // a mark, distance decides.
    auto rank = [&](const Body& body) {
        return std::tuple(!(mark && body.has_status(*mark)), glm::distance(body.place, from), body.id());
    };
    Body* best = nullptr;
    for (Body& foe : caster.stage().foes_of(caster)) {
        // The path is tested last, only for a foe that would become the best. A blocked foe never
        // replaces best, so it can't hide a farther one in the clear.
        if (glm::distance(foe.place, from) > range || (best && rank(*best) <= rank(foe))) continue;
        if (!has_struck(foe) && world.air_path_clear(from, foe.place)) best = &foe;
    }
    return best;
}

void CastLineage::touch_ground(Hunter& caster, Vec2 at, float damage) {
    const std::string& terrain = skill_->params.terrain_cast;
    // Only the first direct hit of the cast gets past this; leaps don't come here at all.
    if (terrain.empty() || std::exchange(ground_touched_, true)) return;
    caster.stage().terrain_touched({.id = terrain,
                                    .points = {&at, 1},
                                    .radius = skill_->number(Param::radius) * tile_size,
                                    .damage = damage,
                                    .source = caster.stage().ref<Body>(caster)});
}

}
