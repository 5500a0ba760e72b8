/*
 * Paints walls and gates pixel by pixel, choosing a level on a ramp from the position modulo the
 * size of a stone, bar or plank. The tower alone is built from solids, through build_at.
 * Coordinates start at the upper left, and skipped pixels leave the picture as it was, which is
 * how the gaps between merlons and bars come about.
 */
#include "paint/scenery/landmark_walls.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

void wall_along(Painting& into, const Ramp& ramp, bool crypt) {
    for (int y = 0; y < 32; ++y)
        for (int x = 0; x < 24; ++x) {
            if (y < 10) {  // the top, seen from above: two merlons to a piece
                bool merlon = x % 12 < 7;
                // Only the keep wall has open gaps: three rows stay unpainted between its merlons,
                // while the crypt wall has a closed top.
                if (!crypt && !merlon && y < 3) continue;
                float level = 4.6f - (merlon ? 0.0f : 1.0f) - (x % 12 == 6 || x % 12 == 0) * 0.7f -
                              (y == 9) * 0.8f + (y < 2) * 0.6f;
                into.put(x, y, ramp, level + (random3(x / 12, 0, 3) - 0.5f) * 0.7f);
                continue;
            }
            // Odd courses shift by half a stone. Taking the cell modulo 24 lets a stone that
            // crosses the tile's edge keep one shade: in row 1, x = 18 to 23 and x = 0 to 5 both
            // give cell 0, so tiles side by side match.
            int row = (y - 10) / 6, within = (y - 10) % 6, at = (x + row % 2 * 6) % 12,
                cell = (x + row % 2 * 6) % 24 / 12;
            float level = 2.7f - 0.045f * (y - 10) + (random3(cell, row, 6) - 0.5f) * 1.1f -
                          (within == 5 || at == 0) * 1.2f + (within == 0) * 0.5f;
            // One slit falls on x = 11 to 13; the other is split over the seam, at x = 23, 0 and
            // 1.
            bool slit = crypt && row == 1 && at > 4 && at < 8;
            slit ? into.shine(x, y, violet_light, within % 3 == 1 ? 1 : 0)
                 : into.put(x, y, ramp, y == 10 ? 1.2f : level, Vec3(0, 0.6f, 0.6f));
        }
}

void wall_down(Painting& into, const Ramp& ramp, bool crypt) {
    for (int y = 0; y < 24; ++y)
        for (int x = 0; x < 32; ++x) {
            bool parapet = x < 7 || x > 24;
            int row = y / 12;
            float level = parapet ? (y % 12 < 7 || crypt ? 4.9f : 3.2f) - (y % 12 == 7) * 1.5f -
                                        (x == 6 || x == 31) * 1.6f - (x > 24) * 0.5f
                                  : 3.2f - ((x + row * 4) % 9 == 0 || y % 6 == 0) * 1.0f +
                                        (random3((x + row * 4) / 9, y / 6, 6) - 0.5f);
            if (x == 7 || x == 8) level -= 1.2f;  // the parapet's shadow
            into.put(x, y, ramp, level);
        }
}

void tower(Painting& into) {
    Solids all{box({-38, -30, 0}, {38, 8, 28})};
    for (int i = 0; i < 6; ++i) {
        float x = -38 + i * 13.2f;
        all.push_back(box({x, 2, 28}, {x + 8.5f, 8, 36})),
            all.push_back(box({x, -30, 28}, {x + 8.5f, -25, 36}));
    }
    for (int i = 0; i < 2; ++i)
        for (float x : {-38.0f, 32.0f})
            all.push_back(box({x, -20 + i * 11.0f, 28}, {x + 6, -13 + i * 11.0f, 36}));
    // The slits below must follow this call, which would otherwise paint over them.
    build_at(into, {40, 68}, all, {courses(keep_stone, 6, 12)});
    for (int x : {20, 55})
        for (int y = 0; y < 9; ++y)
            into.put(x, 54 + y, ramps::shade, 0), into.put(x + 1, 54 + y, ramps::shade, 1);
}

void grille(Painting& into) {
    for (int y = 0; y < 112; ++y)
        for (int x = 0; x < 24; ++x) {
            bool upright = x % 7 < 3 && x < 24, cross = y % 14 < 3 && y > 5 && y < 106,
                 spike = y > 106 && x % 7 != 1;
            // In the first two rows and below row 106 only the middle column of each bar remains,
            // which gives it pointed ends.
            if ((!upright && !cross) || spike || (y < 2 && x % 7 != 1)) continue;
            bool rivet = x % 7 == 1 && y % 14 == 1;
            into.put(x, y, rivet ? ramps::gold : ramps::iron,
                     rivet ? 3.6f : 3.6f - x % 7 * (upright ? 0.8f : 0.1f) - (cross && y % 14 == 2) * 0.8f);
        }
}

void small_gate(Painting& into) {
    for (int y = 0; y < into.height(); ++y)
        for (int x = 0; x < into.width(); ++x) {
            bool iron = y % 9 == 3 || x < 1 || x == into.width() - 1;
            into.put(x, y, iron ? ramps::iron : ramps::wood, iron ? 3.0f : 2.8f - (x % 4 == 0) - 0.03f * y);
        }
}

}
