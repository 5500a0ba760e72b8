/*
 * Draws the signs of fire, weather, sky and ground. A function fills a local Relief with shapes
 * coloured by the ramp it is given, sometimes with fixed ramps such as stone or night beside it,
 * and returns the result by value. Coordinates centre on (14, 14) with y growing downward, so
 * flames rise toward small y and icicles hang toward large y. Parts made of the same ramp are told
 * apart by their lift and by tone functions that depend on position. Where turn is used, it is set
 * before the shapes it should affect.
 */
#include "paint/icons/forms.hpp"
#include "paint/icons/signs.hpp"

// Signs of fire, weather, sky and ground.
namespace qf::paint::icons {

using namespace ramps;

Relief fire(const Ramp& light) {
    Relief r;
    // The round base and the jagged tongues are blended into one outline, so no seam shows where
    // they meet.
    Shape outer = melted(
        disc({14, 18.4f}, 8),
        polygon(
            {{6.4f, 17}, {9, 9}, {10.6f, 11.6f}, {13.4f, 0.6f}, {17.4f, 8.6f}, {19.4f, 6.4f}, {21.8f, 16}}),
        2.4f);
    // Outer and inner flame use the same ramp; lifts of -0.9 and 1.2 are what separate the hot
    // core from the rest.
    form(r, outer, light, 7, -0.9f);
    form(r, melted(disc({14, 20.4f}, 4), polygon({{10.8f, 19}, {14.4f, 10.6f}, {17.4f, 19}}), 2), light, 3,
         1.2f);
    return r;
}

Relief coal(const Ramp& light) {
    Relief r;
    r.halo({14, 15}, 13, light[2].with_alpha(0.5f));
    // The tone splits the lump along a diagonal: (9, 7) sums to 13.9 and gets 0.9, while (24, 18)
    // sums to 36.6 and gets -0.5.
    r.add(polygon({{5, 14}, {9, 7}, {17, 5}, {23.6f, 10}, {24, 18}, {18, 24}, {9.4f, 23.4f}, {4.6f, 19}},
                  0.6f),
          crimson, 3, -0.6f)
        .tone = [](Vec2 p) { return p.x + p.y * 0.7f < 21 ? 0.9f : -0.5f; };
    // The three veins meet at the shared points (11, 14.4) and (16, 17.4); moving one of these in
    // a single path would tear the network.
    Shape veins = both(path({{5.4f, 17.4f}, {11, 14.4f}, {13, 6.4f}}, 1, 1.2f),
                       both(path({{11, 14.4f}, {16, 17.4f}, {23.4f, 15}}, 1.5f, 0.9f),
                            path({{16, 17.4f}, {15, 23.4f}}, 1.4f, 0.9f)));
    form(r, veins, light, 1.4f, 0.4f);
    return r;
}

Relief drop(const Ramp& liquid) {
    Relief r;
    form(r, melted(disc({14, 17.6f}, 8), polygon({{8, 14}, {14, 1}, {20, 14}}), 2), liquid, 6, 0.2f);
    // The highlight is an arc about the same centre as the round part, at radius 5 inside 8, and
    // covers the upper left.
    form(r, arc({14, 17.6f}, 5, 0.9f, 170, 235), liquid, 1, 2.4f);
    return r;
}

Relief wave(const Ramp& water) {
    Relief r;
    // The disc hollows out the space under the crest, which gives the wave its curl.
    form(r,
         cut(polygon({{1, 24},
                      {3, 15},
                      {8, 7},
                      {16, 2.6f},
                      {23, 5},
                      {26, 11},
                      {22, 10},
                      {18, 11.4f},
                      {17, 16},
                      {20, 20},
                      {27, 22},
                      {27, 26},
                      {1, 26}},
                     0.6f),
             disc({21.6f, 14.8f}, 3.6f)),
         water, 4, 0);
    form(r, path({{4, 15}, {9, 8}, {16, 4.4f}, {22, 6}, {25, 10.4f}}, 0.8f, 1.2f), water, 1, 2);
    form(r, both(path({{6, 22}, {9, 14}, {14, 9.6f}}, 0.6f, 0.5f), path({{11, 23}, {12.6f, 17}}, 0.6f, 0.5f)),
         water, 1, 1.4f);
    return r;
}

Relief wind(const Ramp& air) {
    Relief r;
    form(r, path({{1.6f, 10}, {16, 10}, {20, 7.6f}, {19, 3.6f}, {14.6f, 3.4f}, {14, 6}}, 0.8f, 1.1f), air,
         1.3f, 0.4f);
    form(r, path({{4, 15}, {21, 15}, {26, 12}, {24.6f, 7.6f}, {22.6f, 9}}, 0.8f, 1.1f), air, 1.3f, 0.8f);
    form(r, path({{2, 20}, {15, 20}, {19.4f, 22.4f}, {17, 26}, {13.6f, 24.4f}}, 0.8f, 1.1f), air, 1.3f, 0);
    return r;
}

Relief cloud(const Ramp& vapour) {
    Relief r;
    // The polygon fills the gaps between the three puffs and ends at y = 20.4, level with the side
    // puffs, so the base is flat.
    Shape puffs = both(both(disc({8, 15}, 5.6f), disc({14.6f, 10.4f}, 7)),
                       both(disc({20.6f, 15}, 5.4f), polygon({{7, 14}, {21, 14}, {21, 20.4f}, {7, 20.4f}})));
    form(r, puffs, vapour, 4, 0.2f);
    form(r, arc({14.6f, 10.4f}, 4.4f, 0.8f, 190, 270), vapour, 1, 1.6f);
    return r;
}

Relief lightning(const Ramp& light) {
    Relief r;
    form(r,
         polygon({{17.6f, 0.6f},
                  {7, 15.4f},
                  {12.4f, 15.4f},
                  {9, 27.4f},
                  {21.6f, 11.4f},
                  {15.6f, 11.4f},
                  {21, 0.6f}},
                 0.2f),
         light, 2.4f, 0);
    return r;
}

Relief sun(const Ramp& light) {
    Relief r;
    // The notches between the rays reach in to 7.4, and the disc below has radius 6.6, so a ring
    // of the lower rays stays visible round it.
    form(r, spikes({14, 14}, 8, 13.4f, 7.4f), light, 3, -0.6f);
    form(r, disc({14, 14}, 6.6f), light, 4, 1.2f);
    return r;
}

Relief moon(const Ramp& light) {
    Relief r;
    form(r, cut(disc({13, 14}, 11.6f), disc({18.4f, 10.6f}, 9.4f)), light, 3.4f, 0.2f).tone = [](Vec2 p) {
        // Two craters, of radius 1.7 and 1.2. Both centres lie in the part of the disc that the
        // cut leaves standing.
        return glm::length(p - Vec2(8, 20)) < 1.7f || glm::length(p - Vec2(5.4f, 13.4f)) < 1.2f ? -1.2f
                                                                                                : 0.0f;
    };
    return r;
}

Relief eclipse(const Ramp& light) {
    Relief r;
    for (int i = 0; i < 9; ++i) {
        // Nine rays stand 40 degrees apart, even ones reaching 13.4 and odd ones 11.4. As nine is
        // odd, the last and the first ray are both long neighbours.
        float angle = static_cast<float>(i) * tau / 9 + 0.25f, length = i % 2 ? 11.4f : 13.4f;
        // The base lies at radius 7, inside the bright disc of radius 8.6, so the rays join it
        // without a gap. The tip sits 0.16 past the middle of the base, which makes the rays lean
        // one way round.
        form(r,
             polygon({relief_center + direction_at(angle - 0.3f) * 7.0f,
                      relief_center + direction_at(angle + 0.16f) * length,
                      relief_center + direction_at(angle + 0.3f) * 7.0f}),
             light, 1.8f, 0.4f);
    }
    form(r, disc({14, 14}, 8.6f), light, 1.6f, 0.6f);
    // The dark disc is 1.5 smaller in radius and shifted down and right, so the bright rim is
    // widest at the upper left.
    r.add(disc({14.5f, 14.4f}, 7.1f), night, 6, -1.9f);
    return r;
}

Relief star(const Ramp& light) {
    Relief r;
    form(r, spikes({14, 14}, 4, 7.6f, 3, -45), light, 2.4f, -0.4f);
    form(r, spikes({14, 14}, 4, 13.8f, 3.2f), light, 3, 0.4f);
    return r;
}

Relief comet(const Ramp& light) {
    Relief r;
    // Width also sets the height, so broad streaks stand higher: 5.4 gives about 5.9. The far end
    // narrows to 0.2.
    auto tail = [&](Vec2 from, Vec2 to, float width, float lift) {
        form(r, limb(from, to, width, 0.2f), light, width * 1.1f, lift);
    };
    tail({12, 21}, {27, 8}, 3.2f, -1.2f);
    tail({7, 15}, {19.5f, 0.6f}, 3.2f, -1.2f);
    tail({9.5f, 18.5f}, {26.4f, 1.2f}, 5.4f, -0.4f);
    tail({10, 18}, {21, 7}, 3.6f, 1.2f);
    r.add(disc({9.2f, 18.8f}, 6), stone, 4.5f, -0.9f).tone = [](Vec2 p) {
        return std::sin(p.x * 1.7f + 1) * std::sin(p.y * 1.9f) > 0.35f ? -1.1f : 0.0f;
    };
    form(r,
         both(path({{5.4f, 16.4f}, {9, 18.6f}, {8, 22.8f}}, 0.5f, 0.5f),
              limb({9, 18.6f}, {13.4f, 18}, 0.6f, 0.35f)),
         light, 0.8f, 1.2f);
    form(r, arc({9.2f, 18.8f}, 5.7f, 0.55f, 70, 205), light, 0.8f, 0.6f);
    return r;
}

Relief snowflake(const Ramp& ice) {
    Relief r;
    Shape arms;
    for (int i = 0; i < 6; ++i) {
        // Arms stand 60 degrees apart, starting at 30, which puts one straight up and one straight
        // down. side is out turned by a right angle, so the twigs leave at 45 degrees.
        Vec2 out = direction_at(static_cast<float>(i) * pi / 3 + pi / 6), side(-out.y, out.x);
        Vec2 fork = relief_center + out * 7.4f;
        Shape arm = both(limb(relief_center, relief_center + out * 12.6f, 1.2f, 0.9f),
                         both(limb(fork, fork + (out + side) * 3.0f, 0.9f, 0.7f),
                              limb(fork, fork + (out - side) * 3.0f, 0.9f, 0.7f)));
        // Before the first pass arms holds no shape, so there is nothing to join and the arm is
        // taken as it is.
        arms = arms ? both(arms, arm) : arm;
    }
    form(r, arms, ice, 1.5f, 0.4f);
    form(r, spikes({14, 14}, 6, 4.6f, 2.6f), ice, 2, 0.9f);
    return r;
}

Relief icicles(const Ramp& ice) {
    Relief r;
    for (int i = 0; i < 3; ++i) {
        // Icicles hang at x = 6, 14 and 22. With half a width of 3.8 they leave a gap of 0.4 at
        // the top, and the middle one is longer.
        float x = 6 + 8 * static_cast<float>(i), tip = i == 1 ? 27.4f : 20.6f;
        form(r, polygon({{x - 3.8f, 3}, {x + 3.8f, 3}, {x + 1.8f, tip - 8}, {x, tip}, {x - 1.8f, tip - 8}}),
             ice, 1, -1.6f)
            .tone = halves(x, 1.4f, -0.4f);
    }
    form(r, limb({2.6f, 3.4f}, {25.4f, 3.4f}, 2, 2), ice, 1.8f, 0.4f);
    return r;
}

Relief shard(const Ramp& ice) {
    Relief r;
    r.turn = 45;
    auto splinter = [&](float x, float top, float bottom, float w, float lift) {
        form(r,
             polygon({{x, top},
                      {x + w, top + w * 2.6f},
                      {x + w * 0.75f, bottom - w},
                      {x, bottom},
                      {x - w * 0.75f, bottom - w},
                      {x - w, top + w * 2.6f}}),
             ice, 0.8f, lift - 2.2f)
            .tone = [x](Vec2 p) {
            // x is captured by value because the tone is kept in the relief and used after
            // splinter has returned; a reference would dangle.
            return p.x < x - 0.4f ? 1.0f : p.x < x + 0.5f ? 0.3f : -1.2f;
        };
    };
    splinter(8.6f, 9, 25, 2.1f, -0.4f);
    splinter(19.4f, 6.6f, 23, 2.1f, -0.4f);
    splinter(14, -4.6f, 31.5f, 3.4f, 0.5f);
    return r;
}

Relief crystals(const Ramp& gem_of) {
    Relief r;
    auto gem = [&](Vec2 c, float w, float h, float lift) {
        form(r,
             polygon({c + Vec2(0, -h), c + Vec2(w, -h * 0.35f), c + Vec2(w * 0.8f, h * 0.6f), c + Vec2(0, h),
                      c + Vec2(-w * 0.8f, h * 0.6f), c + Vec2(-w, -h * 0.35f)}),
             gem_of, 0.9f, lift - 2.6f)
            .tone = [=](Vec2 p) {
            // Copies of c, w and h are captured, as the tone outlives this call. For the middle
            // gem, points left of 13.4 get 1.4 above y = 11.56 and 0.2 below it.
            if (p.x < c.x - 0.6f) return p.y < c.y - h * 0.2f ? 1.4f : 0.2f;
            return p.x < c.x + w * 0.35f ? 0.7f : -1.1f;
        };
    };
    gem({7.2f, 18.6f}, 4, 7, -0.4f);
    gem({21, 19.2f}, 3.8f, 6.4f, -0.6f);
    gem({14, 14}, 5.4f, 12.2f, 0.5f);
    return r;
}

Relief boulder(const Ramp& rock) {
    Relief r;
    form(r, polygon({{4, 16}, {7, 7}, {16, 3}, {23, 8}, {25.4f, 17}, {20, 24.6f}, {9, 25}}, 0.5f), rock, 2.4f,
         -0.2f)
        .tone = [](Vec2 p) {
        // This upper left plane is tested first, so it wins over the side test: (16, 3) sums to 11
        // and gets 0.9, while (23, 8) sums to 19.5 and falls through to -0.9.
        if (p.x * 0.5f + p.y < 15) return 0.9f;
        return p.x > 16 ? -0.9f : 0.0f;
    };
    form(r, path({{16, 3.6f}, {13.6f, 11}, {16.4f, 16}, {14, 24}}, 0.4f, 0.5f), rock, 1, -2);
    return r;
}

Relief mountain(const Ramp& rock) {
    Relief r;
    form(r, polygon({{13, 25}, {20, 9.6f}, {27, 25}}), rock, 1, -0.8f).tone = halves(20, 0.5f, -0.5f);
    form(r, polygon({{0.8f, 25}, {11, 2.6f}, {21.4f, 25}}), rock, 1, 0).tone = [](Vec2 p) {
        // The sine makes the ridge wander between x = 9.4 and 12.6 on its way down.
        return p.x < 11 + std::sin(p.y * 0.9f) * 1.6f ? 0.7f : -1.0f;
    };
    // The cap shares the peak (11, 2.6), and its corners at y = 11 lie on the two slopes;
    // reshaping the mountain means moving them too.
    r.add(polygon({{11, 2.6f}, {15, 11}, {12.6f, 9.6f}, {11, 12.4f}, {9.2f, 9.8f}, {7.2f, 11}}), frost, 1,
          0.4f)
        .tone = halves(11.4f, 1.4f, -0.2f);
    return r;
}

Relief layers(const Ramp& rock) {
    Relief r;
    // The test also decrements, so i takes the values 2, 1, 0 and the slabs are added from the
    // lowest, at y = 20, to the top one, at y = 8.4.
    for (int i = 3; i-- > 0;) {
        float y = 8.4f + 5.8f * static_cast<float>(i);
        form(r, polygon({{2, y}, {14, y + 5.4f}, {26, y}, {26, y + 4}, {14, y + 9.6f}, {2, y + 4}}), rock,
             0.9f, -0.6f)
            .tone = halves(14, 0.6f, -0.6f);
        form(r, polygon({{2, y}, {14, y - 5.4f}, {26, y}, {14, y + 5.4f}}), rock, 1, i ? 0.4f : 1.2f);
    }
    return r;
}

Relief crack(const Ramp& light) {
    Relief r;
    r.add(polygon({{1.4f, 15}, {6, 7}, {17, 4.6f}, {25, 9}, {26.8f, 17}, {20, 24}, {8, 24.6f}}, 0.4f), stone,
          2.4f, -0.6f)
        .tone = [](Vec2 p) { return std::sin(p.x * 0.9f) * std::sin(p.y * 1.1f) > 0.5f ? -0.7f : 0.2f; };
    Shape main = path({{18.6f, 4.6f}, {14, 10.4f}, {17, 14}, {10.4f, 18.6f}, {10.6f, 24.6f}}, 1.1f, 1.5f);
    Shape twigs = both(limb({14, 10.4f}, {6.4f, 11}, 0.9f, 0.4f), limb({17, 14}, {23.4f, 16.4f}, 0.9f, 0.4f));
    // The same crack, grown by 0.7 and set lower, leaves a dark rim round the glowing line. The
    // twigs start at bends of the main path.
    r.add(grown(both(main, twigs), 0.7f), night, 1, -1.6f);
    form(r, both(main, twigs), light, 1.4f, 0.4f);
    return r;
}

Relief tree(const Ramp& leaves) {
    Relief r;
    r.add(path({{14, 27}, {13.6f, 20}, {14.4f, 13}}, 2.4f, 1.5f), wood, 2, 0.2f);
    r.add(both(limb({14, 25}, {8, 27}, 1.6f, 0.7f), limb({14, 25}, {20, 27}, 1.6f, 0.7f)), wood, 1.4f, -0.2f);
    form(r, disc({19.4f, 13}, 5.6f), leaves, 3.4f, -0.6f);
    form(r, disc({8, 12.6f}, 5.6f), leaves, 3.4f, 0.2f);
    form(r, disc({14, 7.4f}, 6.6f), leaves, 3.6f, 0.6f);
    return r;
}

Relief leaf(const Ramp& green) {
    Relief r;
    r.turn = 45;
    // Two discs overlap in a lens whose tips lie near y = 0 and 22 on the line x = 14.
    form(r, within(disc({7, 11}, 13), disc({21, 11}, 13)), green, 3, 0.3f).tone = [](Vec2 p) {
        // Distance from the midrib bends the veins into chevrons, and a vein overrides the left
        // and right shading.
        return std::fmod(p.y + std::abs(p.x - 14) + 40, 4.4f) < 0.9f ? -1.0f : p.x < 14 ? 0.6f : -0.5f;
    };
    // The midrib runs on to y = 28, about 6 beyond the lower tip, and so becomes the stalk.
    form(r, limb({14, 2}, {14, 28}, 0.5f, 0.9f), green, 1, 1.6f);
    return r;
}

Relief wheat(const Ramp& grain) {
    Relief r;
    for (float turn : {-24.0f, 24.0f, 0.0f}) {
        // Set before the stem and grains, so the whole ear leans by this angle; the upright ear
        // comes last.
        r.turn = turn;
        form(r, limb({14, 8}, {14, 27}, 0.7f, 0.8f), grain, 0.9f, -0.2f);
        for (int i = 0; i < 4; ++i) {
            float y = 3 + 3.2f * static_cast<float>(i);
            form(r, both(oval({12, y + 1.6f}, {1.7f, 2.4f}), oval({16, y + 1.6f}, {1.7f, 2.4f})), grain, 1.4f,
                 0.6f);
        }
        form(r, oval({14, 0.6f}, {1.4f, 2.6f}), grain, 1.3f, 0.9f);
    }
    // The binding must lie level. The last ear already leaves turn at 0, but this keeps it so if
    // the angles are reordered.
    r.turn = 0;
    r.add(limb({10.6f, 20}, {17.4f, 20}, 1.3f, 1.3f), crimson, 1.2f, 0.6f);
    return r;
}

}
