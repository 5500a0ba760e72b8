#include "game/combat/arc_contact.hpp"
#include "game/combat/cast.hpp"
#include "game/stage/colours.hpp"

// Casts that move or change the hunter, and fields that stay on the ground.
namespace qf {

namespace {

// Moves the hunter and returns all places on the way, including the start. Walls and water stop or deflect
// the hunter.
std::vector<Vec2> dash_along(const Cast& cast, float reach) {
    Hunter& hunter = cast.hunter;
    std::vector<Vec2> path{hunter.place};
    for (int i = 0; i < dash_moves; ++i) {
        hunter.try_move(cast.aim * (reach / dash_moves));
        path.push_back(hunter.place);
    }
    return path;
}

void show_arrival(const Cast& cast, Vec2 way, DashStyle style, bool leap) {
    Hunter& hunter = cast.hunter;
    const bool moved = glm::length(way) > 1;
    if (leap)
        hunter.motion.squash({1.24f, 0.74f}, 0.18f);
    else if (moved && style == DashStyle::landing)
        hunter.motion.land_heavily(cast.aim);
    else if (moved && style == DashStyle::smear)
        cast.tell(dash_afterimage(hunter, way));
}

void tell_dash(const Cast& cast, Vec2 start, float radius, bool leap, const std::vector<Body*>& targets) {
    const Hunter& hunter = cast.hunter;
    const Vec2 landing = hunter.place;
    cast.tell(PlaySfx{Sfx::swing, landing, -8});
    cast.tell(
        Burst{.at = start, .direction = -cast.aim, .amount = 10, .spread_deg = 20, .colour = cast.colour()});
    if (!cast.params().advanced_fx)
        tell_cast(hunter, *cast.def,
                  {.shape = leap ? CastShape::leap : CastShape::dash,
                   .at = start,
                   .to = landing,
                   .radius = radius});
    else
        tell_advanced_cast(hunter.stage(), *cast.def,
                           {.shape = AdvancedShape::corridor,
                            .at = start,
                            .to = landing,
                            .radius = radius,
                            .lands = leap,
                            .contacts = places_of(targets)});
}

}

bool cast_dash(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const CastGeometry shape = ground_aim::shape(*cast.def);
    const bool leap = shape.pattern == SkillPattern::leap_slam;
    const DashStyle style = hunter_class(hunter.build.class_id()).dash;
    if (style == DashStyle::ghost) cast.tell(Afterimage{hunter.id()});
    const std::vector<Vec2> path = dash_along(cast, shape.reach);
    const Vec2 start = path.front(), landing = path.back();
    show_arrival(cast, landing - start, style, leap);
    if (!cast.params().terrain_cast.empty()) {
        const std::span touched(path);
        cast.touch_ground(leap ? touched.last(1) : touched, cast.pixels(Param::radius), cast.aim);
    }

    std::vector<Body*> targets;
    for (Body& foe : hunter.stage().foes_of(hunter)) {
        const Vec2 nearest = leap ? landing : nearest_on_segment(foe.place, start, landing);
        if (glm::distance(foe.place, nearest) <= shape.radius + foe.body_radius) targets.push_back(&foe);
    }
    if (leap)
        for (Body* body : targets)
            skill_hit(hunter, *body, cast.hit(direction_of(body->place - landing)), *cast.def);
    else
        strike_with_echo(cast, targets, start);

    tell_dash(cast, start, shape.radius, leap, targets);
    if (targets.empty()) return false;
    hunter.leech(cast.damage);
    cast.tell(Shake{2.5f, landing});
    return true;
}

void tell_buff(const Body& hunter, const SkillDef& def) {
    Stage& stage = hunter.stage();
    const SkillParams& params = def.params;
    const float seconds = def.number(Param::duration);
    stage.tell(PlayUi{Sfx::capture, -14, hunter.id()});
    if (!params.form.empty())
        return stage.tell(SkillName{hunter.place - Vec2(0, 44), def.id, form_accent(params.form)});
    tell_cast(hunter, def, {.shape = CastShape::ring, .at = hunter.place, .radius = 1.6f * tile_size});
    stage.telegraphs.aura(hunter, Color::from_hex(params.cast_tint, row_of(params.element).colour), 22,
                          seconds);
    stage.tell(Aura{.who = hunter.id(),
                    .tone = row_of(params.element).tone,
                    .radius = 22,
                    .life = seconds,
                    .orbit_ribbons = 3,
                    .guise = def.params.cast_style});
    stage.tell(SkillName{hunter.place - Vec2(0, 30), def.id, colours::gold});
}

bool cast_buff(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const SkillParams& params = cast.params();
    const BuffMults mults = params.mults.value_or(BuffMults());
    const float seconds = cast.def->number(Param::duration);
    if (params.form.empty())
        hunter.buffs.add(mults, hunter.stage().real_time + seconds);
    else
        hunter.buffs.take_form(params.form, seconds, mults);
    tell_buff(hunter, *cast.def);
    return true;
}

bool cast_field(const Cast& cast) {
    Hunter& hunter = cast.hunter;
    const SkillParams& params = cast.params();
    const CastGeometry shape = ground_aim::shape(*cast.def);
    const Vec2 at = ground_aim::resolve(hunter.place, cast.at, shape.reach);
    if (shape.terrain_only) {
        cast.touch_ground({&at, 1}, shape.radius);
        cast.tell(Orbital{.at = at,
                          .count = 8,
                          .radius = std::max(shape.radius - 4, 0.0f),
                          .life = 0.55f,
                          .colour = row_of(Element::storm).colour});
        cast.tell(PlaySfx{Sfx::bolt, at, -8});
        return true;
    }
    const bool crit = cast.crit && params[Param::crit_bonus];
    HazardField field{
        .at = at,
        .radius = shape.radius,
        .seconds = cast.def->number(Param::duration),
        .damage_per_second = hunter.damage_of(cast.def->number(Param::dps_mult), Power::spell, crit),
        .kind = from_word<FieldKind>(params.field_kind).value_or(FieldKind::fire),
        .flames = cast.element().damage,
        .guise = cast.params().cast_style,
        .side = hunter.side,
        .source = hunter.stage().ref<Body>(hunter),
        .by = cast.def->id};
    for (const Status status : cast.def->applies)
        field.leaves.push_back({status, hunter.stats.status_dps(status), status_seconds(status)});
    hunter.stage().fields.lay(hunter.stage(), field);
    cast.tell(Orbital{.at = at, .count = 5, .radius = 12, .life = 0.35f, .colour = field.colour()});
    return true;
}

}
