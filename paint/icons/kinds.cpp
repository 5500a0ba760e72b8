/*
 * Builds the icons of items, pickups and workshop goods, each a Relief under a name. Some pictures
 * come straight from the shared signs; those used only here are drawn by the static functions,
 * which add layers from back to front to an empty Relief and return it. Coordinates centre on
 * about (14, 14) with y growing downwards. kinds() calls them all and collects the results, so a
 * new drawing shows up only once it has a row there. Nothing is kept between calls.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/icons.hpp"
#include "paint/icons/signs.hpp"

namespace qf::paint::icons {

using namespace ramps;

// Draws five coins from the lowest to the highest, so that each later one covers the back of those
// beneath it. Changing the order of the positions would turn the stack inside out.
static Relief gold_pile() {
    Relief r;
    for (Vec2 at :
         {Vec2(19.8f, 20.4f), Vec2(8, 21.2f), Vec2(14.2f, 16.6f), Vec2(12.8f, 12), Vec2(14.6f, 7.4f)}) {
        // The rim is the face oval, the same oval 3 lower, and a box that fills the sides between
        // them. The face is added afterwards and hides the upper part, leaving a band 3 high.
        Shape rim =
            both(both(oval(at + Vec2(0, 3), {6.8f, 3.9f}), oval(at, {6.8f, 3.9f})),
                 polygon({at + Vec2(-6.8f, 0), at + Vec2(6.8f, 0), at + Vec2(6.8f, 3), at + Vec2(-6.8f, 3)}));
        // Ridges repeat every 2.2 units and are 1 wide. Adding 40 keeps the argument positive,
        // because fmod keeps the sign of its input: -1 would give -1 and count as ridge, while 39
        // gives 1.6 and does not.
        r.add(rim, gold, 0.6f, -1.4f).tone = [](Vec2 p) {
            return std::fmod(p.x + 40, 2.2f) < 1 ? 0.8f : 0.0f;
        };
        r.add(oval(at, {6.8f, 3.9f}), gold, 0.9f, 0.8f);
        r.add(polygon({at + Vec2(0, -2), at + Vec2(2.6f, 0), at + Vec2(0, 2), at + Vec2(-2.6f, 0)}), gold,
              0.8f, -0.4f);
    }
    return r;
}

// A steel trap around a light.
static Relief snare() {
    Relief r;
    r.halo({14, 15}, 12, frost[2].with_alpha(0.4f));
    r.add(cut(oval({14, 15}, {12, 9.6f}), oval({14, 15}, {9.2f, 6.8f})), steel, 1.6f, -0.2f, 0.4f);
    for (int i = 0; i < 8; ++i) {
        // The half step sets the teeth between the axes, clear of the two gold discs at the left
        // and right ends. The side vector is out turned by a quarter, so each tooth's foot is 3.8
        // wide.
        Vec2 out = direction_at((static_cast<float>(i) + 0.5f) * pi / 4), side = Vec2(-out.y, out.x) * 1.9f;
        // The root lies on an ellipse of 10 by 7.6, between the ring's inner edge (9.2 by 6.8) and
        // its outer one (12 by 9.6), so no gap opens between tooth and ring.
        Vec2 root = Vec2(14, 15) + out * Vec2(10, 7.6f);
        r.add(polygon({root + side, Vec2(14, 15) + out * Vec2(5.2f, 3.6f), root - side}), steel, 0.9f, 0.9f);
    }
    r.add(both(disc({2.6f, 15}, 2.2f), disc({25.4f, 15}, 2.2f)), gold, 1.9f, 0, 0.4f);
    r.shine(disc({14, 15}, 2.8f), frost, 2.6f, 0.4f);
    return r;
}

static Relief essence() {
    Relief r;
    r.halo({14, 15}, 13, gloam[2].with_alpha(0.5f));
    // Body and tail are melted into one shape before they shine, so the shading runs across both
    // without a seam.
    r.shine(melted(disc({13.6f, 17.6f}, 7),
                   polygon({{8, 15}, {11.6f, 7}, {18.6f, 1.6f}, {17, 7.4f}, {20, 13}}), 3),
            gloam, 6, -0.6f);
    for (Vec2 spark : {Vec2(4.8f, 8), Vec2(22.8f, 10), Vec2(8.6f, 3.6f)})
        r.shine(disc(spark, 1.1f), gloam, 1.1f);
    return r;
}

// A glowing flask in a brass cage.
static Relief ember_flask() {
    Relief r;
    r.halo({14, 17}, 13.5f, flame[2].with_alpha(0.4f));
    r.shine(melted(disc({14, 18}, 8), limb({14, 7}, {14, 10}, 2.4f, 2.6f), 3), flame, 8, -0.9f).tone =
        [](Vec2 p) {
            // The neck is tested first and drops by 2.2. The bright spot begins at y 14.1, below
            // that limit, so the two never meet.
            if (p.y < 13.4f) return -2.2f;
            return glm::length(p - Vec2(11.4f, 16)) < 1.9f ? 0.9f : 0.0f;
        };
    r.add(cut(disc({14, 18}, 9.2f), disc({14, 18}, 7.6f)), gold, 1.2f, -0.3f, 0.3f);
    r.add(both(arc({22.6f, 18}, 10.6f, 0.65f, 135, 225), arc({5.4f, 18}, 10.6f, 0.65f, -45, 45)), gold, 0.9f,
          -0.2f);
    r.add(limb({10.8f, 8.6f}, {17.2f, 8.6f}, 1.3f, 1.3f), gold, 1.4f, 0, 0.4f);
    r.add(polygon({{12, 2.2f}, {16, 2.2f}, {16.8f, 6.8f}, {11.2f, 6.8f}}, 0.4f), leather, 1.6f, 0.6f);
    return r;
}

static Relief moonherb() {
    Relief r;
    r.halo({14, 8}, 10, frost[3].with_alpha(0.35f));
    r.add(both(arc({25, 20}, 11.5f, 0.8f, 150, 225), limb({14, 27}, {14.4f, 14}, 0.9f, 0.7f)), moss, 1, 0.2f);
    // Odd leaves go right and even ones left, each 3 lower than the one before: y 15.4, 18.4, 21.4
    // and 24.4.
    for (int i = 0; i < 4; ++i)
        r.add(oval({i % 2 ? 18.6f : 9.4f, 15.4f + 3 * static_cast<float>(i)}, {4.6f, 2}), moss, 1.8f,
              i % 2 ? -0.2f : 0.7f);
    // Neighbouring petals lie about 5.1 apart with a radius of 3.1, so they overlap. They stop 1.2
    // short of the middle, and the flame disc of radius 2 closes that hole.
    for (int i = 0; i < 5; ++i)
        r.shine(disc(Vec2(14, 8) + direction_at(static_cast<float>(i) * tau / 5 - pi / 2) * 4.3f, 3.1f),
                frost, 3.2f, -0.4f);
    r.shine(disc({14, 8}, 2), flame, 2, 0.8f);
    return r;
}

static Relief salt_ore() {
    Relief r;
    r.add(polygon({{3, 23}, {6, 14}, {13, 11}, {21, 13}, {25, 20}, {22, 26}, {8, 26.4f}}, 0.4f), stone, 4,
          -0.6f);
    // Takes the axis x, the foot y, the height of the tip and half the width. The call (14, 21,
    // 1.8, 3.6) gives a foot from 10.4 to 17.24 and a peak at (14, 1.8). It comes last because it
    // overlaps both smaller spikes.
    auto spike = [&](float x, float y, float tip, float w) {
        r.add(polygon({{x - w, y}, {x - w * 0.6f, tip + 2}, {x, tip}, {x + w, tip + 3}, {x + w * 0.9f, y}}),
              frost, 0.9f)
            .tone = halves(x, 0.9f, -0.7f);
    };
    spike(8.4f, 19, 7, 2.8f);
    spike(20, 20, 8.6f, 2.8f);
    spike(14, 21, 1.8f, 3.6f);
    return r;
}

// Takes the finished bell and breaks a piece out of it, so any change to bell() shows here too.
static Relief bell_shard() {
    Shape gone = polygon({{32, 3},
                          {20, 6.4f},
                          {21.6f, 10.6f},
                          {15.6f, 13.6f},
                          {18.6f, 17.4f},
                          {14.6f, 20.4f},
                          {16, 32},
                          {32, 32}});
    Relief r = bell(gold);
    Shape whole;
    // The layers are changed in place, hence the reference. Their uncut shapes are joined in
    // whole, which starts out empty and therefore takes the first shape as it is.
    for (ReliefLayer& layer : r.layers) {
        whole = whole ? both(whole, layer.shape) : layer.shape;
        layer.shape = cut(layer.shape, gone);
    }
    // The strip is 0.9 wide along the break. Without the limit to whole it would follow the
    // outline of gone out into the empty space beside the bell.
    r.shine(within(cut(grown(gone, 0.9f), gone), whole), rune, 0.8f, 1);
    return r;
}

std::vector<Icon> kinds() {
    // Rows that end in true are dyed; the others leave the field out and keep its default of
    // false. The last number of rune_stone picks the letter, from 0 to 3, and the ramp given to
    // lit repeats the letter's light so that glow and letter match.
    return {
        {"sword", sword(steel), true},
        {"axe", axe(steel), true},
        {"staff", staff(rune), true},
        {"bow", bow(wood), true},
        {"dagger", knife(steel), true},
        {"helm", helm(steel), true},
        {"chest", cuirass(steel), true},
        {"boots", boots(leather), true},
        {"gloves", glove(steel), true},
        {"amulet", amulet(teal), true},
        {"ring", ring(blood), true},
        {"rune", lit(rune_stone(stone, rune, 0), rune)},
        {"essence", essence()},
        {"potion", bottle(blood)},
        {"gold", gold_pile()},
        {"stone", lit(crystals(gloam), gloam)},
        {"snare", snare()},
        {"egg", egg(teal)},
        {"bone", thigh_bone(ivory)},
        {"pouch", purse(leather)},
        {"moonherb", moonherb()},
        {"salt_ore", salt_ore()},
        {"bell_shard", bell_shard()},
        {"ember_flask", ember_flask()},
        {"rune_of_cinders", lit(rune_stone(crimson, flame, 1), flame)},
        {"rune_of_echoes", lit(rune_stone(dark_violet, gloam, 2), gloam)},
        {"rune_of_the_gale", lit(rune_stone(scales, frost, 3), frost)},
    };
}

}
