/*
 * Paints floor pieces seen from above, one pixel at a time and without any solids. Each painter
 * turns a pixel into a distance, ring, slab or step, picks a ramp and level from that, and writes
 * it with put or shine. Sizes mostly follow the painting's width and height, so one painter serves
 * several formats. Pixels skipped with continue stay as they were, which gives the round and
 * ragged outlines.
 */
#include "paint/scenery/landmark_floors.hpp"

#include "paint/scenery/growing.hpp"
#include "paint/toolbox/ramps.hpp"

namespace qf::paint {

void carpet(Painting& into, const Ramp& cloth, const Ramp& trim) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // Doubling before the division keeps the distances symmetric for even sizes: with w =
            // 80, columns 39 and 40 both give dx = 0.
            int edge = std::min({x, y, w - 1 - x, h - 1 - y}), dx = std::abs(2 * x - w + 1) / 2,
                dy = std::abs(2 * y - h + 1) / 2;
            // The larger distance plus half the smaller gives eight-sided contours. Adding 880,
            // which is 40 * 22, keeps the remainder positive for y up to 880 beyond x without
            // moving the lattice.
            int star = std::max(dx, dy) + std::min(dx, dy) / 2,
                lattice = (x + y) % 22 < 2 || (x - y + 880) % 22 < 2;
            bool line = edge == 5 || edge == 6 || edge == 12 || (star > 38 && star < 42) ||
                        (star > 12 && star < 15) || star < 4;
            // The lattice stays outside the large star and inside the border, so it never crosses
            // either.
            bool field = star > 42 && edge > 13 && lattice;
            float worn = 0.7f * noise(x * 0.06f, y * 0.06f, 4) + (random3(x / 2, y, 6) - 0.5f) * 0.5f;
            // Frays the outermost two pixels in blocks of three by three, leaving some of them
            // unpainted.
            if (edge < 2 && random3(x / 3, y / 3, 2) < 0.3f) continue;
            into.put(x, y, line || field ? trim : cloth,
                     (line        ? 3.4f
                      : field     ? 2.3f
                      : star < 38 ? 1.9f
                                  : 2.6f) +
                         worn);
        }
}

// Rings of stone around a centre, two of them inlaid.
void mosaic(Painting& into, const Ramp& inlay_ramp, const Ramp& light) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            Vec2 at((x + 0.5f) * 2 / w - 1, (y + 0.5f) * 2 / h - 1);
            // at is stretched to the unit circle, so y is scaled back by h / w to measure angles
            // as they appear in pixels.
            float out = glm::length(at), angle = angle_of(at * Vec2(1, h / static_cast<float>(w)));
            if (out > 0.98f) continue;
            // Ring n holds 6 + 6n stones, so ring 3 has 24 and ring 7 has 48. out stops at 0.98,
            // hence the rings run from 0 to 8.
            int ring = whole(out * 9), stone_nr = whole((angle + pi) / tau * (6 + ring * 6));
            float within = out * 9 - ring, along = (angle + pi) / tau * (6 + ring * 6) - stone_nr;
            // Joints are a share of the stone's length, and inner stones are shorter, so inner
            // rings get a larger share to keep the joints about equally wide.
            bool joint = within < 0.10f || along < 0.05f + 0.02f * (9 - ring), inlay = ring == 3 || ring == 7;
            float level = 3.0f + (random3(stone_nr, ring, 5) - 0.5f) * 1.4f +
                          0.6f * noise(x * 0.07f, y * 0.07f, 3) + (within > 0.86f) * 0.6f;
            // Only odd stones of the two inlaid rings carry light, in the middle quarter of the
            // ring's width.
            bool shines = inlay && std::abs(within - 0.5f) < 0.13f && stone_nr % 2;
            if (shines)
                into.shine(x, y, light, 1.0f + (random3(x / 3, y / 3, 1) > 0.6f));
            else
                into.put(x, y, inlay ? inlay_ramp : crypt_stone, joint ? 1.0f : inlay ? level * 0.7f : level);
        }
}

