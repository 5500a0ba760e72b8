/*
 * Turns the local sky into air, and draws what falls or drifts in it, along with the glow and
 * lightning of the red storm. turn_to() sets the air that is wanted, step() eases the present air
 * towards it and advances clock, travel and storm, and draw() works out each speck's place from
 * these. A speck itself holds only random numbers fixed at the start, so nothing has to be moved
 * or respawned one by one. Call turn_to() before the first step(), or the air starts from its
 * defaults.
 */
#include "view/atmosphere/ambient.hpp"

#include "game/content/hunt_biomes.hpp"
#include "view/kit/depths.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

constexpr float horizon_height = 0.18f;  // share of the view's height

// How open the sky is on a quiet day.
float openness_of(AirKind kind) {
    // The kind is used as the index, so the order here must follow AirKind.
    constexpr std::array openness{1.0f, 0.5f, 0.68f, 0.86f};
    return openness[static_cast<std::size_t>(kind)];
}

Air air_of(const LocalSky& sky) {
    constexpr float veiled = 0.6f;
    const BiomeProfile& country = biomes::profile(sky.biome);
    // Alpha 0 leaves the country's mist as it is. The colour is still filled in, so that a change
    // to a veiled weather blends from the country's own colour.
    const Color mist(country.mist.r, country.mist.g, country.mist.b, 0);
    const Vec2 drift{country.drift[0], country.drift[1]};
    switch (sky.weather) {
        case Weather::clear: return {Color(0xffe4a2), mist, {10, -3}, 1, 0.48f};
        case Weather::rain: return {Color(0xb6d7ee), Color(0x68859e, veiled), {-39, 218}, 0.38f, 1};
        case Weather::snow: return {Color(0xe1f4ff), mist, {12, 32}, 0.7f, 1};
        case Weather::blizzard: return {country.motes, mist, {-56, 58}, 0.6f, 1};
        case Weather::ash: return {Color(0xf3b683), mist, {46, -19}, 0.5f, 1};
        case Weather::crimson: return {Color(0xff7882), Color(0x9c485c, veiled), {-58, 214}, 0.55f, 1};
        case Weather::local: break;
    }
    return {country.motes, mist, drift, openness_of(country.weather), 1};
}

Air between(const Air& from, const Air& to, float share) {
    return {from.tint.mixed(to.tint, share), from.mist.mixed(to.mist, share), lerp(from.wind, to.wind, share),
            lerp(from.openness, to.openness, share), lerp(from.density, to.density, share)};
}

// The shape that the shader draws for each speck.
enum class Shape { flake, streak, splash, glow };
Custom looks(Shape shape, float own_light) { return {static_cast<float>(shape), own_light}; }

// The pattern repeats endlessly, and the camera moves over it.
Vec2 in_view(Vec2 at, const Rect& box) { return box.pos + glm::mod(at - box.pos, box.size); }

// --- what drifts: quads around their own middle; `beat` is the speck's own clock, in radians ---

using Speck = Ambient::Speck;

// A leaf turns: it shows its edge, and then its other side.
Quad leaf(const Speck& speck, float beat, Color tint) {
    constexpr std::array petals{Color(0xf6d3da), Color(0xe9e0a0), Color(0xa9c06a), Color(0xd9a05c)};
    // The cosine is the width seen as the leaf turns. Below zero it shows the darker back, and
    // edge on it still keeps a scale of 1 so that it doesn't vanish.
    const float turned = std::cos(1.7f * beat), bright = turned < 0 ? 0.76f : 1;
    // With 3.99 instead of 4, even a phase of exactly 1 gives index 3, the last petal.
    const auto which = static_cast<std::size_t>(speck.phase * 3.99f);
    return {Transform::turn(0.6f * std::sin(beat)) *
                Transform::scale({4.5f, std::max(3 * std::abs(turned), 1.0f)}),
            petals[which].mixed(tint, 0.25f) * Color(bright, bright, bright, 0.9f), looks(Shape::flake, 0)};
}

