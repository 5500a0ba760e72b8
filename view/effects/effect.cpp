#include "view/effects/effect.hpp"

#include <algorithm>

namespace qf {

namespace {

// What each tone looks like from afar.
constexpr std::array<Color, words<Tone>.size()> middles{
    Color(0xff853d), Color(0x83d7ee), Color(0x859cff), Color(0xb18aff), Color(0xae66c6),
    Color(0xa4b0bc), Color(0xa2bb52), Color(0xea5071), Color(0xad8761), Color(0x66ddff),
    Color(0xe8502c), Color(0x63546a), Color(0xffa826), Color(0x8fd0d8), Color(0x7ce7a2)};

// Of a wide blow, the edge stays as thick as that of a blade.
float thickness(float radius) { return std::min(0.4f, 17 / std::max(radius, 1.0f)); }

}

Color glow_of(Tone tone, Color authored) {
    return authored == Color() ? middles[static_cast<std::size_t>(tone)] : authored;
}

Effect Effect::in(Tone painted, Color authored) const {
    Effect effect = *this;
    effect.tone = painted;
    effect.tint = authored;
    return effect;
}

Effect Effect::lasting(float seconds) const {
    Effect effect = *this;
    effect.life = seconds;
    return effect;
}

Effect Effect::on(BodyId body) const {
    Effect effect = *this;
    effect.bound_to = body;
    return effect;
}

// An authored colour tints the grey of steel.
Quad Effect::quad() const {
    const bool long_one = shape == Shape::lightning || shape == Shape::thrust;
    const float box = 2 * ((long_one ? extent : 0) + radius + 1);
    const float seed = std::floor(std::abs(at.x * 7 + at.y * 13));
    const Tone ramp = tint == Color() ? tone : Tone::steel;
    const int what = static_cast<int>(shape) * 16 + static_cast<int>(ramp);
    const Vec2 place = at - direction_at(heading) * (falls_px * (1 - std::min(age / life, 1.0f)));
    return {Transform::move(place) * Transform::scale(Vec2(box)),
            tint.with_alpha(alpha),
            {static_cast<float>(what), std::min(age / life, 1.0f), radius, heading, extent,
             std::fmod(seed, 1024.0f), style, box}};
}

// --- blows ---

Effect slash(Vec2 at, Vec2 way, float reach, float half_arc) {
    return {.shape = Effect::Shape::slash,
            .at = at,
            .radius = reach,
            .heading = angle_of(way),
            .extent = half_arc,
            .style = thickness(reach),
            .life = 0.32f};
}

Effect breath(Vec2 at, Vec2 way, float reach, float half_arc) {
    return {.shape = Effect::Shape::fire,
            .at = at,
            .radius = reach,
            .heading = angle_of(way),
            .extent = half_arc,
            .life = 0.42f};
}

Effect streak(Vec2 from, Vec2 to, float half_width) {
    return {.shape = Effect::Shape::thrust,
            .at = from,
            .radius = half_width,
            .heading = angle_of(to - from),
            .extent = glm::distance(from, to),
            .life = 0.28f};
}

Effect lightning(Vec2 from, Vec2 to) {
    Effect bolt = streak(from, to, 17);
    bolt.shape = Effect::Shape::lightning;
    return bolt.lasting(0.3f);
}

Effect contact(Vec2 at, Vec2 way, float radius) {
    return {
        .shape = Effect::Shape::contact, .at = at, .radius = radius, .heading = angle_of(way), .life = 0.22f};
}

Effect chips(Vec2 at, Vec2 way, float radius) {
    Effect made = contact(at, way, radius);
    made.style = 1;
    return made;
}

// --- circles ---

Effect nova(Vec2 at, float radius, Nova kind) {
    return {.shape = Effect::Shape::nova,
            .at = at,
            .radius = radius,
            .style = static_cast<float>(kind),
            .life = 0.45f};
}

Effect fire(Vec2 at, float radius) {
    return {.shape = Effect::Shape::fire, .at = at, .radius = radius, .life = 0.7f};
}

Effect blast(Vec2 at, float radius) { return {.at = at, .radius = radius}; }

Effect eclipse(Vec2 at, float radius) {
    return {.shape = Effect::Shape::eclipse, .tone = Tone::blood, .at = at, .radius = radius, .life = 0.5f};
}

Effect ring(Vec2 at, float radius) {
    return {.shape = Effect::Shape::ring, .at = at, .radius = radius, .life = 0.35f};
}

// --- on the ground ---

Effect dust(Vec2 at, float radius) {
    return {.tone = Tone::stone, .at = at, .radius = radius, .style = 1, .on_ground = true};
}

Effect broken_ground(Vec2 at, float radius) {
    return {.shape = Effect::Shape::broken_ground,
            .tone = Tone::stone,
            .at = at,
            .radius = radius,
            .life = 0.6f,
            .on_ground = true};
}

Effect broken_ground(const Footprint& sector) {
    Effect broken = broken_ground(sector.at, sector.radius);
    broken.heading = angle_of(sector.direction);
    broken.extent = sector.arc / 2;
    return broken;
}

// It comes down along a slope and is there when it strikes. Its radius is the way that its tail needs.
Effect falling_star(Vec2 at, float seconds) {
    constexpr float size = 6, slope = 1.95f;
    return {.shape = Effect::Shape::falling_star,
            .at = at,
            .radius = 8 * size,
            .heading = slope,
            .style = size,
            .life = seconds,
            .falls_px = 230};
}

}
