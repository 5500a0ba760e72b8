/*
 * Draws small frames with the real renderer and checks single pixels, one for each rule of the
 * canvas: drawing order, clips, render targets, outlines, meshes and the fitting of a canvas into
 * its window. The spots are chosen inside areas where a broken rule would show another colour.
 * frame() draws on a canvas of 64 x 36 unless it is given another stretch, so places on the canvas
 * are usually also pixels.
 */
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/program.hpp"
#include "tests/engine/canvas/frame.hpp"

#include <algorithm>

using namespace qf;

using CanvasTest = FrameTest;

constexpr Rect everything{{0, 0}, {64, 36}};

TEST_F(CanvasTest, sorts_by_depth_then_foot_then_call) {
    Pixels seen = frame([](Canvas& canvas) {
        auto stand = [&](int depth, float foot, Rect where, Color color) {
            // Restores the depth after each rectangle, so the calls do not influence each other.
            auto scope = canvas.push();
            canvas.depth(StandingDepth{depth}, foot);
            canvas.rect(where, color);
        };
        stand(1, -5, {{0, 0}, {10, 10}}, red);  // greater depths are in front, whatever their feet
        stand(0, 900, {{0, 0}, {10, 10}}, green);
        // Feet are compared with their fractions: 20.5 is in front of 20, although it was drawn
        // earlier.
        stand(0, 20.5f, {{20, 0}, {10, 10}}, red);  // a greater y is in front
        stand(0, 20, {{20, 0}, {10, 10}}, green);
        stand(0, -2, {{20, 0}, {10, 10}}, blue);
        stand(0, 7, {{40, 0}, {10, 10}}, green);  // equal feet: the later call is in front
        stand(0, 7, {{40, 0}, {10, 10}}, red);
        stand(0, -7000, {{50, 0}, {10, 10}}, red);  // flat things lie below all of them
        canvas.depth(0);
        canvas.rect({{50, 0}, {10, 10}}, green);
    });
    for (int x : {5, 25, 45, 55}) EXPECT_TRUE(alike(seen.at(x, 5), red)) << x;
}

TEST_F(CanvasTest, clips_intersect_and_ignore_later_transforms) {
    Pixels seen = frame([](Canvas& canvas) {
        {
            auto scope = canvas.push();
            canvas.transform(Transform::move({10, 0}));
            canvas.clip({{0, 0}, {20, 20}});
            // The first clip covers x from 10 to 30 and y from 0 to 20, the second x from 20 to
            // 110 and y from 0 to 10. What remains is 20 to 30 by 0 to 10, and the later turn
            // moves the rectangle but not the clip.
            canvas.clip({{10, 0}, {90, 10}});
            canvas.transform(Transform::turn(1));
            canvas.rect({{-100, -100}, {200, 200}}, red);
        }
        canvas.rect({{60, 30}, {4, 6}}, green);
    });
    struct Case {
        int x, y;
        Color color;
    };
    for (Case spot :
         {Case{19, 5, black}, {20, 0, red}, {29, 9, red}, {30, 5, black}, {25, 10, black}, {62, 33, green}})
        EXPECT_TRUE(alike(seen.at(spot.x, spot.y), spot.color)) << spot.x << ", " << spot.y;
}

TEST_F(CanvasTest, a_render_target_looks_like_direct_drawing) {
    auto glow = [](Canvas& canvas) {
        canvas.disk({10, 10}, 8.3f, {0.2f, 0.5f, 0.9f, 0.6f});
        canvas.blend(Blend::add);
        canvas.ring({10, 10}, 6, {0.9f, 0.4f, 0.1f, 0.5f}, {3});
    };
    Pixels seen = frame([&](Canvas& canvas) {
        RenderTarget target({20, 20});
        canvas.paint(target, glow);
        canvas.rect(everything, {0.3f, 0.6f, 0.2f});
        canvas.target(target, {{0, 0}, {20, 20}});
        canvas.transform(Transform::move({30, 0}));
        // The same shapes, 30 pixels to the right and straight onto the background, serve as the
        // expected result.
        glow(canvas);
    });  // the target is destroyed before the frame is drawn
    for (int y = 0; y < 20; ++y)
        for (int x = 0; x < 20; ++x) EXPECT_TRUE(alike(seen.at(x, y), seen.at(x + 30, y))) << x << ", " << y;
    // Makes sure the shapes are visible at all, as two empty areas would be alike too.
    EXPECT_FALSE(alike(seen.at(10, 4), seen.at(25, 4)));
}