Quad spore(const Speck& speck, float beat, Color tint) {
    const float breath = 0.5f + 0.5f * std::sin(1.3f * beat);
    return {Transform::scale(Vec2(lerp(3, 6, speck.pace))), tint.with_alpha(lerp(0.15f, 0.6f, breath)),
            looks(Shape::glow, 0.45f)};
}

Quad ember(const Speck& speck, float beat, Color tint) {
    constexpr Color fire(0xffa048);
    return {Transform::scale(Vec2(lerp(1, 2.4f, speck.pace))),
            fire.mixed(tint, 0.3f).with_alpha(0.65f + 0.35f * std::sin(5 * beat)), looks(Shape::flake, 0.9f)};
}

Quad ash(const Speck& speck, Color tint) {
    constexpr Color cinder(0xa59a9a);
    return {Transform::scale(Vec2(lerp(1.8f, 3.8f, speck.pace))), cinder.mixed(tint, 0.15f).with_alpha(0.9f),
            looks(Shape::flake, 0.25f)};
}

// A gale stretches it.
Quad snowflake(const Speck& speck, Vec2 wind, float gale, Color tint) {
    // Squaring the pace makes small flakes more common than large ones. In a full gale the fastest
    // is stretched fivefold, from 3.6 to 18.
    const float size = lerp(1.2f, 3.6f, speck.pace * speck.pace);
    return {Transform::turn(angle_of(wind)) * Transform::scale({size * (1 + 4 * gale * speck.pace), size}),
            tint.with_alpha(lerp(0.55f, 0.95f, speck.pace)), looks(Shape::flake, 0.15f)};
}

}

Ambient::Ambient(std::uint32_t seed) : rng_(43231 ^ seed) {
    auto chance = [this] { return static_cast<float>(rng_.unit()); };
    // Braces evaluate from left to right, so the same seed gives the same specks whatever the
    // compiler.
    for (Speck& speck : specks_) speck = {{chance(), chance()}, chance(), chance()};
}

// --- the sky changes ---

Ambient::Fall Ambient::fall_of(const LocalSky& sky) const {
    switch (sky.weather) {
        case Weather::rain:
        case Weather::crimson: return Fall::rain;
        case Weather::snow: return Fall::snow;
        case Weather::clear: return Fall::spores;
        // Blizzard, ash and local weather show what the country itself sheds. The cast relies on
        // Fall starting with the same four kinds as AirKind.
        default: return static_cast<Fall>(biomes::profile(sky.biome).weather);
    }
}

void Ambient::turn_to(const LocalSky& sky) {
    if (begun_ && sky == sky_) return;
    sky_ = sky;
    wanted_ = air_of(sky);
    // Only the first sky gets past this line and applies at once. Later ones leave the air and the
    // fall to step().
    if (std::exchange(begun_, true)) return;
    air_ = wanted_;
    fall_ = fall_of(sky);
}

void Ambient::step(float seconds) {
    constexpr float eagerness = 3, ends_s = 0.7f, begins_s = 2;
    clock_s_ += seconds;
    // The exponential makes the easing independent of the frame rate: after one second about 95
    // percent of the way is done, in however many steps.
    air_ = between(air_, wanted_, 1 - std::exp(-eagerness * seconds));
    // The wind is summed up step by step. Multiplying the present wind by the clock would make
    // every speck jump whenever the wind changes.
    travel_ += air_.wind * (1 + 1.6f * gale()) * seconds;
    // The old kind thins out within 0.7 s, and only at zero does the new one take over and grow
    // for 2 s. If the old sky returns before that, its kind simply grows again.
    if (fall_ == fall_of(sky_))
        amount_ = std::min(amount_ + seconds / begins_s, 1.0f);
    else if ((amount_ -= seconds / ends_s) <= 0)
        fall_ = fall_of(sky_), amount_ = 0;
    brew_storm(seconds);
}

float Ambient::gale() const {
    constexpr float breeze = 10, storm = 58;
    // Only the sideways wind counts, so the steep fall of rain doesn't: its -39 gives (39 - 10) /
    // 48, about 0.6.
    return std::clamp((std::abs(air_.wind.x) - breeze) / (storm - breeze), 0.0f, 1.0f);
}

