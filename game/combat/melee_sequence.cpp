/*
 * Plays one cast as three timed blows. start stores the skill, aim, place and damage; step waits
 * for the timer, lets slash_through, sweep or finish move or pose the hunter and describe a Blow,
 * and hands that to strike, which finds and hits the foes. An omnislash dashes on all three beats,
 * while other skills sweep twice and then finish at a spot chosen during the second sweep. def_
 * doubles as the running flag, so nothing may read it after stop.
 */
#include "game/combat/melee_sequence.hpp"

#include "game/combat/arc_contact.hpp"
#include "game/combat/cast.hpp"

namespace qf {

namespace {

// Beats count from 0, so this makes three blows. The table in slash_through needs an entry for
// each.
constexpr int last_beat = 2;
constexpr float sweep_turn = 0.26f, finisher_distance = 0.56f;  // radians; share of its reach

float pixels(const SkillDef& def, Param key) { return def.number(key) * tile_size; }

}

// Replaces a sequence that is still running. The reset puts left_ and beat_ at 0, so the step of 0
// seconds strikes at once.
void MeleeSequence::start(Hunter& hunter, SkillRef def, Vec2 aim, float damage) {
    *this = {};
    def_ = std::move(def);
    aim_ = aim;
    origin_ = hunter.place;
    damage_ = damage;
    step(hunter, 0);
}

void MeleeSequence::step(Hunter& hunter, float seconds) {
    if (!running()) return;
    left_ -= seconds;
    if (left_ > timer_epsilon_s) return;

    const Blow blow = is_omnislash()      ? slash_through(hunter)
                      : beat_ < last_beat ? sweep(hunter)
                                          : finish(hunter);
    hunter.face(blow.direction);
    // The last blow of an omnislash is multiplied too: 40 damage with a multiplier of 2 gives 40,
    // 40 and 80.
    const float damage = damage_ * (beat_ == last_beat ? def_->number(Param::finish_mult) : 1);
    const bool finisher = beat_ == last_beat;
    const bool struck = strike(hunter, blow, damage);
    Stage& stage = hunter.stage();
    const bool burns = row_of(def_->params.element).tone == Tone::ember;
    tell_cast(hunter, *def_,
              {.shape = is_omnislash()      ? CastShape::omnislash
                        : blow.half_arc > 0 ? CastShape::rune_sweep
                        : burns             ? CastShape::rune_fire
                                            : CastShape::rune_storm,
               .at = blow.start,
               .to = blow.end,
               .radius = blow.radius,
               .arc_deg = glm::degrees(2 * blow.half_arc)});
    stage.tell(
        PlaySfx{finisher && !is_omnislash() ? Sfx::hit : Sfx::swing, blow.start, finisher ? -6.0f : -10.0f});
    if (finisher && !is_omnislash() && !def_->params.terrain_cast.empty())
        stage.terrain_touched({.id = def_->params.terrain_cast,
                               .points = {&blow.start, 1},
                               .radius = blow.radius,
                               .damage = damage,
                               .source = stage.ref<Body>(hunter)});
    // Leeches once per blow, by the damage dealt to one foe, however many were hit.
    if (struck) {
        stage.tell(Shake{finisher ? 2.5f : 1.15f, hunter.place});
        hunter.leech(damage);
    }
    if (finisher) return stop();
    ++beat_;
    // With 0.01 left and a step of 0.016, an interval of 0.2 leaves 0.194. Each call strikes once
    // at most, so after a very long step the next blow comes with the next call.
    left_ += def_->number(Param::impact_interval);  // the excess counts for the next blow
}

// Forwards, back, and forwards again on the other side.
MeleeSequence::Blow MeleeSequence::slash_through(Hunter& hunter) {
    // Shares of the reach, along the aim and to its side, measured from origin_ and not from the
    // current place. For a reach of 100 and an aim of (1, 0), the wanted points lie at (100, 12),
    // (12, 10) and (100, -26) from there.
    static constexpr Vec2 ways[]{{1, 0.12f}, {0.12f, 0.1f}, {1, -0.26f}};
    const float reach = pixels(*def_, Param::reach);
    const Vec2 way = ways[beat_] * reach, start = hunter.place;
    const Vec2 wanted = origin_ + aim_ * way.x + Vec2(-aim_.y, aim_.x) * way.y;
    const Vec2 target = ground_aim::resolve(start, wanted, reach);
    // Moves at most 4 pixels at a time, so the dash stops at the last walkable point before an
    // obstacle. The minimum of 1 avoids dividing by zero when target equals start.
    const int steps = std::max(1, static_cast<int>(std::ceil(glm::distance(start, target) / 4)));
    for (int i = 1; i <= steps; ++i) {
        const Vec2 next = lerp(start, target, static_cast<float>(i) / static_cast<float>(steps));
        if (!hunter.stage().world.is_walkable(next)) break;
        hunter.place = next;
    }
    // A hunter blocked at once hasn't moved and so has no direction of its own; the aim stands in.
    const Vec2 direction = hunter.place == start ? aim_ : direction_of(hunter.place - start);
    if (hunter.place != start) hunter.stage().tell(dash_afterimage(hunter, hunter.place - start));
    hunter.play_action(HunterAction::dodge, def_->number(Param::impact_interval));
    hunter.motion.lean(direction, 1.2f, true);
    return {start, hunter.place, direction, pixels(*def_, Param::radius), 0};
}

MeleeSequence::Blow MeleeSequence::sweep(Hunter& hunter) {
    const Vec2 direction = Transform::turn(beat_ == 0 ? -sweep_turn : sweep_turn)(aim_);
    const float reach = pixels(*def_, Param::reach), interval = def_->number(Param::impact_interval);
    hunter.play_action(HunterAction::heavy, interval);
    hunter.motion.lean(direction, 1.35f, false);
    // The finisher's place is fixed one beat ahead, so the charge marks where it will land even if
    // the hunter moves. With a reach of 100 that is 56 pixels ahead, or the hunter's own place if
    // the way there is blocked.
    if (beat_ == 1) {
        const Vec2 ahead = hunter.place + aim_ * (reach * finisher_distance);
        finisher_at_ = hunter.stage().world.path_walkable(hunter.place, ahead) ? ahead : hunter.place;
        tell_cast(hunter, *def_,
                  {.shape = CastShape::rune_charge,
                   .at = finisher_at_,
                   .radius = pixels(*def_, Param::radius),
                   .life = interval});
    }
    // arc_deg must be above 0, since step and strike know a sweep by its half_arc.
    return {hunter.place, hunter.place + direction * reach, direction, reach,
            glm::radians(def_->number(Param::arc_deg)) / 2};
}

MeleeSequence::Blow MeleeSequence::finish(Hunter& hunter) {
    hunter.play_action(HunterAction::cast, 0.24f);
    hunter.motion.pulse(aim_, true);
    // Start and end are the same, so strike tests a circle around that point.
    return {finisher_at_, finisher_at_, aim_, pixels(*def_, Param::radius), 0};
}

bool MeleeSequence::strike(Hunter& hunter, const Blow& blow, float damage) {
    const bool is_sweep = blow.half_arc > 0;
    SkillDef sweeping;  // only the finisher applies the statuses of its element
    if (is_sweep) {
        sweeping = *def_;
        sweeping.applies = {Status::bleed};
    }
    const Arc arc(blow.direction, blow.radius, glm::degrees(2 * blow.half_arc));
    bool struck = false;
    for (Body& foe : hunter.stage().foes_of(hunter)) {
        // A dash is measured from the closest point on its path. With a radius of 20, a foe of
        // radius 6 is touched up to 26 pixels away. The wall test starts from that same point, not
        // from where the dash began.
        const Vec2 nearest = is_sweep ? blow.start : nearest_on_segment(foe.place, blow.start, blow.end);
        const bool touched = is_sweep ? arc.touches(foe.place - blow.start, foe.body_radius)
                                      : glm::distance(foe.place, nearest) <= blow.radius + foe.body_radius;
        if (!touched || !hunter.stage().world.path_walkable(nearest, foe.place))
            continue;  // no blow reaches through a wall
        struck = true;
        skill_hit(hunter, foe,
                  {.amount = damage,
                   .type = row_of(def_->params.element).damage,
                   .source = hunter.stage().ref<Body>(hunter),
                   .by = def_->id},
                  is_sweep ? sweeping : *def_);
    }
    return struck;
}

}