TEST_F(CanvasTest, covers_no_part_of_a_translucent_line_twice) {
    Pixels seen = frame([](Canvas& canvas) {
        const Vec2 corner[] = {{5, 5}, {50, 5}, {50, 30}};
        canvas.polyline(corner, {1, 1, 1, 0.5f}, {6}, true);
    });
    float brightest = 0;
    for (int y = 0; y < 36; ++y)
        for (int x = 0; x < 64; ++x) brightest = std::max(brightest, seen.at(x, y).r);
    // Half-transparent white on black gives 0.5. Where two segments overlapped at a corner it
    // would be 0.75.
    EXPECT_NEAR(brightest, 0.5f, 0.01f);
}

TEST_F(CanvasTest, fills_concave_outlines_in_either_direction) {
    // The corner at (14, 18) points inwards, so (8, 18) lies in the notch and must stay black.
    // Reversing the list tests the other winding.
    std::vector<Vec2> arrow{{4, 4}, {30, 18}, {4, 32}, {14, 18}};
    for (int way = 0; way < 2; ++way) {
        Pixels seen = frame([&](Canvas& canvas) { canvas.polygon(arrow, red); });
        for (Vec2i spot : {Vec2i(20, 18), Vec2i(9, 9), Vec2i(9, 27)})
            EXPECT_TRUE(alike(seen.at(spot.x, spot.y), red)) << way;
        EXPECT_TRUE(alike(seen.at(8, 18), black)) << way;
        std::reverse(arrow.begin(), arrow.end());
    }
}

TEST_F(CanvasTest, a_mesh_can_be_transformed_and_tinted) {
    Mesh mesh = renderer.begin({}).mesh_of([](Canvas& canvas) {
        canvas.depth(2);
        canvas.rect({{0, 0}, {4, 4}}, white);  // in front, though drawn first
        canvas.depth(1);
        canvas.rect({{0, 0}, {8, 4}}, {0.5f, 0.5f, 0.5f});
    });
    Pixels seen = frame([&](Canvas& canvas) {
        canvas.tint(red);
        // Mirrored and moved, x becomes 20 - x: the white square covers 16 to 20, and what is
        // visible of the grey one 12 to 16.
        canvas.transform(Transform::move({20, 10}) * Transform::scale({-1, 1}));
        canvas.mesh(mesh);
    });
    EXPECT_TRUE(alike(seen.at(17, 11), red));
    EXPECT_TRUE(alike(seen.at(13, 11), {0.5f, 0, 0}));
    EXPECT_TRUE(alike(seen.at(21, 11), black));
}

TEST_F(CanvasTest, a_window_keeps_the_aspect_of_its_canvas) {
    struct Case {
        Stretch stretch;
        Rect area;
    };
    // In the first case 1016 / 360 * 640 is about 1806, which leaves bars of 25. With whole
    // factors the second is doubled to 1280 x 720. The last cannot go below a factor of 1, so the
    // canvas extends 70 and 30 beyond the window on each side.
    const Case cases[] = {
        {{{1856, 1016}}, {{25, 0}, {1806, 1016}}},
        {{{1856, 1016}, {640, 360}, true}, {{288, 148}, {1280, 720}}},
        {{{1280, 720}, {1440, 810}}, {{0, 0}, {1280, 720}}},
        {{{500, 300}, {640, 360}, true}, {{-70, -30}, {640, 360}}},
    };
    for (const Case& one : cases) {
        EXPECT_EQ(one.stretch.area(), one.area) << one.area.size.x;
        Vec2 middle = one.stretch.to_canvas(one.area.center());
        // The area is rounded to whole pixels, so its middle may be slightly off.
        EXPECT_NEAR(middle.x, one.stretch.canvas.x / 2, 0.5f);
    }
}

TEST_F(CanvasTest, both_ways_of_stretching_fill_the_window) {
    for (bool at_canvas_size : {false, true}) {
        Pixels seen = frame(
            [](Canvas& canvas) {
                canvas.rect({{0, 0}, {32, 18}}, red);
                canvas.rect({{32, 18}, {32, 18}}, green);
            },
            {{180, 90}, {64, 36}, false, at_canvas_size});
        // A canvas of 64 x 36 grows by 2.5 to 160 x 90, which leaves bars of 10 on the left and
        // right. The two colours meet at (90, 45), and the spots near it test that both ways of
        // stretching place the corner alike.
        EXPECT_TRUE(alike(seen.at(5, 45), black)) << at_canvas_size;  // the left bar
        EXPECT_TRUE(alike(seen.at(12, 2), red)) << at_canvas_size;
        EXPECT_TRUE(alike(seen.at(88, 43), red)) << at_canvas_size;
        EXPECT_TRUE(alike(seen.at(92, 47), green)) << at_canvas_size;
        EXPECT_TRUE(alike(seen.at(168, 88), green)) << at_canvas_size;
    }
}