std::size_t Ambient::shown() const {
    const auto most = static_cast<float>(sky_.weather == Weather::crimson ? storm_groups : usual_groups);
    // With effects at 0.5 this gives 35 groups on a usual day and 61 in the red storm.
    return static_cast<std::size_t>(std::lround(lerp(10, most, effects)));
}

// --- the red storm ---

void Ambient::brew_storm(float seconds) {
    constexpr float changes = 0.75f, flashes_after_s = 1.52f;
    const float wanted = sky_.weather == Weather::crimson ? 1.0f : 0.0f;
    glow_ += std::clamp(wanted - glow_, -changes * seconds, changes * seconds);
    if (glow_ <= 0) {
        // An interval of 0 makes the next storm draw a new flash in its first step.
        interval_s_ = pulse_ = 0;
        return;
    }
    since_flash_s_ += seconds;
    if (since_flash_s_ >= interval_s_) {
        since_flash_s_ = 0;
        // The flash is over about 2 s after this point, before the shortest interval ends, so
        // place and seed change only while it is dark.
        interval_s_ = rng_.range(2.6f, 4.7f);
        flash_x_ = rng_.range(-0.3f, 0.3f);
        horizon_.set("seed_offset", rng_.range(1.0f, 160.0f));
    }
    const float t = since_flash_s_ - flashes_after_s;
    // Two beats: the first peaks at t = 0, the second at t = 0.25 with 0.42 of the strength.
    // Before that, t is negative and the sky stays dark.
    const float first = glm::smoothstep(-0.09f, 0.0f, t) * (1 - glm::smoothstep(0.0f, 0.21f, t));
    const float second = glm::smoothstep(0.2f, 0.25f, t) * (1 - glm::smoothstep(0.25f, 0.49f, t));
    pulse_ = (first + 0.42f * second) * lerp(0.22f, 1, effects);
}

std::optional<Light> Ambient::flash(const Rect& seen) const {
    const float power = pulse_ * glow_;
    if (power <= 0.01f) return std::nullopt;
    const Vec2 at = seen.center() + seen.size * Vec2(flash_x_, -0.8f * horizon_height);
    return Light{{at, 156, 1.18f * power, Color(0xff3345)}, true};
}

// --- what falls ---

// A drop lands where its splash is, whatever the wind. Each time it falls, it lands somewhere else.
Quad Ambient::raindrop(const Speck& speck, const Transform& camera, const Rect& box) const {
    constexpr float height = 150, falls = 0.8f;  // pixels of the canvas; the rest of the time it splashes
    constexpr Vec2 scattered{0.7549f, 0.5698f};  // never twice near the same place
    // The whole part counts the falls so far, and the fraction is how far the present one has
    // come.
    const double turns = clock_s_ * (1.7 + 0.5 * static_cast<double>(speck.pace)) + speck.phase;
    const auto share = static_cast<float>(turns - std::floor(turns));
    // Each fall shifts the place by another step of `scattered`. The count wraps at 4096 to keep
    // the product small enough for a float to hold a useful fraction.
    const Vec2 place =
        glm::fract(speck.place + scattered * static_cast<float>(std::fmod(turns - share, 4096)));
    const Vec2 ground = camera(in_view(place * box.size, box)), way = direction_of(air_.wind);
    const Color colour = air_.tint.mixed({}, 0.3f);
    if (share > falls) {
        const float age = (share - falls) / (1 - falls);
        return {Transform::move(ground) * Transform::scale(Vec2(3 + 5 * age, 2 + 2 * age)),
                colour.with_alpha(0.75f * (1 - age)), looks(Shape::splash, 0)};
    }
    const float length = lerp(12, 24, speck.pace);
    // Works backwards from the landing place: the head starts 150 pixels upwind, is 75 away at a
    // share of 0.4, and arrives at 0.8, just as the splash begins.
    const Vec2 head = ground - way * height * (1 - share / falls);
    return {Transform::move(head - way * length / 2.0f) * Transform::turn(angle_of(way)) *
                Transform::scale({length, 1}),
            colour.with_alpha(lerp(0.45f, 0.8f, speck.pace)), looks(Shape::streak, 0)};
}

