#include "view/effects/stage_effects.hpp"

#include "game/content/hunt_biomes.hpp"
#include "game/settings/settings.hpp"
#include "view/effects/worn_attack.hpp"

// The effects of blows, shots and deaths.
namespace qf {

namespace {

// The thickness of a blow's edge by its beat. The backhand runs the other way.
constexpr std::array edge_widths{0.6f, -0.6f, 1.05f};

}

// The painted edge stays on screen a little longer than the blow, or players wouldn't notice it.
void StageEffects::show_blade(const BladeArc& told) {
    constexpr float afterglow_s = 0.12f;
    const float half_arc = glm::radians(told.arc_deg) / 2;
    Effect edge = told.thrust
                      ? streak(chest, chest + told.direction * (told.reach + 4), told.heavy ? 8.5f : 5.5f)
                      : slash(chest, told.direction, told.reach, half_arc);
    if (!told.thrust) edge.style *= edge_widths[static_cast<std::size_t>(swings_.beat_of(told.who))];
    if (told.heavy && !told.thrust) edge.style *= 1.7f;
    if (told.guise == Guise::whip) edge.style *= 0.5f;
    const bool plain = told.tone == Tone::blade && told.tint == Color();
    const auto worn = plain ? worn_attack(look_of(told.who)) : std::nullopt;
    edge = edge.in(worn ? worn->tone : told.tone, worn ? worn->colour : told.tint)
               .on(told.who)
               .lasting((told.life > 0 ? told.life : 0.17f) + afterglow_s + (told.heavy ? 0.08f : 0));
    add(edge);
    trail_blade(told, edge);
}

// What some blades leave along their edge: the fire of a whip's tip, red drops, a line that stays.
void StageEffects::trail_blade(const BladeArc& told, const Effect& edge) {
    const float half_arc = glm::radians(told.arc_deg) / 2;
    auto along = [&](float share) {
        return told.at + chest + Transform::turn(share * half_arc)(told.direction) * (0.86f * told.reach);
    };
    if (told.guise == Guise::whip)
        for (float share : {-0.5f, 0.1f, 0.7f})
            add(fire(along(share) - chest, 8).in(told.tone).after(0.05f * (1 + share)));
    if (told.guise == Guise::drops && settings().display.show_blood)
        for (float share : {-0.6f, 0.0f, 0.6f})
            sparks_.add({.at = along(share) - chest,
                         .direction = told.direction,
                         .amount = 7,
                         .spread = 0.7f,
                         .slowest = 20,
                         .fastest = 90,
                         .life = 0.5f,
                         .size = 2,
                         .rise = 50,
                         .weight = 300,
                         .colour = glow_of(Tone::blood)});
    if (told.guise == Guise::scar) {
        Effect line = edge;
        line.radius *= 0.9f, line.style *= 0.35f;
        add(line.lasting(1.6f * edge.life).after(0.05f));
    }
}

// Hits on hunters are red, hits on spirits are violet, and all others are gold. A shot itself shows where it
// met the body. In a crowd the stars are small: together they are bright enough.
void StageEffects::show_wound(const WoundContact& told) {
    constexpr std::size_t enough_blood = 6;  // more would hide warnings on the ground
    wounds_.emit_hit(told, told.reduced || !quality_.detailed() || wounds_.ground().count() >= enough_blood);
    const bool hunter = std::holds_alternative<const HunterLook*>(look_of(told.who));
    if (!told.by_shot) {
        const float crowd = 1 + 0.12f * static_cast<float>(contacts_.count());
        const Tone tone = hunter                              ? Tone::blood
                          : told.material == Material::spirit ? Tone::arcane
                                                              : Tone::gold;
        const Vec2 at = told.at + chest - (hunter ? 9.0f * direction_of(told.direction) : Vec2(0));
        add(contact(at, told.direction, (told.heavy ? 20.0f : 13.0f) / crowd)
                .in(tone)
                .lasting(told.heavy ? 0.26f : 0.2f));
    }
    if (told.heavy) add(dust(told.at + told.direction * 8.0f, 12));
}

void StageEffects::show_impact(const ImpactPop& told) {
    const Effect flash =
        quality_.detailed() ? chips(told.at, told.velocity, 20) : contact(told.at, told.velocity, 17);
    add(flash.in(told.tone).lasting(0.2f));
    sparks_.add({.at = told.at,
                 .direction = -told.velocity,
                 .amount = 7,
                 .spread = 1,
                 .life = 0.25f,
                 .colour = told.colour});
}

void StageEffects::show_spark(const HitSpark& told) {
    add(contact(told.at, {1, 0}, 13).in(told.tone).lasting(0.2f));
}

// --- slams: of many that fall together, a few are shown in full ---

void StageEffects::show_slam(const BruteSlam& told) {
    const bool rich = told.quake || slams_.claim(told.at, stage_.step_count), sweep = told.arc > 0;
    if (told.stone || sweep) {
        const bool detailed = rich && quality_.detailed();
        const Footprint swept{
            .at = told.at, .direction = told.heading, .radius = told.radius, .arc = told.arc};
        Effect ground = sweep ? broken_ground(swept) : broken_ground(told.at, told.radius);
        ground.style = detailed ? 0.0f : 1.0f;
        if (detailed)
            ground.life = told.quake ? 0.86f : sweep ? 0.58f : 0.48f;
        else
            ground.life = sweep ? 0.2f : 0.13f;
        return add(ground);
    }
    if (!rich) return add(contact(told.at, {1, 0}, 13).in(Tone::stone));
    shockwave(told.at, told.radius, Effect().in(Tone::stone, told.tint).lasting(0.45f), 4);
    add(broken_ground(told.at, told.radius));
    add(dust(told.at, 0.8f * told.radius).lasting(0.5f));
    sparks_.add({.at = told.at,
                 .amount = 14,
                 .slowest = 60,
                 .fastest = 190,
                 .life = 0.6f,
                 .size = 2,
                 .rise = 90,
                 .weight = 420,
                 .colour = Color(0.42f, 0.36f, 0.28f)});
}

// --- moments ---

// The blow is shown first; the effect of the death follows when the body lands.
void StageEffects::let_fall(const Felled& told) {
    constexpr float lands_s = 0.23f;
    falling_.add({told, lands_s});
}

void StageEffects::show_felled(const Felled& told) {
    constexpr Color spirit(0.55f, 0.35f, 0.85f);
    Effect opened = ring(told.at, told.elite ? 48 : 30).in(Tone::umbral, spirit).lasting(0.45f);
    opened.alpha = told.elite ? 0.8f : 0.4f;
    add(opened);
    add(dust(told.at, told.elite ? 20 : 13));
    sparks_.add({.at = told.at,
                 .amount = told.elite ? 14 : 7,
                 .slowest = 14,
                 .fastest = 60,
                 .life = 0.6f,
                 .size = 1.5f,
                 .rise = 50,
                 .weight = 60,
                 .colour = spirit});
}

// Shows an afterimage where the hunter was, and the blow that goes through it.
void StageEffects::show_dodged(const DodgedInTime& told) {
    add(contact(told.at + chest, told.direction, 16).in(Tone::steel).lasting(0.3f));
    const LookRef look = look_of(told.who);
    if (auto* hunter = std::get_if<const HunterLook*>(&look))
        ghosts_.add({told.at, **hunter, Color(1.3f, 1.5f, 1.6f, 0.75f), 0.33f});
}

// Light climbs beside the hunter, never over them.
void StageEffects::show_level(const LevelCrest& told) {
    constexpr Color gold(0xffe070);
    const Body* hunter = stage_.find(told.who);
    if (!hunter) return;
    add(nova({0, 0}, 48).in(Tone::gold).on(told.who).lasting(0.65f));
    lights_.place({.on = told.who, .radius = 40, .colour = gold, .alpha = 0.28f, .life = 0.9f});
    for (float side : {-14.0f, 14.0f})
        sparks_.add({.at = hunter->place + Vec2(side, 0),
                     .amount = 18,
                     .slowest = 2,
                     .fastest = 14,
                     .life = 1.1f,
                     .size = 2,
                     .rise = 70,
                     .colour = Color(0xfffbe0)});
}

// --- small things ---

void StageEffects::show_burst(const Burst& told) {
    sparks_.add({.at = told.at,
                 .direction = told.direction,
                 .amount = told.amount,
                 .spread = glm::radians(told.spread_deg),
                 .slowest = told.v_min,
                 .fastest = told.v_max,
                 .life = told.lifetime,
                 .size = std::max(told.s_max, 1.0f),
                 .colour = told.colour});
}

// The dust of each country has a colour of its own.
void StageEffects::show_footstep(const Footstep& told) {
    const Color grain = biomes::profile(stage_.world.biome_at(told.at)).footstep;
    sparks_.add({.at = told.at,
                 .direction = -told.direction,
                 .amount = told.stone ? 3 : 5,
                 .spread = 0.5f,
                 .slowest = 13,
                 .fastest = 42,
                 .life = 0.3f,
                 .size = 1,
                 .rise = 14,
                 .weight = 50,
                 .colour = grain.with_alpha(0.68f)});
}

void StageEffects::show_dust(const Dust& told) { add(dust(told.at, 9 * told.strength)); }

void StageEffects::show_steam(const ElementReactions& told) {
    for (const ElementReaction& reaction : told.reactions)
        if (reaction.kind == ReactionKind::steam)
            add(dust(reaction.at, 3 * reaction.reach).in(Tone::steel).lasting(1));
}

// The aura that a hunter wears flares up.
void StageEffects::show_worn(const WornPulse& told) {
    const auto colour = worn_aura(look_of(told.who));
    if (!colour) return;
    ribbons_.orbit(2, {.colour = *colour, .width = 4, .owner = told.who, .radius = 15, .life = 0.35f}, 1);
}

void StageEffects::show_scorch(const SpawnScorch& told) { add(fire(told.at, 12)); }

void StageEffects::keep_ghost(const Afterimage& told) {
    const Body* body = stage_.find(told.who);
    const HunterLook* hunter = body ? hunter_look(*body) : nullptr;
    if (!hunter) return;
    if (told.way == Vec2(0)) return void(ghosts_.add({body->place, *hunter, told.tint, told.life}));

    // Images along the way, longer and brighter towards its end.
    constexpr int images = 3;
    for (int i = quality_.detailed() ? 0 : images - 1; i < images; ++i) {
        const float share = static_cast<float>(i) / images;
        HunterLook drawn_out = *hunter;
        drawn_out.body.pose = Transform::move(chest) *
                              Transform::turn(std::atan(told.way.y / (std::abs(told.way.x) + 0.01f)) *
                                              (told.way.x < 0 ? -1.0f : 1.0f)) *
                              Transform::scale({1.85f + 0.35f * share, 0.54f}) * Transform::move(-chest);
        ghosts_.add({body->place - told.way * (1 - share), drawn_out,
                     told.tint.with_alpha(told.tint.a * (0.4f + 0.6f * share)), told.life});
    }
}

}
