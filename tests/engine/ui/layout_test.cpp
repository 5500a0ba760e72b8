/*
 * Checks the layout of the interface: how a length is shared out, how wrapped text, anchors, grids
 * and flows get their rectangles, and which faults are reported for controls that do not fit.
 * Apart from the test of the plain sharing function, each test builds a fresh interface, settles
 * it and compares the resulting rectangles or messages. The expected numbers rest on a canvas of
 * 640 by 360, and a rectangle's position is relative to its parent.
 */
#include "engine/ui/button.hpp"
#include "engine/ui/interface.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/layout_faults.hpp"
#include "engine/ui/scroll.hpp"

#include <gtest/gtest.h>

namespace qf::ui {

constexpr std::string_view long_text =
    "Hunters who heard it in the fen came back with wet boots and quiet voices, and none would say what had "
    "answered.";

TEST(Layout, divides_a_length_into_whole_pixels) {
    struct Case {
        float length;
        std::vector<Need> needs;
        std::vector<float> parts;
    };
    // Each need is a minimum and a weight. Weight 0 keeps its minimum, so 100 less 20 leaves 80
    // for two equal parts of 40. A minimum counts towards the share and is not added to it: 90 at
    // weights 1 and 2 gives 30 and 60. Thirds of 100 become 33, 34 and 33, which still add up to
    // 100. In the third case 70 exceeds its third, so the other two halve the remaining 30.
    const Case cases[] = {
        {100, {{20, 0}, {10, 1}, {10, 1}}, {20, 40, 40}},
        {100, {{0, 1}, {0, 1}, {0, 1}}, {33, 34, 33}},
        {100, {{70, 1}, {10, 1}, {10, 1}}, {70, 15, 15}},  // needs more than its part
        {90, {{10, 1}, {10, 2}}, {30, 60}},
        {50, {{30, 0}, {40, 1}}, {30, 40}},  // not enough room: none is cut off
    };
    for (const Case& one : cases) EXPECT_EQ(distributed(one.length, one.needs), one.parts);
}

TEST(Layout, a_wrapped_text_in_a_row_in_a_scroll_has_the_height_for_its_width) {
    Interface controls;
    auto& scroll = controls.root().add<Scroll>().anchored(Anchor::point({0, 0})).exactly(200, 40);
    auto& column = scroll.add<Column>(0);
    auto& row = column.add<Row>(0);
    auto& text = row.add<Label>(long_text).wrapped();
    // The button takes at least 60 of the 200, which leaves the text no more than 140 and forces
    // it to wrap.
    row.add<Button>("Take").min_size(60);
    auto& below = column.add<Label>("below");
    controls.settle();

    float line = metrics(text.look().text_style()).line_height;
    EXPECT_LT(text.rect().size.x, 140);
    EXPECT_GT(text.rect().size.y, 3 * line);
    EXPECT_FALSE(text.cuts_text());
    // The column has no gap, so the next label starts exactly where the row ends. This fails if
    // the row's height is taken before the text is wrapped to its final width.
    EXPECT_EQ(below.rect().pos.y, row.rect().size.y);
    EXPECT_GT(scroll.range(), 0);

    float high = text.rect().size.y;
    // A wider scroll needs fewer lines, so the text must get lower: a height kept from the first
    // settle would show here.
    scroll.exactly(400, 40);
    controls.settle();
    EXPECT_LT(text.rect().size.y, high);
}

TEST(Layout, a_panel_of_an_exact_size_never_grows_with_its_content) {
    Interface controls;
    auto& panel = controls.root().add<Panel>().anchored(Anchor::point({0.5f, 0.5f})).exactly(120, 80);
    panel.add<Column>().add<Label>(long_text).wrapped();
    controls.settle();
    // Centred on 640 by 360: (640 - 120) / 2 is 260 and (360 - 80) / 2 is 140.
    EXPECT_EQ(panel.rect(), (Rect{{260, 140}, {120, 80}}));
}

TEST(Layout, anchored_controls_grow_away_from_their_anchor) {
    struct Case {
        Anchor anchor;
        Rect rect;
    };
    // A point anchor fixes the same relative point of the control: at {1, 0} with offset -8 the
    // right edge lies at 632, so x is 532. Anchor::all treats its values as margins on both sides:
    // 640 - 2 * 10 is 620. The last case stretches from half the width to the full width, so 320
    // replaces the minimum of 100.
    const Case cases[] = {
        {Anchor::point({0, 0}, {8, 8}), {{8, 8}, {100, 20}}},
        {Anchor::point({1, 0}, {-8, 8}), {{532, 8}, {100, 20}}},
        {Anchor::point({0.5f, 1}), {{270, 340}, {100, 20}}},
        {Anchor::all({10, 20}), {{10, 20}, {620, 320}}},
        {{{0.5f, 0}, {1, 0}, {0, 0}, {0, 0}, {0, 1}}, {{320, -20}, {320, 20}}},  // grows up
    };
    for (const Case& one : cases) {
        Interface controls;
        auto& control = controls.root().add<Column>().min_size(100, 20).anchored(one.anchor);
        controls.settle();
        EXPECT_EQ(control.rect(), one.rect);
    }
}

TEST(Layout, a_grid_aligns_its_columns_and_a_flow_wraps_at_its_width) {
    Interface controls;
    auto& column = controls.root().add<Column>(0).anchored(Anchor::point({0, 0})).min_size(100);
    auto& grid = column.add<Grid>(2, 4, 2);
    auto& flow = column.add<Flow>(4, 2);
    for (float width : {30, 10, 20, 40}) {
        grid.add<Column>().min_size(width, 10);
        flow.add<Column>().min_size(width, 10);
    }
    controls.settle();
    // The first column is as wide as its widest cell, 30, so the second starts at 30 + 4 = 34. The
    // second row starts at 10 + 2 = 12.
    EXPECT_EQ(grid.children()[3]->rect(), (Rect{{34, 12}, {40, 10}}));
    // The flow packs by each child's own width: 30 + 4 + 10 + 4 puts the third at 48. It ends at
    // 68, and 68 + 4 + 40 exceeds 100, so the fourth starts a new line.
    EXPECT_EQ(flow.children()[2]->rect(), (Rect{{48, 0}, {20, 10}}));
    EXPECT_EQ(flow.children()[3]->rect(), (Rect{{0, 12}, {40, 10}}));
    EXPECT_EQ(flow.rect().size.y, 22);
}

TEST(Layout, a_label_with_an_ellipsis_does_not_count_as_cut_off) {
    Interface controls;
    // At 90 wide the text cannot fit on one line, so the three labels differ only in how they
    // handle the excess.
    auto& column = controls.root().add<Column>().anchored(Anchor::point({0, 0})).exactly(90, 200);
    column.add<Label>(long_text).shortened().named("one line");
    column.add<Label>(long_text).wrapped().max_lines(2).named("two lines");
    column.add<Label>(long_text).named("cut");
    controls.settle();
    for (const char* name : {"one line", "two lines"}) EXPECT_FALSE(controls.find(name)->cuts_text()) << name;
    EXPECT_TRUE(controls.find("cut")->cuts_text());
}

TEST(LayoutFaults, name_the_controls_that_do_not_fit) {
    Interface controls;
    auto place = [](float x, float y) { return Anchor::point({0, 0}, {x, y}); };
    Layer& root = controls.root();
    root.add<Label>("fine").anchored(place(10, 10)).named("fine");
    auto& scroll = root.add<Scroll>().anchored(place(10, 100)).exactly(100, 30);
    // The first pass creates the column and later passes reuse it. The nine buttons overflow the
    // view of 30, which must not count as a fault because scrolling reaches them.
    for (int i = 0; i < 9; ++i)
        scroll.children().empty() ? scroll.add<Column>(0).add<Button>("reachable")
                                  : scroll.children()[0]->add<Button>("reachable");
    controls.settle();
    EXPECT_EQ(layout_faults(controls), std::vector<std::string>{});

    // From here on each group adds one fault to a layout that has just been found to have none, so
    // the five messages below come from these controls alone.
    root.add<Label>("a narrow place").anchored(place(10, 50)).exactly(20, 11).named("narrow");
    root.add<Button>("far out").anchored(place(610, 200)).named("far");
    root.add<Button>("over it").anchored(place(15, 12)).named("over");
    auto& plate = root.add<Panel>().anchored(place(200, 200)).exactly(90, 60).add<Column>(0);
    // Two buttons of at least 40 need 80 in a panel 60 high, so the second one sticks out at the
    // bottom.
    plate.add<Button>("inside").min_size(0, 40);
    plate.add<Button>("low").named("low").min_size(0, 40);
    root.add<Panel>().anchored(place(400, -1)).exactly(90, 60).named("too high");
    controls.settle();
    auto faults = layout_faults(controls);
    // Faults come grouped by kind, not in the order of creation: the panel added last is reported
    // second. An overlap is reported once, under the earlier control. The assertion also guards
    // the indexing below.
    ASSERT_EQ(faults.size(), 5u);
    EXPECT_TRUE(faults[0].starts_with("far: is outside"));
    EXPECT_TRUE(faults[1].starts_with("too high: is outside"));
    EXPECT_TRUE(faults[2].starts_with("fine: overlaps over"));
    EXPECT_TRUE(faults[3].starts_with("narrow: its text is cut off"));
    EXPECT_TRUE(faults[4].starts_with("low: extends beyond"));
}

}
