#include "view/effects/proto_fx.hpp"

#include "view/effects/reaper_fx.hpp"

// What skills show. An outline says which ground was struck, a painted effect what struck it.
namespace qf {

namespace {

constexpr Vec2 knee{0, -4};  // above the feet

using Kind = ClassCast::Kind;

// A length, width or life of 0 leaves the choice to the shape.
float given_or(float told, float usual) { return told > 0 ? told : usual; }

// Cold freezes where it bursts.
Nova burst_of(Tone tone) { return tone == Tone::frost ? Nova::ice : Nova::plain; }

}

void ProtoFx::outline(Kind kind, const CastEffect& told, Color colour) {
    ClassCast cast{.kind = kind,
                   .start = told.at,
                   .end = told.to,
                   .radius = told.radius,
                   .angle = glm::radians(told.arc_deg) / 2,
                   .colour = colour,
                   .who = told.who};
    if (told.life > 0) cast.life = told.life;
    casts_.emit_cast(cast);
}

// Rings that leave together; the outermost is the slowest and the palest.
void ProtoFx::shockwave(Vec2 at, float radius, const Effect& like, int rings) {
    for (int i = 0; i < rings; ++i) {
        const float share = static_cast<float>(i) / static_cast<float>(rings);
        Effect one = ring(at, radius * (0.6f + 0.4f * share)).in(like.tone, like.tint);
        one.life = like.life * (0.85f + 0.35f * share);
        one.alpha = glm::clamp(0.85f - 0.18f * static_cast<float>(i), 0.25f, 1.0f);
        add(one);
    }
}

void ProtoFx::show_cast(const CastEffect& told) {
    const Color colour = glow_of(told.tone, told.tint);
    const Vec2 way = told.to - told.at;
    const float half_arc = glm::radians(told.arc_deg) / 2;
    auto paint = [&](const Effect& effect) { add(effect.in(told.tone, told.tint)); };
    auto lane = [&](Kind kind) {
        outline(kind, told, colour);
        paint(streak(told.at + knee, told.to + knee, std::max(0.4f * told.radius, 4.0f)));
    };
    switch (told.shape) {
        case CastShape::nova: return show_nova(told);
        case CastShape::cone: return show_cone(told);
        case CastShape::leap: return show_leap(told);
        case CastShape::crosscut: return show_crosscut(told);
        case CastShape::circle: return outline(Kind::circle, told, colour);
        case CastShape::echo: return outline(Kind::leap_slam, told, colour);
        case CastShape::shockwave: {
            const Effect like = Effect().in(told.tone, told.tint).lasting(given_or(told.life, 0.45f));
            return shockwave(told.at, told.radius, like, 3);
        }
        case CastShape::ring: return paint(ring(told.at, told.radius).lasting(given_or(told.life, 0.35f)));
        case CastShape::tornado:
            sparks_.add({.at = told.at,
                         .amount = 22,
                         .slowest = 1.2f * told.radius,
                         .fastest = 2.4f * told.radius,
                         .life = 0.42f,
                         .rise = 60,
                         .swirl = 9,
                         .ring = 0.22f * told.radius,
                         .colour = colour});
            return paint(nova(told.at, told.radius, Nova::homeward));
        case CastShape::dash: return lane(Kind::dash);
        case CastShape::corridor: return lane(Kind::line_strike);
        case CastShape::fault_line:
            outline(Kind::fault_line, told, colour.mixed(Color(0xd3a076), 0.64f));
            return paint(streak(told.at + chest, told.to + chest, std::max(0.4f * told.radius, 4.0f)));
        case CastShape::tidal_wave: return lane(Kind::tidal_wave);
        case CastShape::storm_line:
            outline(Kind::storm_line, told, colour);
            return paint(lightning(told.at, told.to));
        case CastShape::arc_link:
            paint(ring(told.to + Vec2(0, 8), 14));  // around the feet of whom it met
            return paint(lightning(told.at, told.to));
        case CastShape::fire_relay:
        case CastShape::veil_relay: {
            const std::array ends{told.at, told.to};
            casts_.emit_cast(
                {.kind = told.shape == CastShape::fire_relay ? Kind::fire_relay : Kind::veil_relay,
                 .start = told.at,
                 .end = told.to,
                 .colour = colour,
                 .contacts = CastPoints(ends)});
            return paint(streak(told.at, told.to, 3));
        }
        case CastShape::arc_slash: return paint(slash(told.at + chest, way, told.radius, half_arc));
        case CastShape::ribbon_arc:
            return ribbons_.add({.mode = Ribbon::Mode::crescent,
                                 .colour = colour,
                                 .width = given_or(told.width, 6),
                                 .owner = told.who,
                                 .from = told.at,
                                 .radius = given_or(told.radius, glm::length(way)),
                                 .angle = angle_of(way) - 1.05f,
                                 .turn = 2.1f,
                                 .life = given_or(told.life, 0.22f)});
        case CastShape::ribbon_streak:
            return ribbons_.add({.colour = colour,
                                 .width = given_or(told.width, 6),
                                 .from = told.at + chest,
                                 .to = told.to + chest,
                                 .life = given_or(told.life, 0.25f)});
        case CastShape::mount_charge: return outline(Kind::mount_charge, told, colour);
        case CastShape::mount_impact: return outline(Kind::mount_impact, told, colour);
        case CastShape::mount_cancel: return casts_.end_charge_of(told.who);
        case CastShape::reaper_sweep: return outline(Kind::reaper_sweep, told, ReaperFx::violet);
        case CastShape::reaper_charge: return outline(Kind::reaper_charge, told, ReaperFx::crimson);
        case CastShape::reaper_bolt: {
            outline(Kind::reaper_bolt, told, ReaperFx::crimson);
            return lights_.place({.at = told.at,
                                  .radius = 0.82f * told.radius,
                                  .colour = ReaperFx::crimson,
                                  .alpha = 0.56f,
                                  .life = 0.23f});
        }
        case CastShape::undertow:
        case CastShape::eclipse: {  // a dark sun on the ground: one draws all toward it, the other breaks
            const bool breaks = told.shape == CastShape::eclipse;
            Effect sun = eclipse(told.at, told.radius).lasting(breaks ? 0.52f : 0.68f);
            sun.style = breaks ? 1 : 0;
            sun.on_ground = true;
            outline(Kind::circle, told, colour);
            if (!breaks) paint(nova(told.at, told.radius, Nova::homeward).lasting(sun.life));
            return paint(sun);
        }
        case CastShape::omnislash: return lane(Kind::omnislash);
        case CastShape::rune_sweep:
            outline(Kind::rune_sweep, told, colour);
            return paint(slash(told.at, way, told.radius, half_arc));
        case CastShape::rune_charge: return outline(Kind::rune_charge, told, colour);
        case CastShape::rune_storm:
        case CastShape::rune_fire: {
            const bool fire = told.shape == CastShape::rune_fire;
            outline(fire ? Kind::rune_fire : Kind::rune_storm, told, colour);
            paint(fire ? blast(told.at, 0.8f * told.radius) : nova(told.at, told.radius));
            if (!fire) paint(lightning(told.at - Vec2(12, 120), told.at));
            return lights_.place({.at = told.at,
                                  .radius = 0.91f * told.radius,
                                  .colour = colour,
                                  .alpha = 0.8f,
                                  .flicker = 0.17f,
                                  .rate = 15,
                                  .life = 0.24f});
        }
    }
}

void ProtoFx::show_nova(const CastEffect& told) {
    const Effect burst = nova(told.at, told.radius, burst_of(told.tone)).in(told.tone, told.tint);
    outline(Kind::circle, told, burst.glow());
    add(burst.lasting(0.5f));
    halo(burst, told.radius);
    sparks_.add({.at = told.at,
                 .amount = 24,
                 .slowest = 1.5f * told.radius,
                 .fastest = 2.05f * told.radius,
                 .life = 0.4f,
                 .ring = 0.1f * told.radius,
                 .colour = burst.glow()});
}

void ProtoFx::show_cone(const CastEffect& told) {
    const Vec2 way = told.to - told.at;
    const float reach = given_or(told.radius, glm::length(way)), half_arc = glm::radians(told.arc_deg) / 2;
    const Effect filled = breath(told.at, way, reach, half_arc).in(told.tone, told.tint).lasting(0.5f);
    outline(Kind::sector, told, filled.glow());
    add(filled);
    if (told.tone == Tone::ember) halo(filled, reach);
}

void ProtoFx::show_leap(const CastEffect& told) {
    const Color ground = glow_of(told.tone, told.tint).mixed(Color(0xd69b63), 0.75f);
    ClassCast slam{.kind = Kind::leap_slam,
                   .start = told.at,
                   .end = told.to,
                   .radius = told.radius,
                   .angle = angle_of(told.to - told.at),
                   .colour = ground};
    casts_.emit_cast(slam);
    if (glm::distance(told.at, told.to) > 1)
        ribbons_.add({.colour = ground,
                      .width = 3,
                      .from = told.at - Vec2(0, 5),
                      .to = told.to - Vec2(0, 14),
                      .life = 0.14f});
    add(dust(told.to, 0.6f * told.radius));
}

// Two thin blades, one to each side.
void ProtoFx::show_crosscut(const CastEffect& told) {
    constexpr float blade_half_arc = pi / 18;
    const float offset = glm::radians(told.arc_deg) / 2;
    outline(Kind::crosscut, told, glow_of(told.tone, told.tint));
    for (float side : {-offset, offset})
        add(slash(told.at + chest, Transform::turn(side)(told.to - told.at), told.radius, blade_half_arc)
                .in(told.tone, told.tint)
                .lasting(0.22f));
}

void ProtoFx::show_links(const SparkLinks& told) {
    if (told.ends.empty() || told.ends.size() % 2 != 0 || told.ends.size() > CastPoints::most) return;
    casts_.emit_cast({.kind = Kind::spark_links,
                      .start = told.ends.front(),
                      .end = told.ends.back(),
                      .colour = glow_of(told.tone, told.tint),
                      .contacts = CastPoints(told.ends)});
}

void ProtoFx::show_thunder(const RedThunder& told) { thunder_.strike(told.points, ReaperFx::crimson); }

void ProtoFx::show_advanced(const AdvancedCast& told) {
    const auto look = AdvancedLook::of(told.tone, told.shape, told.motif);
    if (!look) return;
    // A painted blow or burst under the sign of the motif.
    const Vec2 way = told.to - told.at;
    auto paint = [&](const Effect& effect) {
        add(effect.in(told.tone, told.tint).lasting(std::max(told.life, 0.3f)));
    };
    switch (look->shape) {
        case AdvancedShape::sector: {
            Effect edge = slash(told.at, way, told.radius, told.half_angle);
            edge.style *= 0.6f;
            paint(edge);
            break;
        }
        case AdvancedShape::corridor:
            paint(streak(told.at, told.to, std::max(0.3f * told.radius, 3.0f)));
            break;
        case AdvancedShape::disk: paint(nova(told.at, told.radius, burst_of(told.tone))); break;
        case AdvancedShape::relay: paint(lightning(told.at, told.to)); break;
        case AdvancedShape::charge: break;
    }
    casts_.emit_cast({.kind = Kind::advanced,
                      .start = told.at,
                      .end = told.to,
                      .radius = told.radius,
                      .angle = told.half_angle,
                      .contacts = CastPoints(told.contacts),
                      .advanced = *look,
                      .life = told.life});
}

void ProtoFx::show_shader(const ShaderBurst& told) {
    const float radius = told.size / 2;
    auto show = [&](const Effect& effect, float life, bool shines) {
        const Effect shown = effect.in(told.tone, told.tint).lasting(given_or(told.life, life));
        add(shown);
        if (shines) halo(shown, radius);
    };
    switch (told.kind) {
        case ShaderKind::impact: return show(contact(told.at + chest, told.direction, radius), 0.3f, true);
        case ShaderKind::vortex: return show(nova(told.at, radius, Nova::homeward), 0.55f, true);
        case ShaderKind::nova: return show(nova(told.at, radius), 0.5f, true);
        case ShaderKind::firestorm: return show(blast(told.at, radius), 0.6f, true);
        case ShaderKind::slash: return show(slash(told.at, told.direction, radius, 1.05f), 0.28f, false);
        case ShaderKind::umbra: return show(blast(told.at, radius), 0.8f, false);
        case ShaderKind::eclipse: return show(eclipse(told.at, radius), 0.4f, false);
    }
}

void ProtoFx::show_star(const Starfall& told) {
    if (!told.warned) footprints_.hear(told);
    if (told.moment == Starfall::Moment::descent)
        add(falling_star(told.at, std::max(told.left, 0.1f)).in(told.tone, told.tint));
    if (told.moment != Starfall::Moment::impact) return;
    const Effect burst = blast(told.at, told.radius).in(told.tone, told.tint);
    add(burst.lasting(told.beat == 0 ? 0.9f : 0.7f));
    Effect cracks = broken_ground(told.at, told.radius).lasting(0.9f);
    cracks.style = 2;
    add(cracks);
    if (told.beat > 1 || (told.beat == 1 && quality_.intensity < 0.5f)) return;
    lights_.place({.at = told.at,
                   .radius = told.radius / 1.7f,
                   .colour = burst.glow(),
                   .alpha = told.beat == 0 ? 0.92f : 0.42f,
                   .casts = told.beat == 0,
                   .life = 0.25f});
}

void ProtoFx::show_aura(const Aura& told) {
    const Color colour = glow_of(told.tone);
    add(ring({0, 0}, told.radius).in(told.tone).on(told.who).lasting(std::min(told.life, 0.8f)));
    ribbons_.orbit({0, 0}, told.orbit_ribbons,
                   {.colour = colour,
                    .width = 4,
                    .owner = told.who,
                    .pinned = true,
                    .radius = told.radius + 6,
                    .life = told.life},
                   told.life);
}

// A tight one, at a hand, is only a few sparks.
void ProtoFx::show_orbital(const Orbital& told) {
    constexpr float tight = 8;
    if (told.radius < tight)
        return sparks_.add({.at = told.at,
                            .amount = 2 * told.count,
                            .slowest = told.radius * 6,
                            .fastest = told.radius * 14,
                            .life = told.life,
                            .size = 1.5f,
                            .colour = told.colour});
    ribbons_.orbit(told.at, told.count,
                   {.colour = told.colour, .width = 3, .radius = told.radius, .life = told.life}, 2);
}

}
