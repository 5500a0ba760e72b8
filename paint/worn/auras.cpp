/*
 * Computes looping pictures, pixel by pixel, from functions of place and time. aura_orders() makes
 * an order for each motif and frame; when it is called, moment_of() asks the motif's function for
 * a ramp step at each pixel, leaves pixels without one empty, and draws the outline. The functions
 * keep no state: what looks random depends on indexes, so a frame comes out the same whenever it
 * is painted. Time usually enters through wave() or a fraction, which are equal at 0 and 1, so the
 * last frame leads into the first. flame_at() is a separate painter for flame_orders().
 */
#include "paint/worn/worn.hpp"

#include <fmt/format.h>

// What burns, grows and drifts behind a hunter. It is painted in pale tones, and the game tints it in the
// ornament's colour.
namespace qf::paint {

namespace {

constexpr Ramp pale{0x50486c, 0x7c7898, 0xacaac4, 0xd6d6e8, 0xffffff, 0xffffff};
constexpr int frames = 8;
constexpr float reach = 17;  // logical pixels to each side of the feet

// Returns the step of the ramp at a place around the feet, or 0 if there is nothing. `time` runs from 0 to 1,
// where everything looks the same as at 0.
using Aura = float (*)(Vec2 place, float time);

// Counts in whole turns: time may be added a whole number of times without a jump when the loop
// restarts.
float wave(float turns) { return std::sin(tau * turns); }
// Evenly spread, in no order.
float spread(int i) { return glm::fract(0.618f * static_cast<float>(i) + 0.1f); }

// A circle on the ground. Its back is higher in the picture.
Vec2 around(float turns, float wide = reach) { return direction_at(tau * turns) * Vec2(wide, wide * 0.36f); }

// Separate tongues of fire, dark at their roots. Parts that break off rise by themselves.
float flames(Vec2 place, float time) {
    float level = 0;
    for (int i = 0; i < 7; ++i) {
        const float side = static_cast<float>(i - 3) / 3, phase = spread(i);
        // The roots lie on a curve: the outermost at y = 3, the middle one at -4, further back.
        const Vec2 root(side * 16, 3 - 7 * (1 - side * side));
        const float tall = qf::lerp(46.0f, 18.0f, std::abs(side)) * (0.85f + 0.15f * wave(time + phase));
        const float up = (root.y - place.y) / tall;
        if (up < 0 || up > 1) continue;
        // The further up, the later and stronger the sway, so bends travel up the tongue.
        const float middle = root.x * (1 - 0.2f * up) + 3.4f * up * wave(time + phase - up);
        // `gap` is the distance to a break that rises from 0.35 of the height in the middle
        // tongue, or 0.85 in the outermost. It moves by a whole height, so it has left the tip
        // before it starts again.
        const float gap = std::abs(up - 0.35f - 0.5f * std::abs(side) - glm::fract(time + phase));
        const float wide = 5.0f * std::sqrt(up + 0.04f) * (1 - up) * saturate(9 * gap - 0.3f);
        // The lower bound avoids a division by 0 where the tongue is broken or ends.
        const float inside = 1 - std::abs(place.x - middle) / std::max(wide, 0.01f);
        if (inside > 0)
            level = std::max(level, 0.8f + 2.4f * saturate(2.5f * up) + 2 * inside * saturate(3 * up + 0.2f));
    }
    return level;
}

float crystals(Vec2 place, float time) {
    for (int i : {0, 6, 1, 5, 2, 4, 3}) {  // the outermost are in front
        const float side = static_cast<float>(i - 3) / 3;
        const Vec2 root(side * 13, 2 - 6 * (1 - side * side));
        const Vec2 tip =
            root + Vec2(side * 9, -qf::lerp(34.0f, 13.0f, std::abs(side)) * (0.85f + 0.3f * spread(i)));
        // at.x runs from 0 at the root to 1 at the tip, and at.y is the distance to the side.
        const Vec2 at = along(root, tip, place);
        // The crystal widens up to 0.61 of its length, where both terms are 1.31, and then narrows
        // to a point.
        const float width = 2.9f * std::min(0.7f + at.x, 3.4f * (1 - at.x));
        if (at.x < 0 || at.x > 1 || std::abs(at.y) > width) continue;
        // The band of light runs on to 1.6, so it is beyond the tip for about three eighths of the
        // time.
        const bool glint = std::abs(at.x - 1.6f * glm::fract(time + spread(i))) < 0.07f;
        return glint ? 5 : (at.y * (tip.y - root.y) > 0 ? 3.6f : 2.0f) + 1.2f * at.x;
    }
    return 0;
}

// The distance to the nearest part of a fork of lightning, which comes down beside a shoulder and splits.
float to_fork(Vec2 place, float side, int strike) {
    constexpr int joints = 7, splits_at = 3;
    float nearest = 9;
    for (int branch = 0; branch < 2; ++branch) {
        Vec2 from(side * 7, -39);
        // The side branch ends two joints early, in the air at about y = -10.
        for (int joint = 1; joint <= (branch ? joints - 2 : joints); ++joint) {
            const float down = static_cast<float>(joint) / joints;
            // Up to the third joint both branches take the same random numbers and so the same
            // path.
            const int shape = joint > splits_at ? branch : 0;
            const Vec2 to(
                side * (7 + (shape ? 20 : 8) * down) + 11 * (random3(joint, shape, strike + 4) - 0.5f),
                -39 + 41 * down);
            const Vec2 on_it = qf::lerp(from, to, saturate(along(from, to, place).x));
            // The addition makes the side branch thinner: the limit of 0.7 in bolts() becomes 0.45
            // for it.
            nearest = std::min(nearest, glm::length(place - on_it) + 0.25f * static_cast<float>(shape));
            from = to;
        }
    }
    return nearest;
}

// A fork is visible in one picture. Until the next one strikes, sparks jump at the place where it hit.
float bolts(Vec2 place, float time) {
    constexpr std::array sides{1.0f, -1.0f, 0.6f};
    constexpr int pictures = 3;
    // Recovers the frame from the time. With 8 frames, strikes begin at 0, 3 and 6, so `strike`
    // stays within `sides`.
    const int moment = static_cast<int>(std::lround(time * frames)), strike = moment / pictures;
    const float side = sides[static_cast<std::size_t>(strike)];
    if (moment % pictures == 0) {
        const float far = to_fork(place, side, strike);
        return far < 0.32f ? 5 : far < 0.7f ? 2.2f : 0;
    }
    for (int i = 0; i < 5; ++i) {
        // `moment` is part of the random numbers, so the sparks jump instead of moving.
        const Vec2 spark(side * 16 + 16 * (random3(i, 0, moment) - 0.5f), 2 - 13 * random3(i, 1, moment));
        const Vec2 half = direction_at(tau * random3(i, 2, moment)) * 1.3f,
                   at = along(spark - half, spark + half, place);
        if (at.x > 0 && at.x < 1 && std::abs(at.y) < 0.4f) return moment % pictures == 1 ? 4.2f : 2.6f;
    }
    return 0;
}

float smoke(Vec2 place, float time) {
    float level = 0;
    for (int i = 0; i < 4; ++i) {
        const float side = i % 2 ? 1.0f : -1.0f, tall = i < 2 ? 40.0f : 25.0f, up = (3 - place.y) / tall;
        if (up < 0 || up > 1) continue;
        const float middle =
            side * (i < 2 ? 9 : 15) + 4.5f * wave(1.2f * up - time + spread(i)) * (0.3f + up);
        // Widest at a quarter of the height, where the root of `up` is 0.5, and 0 at both ends.
        const float wide = 3.6f * std::sin(pi * std::sqrt(up)) * (0.8f + 0.25f * wave(3 * up - time));
        const float inside = 1 - std::abs(place.x - middle) / std::max(wide, 0.01f);
        if (inside > 0) level = std::max(level, 1.3f + 2.8f * inside * (1 - 0.5f * up));
    }
    return level;
}

// An eclipsed sun behind the shoulders.
float eclipse(Vec2 place, float time) {
    const Vec2 at = place - Vec2(0, -17);
    const float far = glm::length(at), turns = angle_of(at) / tau;
    // abs() repeats after half a turn of the wave. That allows half the time here, and 8.5 waves
    // around the circle without a seam. They give 12 and 17 rays, which the high powers make
    // narrow.
    const float ray = 1.2f + 8 * std::pow(std::abs(wave(6 * turns + time / 2)), 16.0f) +
                      5 * std::pow(std::abs(wave(8.5f * turns - time / 2)), 12.0f);
    if (far < 13) return 0;
    if (far < 15.2f) return 3.9f + 1.2f * wave(turns - time);
    return far < 15.2f + ray ? 3.4f - 2.2f * (far - 15.2f) / ray : 0;
}

float embers(Vec2 place, float time) {
    for (int i = 0; i < 20; ++i) {
        // Embers have different ages at the same time, and each is back at its start when its age
        // wraps around.
        const float age = glm::fract(time + spread(i)), out = 5 + 14 * random3(i, 0, 0);
        const float side = i % 2 ? 1.0f : -1.0f;
        const Vec2 spark(side * out + 2 * wave(age + spread(3 * i)),
                         3 - 38 * age * (0.5f + 0.5f * random3(i, 1, 0)));
        const Vec2 from = place - spark;
        const float tail = 2.2f * (1 - age), wide = i % 3 == 0 ? 0.75f : 0.45f;
        // y grows downwards, so the tail hangs below the spark. It shortens with age.
        if (std::abs(from.x) < wide && from.y > -wide && from.y < tail)
            return from.y < wide ? 3.8f - 1.6f * age : 1.8f - 0.7f * age;
    }
    return 0;
}

float leaves(Vec2 place, float time) {
    constexpr int count = 9;
    for (int i = 0; i < count; ++i) {
        // In one loop a leaf moves only to the place of the next, a ninth of a turn. The last
        // frame then leads into the first, as long as everything about a leaf depends on `turns`
        // and not on `i`.
        const float order = static_cast<float>(i) / count, turns = order + time / count;
        const Vec2 middle = around(turns) + Vec2(0, -15 - 13 * wave(2 * turns + 0.1f));
        const Vec2 half = direction_at(tau * (2 * turns + 0.13f)) * 3.1f;
        const Vec2 at = along(middle - half, middle + half, place);
        const float wide = 1.9f * std::sqrt(saturate(4 * at.x * (1 - at.x)));
        if (at.x > 0 && at.x < 1 && std::abs(at.y) < wide)
            return std::abs(at.y) < 0.3f ? 3.6f : at.y > 0 ? 1.3f : 2.4f;
    }
    return 0;
}

float lanterns(Vec2 place, float time) {
    constexpr int count = 4;
    for (int i = 0; i < count; ++i) {
        const float turns = static_cast<float>(i) / count + time / count + 0.06f;
        const Vec2 at = place - around(turns, 19) - Vec2(0, -17 - 5 * wave(2 * turns));
        if (std::abs(at.x) < 0.5f && at.y > -6 && at.y < -4) return 2;  // its hook
        if (std::abs(at.x) < 1.6f && (std::abs(at.y + 3.6f) < 0.6f || std::abs(at.y - 3.6f) < 0.6f))
            return 1.4f;
        const float in = glm::length(at / Vec2(2.9f, 3.4f));
        if (in < 1) return std::abs(std::abs(at.x) - 1.7f) < 0.3f ? 2.4f : 5.6f - 2.2f * in;
    }
    return 0;
}

float bells(Vec2 place, float time) {
    constexpr int count = 5;
    for (int i = 0; i < count; ++i) {
        const float turns = static_cast<float>(i) / count + time / count + 0.1f;
        // This comes to i + time + 0.5 turns, so all bells swing in step, once per loop.
        const float swing = 0.3f * wave(count * turns);
        Vec2 at = place - around(turns, 19) - Vec2(0, -22 - 4 * wave(2 * turns));
        // at.y counts from the top, so the bell leans around the point it hangs on.
        at.x += swing * at.y;
        if (at.y < 0 || at.y > 8.4f) continue;
        if (at.y < 1) {
            if (std::abs(at.x) < 0.6f) return 2;  // what it hangs on
            continue;
        }
        if (at.y > 7) {
            if (std::abs(at.x) < 0.8f) return 5;  // its tongue
            continue;
        }
        // A dome that reaches 2.2 to each side at a height of 2.6 and flares to 3.7 at the rim.
        const float wide = 2.2f * std::sqrt(saturate((at.y - 1) / 1.6f)) + 1.5f * smooth(4.4f, 6.8f, at.y);
        if (std::abs(at.x) < wide) return at.y > 6 ? 1 : 2.4f - 1.3f * at.x / wide;
    }
    return 0;
}

float reeds(Vec2 place, float time) {
    for (int i = 0; i < 13; ++i) {
        const float side = static_cast<float>(i - 6) / 6, tall = 13 + 14 * spread(i);
        const Vec2 root(side * 17, 3 - 6 * (1 - side * side));
        const float up = (root.y - place.y) / tall;
        if (up < 0 || up > 1) continue;
        // The square keeps the root still and bends the top most.
        const float middle = root.x + (3 * side + 1.6f * wave(time + spread(i))) * up * up;
        const bool has_head = i % 2 == 0 && up > 0.66f && up < 0.93f;
        if (std::abs(place.x - middle) < (has_head ? 1.3f : 0.55f))
            return has_head ? 1.3f + (place.x < middle ? 1.2f : 0.0f) : 1.8f + 1.8f * up;
    }
    return 0;
}

// Waves run around the feet and throw drops.
float water(Vec2 place, float time) {
    // Undoes the flattening of around(), so that the ring can be measured as a circle.
    const Vec2 flat = place / Vec2(1, 0.36f);
    const float far = glm::length(flat), turns = angle_of(flat) / tau;
    // Where `thick` is negative, no pixel passes the test below, so the ring falls apart into
    // three crests that run around.
    const float crest = 15.5f + 0.6f * wave(8 * turns - time), thick = 2.4f * wave(3 * turns + time);
    if (std::abs(far - crest) < thick) return far < crest ? 4.6f : 2.6f;
    for (int i = 0; i < 11; ++i) {
        const float age = glm::fract(time + spread(i));
        // At the end of its age a drop is still at 0.31 of its height, so it vanishes in the air.
        const Vec2 drop =
            around(spread(i * 3), 16) + Vec2(0, -(10 + 26 * spread(i + 4)) * std::sin(pi * age * 0.9f));
        const Vec2 at = place - drop;
        const float wide = 1.5f * saturate(0.35f + (at.y + 2.2f) / 3.4f);
        if (at.y > -2.6f && at.y < 1.5f && std::abs(at.x) < wide) return at.x < 0 ? 5 : 3;
    }
    return 0;
}

struct Motif {
    std::string_view name;
    Aura aura;
};
constexpr std::array<Motif, 11> motifs{{{"flame", flames},
                                        {"crystal", crystals},
                                        {"lightning", bolts},
                                        {"veil", smoke},
                                        {"eclipse", eclipse},
                                        {"ember", embers},
                                        {"leaves", leaves},
                                        {"lantern", lanterns},
                                        {"bells", bells},
                                        {"reeds", reeds},
                                        {"drops", water}}};

Picture moment_of(Aura aura, int frame) {
    constexpr Vec2i half(30 * density, 50 * density);
    // The origin is at the feet, with 50 logical pixels above it and 12 below.
    Painting p(half.x * 2, half.y + 12 * density, half);
    for (int y = p.from().y; y < p.to().y; ++y)
        for (int x = p.from().x; x < p.to().x; ++x) {
            const Vec2 place = (Vec2(x, y) + 0.5f) / static_cast<float>(density);
            const float level = aura(place, static_cast<float>(frame) / frames);
            if (level > 0) p.shine(x, y, pale, level);
        }
    p.outline(Painting::Line::outside);
    return p.finish("", density);
}

// A flame that licks upwards from its root.
Picture flame_at(int frame) {
    constexpr int tall = 17;
    Painting p(15, 24, {7, 20});
    // In radians here, unlike in the auras. Only whole multiples of it are used below, which
    // closes the loop.
    const float time = tau * static_cast<float>(frame) / frames;
    for (int y = 0; y < tall; ++y) {
        const float up = static_cast<float>(y) / tall;
        const float sway = 2.2f * up * std::sin(time - up * 4),
                    wide = 4.6f * std::sqrt(up + 0.08f) * (1 - up);
        const float flicker = wide * (1 + 0.25f * std::sin(2 * time + up * 9));
        for (int x = -7; x <= 7; ++x) {
            const float inside = flicker + 0.4f - std::abs(static_cast<float>(x) - sway);
            if (inside > 0)
                p.shine(x, 2 - y, ramps::flame, std::min(5.0f, 1 + inside * 1.3f + 1.5f * (1 - up)));
        }
    }
    return p.finish("", density);
}

}

// The orders refer to `motifs` without copying it, which works because it is a constant that lasts
// as long as the program.
std::vector<Order> aura_orders() {
    std::vector<Order> orders;
    for (const Motif& motif : motifs)
        for (int frame = 0; frame < frames; ++frame)
            orders.push_back({fmt::format("aura/{}/{}", motif.name, frame),
                              [&motif, frame] { return moment_of(motif.aura, frame); }, "", ""});
    return orders;
}

std::vector<Order> flame_orders() {
    std::vector<Order> orders;
    for (int frame = 0; frame < frames; ++frame)
        orders.push_back({fmt::format("flame/{}", frame), [frame] { return flame_at(frame); }, "", ""});
    return orders;
}

}
