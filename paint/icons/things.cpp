/*
 * Draws objects as reliefs, one function to an object. Each starts from an empty Relief, adds its
 * parts from back to front and returns it, so the order of the calls decides what covers what. The
 * ramp passed in colours the part that varies, such as sand or seal, while fixed ramps give the
 * rest its material; the bell and the coin are made of the caller's ramp alone. Coordinates lie
 * around (14, 14) with y growing downwards. A turn holds for the layers added after it, and a tone
 * function shifts the shade point by point.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// Signs of objects.
namespace qf::paint::icons {

using namespace ramps;

Relief book(const Ramp& cover) {
    Relief r;
    r.add(polygon({{3, 6}, {14, 9}, {25, 6}, {25, 23}, {14, 26}, {3, 23}}, 0.3f), cover, 1.6f, 0.2f);
    r.add(polygon({{4.6f, 4}, {14, 7.4f}, {14, 23.6f}, {4.6f, 20.6f}}, 0.3f), ivory, 2.4f, 0.4f).tone =
        [](Vec2 p) {
            // Lines of writing, 1 thick and 3.2 apart, inside margins of x 6 to 12 and y 8 to 20.
            // The term 0.3 x lets them sink towards the spine like the page's edge. At x 10 they
            // start at y 11, 14.2 and 17.4. The 40 sets where the rows fall, so changing it moves
            // them.
            return p.x > 6 && p.x < 12 && std::fmod(p.y - p.x * 0.3f + 40, 3.2f) < 1 && p.y > 8 && p.y < 20
                       ? -1.9f
                       : 0.0f;
        };
    r.add(polygon({{23.4f, 4}, {14, 7.4f}, {14, 23.6f}, {23.4f, 20.6f}}, 0.3f), ivory, 2.4f, -0.4f).tone =
        [](Vec2 p) {
            // The sign before 0.3 x is flipped, so these lines sink to the left and both pages
            // lean towards the spine.
            return p.x > 16 && p.x < 22 && std::fmod(p.y + p.x * 0.3f + 40, 3.2f) < 1 && p.y > 8 && p.y < 20
                       ? -1.7f
                       : 0.0f;
        };
    return r;
}

Relief letter(const Ramp& seal) {
    Relief r;
    r.turn = -8;
    r.add(polygon({{2.6f, 6.4f}, {25.4f, 6.4f}, {25.4f, 22.6f}, {2.6f, 22.6f}}, 0.3f), ivory, 1.2f, -0.4f);
    r.add(polygon({{2.6f, 6}, {25.4f, 6}, {14, 16.4f}}, 0.4f), ivory, 1.2f, 0.7f);
    // The seal comes after the flap and covers its tip: the flap ends at y 16.4 and the disc spans
    // 11.5 to 19.3.
    form(r, disc({14, 15.4f}, 3.9f), seal, 2.8f, 0.4f);
    form(r, spikes({14, 15.4f}, 4, 2.4f, 0.9f), seal, 1, 1.8f);
    return r;
}

Relief lantern(const Ramp& light) {
    Relief r;
    r.halo({14, 15.6f}, 12, light[2].with_alpha(0.5f));
    r.add(arc({14, 6}, 4.2f, 0.8f, 180, 360), iron, 1, 1);
    r.shine(polygon({{8.4f, 9}, {19.6f, 9}, {20.6f, 22}, {7.4f, 22}}), light, 6, -0.6f);
    r.add(polygon({{14, 3.6f}, {20.6f, 8.6f}, {7.4f, 8.6f}}, 0.7f), gold, 2, 0, 0.4f);
    r.add(polygon({{6.6f, 22}, {21.4f, 22}, {20, 26}, {8, 26}}, 0.4f), gold, 1.8f, 0, 0.4f);
    // The bars follow the slanted sides of the light and have to come after it, or the glowing
    // pane would cover their inner halves.
    r.add(both(limb({8.2f, 9}, {7.2f, 22}, 0.8f, 0.8f), limb({19.8f, 9}, {20.8f, 22}, 0.8f, 0.8f)), gold,
          0.9f, 0.1f);
    return r;
}

Relief hourglass(const Ramp& sand) {
    Relief r;
    Shape glass = both(polygon({{7.4f, 4}, {20.6f, 4}, {15, 14}, {13, 14}}, 0.4f),
                       polygon({{13, 14}, {15, 14}, {20.6f, 24}, {7.4f, 24}}, 0.4f));
    r.add(glass, steel, 1.6f, -0.9f);
    // The upper sand ends at the glass: at y 8.6 the glass is about 8 wide, just like the
    // triangle. If the glass changes shape, this has to follow.
    form(r, polygon({{10, 8.6f}, {18, 8.6f}, {14, 14.6f}}), sand, 2, 0.7f);
    form(r, polygon({{14, 17}, {18.6f, 23.4f}, {9.4f, 23.4f}}), sand, 2, 1);
    // The stream runs from y 13 to 22 and bridges the gap between the upper sand, which ends at
    // 14.6, and the heap, which starts at 17.
    form(r, limb({14, 13}, {14, 22}, 0.5f, 0.5f), sand, 1, 1);
    for (float y : {2.8f, 25.2f}) r.add(limb({6.2f, y}, {21.8f, y}, 1.7f, 1.7f), gold, 1.6f, 0.1f, 0.5f);
    r.add(both(limb({6, 4}, {6, 24}, 0.8f, 0.8f), limb({22, 4}, {22, 24}, 0.8f, 0.8f)), wood, 0.9f, 0.4f);
    return r;
}

Relief bell(const Ramp& metal) {
    Relief r;
    // The clapper goes in first, so that the body and its lower rim hide the top and only the part
    // below about y 23 shows.
    form(r, disc({14, 24.4f}, 2.4f), metal, 2.2f, -0.8f);
    form(r,
         both(polygon({{14, 3},
                       {18.6f, 5},
                       {20.6f, 11},
                       {21.6f, 17.6f},
                       {24.6f, 22.6f},
                       {3.4f, 22.6f},
                       {6.4f, 17.6f},
                       {7.4f, 11},
                       {9.4f, 5}},
                      0.6f),
              disc({14, 2.6f}, 2)),
         metal, 5, 0.1f);
    form(r, limb({3.4f, 21.8f}, {24.6f, 21.8f}, 1.3f, 1.3f), metal, 1.4f, 0.7f);
    form(r, limb({7.4f, 11.4f}, {20.6f, 11.4f}, 0.5f, 0.5f), metal, 1, -1.6f);
    return r;
}

Relief drum(const Ramp& skin_of) {
    Relief r;
    r.add(polygon({{3.6f, 12}, {24.4f, 12}, {22.4f, 24}, {14, 26.4f}, {5.6f, 24}}, 0.3f), crimson, 4, 0.4f)
        .tone = [](Vec2 p) {
        // Slanted cords, 6 apart, that move right by half a unit for each unit down. The one that
        // starts at x 8 on the upper edge, y 12, reaches x 14 at y 24, where the next one began.
        return std::abs(std::fmod(p.x + 40, 6.0f) - (p.y - 12) * 0.5f) < 0.8f ? 1.6f : 0.0f;
    };
    r.add(oval({14, 12}, {11.4f, 4.4f}), gold, 1.2f, 0.2f);
    form(r, oval({14, 11.6f}, {9.6f, 3.2f}), skin_of, 3, 1);
    r.add(both(limb({24.6f, 1.4f}, {15.4f, 9.4f}, 0.9f, 1.2f), limb({3.4f, 1.4f}, {11.4f, 9}, 0.9f, 1.2f)),
          wood, 1, 1);
    return r;
}

Relief goblet(const Ramp& drink) {
    Relief r;
    r.add(polygon({{5.4f, 5},
                   {22.6f, 5},
                   {20.6f, 13},
                   {15.4f, 17},
                   {15.2f, 22},
                   {20, 26},
                   {8, 26},
                   {12.8f, 22},
                   {12.6f, 17},
                   {7.4f, 13}},
                  0.5f),
          gold, 3.6f, 0.1f, 0.5f);
    r.add(oval({14, 5.2f}, {8.8f, 2.8f}), gold, 1, 0.9f);
    // The drink is smaller than the gold oval beneath it, 7.2 by 1.9 against 8.8 by 2.8, and what
    // remains is the lip of the cup. The gem below takes the same ramp.
    form(r, oval({14, 5.4f}, {7.2f, 1.9f}), drink, 1.6f, 0.8f);
    form(r, polygon({{14, 9}, {16.2f, 11.8f}, {14, 14.4f}, {11.8f, 11.8f}}), drink, 1, 1).tone = halves(14);
    return r;
}

Relief bottle(const Ramp& drink) {
    Relief r;
    r.add(melted(disc({14, 18}, 8.6f), limb({14, 6.4f}, {14, 11}, 2.6f, 2.8f), 2.4f), steel, 1.8f, -1.1f);
    // The drink keeps 1.5 clear of the outer glass. The polygon reaches well past the disc on
    // three sides, so it cuts only at the top and sets the level at y 14.6.
    form(r, within(disc({14, 18}, 7.1f), polygon({{2, 14.6f}, {26, 14.6f}, {26, 30}, {2, 30}})), drink, 6.4f,
         0.5f);
    form(r, oval({14, 14.8f}, {5.8f, 1.15f}), drink, 1, 1.9f);
    r.add(arc({14, 18}, 6.2f, 0.8f, 195, 245), chalk, 1, 2);
    r.add(limb({12.8f, 7}, {12.8f, 10}, 0.5f, 0.5f), chalk, 1, 1.4f);
    r.add(limb({11.2f, 6}, {16.8f, 6}, 1.1f, 1.1f), gold, 1.2f, 0, 0.4f);
    r.add(polygon({{12.4f, 1.6f}, {15.6f, 1.6f}, {16.2f, 5}, {11.8f, 5}}, 0.4f), wood, 1.4f, 0.2f);
    return r;
}

Relief coin(const Ramp& metal) {
    Relief r;
    // This darker disc lies 1.2 further right and down than the face and peeks out as the coin's
    // edge.
    form(r, disc({14.8f, 14.8f}, 11.6f), metal, 1, -1.6f);
    form(r, disc({13.6f, 13.6f}, 11.6f), metal, 1.8f, 0.3f);
    form(r, disc({13.6f, 13.6f}, 9), metal, 1, -0.5f);
    form(r, spikes({13.6f, 13.6f}, 4, 6.8f, 2.6f), metal, 1.4f, 1.2f);
    return r;
}

Relief dice(const Ramp& ivory_of) {
    Relief r;
    auto die = [&](Vec2 c, float lift, int dots) {
        form(r,
             polygon(
                 {c + Vec2(-5.4f, -5.4f), c + Vec2(5.4f, -5.4f), c + Vec2(5.4f, 5.4f), c + Vec2(-5.4f, 5.4f)},
                 1.2f),
             ivory_of, 1.7f, lift);
        for (int i = 0; i < dots; ++i) {
            // Several dots run along the diagonal from -3.2 in steps of 3.2, so three land at
            // -3.2, 0 and 3.2. A single one needs its own case or it would sit in the corner. Two
            // would end up off centre; the calls use 1 and 3.
            float side = dots == 1 ? 0 : static_cast<float>(i) * 3.2f - 3.2f;
            r.add(disc(c + Vec2(side, side), 1.25f), night, 1, -0.6f);
        }
    };
    r.turn = 12;
    die({18.6f, 8.6f}, -0.5f, 1);
    // The turn is set again before the second die, because it applies to the layers that follow;
    // the first die keeps its 12 degrees.
    r.turn = -10;
    die({9.2f, 18.4f}, 0.3f, 3);
    return r;
}

Relief key(const Ramp& metal) {
    Relief r;
    // The key is drawn upright and longer than other signs, from y -3.6 to 32.5. Laid on the
    // diagonal, those 36 units take up only about 26 across and down.
    r.turn = 45;
    form(r, cut(disc({14, 2.6f}, 6.2f), disc({14, 2.6f}, 3)), metal, 1.7f, 0.2f);
    form(r, limb({14, 8}, {14, 31}, 1.5f, 1.5f), metal, 1.5f, 0.2f);
    // The teeth start at x 14, the middle of the shaft, so they join it without a gap.
    form(r,
         both(polygon({{14, 23}, {20.6f, 23}, {20.6f, 25.4f}, {14, 25.4f}}),
              polygon({{14, 28}, {19, 28}, {19, 30.6f}, {14, 30.6f}})),
         metal, 1, 0.2f);
    r.shine(disc({14, -3.6f}, 1.4f), rune, 1.2f, 1);
    return r;
}

Relief gate(const Ramp& door) {
    Relief r;
    Shape arch = both(disc({14, 12.6f}, 10.6f),
                      polygon({{3.4f, 12.6f}, {24.6f, 12.6f}, {24.6f, 26.6f}, {3.4f, 26.6f}}));
    r.add(arch, stone, 1.6f, 0.2f).tone = [](Vec2 p) {
        return std::fmod(p.y + 40, 4.2f) < 0.9f ? -1.2f : 0.0f;
    };
    // Growing by a negative amount shrinks the arch and leaves a stone frame 3.2 wide. The shift
    // of 39.6 is eleven planks of 3.6, so it keeps fmod positive without moving the seams, which
    // stay at multiples of 3.6.
    form(r, grown(arch, -3.2f), door, 4, 0.2f).tone = [](Vec2 p) {
        return std::fmod(p.x + 39.6f, 3.6f) < 0.8f ? -1.3f : 0.0f;
    };
    return r;
}

Relief signpost(const Ramp& board) {
    Relief r;
    r.add(limb({13, 3}, {13, 27}, 1.5f, 1.7f), wood, 1.5f, -0.3f);
    form(r, polygon({{6, 4.6f}, {21, 4.6f}, {26, 8.4f}, {21, 12}, {6, 12}}, 0.3f), board, 1.6f, 0.4f);
    form(r, polygon({{21, 14}, {7, 14}, {2, 17.4f}, {7, 20.8f}, {21, 20.8f}}, 0.3f), board, 1.6f, 0);
    r.add(both(limb({9, 8.4f}, {18, 8.4f}, 0.6f, 0.6f), limb({9, 17.4f}, {18, 17.4f}, 0.6f, 0.6f)), night, 1,
          -0.4f);
    return r;
}

Relief grave(const Ramp& slab) {
    Relief r;
    r.add(oval({14, 25}, {12.4f, 2.6f}), moss, 2, 0.6f);
    form(r, both(disc({14, 10.4f}, 8.4f), polygon({{5.6f, 10.4f}, {22.4f, 10.4f}, {22.4f, 25}, {5.6f, 25}})),
         slab, 3, 0.2f);
    // The cross uses the slab's own ramp, only 2 steps lower, so it looks cut into the stone
    // whatever ramp is passed.
    r.add(both(limb({14, 7}, {14, 17}, 1, 1), limb({10.4f, 10.4f}, {17.6f, 10.4f}, 1, 1)), slab, 1, -2);
    return r;
}

Relief medal(const Ramp& ribbon) {
    Relief r;
    form(r, polygon({{6, 1}, {12, 1}, {16, 13}, {11.4f, 15}}), ribbon, 1.4f, 0.2f);
    // The mirror image of the first strip about x 14. Its higher shade keeps the two apart where
    // they cross, and the disc added next covers their lower ends.
    form(r, polygon({{22, 1}, {16, 1}, {12, 13}, {16.6f, 15}}), ribbon, 1.4f, 0.8f);
    r.add(disc({14, 18.6f}, 8), gold, 1.8f, 0.1f, 0.5f);
    r.add(spikes({14, 18.6f}, 5, 6, 2.6f), gold, 1.2f, 1.2f);
    return r;
}

Relief banner(const Ramp& cloth) {
    Relief r;
    r.add(limb({5.4f, 2}, {5.4f, 27}, 1.2f, 1.2f), wood, 1.2f, 0.4f);
    r.add(disc({5.4f, 1.8f}, 1.8f), gold, 1.6f, 0.3f, 0.4f);
    // The folds are a sine with a period of about 7.9 units, so a little over two of them fit
    // across the cloth.
    form(r, polygon({{6.4f, 4}, {25, 4}, {21.6f, 11}, {25, 19}, {6.4f, 19}}, 0.3f), cloth, 2.4f, 0.4f).tone =
        [](Vec2 p) { return std::sin(p.x * 0.8f) * 0.8f; };
    r.add(spikes({13.4f, 11.4f}, 4, 4.6f, 1.8f), gold, 1, 1);
    return r;
}

Relief bread(const Ramp& crust) {
    Relief r;
    r.turn = -18;
    form(r, oval({14, 15}, {12.6f, 7.6f}), crust, 5.6f, 0.4f);
    for (float x : {8.0f, 14.0f, 20.0f})
        r.add(limb({x - 1.6f, 11.4f}, {x + 1.4f, 16.4f}, 0.9f, 0.9f), ivory, 1, -0.2f);
    return r;
}

Relief purse(const Ramp& skin_of) {
    Relief r;
    // Creases appear only above y 17, near the neck. They repeat about every 3.3 units and fill a
    // third of that.
    form(r, melted(oval({14, 19}, {9.6f, 7.8f}), oval({14, 12}, {5, 5}), 4), skin_of, 6.4f, 0.5f).tone =
        [](Vec2 p) { return p.y < 17 && std::sin(p.x * 1.9f) > 0.5f ? -0.9f : 0.0f; };
    form(r,
         polygon(
             {{7.4f, 2.6f}, {11, 4.4f}, {14, 2.4f}, {17, 4.4f}, {20.6f, 2.6f}, {17.6f, 8.4f}, {10.4f, 8.4f}},
             0.4f),
         skin_of, 2, 0.9f);
    // The cord covers the seam between the mouth, which ends at y 8.4, and the sack below.
    r.add(limb({9.8f, 9.2f}, {18.2f, 9.2f}, 1.15f, 1.15f), gold, 1.2f, 0, 0.3f);
    r.add(both(limb({17.6f, 9.4f}, {20.4f, 14.6f}, 0.6f, 0.6f), disc({20.6f, 15.4f}, 1.2f)), gold, 1, 0.3f);
    return r;
}

// The letter must be from 0 to 3: it indexes the table directly and operator[] does not check it.
// A new letter is a further entry, made of strokes that are each a list of points.
Relief rune_stone(const Ramp& rock, const Ramp& light, int letter) {
    Relief r;
    r.add(polygon(
              {{7, 4.6f}, {15, 2.4f}, {21.4f, 5}, {23, 15}, {20.4f, 24}, {11, 25.6f}, {5.4f, 21.6f}, {5, 11}},
              0.7f),
          rock, 3.4f, -0.3f)
        .tone = [](Vec2 p) {
        return std::sin(p.x * 1.3f + p.y * 0.7f) * std::sin(p.y * 1.5f) > 0.6f ? -0.8f : 0.0f;
    };
    static const std::vector<std::vector<std::vector<Vec2>>> letters{
        {{{14, 7}, {14, 21}}, {{14, 8}, {18.6f, 12}, {10, 17}}, {{14, 7}, {10.4f, 10.4f}}},  // any rune
        {{{14, 21}, {14, 12}},
         {{9.4f, 8}, {14, 13.4f}, {18.6f, 8}},
         {{14, 6.4f}, {14, 9}}},  // a flame on its wick
        {{{10.4f, 7}, {10.4f, 21}},
         {{17.6f, 7}, {17.6f, 21}},
         {{10.4f, 10}, {17.6f, 17}}},  // a word said twice
        {{{9, 9}, {16, 9}, {18.6f, 12}, {15.4f, 14}},
         {{9, 17}, {18, 17}, {19, 20}},
         {{9, 13}, {12, 13}}}};  // wind
    Shape drawn;
    // The strokes are joined into one shape first, so that they shine as a single layer and
    // crossings are not drawn twice. The empty shape at the start is replaced by the first stroke.
    for (const std::vector<Vec2>& line : letters[static_cast<std::size_t>(letter)])
        drawn = drawn ? both(drawn, path(line, 0.95f, 0.9f)) : path(line, 0.95f, 0.9f);
    r.shine(drawn, light, 1.2f, 0.6f);
    return r;
}

Relief roof(const Ramp& tiles) {
    Relief r;
    form(r, polygon({{14, 3}, {27, 16}, {24, 18}, {4, 18}, {1, 16}}, 0.4f), tiles, 2, 0.2f).tone =
        [](Vec2 p) {
            // The line under each row of tiles, every 4 units, wins over the upright joints.
            // Joints are 4.8 apart and shift by half of that in every other row: at y 10 they
            // begin at x 4.8, 9.6 and 14.4, at y 6 at 7.2, 12 and 16.8.
            return std::fmod(p.y, 4.0f) < 1                                              ? -1.3f
                   : std::fmod(p.x + (std::fmod(p.y, 8.0f) < 4 ? 0 : 2.4f), 4.8f) < 0.9f ? -0.8f
                                                                                         : 0.0f;
        };
    r.add(polygon({{5, 18}, {23, 18}, {23, 26}, {5, 26}}), linen, 2, -0.4f);
    r.shine(polygon({{11.6f, 20}, {16.4f, 20}, {16.4f, 24.6f}, {11.6f, 24.6f}}), flame, 2);
    return r;
}

}
