/*
 * Paints one square Cover for each country and copies them into a single sheet, four to a row. A
 * painter first gives every pixel a colour and a height through fill, mostly from noise and Beds,
 * and then scatters small things such as blades, stones or flowers over it, so fill has to come
 * first. Things that cross an edge continue on the opposite one, since Cover::put wraps. Each
 * scatter has its own fixed seed, so a change to one leaves the others as they are.
 */
#include "paint/ground/covers.hpp"

#include "engine/base/rng.hpp"
#include "paint/ground/bed.hpp"
#include "paint/toolbox/ramp.hpp"

#include <functional>

namespace qf::paint {

namespace {

constexpr int size = Cover::size;

// Built on the first call and kept until the program ends. The Beds below hold a reference to it,
// so it has to outlive them.
const Fields& wide_fields() {
    static const Fields all(size);
    return all;
}

float broad(int x, int y) { return static_cast<float>(wide_fields().sweep.at(x, y)) / 255; }
float patchy(int x, int y) { return static_cast<float>(wide_fields().patch.at(x, y)) / 255; }
float grain(int x, int y) { return static_cast<float>(wide_fields().detail.at(x, y)) / 255; }

// The position and whatever place takes from rng come from one stream. A place that draws once
// more, or returns before it draws, therefore shifts all later spots of this scatter.
void scatter(int tries, std::uint64_t seed, const std::function<void(int x, int y, Rng& rng)>& place) {
    Rng rng(seed);
    for (int i = 0; i < tries; ++i) {
        int x = rng.range(0, size - 1), y = rng.range(0, size - 1);
        place(x, y, rng);
    }
}

// --- small things that several countries have ---

void blades(Cover& cover, int x, int y, const Ramp& ramp, float height, Rng& rng, int tallest = 4) {
    int lean = rng.range(0, 1) ? 1 : -1;
    for (int blade = -1; blade <= 1; ++blade) {
        // The outer two blades come out shorter: with tallest = 4 the middle one is 2 to 4 high,
        // the others 1 to 3.
        int tall = rng.range(2, tallest) - std::abs(blade);
        for (int up = 0; up <= tall; ++up) {
            // The tip gets the brightest colour and the rest climbs towards it. With a ramp of
            // five colours and tall = 4, up = 0 to 4 gives 1, 1, 2, 2, 4.
            int level = up == tall ? ramp.top() : 1 + up * (ramp.top() - 1) / (tall + 1);
            cover.put(x + blade * 2 + (up > 1 ? lean * (up / 2) : 0), y - up, {ramp[level], height});
        }
    }
    cover.put(x, y + 1, {ramp[0], height});
}

// The shaded petals lose the most green and the least blue, so they turn towards violet and not
// just darker.
void blossom(Cover& cover, int x, int y, std::uint32_t petals, std::uint32_t heart, float height) {
    Color lit(petals);
    Color shaded(lit.r * 0.78f, lit.g * 0.74f, lit.b * 0.84f);
    cover.put(x - 1, y, {lit, height});
    cover.put(x, y - 1, {lit, height});
    cover.put(x + 1, y, {shaded, height});
    cover.put(x, y + 1, {shaded, height});
    cover.put(x, y, heart, height);
}

void pebble(Cover& cover, int x, int y, const Ramp& ramp, float height, int width) {
    for (int i = 0; i < width; ++i) {
        // Subtracting the bool makes the right part one step darker: for width 3, only i = 2. The
        // ramp needs at least three colours, because the middle row takes ramp[2].
        cover.put(x + i, y - 1, {ramp[ramp.top() - (i > width / 2)], height});
        cover.put(x + i, y, {ramp[2], height});
        cover.put(x + i + 1, y + 1, {ramp[0], height * 0.9f});
    }
}

// --- the countries ---

void everbloom(Cover& cover) {
    constexpr Ramp fresh{0x2f5232, 0x3f6a38, 0x568240, 0x7a9f4c, 0xa8c060};
    cover.fill([&](int x, int y) -> Cover::Dot {
        float lush = 0.6f * broad(x, y) + 0.4f * patchy(x, y);
        // Above 0.55 the height jumps to 0.25 instead of creeping up from 0; at lush = 0.75 it is
        // 0.37.
        return {fresh[grain(x, y) > 0.62f ? 2 : 1], lush > 0.55f ? 0.25f + 0.6f * (lush - 0.55f) : 0.0f};
    });
    scatter(680, 11, [&](int x, int y, Rng& rng) { blades(cover, x, y, fresh, rng.range(0.2f, 0.7f), rng); });
    constexpr std::uint32_t petals[] = {0xfff4ec, 0xf4b4c8, 0xffe08a, 0xcdbcf4};
    scatter(600, 12, [&](int x, int y, Rng& rng) {
        float drift = patchy(x, y);
        if (drift < 0.5f) return;
        // The broad noise gives a whole patch one hue, and the random part mixes it with the next:
        // broad = 0.5 yields 1.9 to 3.1, so hues 1, 2 and 3.
        int hue = std::clamp(static_cast<int>(broad(x, y) * 5 + rng.range(-0.6f, 0.6f)) - 0, 0, 3);
        blossom(cover, x, y, petals[hue], hue == 2 ? 0xc87a3a : 0xf0c060, rng.range(0.15f, 0.55f));
    });
}

void gloamfen(Cover& cover) {
    constexpr Ramp pool{0x0f222c, 0x16343e, 0x1f4a54, 0x2f6468, 0x6fa69c};
    constexpr Ramp moss{0x1c383e, 0x26494e, 0x36605f, 0x568480, 0x9cbcac};
    const Field hollows(24, 0.03f, size);
    // Taking y times 1.5 makes the hollows wider than they are tall. The detail adds up to 15 and
    // frays the shore.
    auto low = [&](int x, int y) { return hollows.at(x, y * 3 / 2) + fields().detail.at(x, y) / 16; };
    constexpr int shore = 106;
    cover.fill([&](int x, int y) -> Cover::Dot {
        int depth = shore - low(x, y);
        if (depth > 0) {  // standing water, dark below its far bank, with a streak of sky in it
            // A streak can lie on every seventh row, and x / 5 gives five pixels in a row the same
            // grain, so it appears as a dash and not as dots.
            bool bank = low(x, y - 2) >= shore, sky = y % 7 == 3 && grain(x / 5, y) > 0.56f && depth > 16;
            // The bank is tested first, so no streak breaks its shadow. After both, shallow water
            // is paler: depth 30 gives tone 1, depth 16 tone 2 and depth 5 tone 3.
            int tone = bank ? 0 : sky ? 4 : depth > 26 ? 1 : depth > 7 ? 2 : 3;
            return {pool[tone], 0.42f + 0.004f * static_cast<float>(depth)};
        }
        if (depth > -8) return {moss[depth > -3 ? 0 : 1], 0.4f};
        float lush = patchy(x, y);
        return {moss[grain(x, y) > 0.6f ? 2 : 1], lush > 0.6f ? 0.2f + lush - 0.6f : 0.0f};
    });
    scatter(420, 21, [&](int x, int y, Rng& rng) {  // sedge grows near the water
        int depth = shore - low(x, y);
        if (depth > -34 && depth < 2) blades(cover, x, y, moss, rng.range(0.3f, 0.8f), rng, 6);
    });
    scatter(90, 22, [&](int x, int y, Rng& rng) {
        if (patchy(x, y) > 0.66f) blossom(cover, x, y, 0xb8e8dc, 0x6fd8c8, rng.range(0.3f, 0.6f));
    });
}

void vesper(Cover& cover) {
    constexpr Ramp straw{0x5a4a30, 0x7a6236, 0x987a3e, 0xb8964a, 0xd8b868};
    constexpr Ramp leaves{0x5a2c2c, 0x94442c, 0xc8692e, 0xeca048};
    cover.fill([&](int x, int y) -> Cover::Dot {
        float dry = 0.7f * broad(x, y) + 0.3f * patchy(x, y);
        return {straw[grain(x, y / 2) > 0.6f ? 2 : 1], dry > 0.5f ? 0.2f + 0.8f * (dry - 0.5f) : 0.0f};
    });
    scatter(900, 31, [&](int x, int y, Rng& rng) {
        if (broad(x, y) > 0.42f) blades(cover, x, y, straw, rng.range(0.25f, 0.9f), rng, 6);
    });
    scatter(440, 32, [&](int x, int y, Rng& rng) {
        float height = rng.range(0.3f, 0.9f);
        // Tone starts at 1 because the last pixel of the leaf takes tone - 1.
        int tone = rng.range(1, 3), lean = rng.range(0, 1) ? 1 : -1;
        cover.put(x, y + 1, {leaves[0], height});
        cover.put(x, y, {leaves[tone], height});
        cover.put(x + lean, y - 1, {leaves[tone], height});
        cover.put(x + lean, y, {leaves[tone - 1], height});
    });
}

void cinderwastes(Cover& cover) {
    constexpr Ramp crust{0x1c1622, 0x2a212b, 0x3a2e37, 0x4d3f46, 0x665659};
    // Separation 16 and variance 15 keep each centre 1 to 31 pixels into its square of 32.
    const Bed plates({32, 1.15f, 41, 16, 15}, wide_fields());
    cover.fill([&](int x, int y) -> Cover::Dot {
        Bed::Cell cell = plates.at(x, y);
        float heat = 0.5f * patchy(x, y) + 0.5f * broad(x, y);
        float height = 0.35f + 0.5f * broad(x, y);
        bool buried = patchy(x, y) < 0.36f;  // ashes fill the joints
        // A buried joint is painted like the plate around it. Of the open ones, hot joints glow in
        // their inner part, where gap is below 20, and the rest is dark. With patchy = 0.7 and
        // broad = 0.6, heat is 0.65, which gives the middle of the three glowing colours.
        if (cell.gap < 30 && !buried) {
            if (heat > 0.58f && cell.gap < 20)
                return {Color(heat > 0.68f ? 0xffc25a : heat > 0.63f ? 0xf07a30 : 0xb83a2c), 0.9f, true};
            return {crust[0], height};
        }
        // Holds towards the upper left of a plate: a facet of (-4, -6) gives -1.72 and is lit, (4,
        // -6) gives -0.92 and is not.
        bool lit = 0.10f * cell.facet.x + 0.22f * cell.facet.y < -1.6f;
        return {crust[lit && !buried ? 3 : grain(x, y) > 0.74f ? 3 : 2], height};
    });
    scatter(280, 42, [&](int x, int y, Rng& rng) {
        pebble(cover, x, y, crust, rng.range(0.3f, 0.9f), rng.range(1, 3));
    });
    scatter(64, 43, [&](int x, int y, Rng& rng) { cover.put(x, y, 0xff9a4a, rng.range(0.4f, 0.9f), true); });
}

void palecrown(Cover& cover) {
    constexpr Ramp snow{0x8c9cc0, 0xa8b6d4, 0xc2cee4, 0xd6e0ee, 0xe8eef6, 0xfafcfe};
    const Field drifts(58, 0.03f, size);
    auto drift = [&](int x, int y) { return static_cast<float>(drifts.at(x, y * 2)) / 255; };
    cover.fill([&](int x, int y) -> Cover::Dot {
        float high = drift(x, y),
              slope = drift(x - 2, y - 2) - high;  // lit where it rises away from the upper left
        // Level snow gets 3.7. Where the point to the upper left is 0.1 lower, slope is -0.1 and
        // the level rises to 4.6; where it is 0.1 higher, the level sinks to 2.8.
        float level = 3.7f - 9 * slope + (grain(x, y) > 0.9f ? 1 : 0);
        // The height runs from 0.34 to 0.96, so the snow leaves no pixel bare.
        return {snow[std::clamp(step_of(level), 0, 5)], 0.34f + 0.4f * high + 0.22f * patchy(x, y)};
    });
    constexpr Ramp frozen{0x6c80a0, 0x8ca0bc, 0xb0c4d4, 0xe0ecf4};
    scatter(90, 51, [&](int x, int y, Rng& rng) {
        if (drift(x, y) < 0.45f) blades(cover, x, y, frozen, 0.8f, rng);
    });
    scatter(60, 52, [&](int x, int y, Rng&) { cover.put(x, y, 0xffffff, 0.95f); });
}

void umbral(Cover& cover) {
    constexpr Ramp moss{0x161a38, 0x1f274c, 0x2c3866, 0x445488, 0x6c84b8};
    const Field roots(64, 0.024f, size);
    cover.fill([&](int x, int y) -> Cover::Dot {
        float deep = 0.5f * patchy(x, y) + 0.5f * broad(x, y);
        // The places where the noise is near one value form thin winding lines. Values 148 to 152
        // count as thread, and 150 itself becomes the bright core.
        int thread = std::abs(roots.at(x, y) - 150);  // light runs along the roots, here and there
        if (thread < 3 && deep > 0.56f) return {Color(thread == 0 ? 0x59d8dc : 0x256c98), 0.75f, true};
        return {moss[deep > 0.58f ? 2 : deep > 0.46f ? 1 : 0], 0.3f + 0.5f * std::abs(deep - 0.5f)};
    });
    scatter(110, 61, [&](int x, int y, Rng& rng) {
        if (patchy(x, y) > 0.5f) blades(cover, x, y, moss, rng.range(0.4f, 0.8f), rng, 5);
    });
    scatter(150, 62, [&](int x, int y, Rng& rng) {  // tiny caps
        if (patchy(x, y) < 0.62f) return;
        float height = rng.range(0.4f, 0.8f);
        cover.put(x, y + 1, 0x30406c, height);
        cover.put(x, y, 0x6ff0e0, height, true);
        cover.put(x - 1, y, 0x38a8b8, height, true);
        cover.put(x + 1, y, 0x2a88a8, height, true);
        cover.put(x, y - 1, 0xc8fff4, height, true);
    });
}

void eclipse(Cover& cover) {
    constexpr Ramp thorn{0x2a1426, 0x421c2e, 0x622638, 0x8c3644, 0xbc5a54};
    constexpr Ramp glass{0x171024, 0x2a1c3a, 0x443052, 0x6a5078, 0xb894b0};
    const Field fields_of_glass(74, 0.024f, size);
    const Bed shards({16, 1.1f, 71, 8, 8}, wide_fields());
    cover.fill([&](int x, int y) -> Cover::Dot {
        float low = 0.6f * broad(x, y) + 0.4f * patchy(x, y);
        if (low > 0.60f) return {thorn[grain(x, y) > 0.55f ? 2 : 1], 0.25f + low - 0.60f};
        Bed::Cell cell = shards.at(x, y);  // black glass from the cliffs, in drifts
        int drift = 96 - fields_of_glass.at(x, y);
        // The shard number sets a threshold of 0, 9, 18, 27 or 36, so a drift thins out shard by
        // shard towards its border. At drift = 20, shards with a remainder of 0, 1 or 2 stay and
        // the others go.
        if (drift < cell.number % 5 * 9) return {};
        float slant = cell.facet.x + cell.facet.y;
        int tone = cell.gap < 20 ? 0 : slant < -6 ? 4 : slant < -2 ? 3 : slant < 3 ? 2 : 1;
        return {glass[tone], 0.45f + 0.003f * static_cast<float>(drift)};
    });
    scatter(420, 72, [&](int x, int y, Rng& rng) {
        if (0.6f * broad(x, y) + 0.4f * patchy(x, y) > 0.56f)
            blades(cover, x, y, thorn, rng.range(0.25f, 0.7f), rng, 4);
    });
    scatter(90, 73, [&](int x, int y, Rng& rng) {
        if (broad(x, y) > 0.6f) blossom(cover, x, y, 0xc8525c, 0x5c1830, rng.range(0.2f, 0.6f));
    });
}

void saltglass(Cover& cover) {
    constexpr Ramp salt{0x9c8a84, 0xbca99a, 0xd6c8b2, 0xe8dfca, 0xf8f2e2, 0xffffff};
    const Bed plates({32, 1.1f, 83, 16, 16}, wide_fields());
    cover.fill([&](int x, int y) -> Cover::Dot {
        Bed::Cell cell = plates.at(x, y);
        bool lit = 0.5f * cell.facet.x + cell.facet.y < 0;
        if (cell.gap < 28) return {salt[5], 0.8f};  // crystals grow on the joints
        // A band beside the crystals, brighter on the upper left side of the plate. The crystals
        // at 0.8 and this band at 0.7 are higher than the rest of the plate, which reaches 0.66 at
        // most, so they last longest where the salt ends.
        if (cell.gap < 64) return {lit ? salt[2] : salt[1], 0.7f};
        return {salt[grain(x, y) > 0.72f ? 4 : broad(x, y) > 0.5f ? 3 : 2], 0.36f + 0.3f * patchy(x, y)};
    });
    scatter(136, 82, [&](int x, int y, Rng& rng) {  // splinters of sea-green glass
        float height = rng.range(0.5f, 0.9f);
        cover.put(x, y - 1, 0xe8fff8, height);
        cover.put(x, y, 0x7cd8cc, height);
        cover.put(x + 1, y, 0x3a9aa0, height);
        cover.put(x + 1, y + 1, 0x8c7c7c, height);
    });
}

void thunderbreak(Cover& cover) {
    constexpr Ramp slate{0x232c42, 0x344058, 0x48566f, 0x5e6e86, 0x8094a8, 0xb0c8d4};
    const Bed plates({32, 1.2f, 91, 16, 15}, wide_fields());
    cover.fill([&](int x, int y) -> Cover::Dot {
        Bed::Cell cell = plates.at(x, y);
        float bare = 0.6f * patchy(x, y) + 0.4f * broad(x, y);
        // An empty dot has height 0 and leaves the ground bare. The slate then begins at 0.3, not
        // at 0, so its border is firm.
        if (bare < 0.5f) return {};
        if (cell.gap < 40) return {slate[0], 0.3f + bare - 0.5f};
        bool lit = 0.4f * cell.facet.x + cell.facet.y < -5;
        return {slate[lit && cell.gap < 110 ? 4 : grain(x, y) > 0.76f ? 3 : 2], 0.3f + bare - 0.5f};
    });
    scatter(7, 92, [&](int x, int y, Rng& rng) {  // the ground still glows where lightning struck
        for (int arm = 0; arm < 4; ++arm) {
            // Each arm has a quarter turn to itself and uses the first 80 percent of it, so
            // neighbouring arms start at least 18 degrees apart.
            Vec2 at(x, y), way = direction_at(tau * (static_cast<float>(arm) + rng.range(0.0f, 0.8f)) / 4);
            for (int i = 0; i < 11; ++i) {
                std::uint32_t color = i < 4 ? 0xd8f8ff : i < 8 ? 0x7cc4ec : 0x4878b0;
                cover.put(floored(at.x), floored(at.y), color, 0.8f, i < 8);
                at += way;
                // A step at right angles puts a kink in the arm but leaves its direction as it
                // was.
                if (rng.chance(0.4)) at += Vec2(way.y, -way.x) * (rng.chance(0.5) ? 1.0f : -1.0f);
            }
        }
    });
    scatter(90, 93, [&](int x, int y, Rng& rng) {
        pebble(cover, x, y, slate, rng.range(0.3f, 0.8f), rng.range(1, 3));
    });
}

void hollow_star(Cover& cover) {
    constexpr Ramp dust{0x241c48, 0x342a60, 0x483a7a, 0x665298, 0x9078bc, 0xc8a8e4};
    cover.fill([&](int x, int y) -> Cover::Dot {
        float high = 0.6f * broad(x, y) + 0.4f * patchy(x, y);
        return {dust[high > 0.6f ? 3 : high > 0.48f ? 2 : 1], 0.25f + 0.6f * std::abs(high - 0.48f)};
    });
    scatter(14, 101, [&](int x, int y, Rng& rng) {  // small craters: the far wall is lit
        float radius = rng.range(3.0f, 7.0f), height = rng.range(0.5f, 0.9f);
        for (int dy = -8; dy <= 8; ++dy)
            for (int dx = -9; dx <= 9; ++dx) {
                // Scaling dy by 1.35 flattens the crater. At the largest radius, 7, the limit of
                // 1.15 lies 8.05 pixels to the side and about 6 down, so the loops over 9 and 8
                // pixels contain it.
                float far = glm::length(Vec2(dx, static_cast<float>(dy) * 1.35f)) / radius;
                if (far > 1.15f) continue;
                bool lower_right = dx + dy > 0;
                // Rim and hollow are shaded the opposite way: the rim is bright at the upper left,
                // the hollow at the lower right.
                int tone = far > 0.8f ? (lower_right ? 1 : 5) : lower_right ? 3 : 0;
                cover.put(x + dx, y + dy, {dust[tone], height});
            }
    });
    scatter(184, 102, [&](int x, int y, Rng& rng) {  // fallen stars
        float height = rng.range(0.35f, 0.9f);
        cover.put(x, y, 0xfff0ff, height, true);
        if (!rng.chance(0.3)) return;
        for (Vec2i off : {Vec2i{1, 0}, Vec2i{-1, 0}, Vec2i{0, 1}, Vec2i{0, -1}})
            cover.put(x + off.x, y + off.y, 0xc88cf0, height, true);
    });
}

void keep_grounds(Cover& cover) {
    constexpr Ramp dirt{0x2c2a2c, 0x403c3a, 0x565048, 0x6e6656, 0x908670};
    const Bed rubble({8, 1.2f, 111, 4, 2.4f}, wide_fields());
    cover.fill([&](int x, int y) -> Cover::Dot {
        float trodden = 0.65f * broad(x, y) + 0.35f * patchy(x, y);
        if (trodden < 0.46f) return {};
        Bed::Cell cell = rubble.at(x, y);
        // Cells whose number is a multiple of 3 stay dirt, which leaves gaps in the rubble.
        bool stony = trodden > 0.62f && cell.number % 3 != 0;
        if (!stony) return {dirt[grain(x, y) > 0.7f ? 2 : 1], 0.28f + trodden - 0.46f};
        return {dirt[cell.gap < 9 ? 0 : cell.facet.x + cell.facet.y < -1 ? 4 : 3], 0.3f + trodden - 0.46f};
    });
    scatter(360, 112, [&](int x, int y, Rng& rng) {
        pebble(cover, x, y, dirt, rng.range(0.3f, 0.8f), rng.range(1, 3));
    });
    scatter(48, 113, [&](int x, int y, Rng& rng) {  // lost arrows
        float height = rng.range(0.4f, 0.8f);
        // The arrow climbs a pixel for every two to the right: a pale point at i = 0, then the
        // shaft, then red at 6 and 7.
        for (int i = 0; i < 8; ++i)
            cover.put(x + i, y - i / 2, i > 5 ? 0xb84848 : i == 0 ? 0xc8ccd0 : 0x94764c, height);
    });
}

void temple_grounds(Cover& cover) {
    constexpr Ramp dust{0x46405c, 0x5c5674, 0x78718c, 0x9690a2, 0xbab4ba, 0xe8e0d8};
    cover.fill([&](int x, int y) -> Cover::Dot {
        float high = 0.6f * broad(x, y) + 0.4f * patchy(x, y);
        // Since y counts double against 11, ripples repeat every 5.5 rows, and patchy bends them.
        // Where patchy is 0.5, rows 5, 10 and 16 belong to ripples.
        bool ripple = floor_mod(y * 2 + static_cast<int>(26 * patchy(x, y)), 11) < 2;  // raked by the wind
        return {dust[ripple ? 4 : high > 0.55f ? 3 : 2], high > 0.4f ? 0.25f + 0.7f * (high - 0.4f) : 0.0f};
    });
    scatter(104, 121, [&](int x, int y, Rng& rng) {  // ribs that stick out of the dust
        float height = rng.range(0.4f, 0.9f);
        int many = rng.range(1, 4);
        for (int rib = 0; rib < many; ++rib)
            for (int i = 0; i < 5; ++i) {
                // Both ends of a rib sit a pixel further right than its middle, which makes it
                // bow.
                int px = x + rib * 3 + (i == 0 || i == 4 ? 1 : 0), py = y - i;
                cover.put(px + 1, py + 1, {dust[0], height});
                cover.put(px, py, {dust[i > 2 ? 5 : 4], height});
            }
    });
    scatter(160, 122, [&](int x, int y, Rng& rng) {
        pebble(cover, x, y, dust, rng.range(0.3f, 0.8f), rng.range(1, 2));
    });
}

using Painter = void (*)(Cover&);
// The index selects the painter and also the place in the sheet, so the order here has to match
// the numbering of the biomes. A missing entry would be a null pointer, which covers() would call.
constexpr std::array<Painter, biome_count> painters{everbloom,    gloamfen,    vesper,       cinderwastes,
                                                    palecrown,    umbral,      eclipse,      saltglass,
                                                    thunderbreak, hollow_star, keep_grounds, temple_grounds};

}

Picture covers() {
    // The division drops a remainder, so the number of biomes has to be a multiple of four; twelve
    // painters fill three rows. Number 6, eclipse, lands in column 2 of row 1.
    constexpr int columns = 4, rows = biome_count / columns;
    Picture all{"", Image(columns * size, rows * size), Image(columns * size, rows * size)};
    for (int i = 0; i < biome_count; ++i) {
        Cover cover;
        painters[static_cast<std::size_t>(i)](cover);
        Vec2i corner = Vec2i(i % columns, i / columns) * size;
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                // Both images are copied with their alpha, which carries the height in one and the
                // glow in the other.
                all.colors.set_packed(corner.x + x, corner.y + y, cover.colors().packed(x, y));
                all.normals.set_packed(corner.x + x, corner.y + y, cover.normals().packed(x, y));
            }
    }
    return all;
}

}
