/*
 * Paints the frame of panels and the marks on controls from rectangles, lines and polygons. The
 * frame comes from a 32 by 32 table of colours, made once: paint_shell copies its corners pixel by
 * pixel and stretches or repeats a single row or column of it for everything between, so a panel
 * can have any size from 24 by 24 up. The other marks stand alone and share only the palette.
 */
#include "view/kit/marks.hpp"

#include "view/kit/theme.hpp"

#include <algorithm>
#include <array>

namespace qf::theme {

using ui::State;

// --- the shell: 32 x 32 pixels of which 12 on each side are fixed and the rest repeats ---

constexpr int shell_size = 32, fixed = 12, repeated = shell_size - 2 * fixed;
using Shell = std::array<std::array<Color, shell_size>, shell_size>;  // rows

// `edge` is the distance to the nearest side, `cut` the sum of the distances to the two nearest
// sides, which is constant along a diagonal across the corner. The order of the tests matters: at
// (1, 3) the edge is 1 but the cut is 4, so the dark outline wins over the brass and stays closed
// around the corner.
static Color frame_color(int edge, int cut, bool upper) {
    if (edge == 0 || cut == 4) return shadow_edge;
    if (edge == 1 || cut == 5) return upper ? brass_light : brass_shade;
    if (edge == 2) return upper ? Color(0x263440) : darkened(brass_shade, 0.35f);
    if (edge == 3) return shadow_edge;
    if (edge == 4) return upper ? steel_edge : darkened(steel_edge, 0.45f);
    if (edge == 5) return lightened(panel_bg, 0.045f);
    // The weight falls from 0.425 at edge 6 to 0.085 at edge 10, so the shading runs out where the
    // plain ground begins at 11.
    if (edge <= 10) return panel_bg.mixed(shadow_edge, static_cast<float>(11 - edge) * 0.085f);
    return panel_bg;
}

static Shell make_shell() {
    Shell shell;
    for (int y = 0; y < shell_size; ++y)
        for (int x = 0; x < shell_size; ++x) {
            // Distances to the nearer side, which makes the table symmetric; only the light
            // differs between the upper and lower halves.
            int across = std::min(x, shell_size - 1 - x), upright = std::min(y, shell_size - 1 - y);
            int cut = across + upright;
            // Under 4 the pixel lies outside the slanted corner and stays clear: (0, 3) is clear,
            // (0, 4) is outline.
            shell[y][x] = cut < 4 ? clear : frame_color(std::min(across, upright), cut, y < shell_size / 2);
        }
    // Mirrors one pixel into all four corners, in the same colour above and below. Keep x and y
    // under 12: pixels further in belong to the repeated part, and the corners would not copy
    // them.
    auto in_corners = [&](int x, int y, Color color) {
        int far_x = shell_size - 1 - x, far_y = shell_size - 1 - y;
        shell[y][x] = shell[y][far_x] = shell[far_y][x] = shell[far_y][far_x] = color;
    };
    for (int i = 8; i <= 10; ++i) in_corners(i, 3, brass_shade), in_corners(3, i, brass_shade);
    // A slanted bar from (5, 8) to (9, 4), with the gold pixel outside it and the bright one
    // inside.
    for (int i = 5; i <= 9; ++i) in_corners(i, 13 - i, brass_shade);
    in_corners(6, 6, gold);
    in_corners(8, 8, darkened(lumen, 0.24f));
    in_corners(7, 7, shadow_edge);
    return shell;
}

// Adjacent pixels of one colour are one rectangle.
static void paint_corner(Canvas& canvas, const Shell& shell, Vec2 at, int from_x, int from_y) {
    for (int y = 0; y < fixed; ++y) {
        const auto& row = shell[from_y + y];
        // `next` runs to the end of the colour or of the corner, and the loop goes on from there.
        // The top row has 4 clear pixels, which are skipped, and then 8 of outline, painted as one
        // rectangle.
        for (int x = 0, next = 0; x < fixed; x = next) {
            Color color = row[from_x + x];
            for (next = x + 1; next < fixed && row[from_x + next] == color;) ++next;
            if (color.a > 0) canvas.rect({at + Vec2(x, y), {next - x, 1}}, color);
        }
    }
}

// Needs at least 24 by 24 pixels: below that `inner` turns negative and the corners overlap.
void paint_shell(Canvas& canvas, Rect at) {
    static const Shell shell = make_shell();
    constexpr float corner = fixed;
    const Vec2 end = at.end(), inner = at.size - Vec2(2 * corner);
    const int last = shell_size - 1;
    canvas.rect({at.pos + Vec2(corner), inner}, panel_bg);

    for (int i = 0; i < fixed; ++i) {
        auto line = static_cast<float>(i);
        // In column 12 the distance to a side exceeds that to the top or bottom for all 12 rows,
        // so one pixel of it stands for the whole line.
        canvas.rect({{at.pos.x + corner, at.pos.y + line}, {inner.x, 1}}, shell[i][fixed]);
        canvas.rect({{at.pos.x + corner, end.y - line - 1}, {inner.x, 1}}, shell[last - i][fixed]);

        // The sides repeat a tile whose upper half is lit: the brass looks like a cord.
        Color lit = shell[fixed][i], shaded = shell[last - fixed][i];
        // Both sides use the colours of the left one, since the table is mirrored; the right side
        // counts inwards from its end.
        for (float x : {at.pos.x + line, end.x - line - 1}) {
            canvas.rect({{x, at.pos.y + corner}, {1, inner.y}}, lit);
            // Where light and shade agree, the full strip above is enough.
            if (shaded == lit) continue;
            // Shaded pieces of 4 start at 4, 12, 20 and so on. The last is cut to fit: with 30
            // pixels between the corners, the one at 28 is 2 high.
            for (float y = repeated / 2; y < inner.y; y += repeated)
                canvas.rect({{x, at.pos.y + corner + y}, {1, std::min<float>(repeated / 2, inner.y - y)}},
                            shaded);
        }
    }
    paint_corner(canvas, shell, at.pos, 0, 0);
    paint_corner(canvas, shell, {end.x - corner, at.pos.y}, shell_size - fixed, 0);
    paint_corner(canvas, shell, {at.pos.x, end.y - corner}, 0, shell_size - fixed);
    paint_corner(canvas, shell, end - Vec2(corner), shell_size - fixed, shell_size - fixed);

    // A faint hatching, one pixel in eight.
    auto scope = canvas.push();
    // The lines start left of the panel and run past its right side, so the clip is what keeps
    // them off the frame.
    canvas.clip({at.pos + Vec2(corner - 1), inner + Vec2(2)});
    // Each line falls at 45 degrees over the full inner height. Starting at -inner.y lets the
    // first ones enter through the left side and fill the lower left.
    for (float x = -inner.y; x < inner.x; x += 8) {
        Vec2 from = at.pos + Vec2(corner + x, corner);
        canvas.line(from, from + Vec2(inner.y), lightened(panel_bg, 0.009f), {.width = 0.7f});
    }
}

// --- marks on controls ---

void paint_switch(Canvas& canvas, Vec2 at, State state, bool on) {
    Color border = on ? darkened(lumen, 0.53f) : steel_edge, fill = on ? btn_bg_pressed : recess;
    Color grip = on ? lumen : dim;
    if (state == State::disabled) border = darkened(border, 0.3f), grip = darkened(grip, 0.4f);
    auto part = [&](float x, float y, float width, float height, Color color) {
        canvas.rect({at + Vec2(x, y), {width, height}}, color);
    };
    // Two crossed rectangles leave a notch of 2 by 2 at each corner, which looks round. The fill
    // repeats this one pixel further in, so a border of one pixel remains.
    part(2, 0, 22, 13, border), part(0, 2, 26, 9, border);
    part(2, 1, 22, 11, fill), part(1, 2, 24, 9, fill);
    // The grip is 9 wide in a switch of 26, so 15 and 2 both leave 2 pixels to the nearer end.
    float x = on ? 15 : 2;
    part(x, 3, 9, 7, grip), part(x + 1, 2, 7, 9, grip);
    part(x + 2, 4, 5, 1, lightened(grip, 0.24f));
}

void paint_tick(Canvas& canvas, Vec2 at, State state, bool on) {
    bool off = state == State::disabled;
    Color border = on ? darkened(lumen, 0.3f) : panel_border, tick = off ? darkened(lumen, 0.4f) : lumen;
    box(on ? btn_bg_pressed : recess, off ? darkened(border, 0.3f) : border, 2, 0, 1)
        .draw(canvas, {at, {11, 11}});
    if (!on) return;
    for (int i = 0; i < 7; ++i) {  // two strokes that meet low on the left
        // y runs 4, 5, 6 and then 5, 4, 3, 2; each piece is 2 high, which joins the steps.
        float x = static_cast<float>(i), y = i < 2 ? 4 + x : 8 - x;
        canvas.rect({at + Vec2(2 + x, y), {1, 2}}, tick);
    }
}

// Points downwards, 9 wide and 5 high, and looks the same in every state.
void paint_arrow(Canvas& canvas, Vec2 at, State, bool) {
    for (int i = 0; i < 5; ++i) {
        auto step = static_cast<float>(i);
        canvas.rect({at + Vec2(step, step), {1, 1}}, gold);
        // At step 4 both arms reach (4, 4), so the tip is drawn once.
        if (i < 4) canvas.rect({at + Vec2(8 - step, step), {1, 1}}, gold);
    }
}

void paint_rune(Canvas& canvas, Vec2 at, State, bool) {
    const Vec2 middle = at + Vec2(5, 6.5f);
    // A triangle from the middle to two neighbouring tips; four of them in different colours make
    // a cut stone.
    auto facet = [&](Vec2 from, Vec2 to, std::uint32_t rgb) {
        const Vec2 corners[] = {middle, middle + from, middle + to};
        canvas.polygon(corners, Color(rgb));
    };
    auto diamond = [&](Vec2 half, std::uint32_t left, std::uint32_t right, std::uint32_t lower_left,
                       std::uint32_t lower_right) {
        facet({0, -half.y}, {-half.x, 0}, left);
        facet({0, -half.y}, {half.x, 0}, right);
        facet({0, half.y}, {-half.x, 0}, lower_left);
        facet({0, half.y}, {half.x, 0}, lower_right);
    };
    // From the outside in, since each diamond covers the centre of the one before. The first is
    // half a pixel larger all round than the second and remains as an outline.
    diamond({5.5f, 7}, 0x2a1a30, 0x2a1a30, 0x2a1a30, 0x2a1a30);
    diamond({5, 6.5f}, 0xfff0c8, 0xe6a645, 0xdc963c, 0xa85f34);
    diamond({4, 5.3f}, 0xe6a645, 0xdc963c, 0xe6a645, 0xb87034);
    diamond({2.6f, 3.4f}, 0x241650, 0x1a1038, 0x1a1038, 0x120a28);
    diamond({1.6f, 2.4f}, 0x8cf0dc, 0x5ce0c4, 0x5ce0c4, 0x3cb8a8);
    diamond({0.8f, 1.4f}, 0xffffff, 0xffffff, 0xe8fff2, 0xe8fff2);
}

}
