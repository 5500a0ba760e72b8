/*
 * Builds the pictures of weapons and tools out of simple shapes. A function takes one ramp for the
 * part whose colour varies, such as the metal or the yarn, adds shapes to a local Relief and
 * returns it by value, so no state is shared between calls. Leaning tools are drawn upright, with
 * y growing downward, and get their angle from the relief's turn. That value has to be set before
 * the shapes it is meant for are added: needle and whetstone change it midway to mix leaning and
 * level parts. The tone functions read the same upright coordinates as the shapes they shade.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// Signs of weapons and tools.
namespace qf::paint::icons {

using namespace ramps;

// Hands back an empty relief with turn already set, so the shapes a caller adds next lean by that
// angle until the caller changes it.
static Relief slanted(float degrees = 45) {
    Relief relief;
    relief.turn = degrees;
    return relief;
}

Relief sword(const Ramp& metal) {
    Relief r = slanted();
    form(r, polygon({{14, -4.4f}, {17.6f, 0.4f}, {17, 18.6f}, {11, 18.6f}, {10.4f, 0.4f}}), metal, 0.8f)
        .tone = [](Vec2 p) {
        // Splits the blade lengthwise into three facets: x = 13 gives 1.1, x = 14 gives -0.8 and x
        // = 16 gives -1.2. The limits follow the blade's x range of 10.4 to 17.6 and must move
        // with it.
        return p.x < 13.5f ? 1.1f : p.x < 14.7f ? -0.8f : -1.2f;
    };
    r.add(limb({14, 20.5f}, {14, 28}, 1.7f, 1.4f), leather, 1.5f).tone = stripes(2.4f);
    // Both halves of the guard start at 90 degrees, which is the point (14, 12.4 + 8.6 = 21) just
    // below the blade, and sweep 52 degrees each way, to 142 and 38. Ends that are not symmetric
    // about 90 would make the guard lopsided.
    r.add(both(horn({14, 12.4f}, 8.6f, 90, 142, 2, 1.1f), horn({14, 12.4f}, 8.6f, 90, 38, 2, 1.1f)), gold,
          1.8f, 0, 0.5f);
    r.add(disc({14, 29}, 2.1f), gold, 2, 0, 0.6f);
    r.shine(disc({14, 20.6f}, 1.4f), rune, 1.3f, 1);
    return r;
}

Relief knife(const Ramp& metal) {
    Relief r = slanted();
    form(r, polygon({{13, -2}, {16.6f, 4}, {17.4f, 17}, {11.4f, 17}, {11, 6}}), metal, 0.8f).tone =
        halves(14, 1.1f);
    r.add(limb({14, 19}, {14, 27.4f}, 1.8f, 1.5f), leather, 1.5f).tone = stripes(2.6f);
    r.add(limb({9.6f, 17.8f}, {18.4f, 17.8f}, 1.4f, 1.4f), gold, 1.4f, 0, 0.5f);
    r.add(disc({14, 28.2f}, 2), gold, 2, 0, 0.5f);
    return r;
}

Relief cleaver(const Ramp& metal) {
    Relief r = slanted();
    Shape blade = polygon({{9.6f, -2.6f}, {21, -2.6f}, {22, 14}, {18, 17}, {9.6f, 17}}, 0.4f);
    // The disc punches a hole in the blade near its upper left corner.
    form(r, cut(blade, disc({13, 1.4f}, 1.5f)), metal, 1, -0.6f);
    // The cutting edge reuses the uncut blade outline, limited to a strip from about x = 18.6. The
    // hole ends at x = 14.5, so this strip does not fill it again.
    form(r, within(blade, polygon({{18.6f, -4}, {24, -4}, {24, 18}, {19.4f, 18}})), metal, 0.9f, 1);
    r.add(limb({12.6f, 18}, {12.6f, 29}, 2, 1.7f), wood, 1.7f).tone = stripes(3.6f, 0.3f, -0.4f);
    r.add(limb({9.6f, 17.6f}, {17, 17.6f}, 1.1f, 1.1f), gold, 1.1f);
    return r;
}

Relief axe(const Ramp& metal) {
    Relief r = slanted(38);
    r.add(limb({11, 1}, {11, 30}, 1.4f, 1.5f), wood, 1.5f).tone = [](Vec2 p) {
        // Grip bands on the lower haft: the first runs from y = 23.4 to 24.6, the next from 26 to
        // 27.2. The test on 22 leaves the upper haft plain.
        return p.y > 22 && std::fmod(p.y, 2.6f) < 1.2f ? -1.5f : 0.0f;
    };
    // The polygon is drawn too wide, out to x = 26, and the disc trims it to a curved edge that
    // reaches 10.6 + 11.6 = 22.2 at y = 6.8.
    Shape head = within(
        polygon({{10, 4}, {13, 3.6f}, {17, -1.6f}, {26, -3}, {26, 18}, {17.5f, 15}, {13, 10.6f}, {10, 10}}),
        disc({10.6f, 6.8f}, 11.6f));
    form(r, head, metal, 1, -1);
    // Removing a second disc, which ends at 9.4 + 10.2 = 19.6, leaves a crescent 2.6 wide along
    // the curved edge as the bevel. Both discs share y = 6.8, so the bevel is widest at that
    // height.
    form(r, cut(head, disc({9.4f, 6.8f}, 10.2f)), metal, 1.1f, 0.9f);
    form(r, polygon({{11, 4.6f}, {4.6f, 3.4f}, {11, 10}}), metal, 1, -0.3f);
    r.add(polygon({{8.8f, 3.6f}, {13.2f, 3.6f}, {13.2f, 10.4f}, {8.8f, 10.4f}}, 0.3f), gold, 1.3f, 0, 0.4f);
    return r;
}

Relief hammer(const Ramp& metal) {
    Relief r = slanted(40);
    r.add(limb({14, 6}, {14, 30}, 1.6f, 1.7f), wood, 1.6f).tone = [](Vec2 p) {
        // The limit of 21 falls inside a band that starts at 20.8, so the first band is short,
        // from 21 to 22, and the next is full, from 23.4 to 24.6.
        return p.y > 21 && std::fmod(p.y, 2.6f) < 1.2f ? -1.3f : 0.0f;
    };
    form(r, polygon({{4, 0}, {24, 0}, {24, 9.6f}, {4, 9.6f}}, 0.8f), metal, 2.2f);
    form(r, polygon({{4, 0}, {7, 0}, {7, 9.6f}, {4, 9.6f}}, 1.2f), metal, 1.2f, 0.8f);
    r.add(polygon({{11.4f, -0.6f}, {16.6f, -0.6f}, {16.6f, 10.4f}, {11.4f, 10.4f}}), gold, 1.2f, 0, 0.4f);
    return at(r, {13.4f, 14.8f}, 0.88f);
}

Relief scythe(const Ramp& metal) {
    Relief r = slanted(30);
    r.add(limb({18, 0}, {16, 31}, 1.3f, 1.3f), wood, 1.3f);
    r.add(limb({16.4f, 18}, {21, 17}, 1, 1.2f), wood, 1.2f, 0.4f);
    // Two discs of nearly equal size, the second shifted down and right, leave a crescent. At x =
    // 10 it spans y from -2 to about 1.3.
    Shape blade = cut(disc({10, 9.6f}, 11.6f), disc({11.6f, 13.6f}, 12.4f));
    // Clipping at x = 19 stops the crescent at the right side of the shaft, whose top is centred
    // on x = 18.
    form(r, within(blade, polygon({{-9, -9}, {19, -9}, {19, 30}, {-9, 30}})), metal, 1.4f, 0.8f);
    r.add(disc({17.8f, 1}, 2), gold, 1.8f, 0, 0.4f);
    return at(r, {14.6f, 15}, 0.84f);
}

Relief spear(const Ramp& metal) {
    Relief r = slanted();
    r.add(limb({14, 6}, {14, 33}, 1.1f, 1.1f), wood, 1.1f);
    form(r, polygon({{14, -6}, {18, 3.6f}, {14, 9.6f}, {10, 3.6f}}), metal, 0.8f).tone = halves(14, 1.1f);
    r.add(limb({12.4f, 9.4f}, {15.6f, 9.4f}, 1.2f, 1.2f), gold, 1.2f);
    r.add(path({{14, 10}, {18.4f, 12.6f}, {17.6f, 16.4f}}, 1, 0.4f), crimson, 1, 0.6f);
    return r;
}

Relief hook(const Ramp& metal) {
    Relief r;
    for (int i = 0; i < 3; ++i) {
        // Ring centres step by (-4, 3.4), about 5.25 apart, while a ring is 5 across, so
        // neighbours almost touch without overlapping. The last centre, (14.6, 10.2), sits just
        // above the shank.
        Vec2 center(22.6f - 4 * static_cast<float>(i), 3.4f + 3.4f * static_cast<float>(i));
        r.add(cut(disc(center, 2.5f), disc(center, 1)), iron, 1, 0.6f);
    }
    form(r, both(limb({13.4f, 11.6f}, {13.4f, 17}, 1.6f, 1.8f), horn({9, 17.4f}, 6, -40, 200, 2.3f, 1.2f)),
         metal, 2, 0.2f);
    form(r, polygon({{1.6f, 16.6f}, {3, 9}, {7, 15.6f}}), metal, 1, 0.8f);
    return r;
}

Relief staff(const Ramp& light) {
    Relief r = slanted(42);
    // Turning the orb's centre (13.4, 4.6) by 42 degrees about (14, 14) gives roughly (19.8, 6.6),
    // close to this halo centre. Adjust the halo when the slant or the orb changes.
    r.halo({19.4f, 8.2f}, 9, light[2].with_alpha(0.6f));
    r.add(limb({13.4f, 9}, {13.4f, 31}, 1.7f, 1.2f), wood, 1.6f).tone = [](Vec2 p) {
        // Adding p.x to the phase tilts the bands across the wood; they repeat about every 3.9
        // units of y.
        return std::sin(p.y * 1.6f + p.x) > 0.6f ? -1.0f : 0.0f;
    };
    // The two prongs are uneven: one sweeps 202 degrees round the orb, the other 132.
    r.add(both(horn({13.4f, 4.8f}, 6, 80, 282, 1.6f, 0.5f), horn({13.4f, 4.8f}, 6, 100, -32, 1.6f, 0.5f)),
          gold, 1.5f, 0.1f, 0.4f);
    r.add(limb({11.6f, 12.2f}, {15.2f, 12.2f}, 1.3f, 1.3f), gold, 1.3f);
    r.shine(disc({13.4f, 4.6f}, 3.7f), light, 3.4f, 0.2f);
    return r;
}

Relief bow(const Ramp& bent) {
    Relief r = slanted();
    r.add(limb({19.2f, -1.4f}, {19.2f, 29.4f}, 0.42f, 0.42f), chalk, 1, 0.5f);
    // The ends, 63 degrees either side of 180, come to x of about 17.2 and y of about -0.6 and
    // 28.6. The middle reaches x = 24.6 - 16.4 = 8.2, where the grip sits. A change of centre or
    // radius means moving the grip, the string and the gold ends as well.
    form(r, arc({24.6f, 14}, 16.4f, 1.45f, 117, 243), bent, 1.7f);
    r.add(both(arc({24.6f, 14}, 16.4f, 1.7f, 117, 124), arc({24.6f, 14}, 16.4f, 1.7f, 236, 243)), gold, 1.4f,
          0, 0.5f);
    r.add(limb({8.4f, 11}, {8.4f, 17}, 1.9f, 1.9f), teal, 1.8f, 0.6f).tone = stripes(2.2f, 0.4f, -0.8f);
    // The arrow lies across the bow, with its head at the left end and its feathers starting at
    // the string near x = 19.2.
    r.add(limb({2, 14}, {21.5f, 14}, 0.55f, 0.55f), ivory, 1, 0.3f);
    r.add(polygon({{-2.6f, 14}, {2.6f, 11.4f}, {2.6f, 16.6f}}), steel, 1, 0.8f);
    r.add(polygon({{19, 14}, {22, 11.6f}, {25, 11.6f}, {23, 14}, {25, 16.4f}, {22, 16.4f}}), ember, 1, 0.8f);
    return r;
}

Relief arrow(const Ramp& feathers) {
    Relief r = slanted();
    r.add(limb({14, 0}, {14, 28}, 0.95f, 0.95f), wood, 1, 0.5f);
    r.add(polygon({{14, -5.4f}, {18.2f, 4}, {14, 2.4f}, {9.8f, 4}}), steel, 0.8f, 0.6f).tone = halves(14);
    // The two vanes mirror each other about x = 14, so 18.4 pairs with 9.6. Their different lifts,
    // -0.2 and 0.6, keep them apart to the eye.
    form(r, polygon({{14, 20}, {18.4f, 23.6f}, {18.4f, 31.6f}, {14, 28}}), feathers, 1, -0.2f).tone =
        stripes(2.6f, 0, -0.9f);
    form(r, polygon({{14, 20}, {9.6f, 23.6f}, {9.6f, 31.6f}, {14, 28}}), feathers, 1, 0.6f).tone =
        stripes(2.6f, 0, -0.9f);
    return r;
}

Relief quiver(const Ramp& skin_of) {
    Relief r = slanted(24);
    for (int i = 0; i < 4; ++i) {
        // Four arrows stand at x = 8.6, 12.2, 15.8 and 19.4, centred on 14. Odd ones reach higher
        // and take the ember feathers, even ones the ivory.
        float x = 8.6f + 3.6f * static_cast<float>(i), top = i % 2 ? -0.6f : 1.6f;
        // Shafts run down to y = 10, past the quiver's mouth at y = 9, so no gap shows between
        // them.
        r.add(limb({x, top}, {x, 10}, 0.6f, 0.6f), wood, 1);
        r.add(polygon({{x - 1.7f, top},
                       {x + 1.7f, top},
                       {x + 1.7f, top + 5},
                       {x, top + 6.6f},
                       {x - 1.7f, top + 5}}),
              i % 2 ? ember : ivory, 0.9f, 0.4f)
            .tone = halves(x, 0.5f, -0.7f);
    }
    r.add(polygon({{7, 9}, {21, 9}, {18.6f, 28.6f}, {9.4f, 28.6f}}, 0.5f), skin_of, 3.4f, 0.5f);
    r.add(limb({7, 10.4f}, {21, 10.4f}, 1.2f, 1.2f), gold, 1.2f, 0, 0.4f);
    r.add(limb({9, 24}, {19, 24}, 0.9f, 0.9f), gold, 1);
    return r;
}

Relief whip(const Ramp& cord) {
    Relief r;
    form(
        r,
        path({{7, 22}, {12, 16}, {20, 18}, {24.6f, 12.4f}, {20, 6.6f}, {13, 8}, {10.6f, 3.4f}, {14.6f, 1.4f}},
             2, 0.5f),
        cord, 1.8f, 0.2f);
    r.add(limb({2.6f, 26}, {8, 21}, 1.9f, 1.8f), leather, 1.8f).tone = stripes(2, 0.8f, -0.4f);
    r.add(disc({8.4f, 20.6f}, 2), gold, 1.8f, 0, 0.4f);
    return r;
}

Relief needle(const Ramp& yarn) {
    Relief r = slanted();
    r.add(cut(polygon({{14, -5}, {15.9f, 22}, {14, 27}, {12.1f, 22}}, 0.3f),
              limb({14, 20.4f}, {14, 23}, 0.6f, 0.6f)),
          steel, 0.9f, 0.6f);
    // The needle and its eye were added on the slant; clearing turn here leaves the yarn's points
    // in level picture coordinates.
    r.turn = 0;
    form(r,
         path({{5.6f, 21.4f}, {9, 26}, {16, 25}, {17.4f, 18.6f}, {22.6f, 16.6f}, {25.4f, 21}, {21.6f, 24.6f}},
              0.95f, 0.8f),
         yarn, 0.9f, 0.8f);
    return r;
}

Relief quill(const Ramp& vane) {
    Relief r = slanted();
    form(r, polygon({{14, -5}, {19, 1}, {19.6f, 12}, {15.6f, 20}, {12.4f, 20}, {9, 12}, {10.4f, 2}}, 0.4f),
         vane, 2.4f, 0.4f)
        .tone = [](Vec2 p) {
        // The distance from x = 14 bends the barbs into chevrons, and a barb takes precedence over
        // the left and right shading. The vane starts at y = -5, where std::fmod would return a
        // negative value and pass the test, so 40 is added first: at (14, -3) the sum 37 leaves 3,
        // which is no barb.
        return std::fmod(p.y + std::abs(p.x - 14) + 40, 3.4f) < 0.9f ? -1.1f : p.x < 14 ? 0.5f : -0.4f;
    };
    r.add(limb({14, -1}, {14, 29}, 0.5f, 0.75f), ivory, 0.9f, 0.8f);
    r.add(polygon({{12.9f, 26}, {15.1f, 26}, {14, 32.4f}}), night, 1, 0.6f);
    return r;
}

Relief scissors(const Ramp& metal) {
    Relief r;
    // The blades are mirror images about x = 14, and both run past that line so that they cross
    // under the pivot. The higher lift here sets this blade against the other one.
    form(r, polygon({{22.6f, 0.6f}, {24, 2.6f}, {14.6f, 17.6f}, {11.8f, 15.6f}}), metal, 0.9f, 0.9f);
    form(r, polygon({{5.4f, 0.6f}, {4, 2.6f}, {13.4f, 17.6f}, {16.2f, 15.6f}}), metal, 0.9f, -0.2f);
    for (float x : {8.0f, 20.0f}) {
        r.add(limb({14, 15.4f}, {x, 20}, 1.3f, 1.2f), gold, 1.2f);
        r.add(cut(disc({x, 22.2f}, 4.2f), disc({x, 22.2f}, 2.1f)), gold, 1.3f, 0, 0.4f);
    }
    r.add(disc({14, 14.8f}, 1.5f), iron, 1.3f, 0.8f);
    return r;
}

Relief trap(const Ramp& metal) {
    Relief r;
    form(r, cut(oval({14, 17}, {12.6f, 8}), oval({14, 16.2f}, {9.8f, 5.4f})), metal, 1.5f, -0.2f);
    for (int i = 0; i < 5; ++i) {
        // Teeth stand at x = 5, 9.5, 14, 18.5 and 23. The sine is zero at x = 2 and 26 and peaks
        // at 14, so dip is 2.6 in the middle and about 1 at the outer teeth. Subtracted for the
        // upper row and added for the lower, it bends both rows along the oval jaws.
        float x = 5 + 4.5f * static_cast<float>(i), dip = 2.6f * std::sin(pi * (x - 2) / 24);
        form(r, polygon({{x - 2, 13.6f - dip}, {x + 2, 13.6f - dip}, {x, 5.4f - dip}}), metal, 0.9f, 0.7f);
        form(r, polygon({{x - 2, 20 + dip}, {x + 2, 20 + dip}, {x, 12.4f + dip}}), metal, 0.9f, 0.3f);
    }
    r.add(both(disc({1.9f, 17}, 1.9f), disc({26.1f, 17}, 1.9f)), gold, 1.6f, 0, 0.4f);
    return r;
}

Relief caltrop(const Ramp& metal) {
    Relief r;
    form(r, polygon({{14, 15}, {26.4f, 20}, {15, 20.4f}}), metal, 0.9f, -0.8f);
    form(r, polygon({{14, 15}, {1.6f, 20}, {13, 20.4f}}), metal, 0.9f, 0.3f);
    form(r, polygon({{11.6f, 16}, {16.4f, 16}, {15.4f, 26.8f}}), metal, 0.9f, -0.3f);
    form(r, polygon({{11, 18}, {17, 18}, {14, 1.4f}}), metal, 0.8f, 0.3f).tone = halves(14, 1, -0.9f);
    return r;
}

Relief anvil(const Ramp& metal) {
    Relief r;
    form(r,
         polygon({{7, 8},
                  {26, 8},
                  {26, 13},
                  {19, 15},
                  {18, 19},
                  {22.6f, 24},
                  {22.6f, 26.6f},
                  {6.4f, 26.6f},
                  {6.4f, 24},
                  {11, 19},
                  {10.4f, 15.6f},
                  {1.4f, 10.4f}},
                 0.3f),
         metal, 2.4f, 0.2f);
    form(r, polygon({{1.4f, 8.6f}, {7, 7.4f}, {26, 7.4f}, {26, 9.6f}, {7, 10.2f}}), metal, 0.9f, 1.4f);
    return r;
}

Relief bellows(const Ramp& skin_of) {
    Relief r = slanted();
    r.add(polygon({{12.6f, -1}, {15.4f, -1}, {16, 8}, {12, 8}}), iron, 1.4f, 0.8f);
    form(r, polygon({{12, 6}, {16, 6}, {21.6f, 15}, {20, 24}, {8, 24}, {6.4f, 15}}, 0.5f), skin_of, 3, 0.3f)
        .tone = stripes(3.6f, 0.4f, -0.8f);
    r.add(polygon({{14, 7}, {18, 15}, {16.6f, 23}, {11.4f, 23}, {10, 15}}, 0.4f), wood, 1.8f, 0.6f);
    r.add(limb({14, 24}, {14, 31}, 1.5f, 1.8f), wood, 1.6f, 0.2f);
    r.add(disc({14, 15.6f}, 1.7f), gold, 1.5f, 0.3f, 0.4f);
    return r;
}

Relief whetstone(const Ramp& grit) {
    // Starts from a finished sword, whose pieces keep the 45 degree slant they were added with.
    // The new turn affects the stone alone.
    Relief r = sword(steel);
    r.turn = -32;
    r.add(polygon({{3, 16}, {25, 16}, {25, 23}, {3, 23}}, 0.8f), grit, 2, 0.3f).tone = [](Vec2 p) {
        // The product of two sines passes 0.5 near points where both peak with the same sign,
        // which scatters separate specks instead of stripes.
        return std::sin(p.x * 2.3f) * std::sin(p.y * 2.9f) > 0.5f ? -0.9f : 0.0f;
    };
    r.turn = 0;
    r.shine(spikes({19, 8.6f}, 4, 4, 1), flame, 1, 1.4f);
    return r;
}

Relief spyglass(const Ramp& metal) {
    Relief r = slanted(48);
    // The three tubes overlap by one unit, at y = 18 to 19 and 8 to 9, and the two metal bands
    // below cover those joints.
    form(r, polygon({{11.6f, 18}, {16.4f, 18}, {16, 30}, {12, 30}}), metal, 2, -0.2f);
    r.add(polygon({{10.4f, 8}, {17.6f, 8}, {16.8f, 19}, {11.2f, 19}}), leather, 2.6f, 0.4f);
    form(r, polygon({{9, -3}, {19, -3}, {18, 9}, {10, 9}}), metal, 3.2f, 0.2f);
    form(r, both(limb({9.4f, 8.6f}, {18.6f, 8.6f}, 1.1f, 1.1f), limb({10.8f, 18.6f}, {17.2f, 18.6f}, 1, 1)),
         metal, 1, 0.9f);
    r.shine(oval({14, -3}, {5, 2.2f}), rune, 2, 0.4f);
    return r;
}

Relief shuttle(const Ramp& yarn) {
    Relief r = slanted();
    r.add(polygon({{14, -5}, {19.6f, 6}, {19.6f, 22}, {14, 33}, {8.4f, 22}, {8.4f, 6}}, 0.3f), wood, 2.6f,
          0.3f);
    // The dark hollow has radius 3.2 against 2.5 for the yarn, which leaves a rim of 0.7 along the
    // sides.
    r.add(limb({14, 6}, {14, 22}, 3.2f, 3.2f), night, 1.6f, -1);
    form(r, limb({14, 8}, {14, 20}, 2.5f, 2.5f), yarn, 2, 0).tone = stripes(2.2f, 0.7f, -0.9f);
    return r;
}

Relief chain(const Ramp& metal) {
    Relief r = slanted();
    for (int i = 0; i < 4; ++i) {
        // Links are centred 9.7 apart. The first open ring has its lower band from y = 3.9 to 6.3,
        // and the next, closed link starts at 4.3, so it ends inside that band and looks threaded.
        // Changing the spacing or a radius breaks this fit.
        float y = -0.5f + 9.7f * static_cast<float>(i);
        if (i % 2)
            form(r, limb({14, y - 3.4f}, {14, y + 3.4f}, 1.5f, 1.5f), metal, 1.4f, 0.5f);
        else
            form(r,
                 cut(limb({14, y - 2.4f}, {14, y + 2.4f}, 4.4f, 4.4f),
                     limb({14, y - 2.4f}, {14, y + 2.4f}, 2, 2)),
                 metal, 1.4f, 0);
    }
    return r;
}

}
