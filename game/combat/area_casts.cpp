/*
 * Carries out casts that strike at once in an arc, around the hunter or from foe to foe, and
 * launches those that fly as projectiles. Each cast arrives with its aim and damage already fixed.
 * The instant ones collect the foes or places they strike and show the cast from the same list, so
 * the picture agrees with the hits. Their result says whether a foe was struck, while a
 * projectile's hits come after its cast has returned.
 */
#include "game/combat/arc_contact.hpp"
#include "game/combat/cast.hpp"
#include "game/combat/projectile.hpp"

#include <algorithm>

namespace qf {

namespace {

// The factor from one jump to the next, so the first three foes take 1, 0.85 and 0.7225 of the
// damage.
constexpr float chain_falloff = 0.85f;
// Ends the links of a chain a little off a foe's place. Relays run to the place itself.
constexpr Vec2 over_feet{0, -8};

// Leaves out foes that are already in the list, so one that both cuts of a crosscut touch is
// struck once.
void add_those_in(const Arc& arc, const Hunter& hunter, std::vector<Body*>& targets) {
    for (Body& foe : hunter.stage().foes_of(hunter))
        if (arc.touches(foe.place - hunter.place, foe.body_radius) &&
            std::ranges::find(targets, &foe) == targets.end())
            targets.push_back(&foe);
}

std::vector<Body*> targets_of_arc(const Cast& cast, const CastGeometry& shape, Vec2 tip) {
    const Hunter& hunter = cast.hunter;
    std::vector<Body*> targets;
    if (shape.pattern == SkillPattern::line_strike) {
        // Measuring from the nearest point of the line gives the lane round ends, so a foe just
        // beyond the tip or just behind the hunter can still be struck.
        for (Body& foe : hunter.stage().foes_of(hunter))
            if (glm::distance(foe.place, nearest_on_segment(foe.place, hunter.place, tip)) <=
                shape.radius + foe.body_radius)
                targets.push_back(&foe);
    } else if (shape.pattern == SkillPattern::crosscut) {
        // Two narrow sectors, turned away from the aim to either side. With a half arc of 40
        // degrees and a cut half arc of 10, they cover 30 to 50 degrees on each side and leave the
        // middle open.
        for (float side : {-1.0f, 1.0f})
            add_those_in({Transform::turn(side * shape.half_arc)(cast.aim), shape.reach,
                          glm::degrees(2 * shape.cut_half_arc)},
                         hunter, targets);
    } else {
        // The shape holds half the angle in radians, while Arc takes the full width in degrees,
        // hence the doubling and the conversion.
        add_those_in({cast.aim, shape.reach, glm::degrees(2 * shape.half_arc)}, hunter, targets);
    }
    return targets;
}

void show_arc(const Cast& cast, const CastGeometry& shape, Vec2 tip, const std::vector<Body*>& targets) {
    const Vec2 at = cast.hunter.place;
    const bool melee = cast.def->kind == SkillKind::melee_arc,
               line = shape.pattern == SkillPattern::line_strike;
    const float width_deg = glm::degrees(2 * shape.half_arc);
    cast.tell(PlaySfx{melee ? Sfx::swing : Sfx::bolt, at, -8});
    // The advanced look replaces all the shapes below. A corridor takes the lane's width as its
    // radius, and a sector takes the reach.
    if (cast.params().advanced_fx)
        return tell_advanced_cast(cast.hunter.stage(), *cast.def,
                                  {.shape = line ? AdvancedShape::corridor : AdvancedShape::sector,
                                   .at = at,
                                   .to = tip,
                                   .radius = line ? shape.radius : shape.reach,
                                   .half_angle = line ? 0 : shape.half_arc,
                                   .contacts = places_of(targets)});
    auto show = [&](CastShape as, float radius) {
        tell_cast(cast.hunter, *cast.def,
                  {.shape = as,
                   .at = at,
                   .to = tip,
                   .radius = radius,
                   .arc_deg = width_deg,
                   .cut_arc_deg = glm::degrees(2 * shape.cut_half_arc)});
    };
    // The order of these cases decides the look: the reaper's sweep comes before the pattern, and
    // a line strike keeps its lane even when it is a melee skill. Only melee arcs that are neither
    // these nor crosscuts are shown as a blade's arc.
    if (cast.params().cast_style == Guise::reaper_sweep)
        show(CastShape::reaper_sweep, shape.reach);
    else if (line)
        show(lane_of(cast.params()), shape.radius);
    else if (!melee)
        show(CastShape::cone, shape.reach);
    else if (shape.pattern == SkillPattern::crosscut)
        show(CastShape::crosscut, shape.reach);
    else
        cast.tell(BladeArc{.who = cast.hunter.id(),
                           .at = at,
                           .direction = cast.aim,
                           .reach = shape.reach,
                           .arc_deg = width_deg,
                           .tone = cast.element().tone,
                           .tint = cast.params().tint(),
                           .thrust = width_deg <= 55,
                           .heavy = has_combo_bonus(*cast.def),
                           .guise = cast.params().cast_style});
}

}

CastShape lane_of(const SkillParams& params) {
    // What the skill does to the terrain decides first, so an echo changes the lane only if
    // neither of these two applies.
    if (params.terrain_cast == "tsunami") return CastShape::tidal_wave;
    if (params.terrain_cast == "lightning") return CastShape::storm_line;
    return params.echo_status ? CastShape::fault_line : CastShape::corridor;
}

bool cast_arc(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const CastGeometry shape = ground_aim::shape(*cast.def);
    const Vec2 tip = hunter.place + cast.aim * shape.reach;
    // Collected once, before the ground is touched and the blows land, so that showing and
    // striking use the same foes.
    const std::vector<Body*> targets = targets_of_arc(cast, shape, tip);
    touch_ground_along(cast, hunter.place, tip, shape.radius);
    if (cast.params().cast_style == Guise::reaper_sweep) hunter.swing_as_reaper();
    show_arc(cast, shape, tip, targets);
    strike_with_echo(cast, targets, hunter.place);
    // A miss has been shown and has touched the ground by now, but it gives no leech, no pause and
    // no shake.
    if (targets.empty()) return false;
    if (cast.def->kind == SkillKind::melee_arc) hunter.leech(cast.damage);
    cast.tell(Hitstop{});
    cast.tell(Shake{2.5f, hunter.place});
    return true;
}

bool cast_nova(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const float radius = cast.pixels(Param::radius);
    std::vector<Vec2> contacts;
    const bool struck = hunter.for_foes_within(hunter.place, radius, [&](Body& foe, Vec2 away) {
        // The place is noted before the hit, so the effect shows where the foe stood when it was
        // struck, even if the hit moves it.
        contacts.push_back(foe.place);
        skill_hit(hunter, foe, cast.hit(away), *cast.def);
    });
    if (struck && cast.params().leech) hunter.leech(cast.damage, 0.05f);
    cast.tell(PlaySfx{Sfx::bolt, hunter.place, -8});
    if (cast.params().advanced_fx)
        tell_advanced_cast(hunter.stage(), *cast.def,
                           {.shape = AdvancedShape::disk,
                            .at = hunter.place,
                            .to = hunter.place,
                            .radius = radius,
                            .life = 0.4f,
                            .contacts = std::move(contacts)});
    else
        tell_cast(
            hunter, *cast.def,
            {.shape = burst_shape(cast.def->id, CastShape::nova), .at = hunter.place, .radius = radius});
    if (struck) cast.tell(Shake{2.5f, hunter.place});
    return struck;
}

bool cast_projectile(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const SkillParams& params = cast.params();
    // A shot needs an element for its material, so a skill without one flies as ember.
    const Element element = params.element == Element::none ? Element::ember : params.element;
    const CastGeometry shape = ground_aim::shape(*cast.def);
    const Vec2 target = hunter.projectile_target(cast.at);
    const float distance = glm::distance(hunter.hand(), target);
    // The start never lies beyond the target: with a muzzle_x of 12 and a target 5 away, the shot
    // starts 5 from the hand.
    const Vec2 muzzle = hunter.hand() + cast.aim * std::min(shape.muzzle_x, distance);
    const float speed = cast.pixels(Param::speed);
    // All shots of this cast share one lineage, which lives until the last of them lets go of it.
    const auto lineage = std::make_shared<CastLineage>(hunter, cast.def);
    for (int i = 0; i < shape.count; ++i) {
        auto shot = std::make_unique<Projectile>(ShotMaterial::of(element, cast.params().tint()));
        shot->set_shooter(hunter, true, cast.def->id);
        shot->place = muzzle;
        const float turn = shape.spread * projectile_arcs::share_of_spread(i, shape.count);
        shot->velocity = Transform::turn(turn)(cast.aim) * speed;
        shot->lifetime = cast.def->number(Param::lifetime);
        shot->damage = cast.damage;
        shot->cast = lineage;
        shot->leave_hand(hunter, distance);
        shot->guise = cast.params().cast_style;
        shot->grade = grade_of(*cast.def);
        // From three shots on, all but the middle one are compact. Of 5 shots, index 2 is the full
        // one; of 4, it is index 1.
        shot->compact_flight = shape.count >= 3 && i != (shape.count - 1) / 2;
        shot->set_projectile_recipe(projectile_arcs::projectile_recipe(params));
        // The stage takes ownership here, so the shot must be completely set up before this and
        // can't be used through this pointer afterwards.
        hunter.stage().add(std::move(shot));
    }
    const bool arrow = element == Element::arrow;
    cast.tell(PlaySfx{arrow ? Sfx::swing : Sfx::bolt, hunter.place, arrow ? -9.0f : -10.0f});
    if (arrow)
        hunter.bow_release(muzzle, cast.aim);
    else
        cast.tell(Orbital{.at = hunter.hand() + cast.aim * 8.0f, .colour = row_of(element).colour});
    // Launching counts as success, whatever the shots meet later.
    return true;
}

// --- chains and relays ---

namespace {

Body* nearest_foe(const Hunter& hunter, Vec2 at, float farthest, const std::vector<Body*>& struck) {
    Body* nearest = nullptr;
    for (Body& foe : hunter.stage().foes_of(hunter)) {
        const float distance = glm::distance(foe.place, at);
        if (distance > farthest || std::ranges::find(struck, &foe) != struck.end()) continue;
        // The limit shrinks to the best distance so far, so one comparison tests both the range
        // and whether a foe is nearer. Of two foes at the same distance, the later one is taken.
        farthest = distance;
        nearest = &foe;
    }
    return nearest;
}

void show_chain(const Cast& cast, const std::vector<Vec2>& way) {
    Stage& stage = cast.hunter.stage();
    cast.tell(PlaySfx{Sfx::bolt, cast.hunter.place, -8});
    // The way begins with the cast's origin, so a single point means that no foe was struck. The
    // sound has been played even so.
    if (way.size() < 2) return;
    if (cast.params().sky_strike) cast.tell(RedThunder{way});
    for (std::size_t i = 1; i < way.size(); ++i) {
        // With a sky strike, the thunder already covers the whole way, so the plain links are left
        // out; advanced ones are still shown.
        if (cast.params().advanced_fx)
            tell_advanced_cast(stage, *cast.def,
                               {.shape = AdvancedShape::relay, .at = way[i - 1], .to = way[i]});
        else if (!cast.params().sky_strike)
            tell_cast(cast.hunter, *cast.def,
                      {.shape = link_of(cast.params()), .at = way[i - 1], .to = way[i]});
    }
}

// The first target of a relay is in front of the hunter. Bodies with the skill's mark come before others.
Body* next_of_relay(const Cast& cast, Vec2 at, float reach, const std::vector<Body*>& struck) {
    const Hunter& hunter = cast.hunter;
    // The cosine of half the angle: a smaller dot product with the aim lies outside the cone. For
    // 90 degrees, the limit is about 0.71.
    const float cone = std::cos(glm::radians(cast.def->number(Param::arc_deg)) / 2);
    const std::optional<Status> mark = cast.params().priority_status;
    Body* best = nullptr;
    for (Body& foe : hunter.stage().foes_of(hunter)) {
        const float distance = glm::distance(foe.place, at);
        if (distance > reach + foe.body_radius || std::ranges::find(struck, &foe) != struck.end()) continue;
        if (struck.empty() && glm::dot(direction_of(foe.place - hunter.place), cast.aim) < cone) continue;
        auto rank = [&](const Body& body) {
            // Pairs compare the mark first and the distance second, so a marked foe at 80 comes
            // before an unmarked one at 20. Without a priority status, the nearest wins.
            return std::pair(mark && body.has_status(*mark) ? 0 : 1, glm::distance(body.place, at));
        };
        if (!best || rank(foe) < rank(*best)) best = &foe;
    }
    return best;
}

}

CastShape link_of(const SkillParams& params) {
    if (params.pattern != SkillPattern::fire_relay) return CastShape::arc_link;
    // Only relays depend on the element, and there it is the tone that counts.
    return row_of(params.element).tone == Tone::umbral ? CastShape::veil_relay : CastShape::fire_relay;
}

bool cast_chain(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const bool relay = cast.params().pattern == SkillPattern::fire_relay;
    // A relay has a longer or shorter first step than its later jumps, as its range and reach say.
    // A chain uses the range for both.
    const float range = cast.pixels(Param::range), jump = relay ? cast.pixels(Param::reach) : range;
    const int jumps = static_cast<int>(cast.def->number(Param::jumps));
    std::vector<Body*> struck;
    std::vector<Vec2> way{relay ? hunter.place : hunter.hand()};
    float strength = 1;
    for (int i = 0; i < jumps; ++i) {
        const bool first = struck.empty();
        // A chain's first search is centred half the range ahead of the hunter. With a range of
        // 100, it reaches 150 forward but only 50 back; later searches start from the last point.
        Body* next = relay ? next_of_relay(cast, way.back(), first ? range : jump, struck)
                           : nearest_foe(hunter, first ? hunter.place + cast.aim * (range / 2) : way.back(),
                                         range, struck);
        // If that circle is empty, a chain tries again around the hunter, which also finds foes to
        // the side or further behind.
        if (!next && first && !relay) next = nearest_foe(hunter, hunter.place, range, struck);
        if (!next) break;
        // Foes in this list are passed over by both searches, so none is struck twice, and the
        // loop ends early when no new one is within reach.
        struck.push_back(next);
        way.push_back(next->place + (relay ? Vec2(0) : over_feet));
        // The hit points away from the hunter, not from the foe struck before.
        Hit hit = cast.hit(direction_of(next->place - hunter.place));
        hit.amount *= strength;
        skill_hit(hunter, *next, hit, *cast.def);
        strength *= chain_falloff;
    }
    show_chain(cast, way);
    return !struck.empty();
}

}
