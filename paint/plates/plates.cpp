/*
 * Paints three landscape pictures, each in its own function that returns an Image, and lists them
 * in plan() together with the work that paints and frames them. Each picture is built on one Land,
 * roughly from back to front: sky, lights and clouds, ridges, ground, then the things that stand
 * on the ground. Later layers cover earlier ones, so the order of calls is part of the picture.
 * Two of the grounds read the sky back through mirrored(), so whatever they should reflect has to
 * be painted before paint_ground.
 */
#include "paint/plates/land.hpp"
#include "paint/scenery/growing.hpp"
#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/noise.hpp"
#include "paint/toolbox/subject.hpp"

#include <cmath>

// The places where the legendary expeditions end, for the codex. The game draws the creature that waits there
// in front of them, in the middle and near the lower edge.
namespace qf::paint {

namespace {

// The centre of a pixel, so that distances are measured from its middle and not from its corner:
// pixel 0 counts as 0.5.
float at(int pixel) { return static_cast<float>(pixel) + 0.5f; }

// --- the ebb: the dry ground of a sea, with wrecks ---

constexpr Color wreck_light(0xd9a878), wreck(0x4a4350), wreck_dark(0x2b2c3e), wreck_hold(0x1c1d30),
    ebb_haze(0x9a9c94);

// Sizes are in pixels. The height of `stern` is also the ground line that cuts off the hull.
// `lean` shears and tips the ship, its sign choosing the side, and `haze` runs from 0 for full
// colours to 1 for nothing but haze.
struct Wreck {
    Vec2 stern;  // where it lies on the ground
    float length, height, lean, haze;
    int seed;
};

// A wreck on its side, half sunk. Where the planks are gone, its ribs are lit.
void add_wreck(Land& land, const Wreck& ship) {
    Image& image = land.image();
    // Takes a place on the upright ship, x along the hull and y upwards, and tips it about the
    // middle of its length. With length 84 and lean 0.22 the far end of the hull sinks by about 5
    // pixels and the stern rises by as much.
    auto put = [&](float x, float y, Color color) {
        const Vec2 place =
            ship.stern + Vec2(x - y * ship.lean, ship.lean * 0.55f * (x - ship.length / 2) - y);
        // Whatever falls below a slightly wavy ground line is dropped, which is what makes the
        // ship look sunk.
        if (place.y < ship.stern.y + 1.2f * noise(place.x / 5, 2, ship.seed))
            image.over(whole(place.x), whole(place.y), color.mixed(ebb_haze, ship.haze));
    };
    // A dark strip where the hull meets the ground. It comes first so that the hull covers it, and
    // it fades with the haze.
    for (float x = -0.05f * ship.length; x < 1.05f * ship.length; ++x)
        for (int below = 0; below < 2; ++below)
            image.over(whole(ship.stern.x + x), whole(ship.stern.y) + below,
                       wreck_dark.with_alpha(0.45f * (1 - ship.haze)));
    const float mast = 0.42f * ship.length, top = 2.1f * ship.height, yard = 1.65f * ship.height;
    // Steps of half a pixel, here and below, keep the tilted shape from showing gaps once places
    // are rounded to pixels.
    for (float y = 0; y < top; y += 0.5f) put(mast, y, y > 0.8f * top ? wreck_light : wreck_dark);
    for (float x = -0.16f * ship.length; x < 0.16f * ship.length; x += 0.5f) put(mast + x, yard, wreck_dark);
    for (float x = 0.02f * ship.length; x < 0.15f * ship.length; x += 0.5f) {  // what is left of a sail
        // Columns that share a value of x / 2 hang equally low, so the sail ends in strips instead
        // of single threads.
        const float torn = (0.2f + 0.5f * random3(whole(x / 2), ship.seed, 2)) * ship.height;
        for (float y = 0; y < torn; y += 0.5f) put(mast + x, yard - y, wreck.mixed(wreck_light, 0.3f));
    }
    // The lower limits keep ribs and planks apart on small ships and keep the remainders below
    // from dividing by zero: a length of 26 would give less than 2, so 3 is used, while 84 gives
    // 6.
    const int between_ribs = std::max(whole(ship.length / 14), 3),
              strake = std::max(whole(ship.height / 6), 2);
    for (float x = 0; x < ship.length; x += 0.5f) {
        // 1 at both ends of the hull and 0 in its middle. For a height of 25 the keel runs from
        // -7.5 in the middle to 11.25 at the ends, and the deck from 15.5 up to 28 at the stern
        // and nearly 31 at the other end.
        const float end = std::abs(2 * x / ship.length - 1);
        const float keel = 0.75f * ship.height * std::pow(end, 4.0f) - 0.3f * ship.height;
        const float deck = ship.height * (0.62f + (x > ship.length / 2 ? 0.62f : 0.5f) * end * end);
        for (float y = keel; y < deck; y += 0.5f) {
            // The noise is scaled by the size of the ship, so holes take up a similar share of a
            // small wreck and a large one.
            const float gone = noise(x / (0.2f * ship.length), y / (0.45f * ship.height), ship.seed);
            const bool open = gone > 0.1f, rib = whole(x) % between_ribs == 0, rail = y > deck - 1.2f;
            const Color planks = whole(y - keel) % strake == 0 ? wreck_dark : wreck;
            // The order matters: the rail stays whole even above a hole, and ribs show only where
            // planks are gone.
            put(x, y,
                rail    ? wreck_light
                : !open ? planks
                : rib   ? wreck_light.mixed(wreck, 0.4f)
                        : wreck_hold);
        }
    }
}

// The last sky stop lies on the horizon given to Land, here 66; the other two pictures keep to
// this as well, so the two numbers must change together.
Image paint_ebb() {
    Land land(66);
    land.paint_sky({{0, Color(0x1f3a52)},
                    {22, Color(0x3d6a78)},
                    {42, Color(0x86a89a)},
                    {56, Color(0xe0c48c)},
                    {66, Color(0xf6dfa4)}});
    land.add_clouds(12, Color(0x4d6474), Color(0xeab98a), 0.62f);
    const Vec2 sun(262, 55);
    land.add_glow(sun, 62, Color(0.9f, 0.55f, 0.25f, 0.6f));
    // The box just holds a disc of radius 7.5 around the sun. It is painted over the glow, and
    // before the ridge, which may hide its lower rows.
    for (int y = 47; y < 63; ++y)
        for (int x = 254; x < 271; ++x)
            if (glm::length(Vec2(at(x), at(y)) - sun) < 7.5f) land.image().set(x, y, Color(0xfff3cf));
    land.add_ridge([](float x) { return 62 - 5 * saturate(noise(x / 34, 1, 5)) - 9 * smooth(120, 0, x); },
                   Color(0x6f8a8e), Color(0xb9b596));
    land.paint_ground([&](Vec2 place, int x, int y) {
        // 0 at the horizon and 1 at the lower edge of the picture. With the horizon at 66 the sea
        // takes the rows 66 to 69, since 3.5 / 60 is below 0.07 and 4.5 / 60 is not.
        const float down = (at(y) - land.horizon()) / (Land::height - land.horizon());
        // The whole-number division gives seven neighbouring pixels one colour, so the sea breaks
        // into level dashes.
        if (down < 0.07f)  // the sea, which has drawn back this far
            return random3(x / 7, y, 3) < 0.5f ? Color(0xf9e6b0) : Color(0x9fb9a8);
        const float clear = smooth(0.05f, 0.4f, down);  // no details far away
        const float pool =
            noise(place.x / 150, place.y / 210, 31) + 0.35f * clear * noise(place.x / 40, place.y / 60, 32);
        // Values from 0.16 to 0.2 form a pale rim around each pool. Farther in, the sky is
        // mirrored with a small sideways ripple, then either darkened or lit by a glint.
        if (pool > 0.16f) {
            const Color sky = land.mirrored(x + whole(1.5f * noise(at(x) / 6, at(y), 9)), y);
            const bool shore = pool < 0.2f, glint = noise(at(x) / 9, at(y) / 1.2f, 33) > 0.55f;
            return shore ? Color(0xf2ddb0)
                         : sky.mixed(glint ? Color(0xfff0c8) : Color(0x2c4a5c), glint ? 0.5f : 0.3f);
        }
        const float crust =
            noise(place.x / 30, place.y / 34, 41) + 0.5f * noise(place.x / 9, place.y / 12, 42);
        const Color salt = Color(0xc9b189).mixed(Color(0x5d5a64), stepped(0.15f + 0.85f * down, 9, x, y));
        // The noise is near zero only along thin, winding lines, and these become the cracks; high
        // values become bright crusts. Both fade with `clear`, so the distance stays flat.
        return std::abs(crust) < 0.06f ? salt.mixed(Color(0x3b3d50), 0.35f * clear)
               : crust > 0.45f         ? salt.mixed(Color(0xfbe9c0), 0.4f * clear)
                                       : salt;
    });
    // From far to near: each wreck stands lower in the picture and has less haze than the one
    // before, so a nearer one covers a farther one. The last begins outside the left edge.
    add_wreck(land, {{196, 72}, 26, 6, 0.12f, 0.55f, 3});
    add_wreck(land, {{96, 78}, 44, 11, -0.14f, 0.38f, 7});
    add_wreck(land, {{268, 95}, 84, 25, 0.22f, 0.08f, 11});
    add_wreck(land, {{-14, 108}, 84, 27, -0.25f, 0, 17});
    return land.image();
}

// --- the pass: a storm, and walls on the cliffs ---

constexpr Color rock_lit(0xa05a68), rock(0x4b3550), rock_dark(0x2a2036), rock_night(0x171426);

// A wall of rock on one side, in slabs that lean towards the pass.
void add_cliff(Land& land, bool left, float foot) {
    constexpr float most = 118;
    constexpr int top = 24;  // walls stand on it
    Image& image = land.image();
    for (int y = top; y < Land::height; ++y)
        for (int i = 0; i < static_cast<int>(most); ++i) {
            // `up` is 0 at the foot, positive above it and negative below. Before ledges and
            // noise, a foot of 96 gives a reach of about 73 pixels at the foot and 43 at the top
            // row.
            const float out = at(i), up = 1 - at(y) / foot;
            // Rounding down turns smooth noise into jumps of 9 pixels. It depends on the row
            // alone, so whole bands of rock stand out or step back.
            const float step = 9 * std::floor(2.2f * noise(at(y) / 17, left ? 1.5f : 8.5f, 21));
            const float reach = most * (0.62f - 0.34f * up) + step + 4 * noise(at(y) / 5, 3, 22) +
                                22 * smooth(foot - 8, foot + 16, at(y));
            if (out > reach) continue;
            const float slab = noise(out / 15 + at(y) / 70, at(y) / 34, left ? 23 : 24) +
                               0.4f * noise(out / 5, at(y) / 12, 25);
            // The outermost pixels are always lit, whereas the wider `near_rim` brightens only the
            // palest slabs.
            const bool rim = out > reach - 1.5f, near_rim = out > reach - 5;
            const Color color = rim            ? rock_lit
                                : slab > 0.3f  ? (near_rim ? rock.mixed(rock_lit, 0.4f) : rock)
                                : slab > -0.2f ? rock_dark
                                               : rock_night;
            // `out` counts from the picture's own edge on either side, so one calculation serves
            // both cliffs and the right one is just mirrored.
            image.set(left ? i : Land::width - 1 - i, y, color);
        }
}

// `foot` is the lower left corner, and its row is not painted. A foot of {146, 72} with a size of
// {30, 20} fills the rows 52 to 71, with teeth reaching up to row 48.
void add_battlement(Land& land, Vec2i foot, Vec2i size, Color color, Color edge) {
    Image& image = land.image();
    for (int x = 0; x < size.x; ++x) {
        const int tooth = x % 6 < 4 ? 4 : 0;
        for (int y = -tooth; y < size.y; ++y) {
            // Each fifth row is a joint, and the upright joints shift by 4 pixels from one course
            // to the next. In the teeth y is negative, so its remainder is never 4 and no level
            // joint appears there.
            const bool joint = y % 5 == 4 || (x + (y / 5 % 2) * 4) % 8 == 7;
            const bool lit = y == -tooth || x == size.x - 1;
            image.set(foot.x + x, foot.y - size.y + y,
                      lit     ? edge
                      : joint ? color.mixed(rock_night, 0.4f)
                              : color);
        }
    }
}

void add_banner(Land& land, Vec2 top, float length, int seed) {
    land.add_line(top - Vec2(0, 5), top + Vec2(0, length + 7), rock_night);
    for (int y = 0; y < whole(length); ++y) {
        // Pairs of rows share a random width, which frays the outer edge, and the cloth narrows by
        // up to 40 percent towards its lower end.
        const float torn =
            length * 0.42f * (0.8f + 0.4f * random3(y / 2, seed, 1)) * (1 - 0.4f * at(y) / length);
        for (int x = 1; x < whole(torn); ++x) {
            // The shift depends only on the column, so each column moves as a whole and the cloth
            // ripples without tearing.
            const int wave = whole(1.5f * std::sin(0.7f * at(x) + static_cast<float>(seed)));
            land.image().over(whole(top.x) + x, whole(top.y) + y + wave,
                              x % 5 < 2 ? Color(0xd2404f) : Color(0x8e2b44));
        }
    }
}

void add_lightning(Land& land, Vec2 from, Vec2 to, int seed, bool branches) {
    constexpr int parts = 9;
    Vec2 before = from;
    for (int i = 1; i <= parts; ++i) {
        const float way = static_cast<float>(i) / parts;
        // The sideways offset is multiplied by zero for the last part, so the bolt ends exactly at
        // `to`.
        const Vec2 next = glm::mix(from, to, way) + Vec2(11 * (random3(i, seed, 4) - 0.5f) * (i < parts), 0);
        land.add_line(before + Vec2(1, 0), next + Vec2(1, 0), Color(0xff9fa0, branches ? 0.8f : 0.35f));
        land.add_line(before, next, branches ? Color(0xfff4ec) : Color(0xffb9b0));
        // Branches leave after parts 1, 4 and 7, going right, left and right. They are called with
        // `branches` false, which ends the recursion after one level and gives them fainter
        // colours.
        if (branches && i % 3 == 1)
            add_lightning(land, next, next + Vec2(i % 2 ? 20 : -24, 15), seed + i, false);
        before = next;
    }
}

Image paint_pass() {
    Land land(74);
    land.paint_sky({{0, Color(0x151427)},
                    {26, Color(0x2d2140)},
                    {48, Color(0x5e3350)},
                    {64, Color(0xa84e58)},
                    {74, Color(0xe08a6a)}});
    land.add_glow({226, 20}, 80, Color(0.75f, 0.35f, 0.45f, 0.5f));
    land.add_clouds(51, Color(0x1e1a30), Color(0x8a4258), 0.95f);
    // Painted before the ridges, so that they hide its lower end at row 66.
    add_lightning(land, {232, 2}, {219, 66}, 5, true);
    land.add_ridge([](float x) { return 52 - 20 * std::abs(noise(x / 44, 2, 61)) - 5 * noise(x / 9, 2, 62); },
                   Color(0x6e3b54), Color(0xc96a68));
    // The far fortress stands between the two ridges: it covers the first, and the second hides
    // its foot.
    add_battlement(land, {146, 72}, {30, 20}, Color(0x4f2f49), Color(0xc96a68));
    add_battlement(land, {168, 72}, {12, 35}, Color(0x4f2f49), Color(0xc96a68));
    land.add_ridge([](float x) { return 68 - 12 * std::abs(noise(x / 30, 4, 63)) - 3 * noise(x / 6, 4, 64); },
                   Color(0x3d2742), Color(0x8e4a5a));
    land.paint_ground([&](Vec2 place, int x, int y) {
        const float down = (at(y) - land.horizon()) / (Land::height - land.horizon());
        const Color dust = Color(0x7d4a58).mixed(Color(0x33283f), stepped(0.1f + 0.9f * down, 9, x, y));
        const float stones =
            noise(place.x / 22, place.y / 30, 66) + 0.5f * noise(place.x / 8, place.y / 11, 67);
        const float clear = smooth(0, 0.5f, down);
        // The thresholds are tested from the top down: the heart of a stone is lit, the band from
        // 0.4 to 0.55 around it is its dark border, and very low values give dark hollows.
        return stones > 0.55f    ? dust.mixed(Color(0xc07a74), 0.5f * clear)
               : stones > 0.4f   ? dust.mixed(Color(0x1b1728), 0.35f * clear)
               : stones < -0.75f ? dust.mixed(Color(0x1b1728), 0.5f * clear)
                                 : dust;
    });
    add_cliff(land, true, 96);
    add_cliff(land, false, 90);
    add_battlement(land, {0, 34}, {46, 26}, rock_dark, rock_lit);
    add_battlement(land, {303, 30}, {49, 20}, rock_dark, rock_lit);
    add_banner(land, {40, 12}, 30, 2);
    add_banner(land, {311, 14}, 24, 5);
    return land.image();
}

// --- the Expanse: half of the sky has gone dark ---

// The share of stars that still shine: fewer towards the left, where they were put out.
float lit_share(float x) { return smooth(96, 214, x); }

void add_stars(Land& land) {
    Image& image = land.image();
    for (int y = 0; y < whole(land.horizon()); ++y)
        for (int x = 0; x < Land::width; ++x) {
            // The band is 26 rows wide to each side of a line that climbs to the right: at x = 200
            // its middle lies at row 14.
            const float wake = 1 - std::abs(at(y) - 74 + 0.3f * at(x)) / 26;  // a river of them
            // The share of pixels with a star grows from 0.014 to 0.064 in the middle of the band.
            // The noise moves x before lit_share is asked, which makes the border of the darkness
            // ragged.
            const float many =
                (0.014f + 0.05f * saturate(wake)) * lit_share(at(x) + 26 * noise(at(x) / 20, at(y) / 20, 83));
            const float here = random3(x, y, 81);
            if (here > many) continue;
            // The number that decided whether there is a star also ranks it: the lowest twentieth
            // of the accepted range become great stars with four fainter neighbours.
            const bool great = here < 0.05f * many;
            const Color star = random3(x, y, 82) < 0.3f ? Color(0xffdfae) : Color(0xd9d2ff);
            image.over(x, y, star.with_alpha(great ? 1 : 0.35f + 0.6f * random3(x, y, 84)));
            if (great)
                for (Vec2i side : {Vec2i(1, 0), Vec2i(-1, 0), Vec2i(0, 1), Vec2i(0, -1)})
                    image.over(x + side.x, y + side.y, star.with_alpha(0.45f));
        }
}

// The smoke of a star that was put out.
void add_smoke(Land& land, Vec2 from, int seed) {
    for (int i = 0; i < 17; ++i) {
        const float up = at(i);
        // The sway grows with height while the smoke fades, from about half opaque at the bottom
        // to almost nothing after 17 pixels.
        const Vec2 place = from + Vec2(2.2f * std::sin(up / 3 + static_cast<float>(seed)) * up / 12, -up);
        land.image().over(whole(place.x), whole(place.y), Color(0x8f86b4, 0.5f * (1 - up / 17)));
    }
    land.image().over(whole(from.x), whole(from.y) + 1, Color(0xd08a6a));
}

void add_lamp(Land& land, Vec2 foot, float height, bool burns) {
    const Color iron(0x151226), edge(0x4a4270);
    // The lower limits keep small lamps visible: a height of 11 gives an arm of 2 and a half width
    // of 1, one of 56 gives 7.84 and 3.
    const float arm = std::max(0.14f * height, 2.0f), half = std::max(std::round(0.06f * height), 1.0f);
    const Vec2 lamp = foot + Vec2(arm + half, -0.84f * height);
    // The glow comes first so that the iron stands dark in front of it.
    if (burns) land.add_glow(lamp, 0.95f * height, Color(0.95f, 0.6f, 0.28f, 0.65f));
    land.add_line(foot, foot - Vec2(0, height), iron);
    if (height > 24) land.add_line(foot + Vec2(1, 0), foot + Vec2(1, -height), edge);
    const Color arm_color = burns ? iron : edge;
    land.add_line(foot - Vec2(0, height), Vec2(lamp.x, foot.y - height), arm_color);
    land.add_line({lamp.x, foot.y - height}, lamp, arm_color);
    for (float y = -1.4f * half; y <= 1.4f * half; ++y)
        land.add_line(lamp + Vec2(-half, y), lamp + Vec2(half, y), burns ? Color(0xffe7a6) : Color(0x2e2748));
    land.add_line(lamp + Vec2(-half, -1.4f * half - 1), lamp + Vec2(half, -1.4f * half - 1), iron);
}

Image paint_expanse() {
    Land land(72);
    land.paint_sky(
        {{0, Color(0x0b0a1e)}, {30, Color(0x17133a)}, {54, Color(0x33265e)}, {72, Color(0x6a4a86)}});
    // Done before the glow and the stars, so that it dims only the bare sky. The 72 is the horizon
    // again.
    for (int x = 0; x < Land::width; ++x)  // where no star is left, there is no light either
        for (int y = 0; y < 72; ++y)
            land.image().over(x, y, Color(0x07071a, 0.62f * stepped(1 - lit_share(at(x)), 8, x, y)));
    land.add_glow({330, 2}, 120, Color(0.3f, 0.25f, 0.6f, 0.45f));
    add_stars(land);
    for (Vec2 out : {Vec2(34, 40), Vec2(78, 24), Vec2(112, 46), Vec2(134, 30)})
        add_smoke(land, out, whole(out.x));
    land.add_ridge([](float x) { return 69 - 7 * std::abs(noise(x / 50, 6, 91)) - 2 * noise(x / 8, 6, 92); },
                   Color(0x1f1a42), Color(0x4c3c78));
    land.paint_ground([&](Vec2 place, int x, int y) {
        const float down = (at(y) - land.horizon()) / (Land::height - land.horizon());
        // Stars, smoke and ridge are already there and show up in the glass; the lamps are added
        // later and have no reflection.
        const Color glass = land.mirrored(x + whole(1.3f * noise(at(x) / 7, at(y) / 1.5f, 93)), y);
        const Color dark = glass.mixed(Color(0x120f2c), 0.35f + 0.3f * stepped(down, 6, x, y));
        const float crack =
            std::abs(noise(place.x / 60, place.y / 60, 94) + 0.3f * noise(place.x / 15, place.y / 18, 95));
        return crack < 0.025f ? dark.mixed(Color(0x8d79c8), 0.45f * smooth(0.05f, 0.7f, down)) : dark;
    });
    // From far to near, with the burning lamps on the right and the dead ones on the left, like
    // the stars above them.
    add_lamp(land, {196, 75}, 11, true);
    add_lamp(land, {146, 77}, 15, false);
    add_lamp(land, {246, 82}, 24, true);
    add_lamp(land, {90, 86}, 32, false);
    add_lamp(land, {312, 100}, 56, true);
    add_lamp(land, {16, 108}, 72, false);
    return land.image();
}

std::vector<Order> plan() {
    std::vector<Order> plan;
    auto add = [&](const std::string& biome, Image (*paint)()) {
        // The picture is painted only when the order is carried out. The capture has to be by
        // value, because `biome` and `paint` are gone once add() returns.
        plan.push_back({biome, [=] { return framed(biome, paint(), 1); }});
    };
    add("core.biome.saltglass_basin", paint_ebb);
    add("core.biome.thunderbreak_ridge", paint_pass);
    add("core.biome.hollow_star_expanse", paint_expanse);
    return plan;
}

const Subject plates{"plates", plan};

}

}