// Still water in a border of stone, which it covers in places.
void pool(Painting& into) {
    const Vec2 middle = Vec2(into.width(), into.height()) * 0.5f;
    for (int y = 0; y < into.height(); ++y)
        for (int x = 0; x < into.width(); ++x) {
            Vec2 at = (Vec2(x, y) + 0.5f - middle) / middle;
            // Noise is added to the distance itself, so the bank and the outer edge waver
            // together.
            float out = glm::length(at) + 0.05f * noise(x * 0.08f, y * 0.16f, 7), angle = angle_of(at);
            if (out > 0.95f) continue;
            if (out > 0.78f) {
                // Divides the border into 18 stones; the first tenth of each is its joint. The
                // strip next to the water is darker.
                float along = (angle + pi) / tau * 18;
                bool joint = along - std::floor(along) < 0.1f;
                into.put(x, y, crypt_stone, joint ? 1.2f : 3.6f - 1.2f * at.y - (out < 0.81f) * 1.5f);
                continue;
            }
            // The noise runs five times faster in y than in x, which stretches the ripples
            // sideways.
            float ripple = noise(x * 0.05f, y * 0.25f, 9);
            if (ripple > 0.5f && out < 0.7f)
                into.shine(x, y, aqua_light, ripple > 0.62f ? 1.6f : 0.8f);
            else
                into.put(x, y, ramps::sky,
                         0.4f + 1.2f * (0.78f - out) + 0.5f * ripple + (at.y > 0.4f) * 0.5f);
        }
}

// A raised floor of stone, with its front side below it.
void paved_court(Painting& into, const Ramp& ramp, const Ramp* inlay) {
    int w = into.width(), h = into.height(), face = 8;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // The lowest 8 rows are the front side; the rim is 4 pixels wide at the other sides
            // and 3 rows just above the front.
            bool front = y >= h - face, rim = !front && (x < 4 || x >= w - 4 || y < 4 || y >= h - face - 3);
            int column = x / 13, row = y / 9;
            float level = front ? 1.7f - (y == h - 1) - (x % 13 == 0) * 0.8f + (y == h - face) * 1.2f
                                : 3.4f + (random3(column, row, 2) - 0.5f) -
                                      (x % 13 == 0 || y % 9 == 0) * 1.0f + rim * 0.9f;
            // Measured from the middle of the top surface, without the front, so the inlaid rings
            // stay centred on what one walks on. A null inlay leaves plain paving.
            Vec2 at((x - w / 2 + 0.5f) / (w * 0.3f), (y - (h - face) / 2 + 0.5f) / (h * 0.3f));
            float ring = glm::length(at);
            bool marked = inlay && !front && (std::abs(ring - 0.9f) < 0.1f || std::abs(ring - 0.35f) < 0.12f);
            into.put(x, y, marked ? *inlay : ramp, marked ? 3.4f : level);
        }
}

void dais(Painting& into) {
    int w = into.width(), h = into.height();
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // Each step takes 10 rows and is 4 pixels wider per side than the one above: insets
            // 16, 12, 8, 4, 0. A height of 50 therefore gives five steps, the last at full width.
            int step = y / 10, inset = (4 - step) * 4, within = y % 10;
            if (x < inset || x >= w - inset) continue;
            // Six rows of tread, then four darker rows of the step's upright face.
            bool tread = within < 6;
            bool carpet = std::abs(x - w / 2) < 17;
            // step * 7 shifts the seams from one step to the next, so they don't line up.
            float level = (tread ? 4.0f - 0.1f * within : 1.8f) - (x - inset) * 0.006f -
                          (!carpet && (x + step * 7) % 19 == 0) * 0.9f;
            if (carpet)
                into.put(x, y, std::abs(std::abs(x - w / 2) - 14) < 2 ? ramps::gold : ramps::crimson,
                         tread ? 3.2f : 1.8f);
            else
                into.put(x, y, keep_stone, level + (random3(x / 19, step, 5) - 0.5f) * 0.7f);
        }
}

}