Quad Ambient::falling(const Speck& speck, const Transform& camera, const Rect& box) const {
    const auto clock = static_cast<float>(clock_s_);
    const float beat = clock * (0.8f + speck.pace) + tau * speck.phase;
    auto drifts = [&](Vec2 own, float sway, Quad quad) {  // `own` is how it moves without wind
        // The pace scales wind and own motion alike, from 0.6 to 1.4, so specks seem to move at
        // different depths.
        const Vec2 moved = (travel_ + own * clock) * (0.6f + 0.8f * speck.pace);
        const Vec2 swung = Vec2(std::sin(beat), 0.4f * std::cos(0.7f * beat)) * sway;
        const Vec2 at = camera(in_view(speck.place * box.size + moved + swung, box));
        // The move goes in front, so the speck's own turn and scale stay around its middle.
        quad.transform = Transform::move(at) * quad.transform;
        return quad;
    };
    switch (fall_) {
        case Fall::leaves: return drifts({-4, 13}, 12, leaf(speck, beat, air_.tint));
        case Fall::spores: return drifts({1, -4}, 9, spore(speck, beat, air_.tint));
        case Fall::embers:
            // In ash weather about 70 percent of the specks sink as ash, and the others still rise
            // as embers.
            if (sky_.weather == Weather::ash && speck.phase > 0.3f)
                return drifts({0, 26}, 8, ash(speck, air_.tint));
            return drifts({0, -17}, 7, ember(speck, beat, air_.tint));
        case Fall::snow:
            return drifts({0, 19}, 7 * (1 - gale()), snowflake(speck, air_.wind, gale(), air_.tint));
        case Fall::rain: break;
    }
    return raindrop(speck, camera, box);
}

void Ambient::draw(Canvas& canvas, const Transform& camera, const Rect& seen) const {
    auto scope = canvas.push();
    canvas.depth(depth::weather);
    if (glow_ > 0) {
        const Vec2 size = canvas.size() * Vec2(1, horizon_height);
        const Quad sky{Transform::move(size / 2.0f) * Transform::scale(size),
                       Color().with_alpha(glow_ * lerp(0.55f, 1, effects)),
                       {static_cast<float>(clock_s_ * 0.42) + seen.center().x * 0.002f, flash_x_ + 0.5f,
                        pulse_, size.x / size.y}};
        canvas.quads(horizon_, {&sky, 1});
    }
    constexpr std::array in_group{1.0f, 2.0f, 4.0f, 5.0f, 7.0f};  // by kind of fall; a gale brings more
    // The cap keeps the index inside specks_: rain in its usual wind would want 7 * 1.6 = 11.2 in
    // a group and gets 10.
    const float most =
        std::min(in_group[static_cast<std::size_t>(fall_)] * (1 + gale()), float{max_in_group});
    std::vector<Quad> quads(static_cast<std::size_t>(static_cast<float>(shown()) * most * amount_));
    const float strength = lerp(0.43f, 1, effects);
    const Vec2 struck = camera(strike.at);
    // The strike's radius in canvas pixels, at least 1 so that a strike without a radius doesn't
    // divide by zero.
    const float cleared = std::max(strike.radius * glm::length(camera.x), 1.0f);
    for (std::size_t i = 0; i < quads.size(); ++i) {
        // The box is 14 larger than the view on each side, so that specks wrap from one edge to
        // the other out of sight.
        quads[i] = falling(specks_[i], camera, seen.grown(14));
        const float away = glm::distance(struck, quads[i].transform.origin) / cleared;
        // Within 0.6 of the radius a full strike hides the specks. They fade back in up to 1.2.
        quads[i].color.a *= strength * (1 - strike.strength * (1 - glm::smoothstep(0.6f, 1.2f, away)));
    }
    canvas.quads(falling_, quads);
}

}
