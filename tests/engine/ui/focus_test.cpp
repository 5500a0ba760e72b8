/*
 * Checks how keys and the pad stick move the focus: by direction, through scrolls, into and out of
 * a dialog, and away from a control that can no longer hold it. Each test builds its own small set
 * of controls, sends input through the player and compares the name of the focused control with
 * the expected one. Most tests call settle after adding or changing controls, so that layout and
 * focus have caught up before they are checked.
 */
#include "engine/ui/label.hpp"
#include "engine/ui/popup.hpp"
#include "engine/ui/scroll.hpp"
#include "tests/engine/ui/player.hpp"

#include <gtest/gtest.h>

namespace qf::ui {

class FocusTest : public testing::Test {
protected:
    // Must stay above player, which is constructed from it: members are initialised in the order
    // of declaration.
    Interface controls;
    Player player{controls};

    // Places a 60 by 20 button with its top left corner at x, y and uses the name as its text too.
    // The returned reference lets a test go on with the chain, as with neighbours, disabled or
    // on_press.
    Button& put(std::string_view name, float x, float y) {
        return controls.root()
            .add<Button>(name)
            .named(name)
            .anchored(Anchor::point({0, 0}, {x, y}))
            .exactly(60, 20);
    }
};

TEST_F(FocusTest, goes_to_the_nearest_control_in_that_direction) {
    put("a", 10, 10), put("b", 100, 10), put("c", 10, 40), put("d", 100, 70), put("e", 400, 300);
    controls.settle();
    struct Case {
        const char* from;
        Key key;
        const char* to;
    };
    // A tap with no suitable target leaves the focus where it is: a has nothing above it, and left
    // from e reaches none of the controls far up to its left. Straight below beats diagonal: from
    // b at (100, 10), down picks d at (100, 70), not c at (10, 40). Tab ignores direction and
    // wraps from the last control to the first.
    const Case cases[] = {
        {"a", Key::right, "b"}, {"a", Key::down, "c"}, {"b", Key::down, "d"}, {"d", Key::left, "c"},
        {"c", Key::down, "d"},  {"d", Key::up, "b"},   {"a", Key::up, "a"},   {"d", Key::down, "e"},
        {"e", Key::left, "e"},  {"e", Key::tab, "a"},
    };
    for (const Case& one : cases) {
        controls.focus(std::string_view(one.from));
        player.tap(one.key);
        EXPECT_EQ(player.focus(), one.to) << "from " << one.from << " to " << one.to;
    }
}

TEST_F(FocusTest, prefers_a_named_neighbour_that_is_enabled) {
    // The neighbours are given by name before those controls exist, so the names have to be looked
    // up later.
    put("a", 10, 10).neighbours({.down = "far", .right = "off"});
    // By position, down from a would reach near at y 40, so arriving at far shows that the named
    // neighbour wins. The neighbour named for right is disabled, so the search by position takes
    // over and finds beside.
    put("near", 10, 40), put("far", 10, 300), put("beside", 100, 10), put("off", 300, 10).disabled();
    controls.focus("a");
    player.tap(Key::down);
    EXPECT_EQ(player.focus(), "far");
    controls.focus("a");
    player.tap(Key::right);
    EXPECT_EQ(player.focus(), "beside");
}

TEST_F(FocusTest, a_scroll_follows_it_and_lets_it_leave_at_the_end) {
    auto& page = controls.root().add<Column>(4).anchored(Anchor::point({0, 0}));
    auto& scroll = page.add<Scroll>().exactly(120, 50);
    auto& rows = scroll.add<Column>(0);
    // Eight rows of at least 20 need 160 or more in a view 50 high, so the focus can reach the
    // later rows only if the scroll moves along.
    for (int i = 0; i < 8; ++i) rows.add<Button>("row").named("row" + std::to_string(i)).min_size(0, 20);
    page.add<Button>("below").named("below");
    controls.settle();
    controls.focus("row0");
    for (int i = 1; i < 8; ++i) {
        player.tap(Key::down);
        EXPECT_EQ(player.focus(), "row" + std::to_string(i));
        Rect rect = controls.focused()->canvas_rect();
        // The visible part equals the whole rectangle only if the scroll's edge clips nothing of
        // the focused row.
        EXPECT_EQ(controls.focused()->visible_rect(), rect) << i;
    }
    player.tap(Key::down);
    EXPECT_EQ(player.focus(), "below");
    player.tap(Key::up);
    EXPECT_EQ(player.focus(), "row7") << "back to the last visible row";
}

// Its text tells the player why it is disabled.
TEST_F(FocusTest, a_disabled_button_is_only_scrolled_into_view) {
    // The eight rows above put the disabled button at 160 or lower, well outside the view of 50,
    // so it can be wholly visible only after scrolling.
    auto& rows =
        controls.root().add<Scroll>().anchored(Anchor::point({0, 0})).exactly(120, 50).add<Column>(0);
    for (int i = 0; i < 8; ++i) rows.add<Button>("row").named("row" + std::to_string(i)).min_size(0, 20);
    Control& dear = rows.add<Button>("500 gold").named("dear").min_size(0, 20).disabled();
    controls.settle();
    // The call reports failure and gives no focus, yet it still asks for the scrolling, which is
    // checked after the next settle.
    EXPECT_FALSE(controls.focus("dear"));
    EXPECT_EQ(player.focus(), "");
    controls.settle();
    EXPECT_EQ(dear.visible_rect(), dear.canvas_rect());
}

TEST_F(FocusTest, a_text_without_buttons_is_scrolled_to_its_end_first) {
    auto& page = controls.root().add<Column>(4).anchored(Anchor::point({0, 0}));
    auto& scroll = page.add<Scroll>().named("story").exactly(120, 50);
    // Content 100 high in a view of 50 leaves 50 to scroll. With no button inside, the scroll
    // itself takes the focus.
    scroll.add<Column>().min_size(0, 100);
    page.add<Button>("below").named("below");
    controls.settle();
    controls.focus("story");
    // Each tap scrolls by 20, and the third stops at the end, at 50 instead of 60. Only a tap that
    // can scroll no further moves the focus on.
    for (float offset : {20, 40, 50}) {
        player.tap(Key::down);
        EXPECT_EQ(scroll.offset(), offset);
    }
    player.tap(Key::down);
    EXPECT_EQ(player.focus(), "below");
}

TEST_F(FocusTest, reaches_the_only_button_of_a_scroll_below_its_edge) {
    auto& page = controls.root().add<Column>(4).anchored(Anchor::point({0, 0}));
    page.add<Button>("above").named("above");
    auto& rows = page.add<Scroll>().exactly(120, 50).add<Column>(0);
    rows.add<Button>("off").disabled();
    // The filler pushes the enabled button below the view of 50, and the button before it is
    // disabled, so no usable button is in view on entering the scroll. Two taps have to be enough
    // to reach it.
    rows.add<Column>().min_size(0, 100);
    rows.add<Button>("on").named("on");
    controls.settle();
    controls.focus("above");
    player.tap(Key::down);
    player.tap(Key::down);
    EXPECT_EQ(player.focus(), "on");
}

TEST_F(FocusTest, stays_in_a_dialog_and_returns_when_it_closes) {
    put("under", 10, 10).on_press([&] {
        // Pressing the button again would add a second dialog, which the count of overlay children
        // below would reveal.
        controls.overlay().add<Dialog>("Sell", "All of it?").answer("Yes").answer("No");
    });
    controls.focus("under");
    player.tap(Key::enter);
    // Stops the test here if nothing has the focus, since the next line dereferences the pointer.
    ASSERT_TRUE(controls.focused());
    EXPECT_EQ(controls.focused()->shown_text(), "Yes");
    for (Key key : {Key::up, Key::left, Key::right, Key::right, Key::down, Key::tab, Key::tab, Key::tab})
        player.tap(key);
    EXPECT_NE(player.focus(), "under");
    // The point (20, 20) lies within the button under the dialog, which covers (10, 10) to (70,
    // 30). The click must count as handled without pressing that button.
    EXPECT_TRUE(player.click({20, 20})) << "the area around the dialog takes the pointer";
    EXPECT_EQ(controls.overlay().children().size(), 1u);
    EXPECT_TRUE(player.tap(Key::escape));
    EXPECT_EQ(player.focus(), "under");
    EXPECT_FALSE(player.tap(Key::escape)) << "no control handles it: it is for the game";
}

TEST_F(FocusTest, moves_on_when_its_control_is_disabled_or_removed) {
    // From b at y 40, a is 30 away and c 160, so a is next once b is disabled. After a is removed
    // too, c is the only enabled control left.
    put("a", 10, 10), put("b", 10, 40), put("c", 10, 200);
    controls.settle();
    controls.focus("b");
    controls.settle();
    controls.find("b")->enable(false);
    controls.settle();
    EXPECT_EQ(player.focus(), "a");
    controls.find("a")->remove();
    controls.settle();
    EXPECT_EQ(player.focus(), "c");
    // Unlike the loss of a control, clearing the focus on purpose must not make settle choose a
    // new one.
    controls.focus(nullptr);
    controls.settle();
    EXPECT_EQ(player.focus(), "");
}

TEST_F(FocusTest, a_held_stick_repeats_after_a_moment) {
    for (int i = 0; i < 6; ++i) put(std::to_string(i), 10, 10 + 25 * static_cast<float>(i));
    controls.focus("0");
    player.send({.kind = InputEvent::Kind::pad_axis, .axis = PadAxis::left_y, .amount = 0.9f});
    EXPECT_EQ(player.focus(), "1");
    // 20 steps of 0.016 make 0.32 seconds, still too early for the first repeat. The next 18 bring
    // the total to about 0.61, by when at least two repeats must have come.
    for (int i = 0; i < 20; ++i) controls.frame_step(0.016);
    EXPECT_EQ(player.focus(), "1");
    for (int i = 0; i < 18; ++i) controls.frame_step(0.016);
    // This compares strings, which matches the order of the buttons only while their names are
    // single digits.
    EXPECT_GT(player.focus(), "2");
    player.send({.kind = InputEvent::Kind::pad_axis, .axis = PadAxis::left_y, .amount = 0});
    std::string last = player.focus();
    // About 0.64 seconds, longer than the whole hold above, so a repeat that outlived the release
    // would show.
    for (int i = 0; i < 40; ++i) controls.frame_step(0.016);
    EXPECT_EQ(player.focus(), last);
}

}
