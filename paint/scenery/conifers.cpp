/*
 * Shapes needle trees pixel by pixel: for each skirt, flag or flame, a formula decides whether a
 * pixel belongs to it and another how bright it is, and the brightness is then scaled to the
 * levels of the needle colours. Noise stretched along the growth gives the streaks. The trunk is
 * painted first and the needles over it, and finish_growth and the footing close each tree.
 */
#include "paint/scenery/growing.hpp"
#include "paint/scenery/species.hpp"

#include <algorithm>

namespace qf::paint {

// Skirts of drooping boughs, the lower painted first, each dark where the next one shades it.
Painting fir(const Country& land, int variant, bool snowy) {
    Painting tree(64, 88, {32, 85});
    Rng rng(300 + variant * 13);
    trunk(tree, {4.4f, 20}, land.bark);
    const Ramp& needles = land.needles;
    int tiers = 6 + variant % 3;
    // One entry for each variant, so `variant` has to lie between 0 and 4.
    constexpr float girths[5] = {24, 20, 26, 17.5f, 22}, heights[] = {62, 63, 57, 65, 60};
    float lean = (variant % 2 ? 1 : -1) * rng.range(0.5f, 3.5f), girth = girths[variant];
    for (int tier = 0; tier < tiers; ++tier) {
        // `up` goes from 0 for the lowest skirt to 1 for the top one. For variant 0 that puts the
        // feet between -9 and -71.
        float up = static_cast<float>(tier) / (tiers - 1), foot = -9 - heights[variant] * std::pow(up, 0.92f);
        float wide = qf::lerp(girth, 5.5f, std::pow(up, 0.85f)) * rng.range(0.84f, 1.1f),
              tall = qf::lerp(24, 13, up);
        float middle = lean * up + rng.range(-1.0f, 1.0f), shift = rng.range(0.0f, 9.0f),
              tooth = qf::lerp(5.2f, 3.6f, up);
        for (int y = whole(foot - tall); y <= foot + 5; ++y)
            for (int x = whole(middle - wide - 2); x <= middle + wide + 2; ++x) {
                float dx = x + 0.5f - middle, u = dx / wide;
                // A zigzag between 0 and 1 that cuts the hem into teeth. The added 40 keeps the
                // sum positive across the whole skirt; otherwise the inner std::abs would mirror
                // the teeth around zero.
                float saw = std::abs(std::fmod(std::abs(dx + shift + 40) / tooth, 1.0f) - 0.5f) * 2;
                // The hem rises towards the sides and drops at each tooth. `q` is 0 at the tip of
                // the skirt and 1 at the hem, whatever the height of the column.
                float hem = foot - 7 * u * u + 4.2f * saw - 1,
                      q = (y - (foot - tall)) / (hem - (foot - tall));
                // The skirt widens quickly at first: halfway down it already has about 0.61 of its
                // full width.
                if (q < 0 || q > 1 || std::abs(u) > std::pow(q, 0.72f)) continue;
                float streak = noise((dx - (dx > 0 ? 1 : -1) * (y - foot) * 0.55f) * 0.42f, y * 0.13f,
                                     50 + tier + variant * 9);
                float lit = 0.06f + 0.78f * smooth(0.25f, 0.9f, q) - 0.34f * u - 0.16f * std::abs(u) +
                            0.24f * streak + 0.12f * up;
                if (q > 0.93f) lit -= 0.22f;
                Vec3 normal(u, -0.25f + 0.5f * q, 0.6f);
                // Snow lies from 0.2 down to this limit. Streaks aside, in the middle of the skirt
                // that is 0.80 between the teeth and 0.55 at their tips, so green needles peep out
                // below.
                float drift = 0.80f - 0.10f * u + 0.22f * streak - 0.25f * saw;
                if (snowy && q < drift && q > 0.2f)
                    tree.put(x, y, land.cover,
                             (0.25f + 0.6f * q - 0.42f * u + 0.12f * up) * land.cover.top() + 1, normal);
                else
                    tree.put(x, y, needles, saturate(lit) * (needles.top() + 0.3f), normal);
            }
    }
    finish_growth(tree);
    footing(tree, 8, snowy ? land.cover : land.leaves);
    return tree;
}

// A pine that storms have bent to one side: ragged flags of needles on a curved trunk, the longest below.
Painting storm_pine(const Country& land, int variant) {
    Painting tree(88, 86, {30, 83});
    Rng rng(340 + variant * 19);
    trunk(tree, {4.2f, 18}, land.bark);
    struct Flag {
        Vec2 from, to;
        float thick;
    };
    // Collected while the trunk is built and painted afterwards, so that the needles lie over all
    // the wood.
    std::vector<Flag> flags;
    Vec2 at(0, -16);
    int boughs = 5 + variant % 3;
    for (int i = 0; i < boughs; ++i) {
        float up = static_cast<float>(i) / boughs;
        // Each piece moves farther to the right and climbs less than the one before, apart from
        // the random part, which bends the trunk.
        Vec2 next =
            at + Vec2(1.0f + 6.5f * up + rng.range(-0.8f, 0.8f), -58.0f / boughs * (1.1f - 0.35f * up));
        bough(tree, {at, next, 3.4f - 2.7f * up, 3.0f - 2.6f * up}, land.bark, 0, i);
        float reach = qf::lerp(34, 13, up) * rng.range(0.66f, 1.08f);
        flags.push_back({next + Vec2(-qf::lerp(9, 3, up) * rng.range(0.3f, 1.0f), 2),
                         next + Vec2(reach, -reach * 0.20f), qf::lerp(8.5f, 5.5f, up)});
        at = next;
    }
    flags.push_back({at + Vec2(-3, 0), at + Vec2(13, -6), 5});
    for (const Flag& flag : flags) {
        float length = flag.to.x - flag.from.x;
        for (int x = 0; x < length; ++x) {
            // A flag opens over its first fifth, then thins out towards its end, where 0.28 of
            // `thick` is left.
            float k = x / length, middle = qf::lerp(flag.from.y, flag.to.y, k),
                  top = flag.thick * std::sqrt(std::min(1.0f, k * 5)) * (1 - 0.72f * k);
            float tooth = 3.4f * std::abs(std::fmod(x * 0.21f + flag.from.x, 1.0f) - 0.5f) * 2,
                  low = top * 0.55f + tooth * (1 - 0.6f * k);
            for (int y = whole(-top); y <= low; ++y) {
                float streak = noise((x - y * 1.4f) * 0.22f, y * 0.35f, 70 + variant),
                      v = (y + top) / std::max(1.0f, top + low);
                float lit = 0.86f - 0.95f * v + 0.24f * streak - 0.22f * k + 0.10f * (k < 0.2f);
                tree.put(whole(flag.from.x) + x, whole(middle) + y, land.needles,
                         saturate(lit) * (land.needles.top() + 0.3f), Vec3(k - 0.4f, v - 0.5f, 0.6f));
            }
        }
    }
    finish_growth(tree);
    footing(tree, 8, land.leaves);
    return tree;
}

// A narrow, dark green tree in the shape of a flame, which people plant beside graves and gates.
Painting cypress(const Country& land, int variant) {
    Painting tree(44, 88, {22, 85});
    Rng rng(380 + variant * 11);
    trunk(tree, {3.8f, 14}, land.bark);
    // For variants 0 to 4 the remainder is 0, 2, 4, 1 and 3, so neighbouring variants differ
    // clearly in girth, from 9.5 to 12.7.
    float girth = 9.5f + 0.8f * (variant * 2 % 5), top = -77.0f + variant % 3 * 4,
          lean = rng.range(-2.5f, 2.5f);
    for (int y = whole(top); y < -6; ++y) {
        // `up` is 1 at the top and 0 in the last row, -7. The angle stays between 0.12 and about
        // 2.82, where the sine is positive, as the broken power needs. The tree is widest about a
        // quarter of the way up.
        float up = (y + 7) / (top + 7),
              wide = girth * std::pow(std::sin(pi * std::pow(1 - up, 2.0f) * 0.86f + 0.12f), 0.8f);
        for (int x = whole(-wide - 3); x <= wide + 3; ++x) {
            // The lean grows with the square of the height, so the foot stays put and the tip
            // bends most.
            float dx = x + 0.5f - lean * up * up, u = dx / std::max(1.0f, wide),
                  flame = noise(dx * 0.30f, (y + std::abs(dx) * 1.3f) * 0.10f, 60 + variant);
            if (std::abs(u) > 1 + 0.28f * flame) continue;  // tongues that lick upwards
            float lit = 0.46f - 0.42f * u + 0.34f * flame - 0.10f * std::abs(u) + 0.14f * up;
            tree.put(x, y, land.needles, saturate(lit) * (land.needles.top() + 0.4f), Vec3(u, -0.2f, 0.7f));
        }
    }
    finish_growth(tree);
    footing(tree, 7, land.leaves);
    return tree;
}

}
