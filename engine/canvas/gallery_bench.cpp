/*
 * Draws a fixed test page and hands its function to a bench scene named "gallery". The background
 * comes first, then one function for each group of samples, at fixed places in logical pixels.
 * Only the sorted bodies set a depth; elsewhere the order of the calls decides what covers what.
 * Functions that change the canvas's state do so inside a push() scope, so the next group starts
 * from the same state. Textures, the target, the mesh and the program are made anew each time the
 * page is drawn.
 */
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/program.hpp"
#include "engine/canvas/scene.hpp"

#include <fmt/format.h>

#include <cstring>
#include <vector>

// Every drawing call of the canvas on one page, and text at all sizes that the game uses.
namespace qf {

namespace {

constexpr Color gold(0xe2b45c), ember(0xe0693c), teal(0x5fb8a8), night(0x14161f), plate(0x232735);

void caption(Canvas& canvas, std::string_view text, Vec2 place) {
    canvas.text(text, place, {.size = 8, .color = bench::pale});
}

// A small figure, painted here so that the page needs no atlas.
Texture figure() {
    constexpr std::string_view rows[] = {"...####...", "..#oooo#..", "..#o#o##..", "..#oooo#..",
                                         "...####...", ".########.", "#.#++++#.#", "..#++++#..",
                                         "..#+##+#..", "..##..##.."};
    Texture texture({10, 10}, Texture::Format::rgba8);
    // 10 x 10 pixels of 4 bytes.
    std::vector<std::byte> pixels(400);
    for (std::size_t y = 0; y < 10; ++y)
        for (std::size_t x = 0; x < 10; ++x) {
            char kind = rows[y][x];
            // On a little-endian machine the lowest byte is stored first, as red: 0xff8fc0e8 is
            // red e8, green c0, blue 8f and alpha ff. Dots become 0, which is fully transparent.
            std::uint32_t rgba = kind == '#'   ? 0xff2a1d1a
                                 : kind == 'o' ? 0xff8fc0e8
                                 : kind == '+' ? 0xff6f9a3f
                                               : 0;
            std::memcpy(&pixels[(y * 10 + x) * 4], &rgba, 4);
        }
    texture.update({0, 0}, {10, 10}, pixels);
    return texture;
}

void shapes(Canvas& canvas) {
    caption(canvas, "rect, outline, line, jagged line", {8, 12});
    canvas.rect({{8, 16}, {20, 14}}, ember);
    canvas.outline({{32, 16}, {20, 14}}, gold);
    canvas.outline({{56, 16}, {20, 14}}, teal, 3);
    canvas.line({82, 29}, {112, 17}, bench::pale);
    // The same slope as the line before, but twice as wide and without antialiasing, to compare
    // the edges.
    canvas.line({96, 29}, {126, 17}, bench::pale, {2, false});

    caption(canvas, "disk, ring, arc, polygon", {8, 42});
    canvas.disk({16, 54}, 8, ember);
    canvas.ring({36, 54}, 8, gold);
    canvas.ring({56, 54}, 7, teal, {3});
    // Angles are in radians; this is a sweep of 1.3 pi, or 234 degrees.
    canvas.arc({76, 54}, 8, -pi / 2, pi * 0.8f, gold, {2});
    // The corner at {102, 55} points inwards, so this also tests an outline that isn't convex.
    const Vec2 leaf[] = {{88, 54}, {96, 46}, {110, 48}, {102, 55}, {114, 62}};
    canvas.polygon(leaf, teal.with_alpha(0.7f));

    caption(canvas, "polylines, segments, triangles", {8, 74});
    const Vec2 bolt[] = {{8, 92}, {18, 80}, {24, 90}, {36, 79}, {42, 93}};
    // At half alpha, pieces of the stroke that overlapped at the sharp turns would show as
    // brighter spots.
    canvas.polyline(bolt, Color(0xffffff, 0.5f), {3});
    const Vec2 crest[] = {{52, 80}, {68, 80}, {68, 88}, {60, 94}, {52, 88}};
    canvas.polyline(crest, gold, {1.5f}, true);
    // segments() takes points in pairs, so the inner loop must add both ends of a ray, at 3 and 8
    // from the center, before the next direction. That makes 24 points for 12 rays.
    std::vector<Vec2> rays;
    for (int i = 0; i < 12; ++i)
        for (float far : {3.0f, 8.0f})
            rays.push_back(Vec2(86, 87) + direction_at(tau * static_cast<float>(i) / 12) * far);
    canvas.segments(rays, ember);
    const Vertex vertices[] = {{{102, 94}, ember}, {{112, 79}, gold}, {{122, 94}, teal}};
    const std::uint16_t indices[] = {0, 1, 2};
    canvas.triangles(vertices, indices);
}

void pictures(Canvas& canvas) {
    static const Vec2 at{150, 16};
    Texture hunter = figure();
    caption(canvas, "textures: tinted, brightened, turned", at - Vec2(0, 4));
    canvas.texture(hunter, {at, {20, 20}});
    canvas.texture(hunter, {at + Vec2(24, 0), {20, 20}}, teal);
    canvas.texture(hunter, {at + Vec2(48, 0), {20, 20}}, {2.5f, 2.5f, 2.5f});
    {
        auto scope = canvas.push();
        // The picture is placed around the origin, from -10 to 10, so that it turns about its own
        // middle.
        canvas.transform(Transform::move(at + Vec2(86, 10)) * Transform::turn(0.4f));
        canvas.texture(hunter, {{-10, -10}, {20, 20}});
    }
    caption(canvas, "missing pictures", {150, 46});
    Picture missing{.size = {16, 16}};
    canvas.sprite(missing, {150, 50});
    canvas.draw(missing, {{172, 50}, {10, 10}}, {1, 1, 1, 0.5f});

    caption(canvas, "added light, clip, tint, mirrored", {150, 76});
    // Lasts until the end of the function, and so undoes the tint and the mirroring below as well.
    auto scope = canvas.push();
    canvas.blend(Blend::add);
    // The two disks overlap between x = 158 and 166, where both colours add up.
    canvas.disk({158, 88}, 8, Color(0x4060c0));
    canvas.disk({166, 88}, 8, Color(0xa04020));
    canvas.blend(Blend::normal);
    {
        auto clipped = canvas.push();
        // The disk covers 181 to 201 by 78 to 98, so the clip cuts 1 pixel from each side, 4 from
        // the top and 6 from the bottom.
        canvas.clip({{182, 82}, {18, 10}});
        canvas.disk({191, 88}, 10, gold);
    }
    canvas.tint({0.6f, 0.7f, 1.0f});
    // Maps x to 226 - x and y to 80 + 0.6 y. The ring's center {6, 12} lands at {220, 87.2}, and
    // the text starts at x = 232 and runs to the left.
    canvas.transform(Transform::move({226, 80}) * Transform::scale({-1, 0.6f}));
    canvas.ring({6, 12}, 8, bench::pale, {2});
    canvas.text("Ab", {-6, 16}, {.size = 12});
}

// The same shape drawn through a render target and directly, then one mesh drawn many times.
void kept(Canvas& canvas) {
    caption(canvas, "drawn into a target, drawn directly; a mesh", {290, 12});
    auto glow = [](Canvas& inner) {
        inner.disk({10, 10}, 9, Color(0x304a6a, 0.6f));
        inner.blend(Blend::add);
        inner.ring({10, 10}, 6, ember.with_alpha(0.8f), {2});
    };
    // With the window's scale, the target is as fine as direct drawing, so that the two copies can
    // be compared.
    RenderTarget target({20, 20}, canvas.window_scale());
    // Painting happens at once, before the target is shown below.
    canvas.paint(target, glow);
    // Lies behind both copies, so that their transparent parts and added light meet the same
    // background.
    canvas.rect({{290, 20}, {48, 10}}, teal);
    canvas.target(target, {{292, 15}, {20, 20}});
    {
        auto scope = canvas.push();
        canvas.transform(Transform::move({316, 15}));
        glow(canvas);
    }
    Mesh mesh = canvas.mesh_of([](Canvas& inner) {
        inner.disk({0, 0}, 4, gold);
        inner.line({0, 4}, {0, 14}, bench::pale);
    });
    // The shapes are built once; only the tint and the transform differ. The tint goes from white,
    // which leaves the mesh's colours alone, to ember, and the turn from 0 to 0.5 radians.
    for (int i = 0; i < 6; ++i) {
        auto scope = canvas.push();
        canvas.tint(Color(1, 1, 1).mixed(ember, static_cast<float>(i) / 5));
        canvas.transform(Transform::move({352.0f + 12 * static_cast<float>(i), 20}) *
                         Transform::turn(0.1f * static_cast<float>(i)));
        canvas.mesh(mesh);
    }
    caption(canvas, "squares of a program that reads the screen", {290, 46});
    for (int i = 0; i < 12; ++i)
        canvas.rect({{290.0f + 10 * static_cast<float>(i), 50}, {5, 20}}, i % 2 ? gold : teal);
    // Must come after the stripes and before the squares: at an equal depth, the program can read
    // only what was drawn before this call.
    canvas.read_screen();
    Program ripple("ripple");
    ripple.set("strength", 3.0f);
    std::vector<Quad> squares;
    // Each unit square is scaled to 28 x 18 around its center, so the first covers 292 to 320 by
    // 51 to 69, within the height of the stripes. The first custom number tells the program which
    // square it is.
    for (int i = 0; i < 3; ++i)
        squares.push_back(
            {Transform::move({306.0f + 40 * static_cast<float>(i), 60}) * Transform::scale({28, 18}),
             {},
             {static_cast<float>(i)}});
    canvas.quads(ripple, squares);
}

void sorted_bodies(Canvas& canvas) {
    caption(canvas, "sorted by their feet", {450, 12});
    auto scope = canvas.push();
    // The order is mixed on purpose, so that only sorting gives the right picture. Neighbours
    // overlap by 8 x 5 pixels, and the box with i = 5, whose feet are at 63, must end up in front.
    for (int i : {3, 0, 5, 1, 4, 2}) {
        float foot = 28 + 7 * static_cast<float>(i);
        canvas.depth(StandingDepth{}, foot);
        canvas.rect({{454 + 14 * static_cast<float>(i), foot - 12}, {22, 12}},
                    gold.mixed(ember, static_cast<float>(i) / 5));
        // Has the same depth and feet as its box, so the order of the calls keeps it on top of
        // that box but below the boxes in front.
        canvas.outline({{454 + 14 * static_cast<float>(i), foot - 12}, {22, 12}}, night);
    }
}

void texts(Canvas& canvas) {
    float left = 8;
    for (Font font : {Font::body, Font::heading}) {
        float y = 116;
        // The 15 lines start at y = 116, and the step grows with the size, from 9.9 to 22.5. The
        // last baseline is at 336.5, still inside a page 360 high.
        for (int size = 7; size <= 21; ++size) {
            auto height = static_cast<float>(size);
            canvas.text(fmt::format("{}  Caçador, 1,240 gold → +18%", size), {left, y},
                        {.font = font, .size = height, .color = font == Font::body ? bench::pale : gold});
            y += height * 0.9f + 3.6f;
        }
        left += 300;
    }
    const TextStyle small{.size = 8, .color = bench::pale};
    canvas.rect({{500, 110}, {132, 92}}, plate);
    // Wrapped and drawn with the same style and the same width of 120, since the measured widths
    // hold only for that style.
    canvas.text_lines(
        wrapped(
            "A flask heals some at once and some over two seconds. Kills refill it, a boss fills it whole.",
            small, 120, 3),
        {{506, 113}, {120, 40}}, small);
    canvas.text(shortened("Shortened where it is too long for its place", small, 120), {506, 152}, small);
    // The three places are the left end, middle and right end of one span of 120, so the words
    // show how each alignment uses its place.
    canvas.text("left", {506, 164}, small);
    canvas.text("center", {566, 164}, {.size = 8, .color = gold, .align = Align::center});
    canvas.text("right", {626, 164}, {.size = 8, .color = teal, .align = Align::right});
    canvas.text("Outline 2", {506, 180}, {.font = Font::heading, .size = 12, .outline = 2});
    canvas.text("427!", {576, 180}, {.font = Font::heading, .size = 14, .color = ember, .outline = 1.5f});
    // These two lines show symbols that have hand-drawn outlines, at a size small enough for their
    // strokes to be strengthened unless the window enlarges them to 16 pixels or more.
    canvas.text("← → ↑ ↓ ↔ ⇄ ✓ ✗ ★ ✦ ◆ ◇", {506, 192}, {.size = 9, .color = gold});
    canvas.text("◈ ⟡ ▸ ▾ ● ■ ≤ ≥ ≈ ⚔ ⚗ ⚠", {506, 201}, {.size = 9, .color = gold});
}

void gallery(Canvas& canvas, const Arguments&) {
    canvas.rect({{0, 0}, canvas.size()}, night);
    shapes(canvas);
    pictures(canvas);
    kept(canvas);
    sorted_bodies(canvas);
    texts(canvas);
}

const bench::Scene scene{"gallery", gallery};

}

}
