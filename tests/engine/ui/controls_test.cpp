#include "engine/input/clipboard.hpp"
#include "engine/ui/item_list.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/slider.hpp"
#include "engine/ui/tabs.hpp"
#include "engine/ui/text_field.hpp"
#include "tests/engine/canvas/frame.hpp"
#include "tests/engine/ui/player.hpp"

#include <gtest/gtest.h>

namespace qf::ui {

// A bag whose items are sold by pressing them.
class BagPage : public Page {
public:
    std::vector<int> items{1, 2, 3, 4, 5, 6, 7, 8, 9};
    std::string searched;
    int built = 0;

private:
    void build() override {
        ++built;
        auto& rows = add<Column>(0).anchored(Anchor::point({0, 0})).min_size(100);
        rows.add<TextField>(searched).named("search").on_change([this](const std::string& text) {
            searched = text;
            refresh();
        });
        auto& list = rows.add<Scroll>().named("list").exactly(100, 60).add<Column>(0);
        for (int item : items)
            list.add<Button>("sell")
                .named("item" + std::to_string(item))
                .min_size(0, 20)
                .on_press([this, item] {
                    std::erase(items, item);
                    refresh();
                    refresh();
                });
        rows.add<DropDown>().options({"by name", "by price"}).named("sort").on_pick([this](int index) {
            if (index == 1) std::reverse(items.begin(), items.end());
            refresh();
        });
    }
};

class PageTest : public testing::Test {
protected:
    Interface controls;
    Player player{controls};
    BagPage& page = controls.root().add<BagPage>();
};

TEST_F(PageTest, can_be_rebuilt_by_its_own_button_and_keeps_scroll_and_focus) {
    controls.settle();
    controls.focus("item6");
    controls.settle();
    float offset = page.find<Scroll>("list")->offset();
    EXPECT_GT(offset, 0);
    page.refresh();
    controls.settle();
    EXPECT_EQ(player.focus(), "item6");
    EXPECT_EQ(page.find<Scroll>("list")->offset(), offset);

    player.tap(Key::enter);  // sells it: the button is gone while its handler runs
    EXPECT_EQ(page.items.size(), 8u);
    EXPECT_EQ(page.built, 3) << "once per event, however often refresh() was called";
    EXPECT_TRUE(player.focus() == "item7" || player.focus() == "item5") << player.focus();
    EXPECT_EQ(page.find<Scroll>("list")->offset(), offset);
}

TEST_F(PageTest, typing_continues_while_it_is_rebuilt) {
    controls.focus("search");
    for (const char* letter : {"r", "ã", "e"}) player.send({.kind = InputEvent::Kind::text, .text = letter});
    player.tap(Key::left);
    player.send({.kind = InputEvent::Kind::text, .text = "x"});
    player.send({.kind = InputEvent::Kind::text, .text = "y"});
    EXPECT_EQ(page.searched, "rãxye");
}

TEST(PageWithAForm, keeps_what_is_typed_until_its_state_changes) {
    struct Form : Page {
        std::string name = "Wisp";
        void build() override { add<TextField>(name).named("name"); }
    };
    Interface controls;
    auto& form = controls.root().add<Form>();
    controls.focus("name");
    Player{controls}.send({.kind = InputEvent::Kind::text, .text = "Fog"});
    auto shown_after_rebuild = [&] {
        form.refresh();
        controls.settle();
        return form.find<TextField>("name")->text();
    };
    EXPECT_EQ(shown_after_rebuild(), "Fog");
    form.name = "Boar";
    EXPECT_EQ(shown_after_rebuild(), "Boar");
}

TEST_F(PageTest, an_open_list_stays_until_the_page_is_removed) {
    player.click("sort");
    ASSERT_EQ(controls.overlay().children().size(), 1u);
    page.refresh();
    controls.settle();
    player.tap(Key::down);
    player.tap(Key::enter);
    EXPECT_EQ(page.items.front(), 9);
    EXPECT_EQ(player.focus(), "sort");

    player.click("sort");
    page.remove();
    controls.settle();
    EXPECT_TRUE(controls.overlay().children().empty());
}

// Their handlers use an object that is destroyed when the outer page is rebuilt.
TEST(PageInAPage, closes_its_lists_and_questions_when_it_is_removed) {
    struct Inner : Page {
        Inner() { named("inner"); }
        void build() override { add<DropDown>().options({"a", "b"}).named("list"); }
    };
    struct Outer : Page {
        void build() override { add<Inner>(); }
    };
    Interface controls;
    Player player{controls};
    auto& outer = controls.root().add<Outer>();
    for (const bool asks : {false, true}) {
        controls.settle();
        asks ? void(outer.find<Inner>("inner")->ask("Sell?", "")) : void(player.click("list"));
        EXPECT_EQ(controls.overlay().children().size(), 1u);
        outer.refresh();
        controls.settle();
        EXPECT_TRUE(controls.overlay().children().empty());
    }
}

// Its controls consist of parts without names.
class KnobsPage : public Page {
public:
    std::vector<std::string> beasts{"ant", "boar", "crow"};
    std::string chosen;
    int count = 12;

    Vec2 row(std::size_t index) const {
        return find("beasts")->children()[0]->children()[index]->canvas_rect().center();
    }
    void change(const std::vector<std::string>& to) {
        beasts = to;
        refresh();
        interface()->settle();
    }

private:
    void build() override {
        auto& rows = add<Column>().anchored(Anchor::point({0, 0})).min_size(100);
        rows.add<SpinBox>(1, 99, count).named("count").on_change([this](int value) { count = value; });
        rows.add<ItemList>()
            .items(std::vector<Item>(beasts.begin(), beasts.end()))
            .named("beasts")
            .exactly(100, 80)
            .on_choose([this](int index) { chosen = beasts[static_cast<std::size_t>(index)]; });
    }
};

TEST(RebuiltPage, keeps_what_is_typed_into_a_part_of_a_control) {
    Interface controls;
    Player player{controls};
    auto& page = controls.root().add<KnobsPage>();
    controls.focus(page.find("count")->children()[1].get());
    for (const char* digit : {"2", "5"}) {
        player.send({.kind = InputEvent::Kind::text, .text = digit});
        page.change(page.beasts);
    }
    player.tap(Key::enter);
    EXPECT_EQ(page.count, 25);
}

TEST(RebuiltPage, counts_a_press_only_for_the_row_that_was_pressed) {
    struct Case {
        std::vector<std::string> becomes;
        std::size_t released_on;
        std::string chosen;
    };
    for (const auto& [becomes, released_on, chosen] : {Case{{"ant", "boar", "crow"}, 1, "boar"},
                                                       {{"boar", "ant", "crow"}, 1, ""},
                                                       {{"boar", "ant", "crow"}, 0, "boar"},
                                                       {{"ant", "crow"}, 1, ""},
                                                       {{"ant", "boar", "boar"}, 1, ""}}) {
        Interface controls;
        Player player{controls};
        auto& page = controls.root().add<KnobsPage>();
        controls.settle();
        player.button(page.row(1), true);
        page.change(becomes);
        player.button(page.row(released_on), false);
        EXPECT_EQ(page.chosen, chosen) << becomes[0] << " " << becomes[1] << " " << released_on;
    }
}

// Each change rebuilds the page in the middle of a press.
class PointsPage : public Page {
public:
    int points = 0;
    double volume = 0;

private:
    void build() override {
        auto& rows = add<Column>(0).anchored(Anchor::point({0, 0})).min_size(200);
        rows.add<Label>(std::to_string(points));
        rows.add<Button>("+").named("more").repeats().on_press([this] { ++points, refresh(); });
        rows.add<Slider>(0, 1, 0.01, volume).named("volume").on_change([this](double value) {
            volume = value, refresh();
        });
    }
};

TEST(PressTest, continues_while_the_page_is_rebuilt) {
    Interface controls;
    Player player{controls};
    auto& page = controls.root().add<PointsPage>();
    controls.settle();
    player.button(page.find("more")->canvas_rect().center(), true);
    for (int i = 0; i < 100; ++i) controls.frame_step(0.01);
    EXPECT_GE(page.points, 5);
    EXPECT_LE(page.points, 10);
    player.button({0, 300}, false);

    Rect slider = page.find("volume")->canvas_rect();
    player.button(slider.center(), true);
    for (float x : {0.6f, 0.7f, 0.8f, 1.0f}) player.move(slider.pos + slider.size * Vec2(x, 0.5f));
    EXPECT_EQ(page.volume, 1);
}

TEST(Pointer, presses_go_to_the_topmost_control_or_to_the_game) {
    Interface controls;
    Player player{controls};
    auto& panel = controls.root().add<Panel>().anchored(Anchor::point({0, 0})).exactly(100, 100);
    int pressed = 0;
    panel.add<Column>().add<Button>("go").named("go").on_press([&] { ++pressed; });
    controls.settle();
    EXPECT_TRUE(player.click({50, 90}));
    EXPECT_FALSE(player.click({150, 90}));
    EXPECT_EQ(pressed, 0);
    EXPECT_TRUE(player.click("go"));
    EXPECT_EQ(pressed, 1);

    Vec2 go = controls.find("go")->canvas_rect().center();
    player.button(go, true);  // moves away before the release
    player.move({150, 90});
    player.button({150, 90}, false);
    EXPECT_EQ(pressed, 1);
    controls.find("go")->enable(false);
    EXPECT_TRUE(player.click(go));
    EXPECT_EQ(pressed, 1);
}

TEST(Pointer, a_finger_presses_and_scrolls_and_leaves_no_hover) {
    Interface controls;
    Player finger{controls, InputEvent::emulated};
    auto& scroll = controls.root().add<Scroll>().anchored(Anchor::point({0, 0})).exactly(100, 60);
    int pressed = 0;
    auto& rows = scroll.add<Column>(0);
    for (int i = 0; i < 9; ++i) rows.add<Button>("row").min_size(0, 20).on_press([&] { ++pressed; });
    controls.settle();
    finger.click(Vec2(30, 10));
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(controls.hovered(), nullptr);

    finger.button({30, 50}, true);
    finger.move({30, 40}, {0, -10});
    finger.move({30, 20}, {0, -20});
    finger.button({30, 20}, false);
    EXPECT_EQ(pressed, 1);
    EXPECT_EQ(scroll.offset(), 30);

    // A text has nothing to press, but a panel behind it.
    auto& story = controls.root().add<Panel>().anchored(Anchor::point({1, 0})).exactly(100, 60).add<Scroll>();
    story.add<Column>().min_size(0, 300);
    finger.button({600, 40}, true);
    finger.move({600, 20}, {0, -20});
    finger.button({600, 20}, false);
    EXPECT_EQ(story.offset(), 20);
}

TEST(Pointer, a_finger_close_to_a_button_presses_it) {
    Interface controls;
    std::string pressed;
    auto& plate = controls.root().add<Panel>().anchored(Anchor::point({0, 0}, {100, 100})).exactly(200, 100);
    auto& row = plate.add<Row>(6);
    for (const char* name : {"left", "right"})
        row.add<Button>(name).exactly(40, 20).align(Placing::begin, Placing::begin).on_press([&, name] {
            pressed += std::string(name) + " ";
        });
    controls.settle();
    const Rect left = row.children().front()->canvas_rect();
    const Vec2 under = {left.center().x, left.end().y + 5}, between = {left.end().x + 2, left.center().y},
               far = {left.center().x, left.end().y + 20};
    Player finger{controls, InputEvent::emulated}, mouse{controls};
    for (Vec2 place : {under, between, between + Vec2(2, 0), far}) {
        finger.click(place);
        controls.frame_step(0.4);
    }
    EXPECT_EQ(pressed, "left left right ");
    mouse.click(under);
    EXPECT_EQ(pressed, "left left right ");
}

TEST_F(FrameTest, a_control_turns_faint_while_it_covers_an_area) {
    Interface controls({64, 36});
    auto& plate =
        controls.root().add<Panel>().anchored(Anchor::point({0, 0})).exactly(20, 36).restyle([](Look& look) {
            look.all_boxes({.fill = white});
        });
    auto shown = [&](const Rect& area) {
        for (int frames = 0; frames < 60; ++frames) plate.uncover({area}, 1.0f / 60);
        return frame([&](Canvas& canvas) { controls.draw(canvas); }).at(10, 18).r;
    };
    const float beside = shown({{30, 10}, {10, 10}}), below = shown({{15, 10}, {10, 10}});
    EXPECT_EQ(beside, 1);
    EXPECT_GT(below, 0.3f);
    EXPECT_LT(below, 0.7f);
    EXPECT_EQ(shown({{30, 10}, {10, 10}}), 1);
}

TEST(Controls, lists_have_higher_rows_if_a_finger_opened_them) {
    Interface controls;
    controls.root()
        .add<DropDown>()
        .options({"by name", "by price"})
        .named("sort")
        .anchored(Anchor::point({0, 0}, {100, 100}));
    auto line_for = [&](int device) {
        Player player{controls, device};
        player.click("sort");
        controls.settle();
        const float height = controls.find("picked")->canvas_rect().size.y;
        player.click(Vec2(600, 350));  // outside the list
        controls.settle();
        controls.frame_step(0.4);
        return height;
    };
    EXPECT_GE(line_for(InputEvent::emulated), 1.8f * line_for(0));
}

TEST(Typing, goes_on_after_a_refusal_and_begins_with_more_than_the_focus) {
    struct Question : Page {
        bool refuses = false;
        void build() override {
            add<TextField>("7").named("answer").exactly(60, 20).on_submit(
                [this](const std::string&) { refuses ? refresh({"answer"}) : refresh(); });
        }
    };
    Interface controls;
    auto& question = controls.root().add<Question>();
    controls.focus("answer");
    Player player{controls};
    player.tap(Key::left);
    EXPECT_TRUE(controls.wants_text()) << "letters go into the field";
    EXPECT_FALSE(controls.end_typing()) << "there was nothing to end";
    for (bool refuses : {false, true}) {
        question.refuses = refuses;
        player.send({.kind = InputEvent::Kind::text, .text = "c"});
        player.tap(Key::enter);
        EXPECT_EQ(controls.wants_text(), refuses);
    }
    player.click("answer");
    EXPECT_TRUE(controls.end_typing());
}

TEST(Pointer, only_a_field_that_was_pressed_asks_for_a_keyboard) {
    Interface controls;
    controls.root().add<TextField>("7").digits().named("number").anchored(Anchor::point({0, 0}, {100, 100}));
    controls.settle();
    controls.focus("number");
    EXPECT_TRUE(controls.wants_text());
    EXPECT_FALSE(controls.text_target());
    Player finger{controls, InputEvent::emulated};
    finger.click("number");
    ASSERT_TRUE(controls.text_target());
    finger.tap(Key::enter);
    EXPECT_FALSE(controls.text_target()) << "Enter puts the keyboard away";
    finger.click("number");
    ASSERT_TRUE(controls.text_target());
    EXPECT_EQ(controls.text_target()->keyboard, Keyboard::digits);
    EXPECT_EQ(controls.text_target()->place, controls.find("number")->canvas_rect());
}

// Phones must know of the field before the finger is lifted.
TEST(Pointer, a_finger_that_scrolls_over_a_field_does_not_type) {
    Interface controls;
    Player finger{controls, InputEvent::emulated};
    auto& scroll = controls.root().add<Scroll>().anchored(Anchor::point({0, 0})).exactly(100, 60);
    for (auto& rows = scroll.add<Column>(0); rows.children().size() < 9;)
        rows.add<TextField>().min_size(0, 20);
    controls.root().add<TextField>().anchored(Anchor::point({0, 0}, {200, 0})).exactly(50, 20);
    controls.settle();
    finger.button({30, 50}, true);
    EXPECT_TRUE(controls.text_target());
    finger.move({30, 30}, {0, -20});
    finger.button({30, 30}, false);
    EXPECT_EQ(scroll.offset(), 20);
    EXPECT_EQ(controls.focused(), nullptr);
    EXPECT_FALSE(controls.text_target());

    finger.button({210, 10}, true);  // a field that doesn't scroll
    finger.move({210, 90}, {0, 80});
    finger.button({210, 90}, false);
    EXPECT_EQ(controls.focused(), nullptr);
}

TEST(Pointer, a_double_press_does_not_hit_another_button) {
    struct Goods : Page {
        std::vector<std::string> sold;
        void build() override {
            auto& rows = add<Column>(0).anchored(Anchor::point({0, 0}));
            for (const char* name : {"ring", "helm", "boots"})
                if (std::ranges::find(sold, name) == sold.end())
                    rows.add<Button>(name).named(name).exactly(60, 20).on_press([this, name] {
                        sold.emplace_back(name);
                        refresh();
                    });
            rows.add<Button>("forge").named("forge").exactly(60, 20).pays_once().on_press([this] {
                sold.emplace_back("forge");
                refresh();
            });
        }
    };
    Interface controls;
    Player player{controls};
    auto& goods = controls.root().add<Goods>();
    controls.settle();
    player.click(Vec2(30, 10));
    player.click(Vec2(30, 10));
    EXPECT_EQ(goods.sold, std::vector<std::string>{"ring"}) << "the helm only moved under the pointer";
    player.click(Vec2(30, 30));
    EXPECT_EQ(goods.sold.size(), 2u) << "a press at another place is meant";
    controls.frame_step(0.4);
    player.click(Vec2(30, 10));
    EXPECT_EQ(goods.sold.size(), 3u);

    controls.frame_step(0.4);
    for (int i = 0; i < 2; ++i) player.click("forge");
    player.tap(Key::enter);
    EXPECT_EQ(goods.sold.size(), 4u) << "pays_once() ignores the second press";
    controls.frame_step(0.4);
    player.tap(Key::enter);
    EXPECT_EQ(goods.sold.size(), 5u);
}

TEST(Pointer, a_double_press_does_not_hit_a_rebuilt_button) {
    struct Bag : Page {
        int things = 9, looks = 0;
        void build() override {
            auto& rows = add<Column>(0).anchored(Anchor::point({0, 0}));
            rows.add<Button>("sell the best").named("sell").on_press([this] { --things, refresh(); });
            rows.add<Button>("look").named("look").on_press([this] { ++looks; });
        }
    };
    Interface controls;
    Player player{controls};
    auto& bag = controls.root().add<Bag>();
    for (const char* button : {"sell", "sell", "look", "look"}) player.click(button);
    EXPECT_EQ(bag.things, 8);
    EXPECT_EQ(bag.looks, 2);
}

TEST(Pointer, a_resting_finger_shows_the_tooltip_and_presses_nothing) {
    Interface controls;
    Player finger{controls, InputEvent::emulated};
    int worn = 0;
    controls.root()
        .add<Button>("helm")
        .tooltip("12% stronger")
        .anchored(Anchor::point({0, 0}, {300, 100}))
        .on_press([&] { ++worn; });
    controls.settle();
    const Vec2 helm(310, 110);
    finger.click(helm);
    EXPECT_EQ(worn, 1);
    finger.button(helm, true);
    controls.frame_step(0.01);
    controls.frame_step(0.5);
    ASSERT_NE(controls.tooltip(), nullptr);
    EXPECT_LT(controls.tooltip()->rect().end().y, helm.y - 15) << "not below the finger";
    finger.button(helm, false);
    controls.frame_step(0.01);
    EXPECT_EQ(controls.tooltip(), nullptr);
    EXPECT_EQ(worn, 1);
}

TEST(Controls, shoulder_buttons_switch_outer_tabs_and_triggers_inner_ones) {
    Interface controls;
    Player player{controls};
    auto& page = controls.root().add<Column>();
    std::string told;
    auto add_row = [&](TabRow& row, std::initializer_list<const char*> names) {
        for (const char* name : names)
            row.add<Button>(name).choice(names.begin()[0], name == names.begin()[0]).on_press([&told, name] {
                told += name;
            });
    };
    add_row(page.add<TabRow>(2), {"a", "b", "c"});
    add_row(page.add<TabRow>(2, TabRow::By::triggers), {"x", "y"});
    auto press = [&](PadButton button) {
        return player.send({.kind = InputEvent::Kind::pad_button, .pressed = true, .pad_button = button});
    };
    auto pull = [&](float amount) {
        player.send({.kind = InputEvent::Kind::pad_axis, .axis = PadAxis::right_trigger, .amount = amount});
    };
    EXPECT_TRUE(press(PadButton::right_shoulder));
    press(PadButton::left_shoulder);
    press(PadButton::left_shoulder);
    for (float amount : {0.7f, 0.9f, 0.1f}) pull(amount);
    EXPECT_EQ(told, "bacy");
}

TEST(Controls, only_one_button_of_a_group_is_on) {
    Interface controls;
    Player player{controls};
    auto& row = controls.root().add<Row>().anchored(Anchor::point({0, 0}));
    std::string told;
    for (const char* name : {"all", "gear", "runes"})
        row.add<Button>(name).named(name).choice("filter", name[0] == 'a').on_press([&told, name] {
            told += name;
        });
    player.click("gear");
    player.click("gear");
    EXPECT_EQ(told, "geargear");
    EXPECT_FALSE(controls.root().find<Button>("all")->on());
    EXPECT_TRUE(controls.root().find<Button>("gear")->on());
}

TEST(Controls, are_highlighted_while_they_have_the_pointer_or_the_focus) {
    Interface controls;
    Player player{controls};
    std::string told;
    auto& station = controls.root().add<Button>("forge").anchored(Anchor::point({0, 0}));
    station.on_highlight([&](bool on) { told += on ? "+" : "-"; });
    controls.settle();
    player.move({5, 5});
    controls.focus(&station);
    player.move({300, 300});
    EXPECT_EQ(told, "+");
    controls.focus(nullptr);
    EXPECT_EQ(told, "+-");
}

TEST(Controls, in_the_hud_leave_keys_to_the_game) {
    Interface controls;
    Player player{controls};
    int opened = 0;
    auto& hud = controls.root().add<Row>().subtree_focusable(false).anchored(Anchor::point({0, 0}));
    hud.add<Button>("map").named("map").on_press([&] { ++opened; });
    EXPECT_TRUE(player.click("map"));
    EXPECT_EQ(opened, 1);
    for (Key key : {Key::left, Key::space, Key::tab, Key::escape}) EXPECT_FALSE(player.tap(key));
}

TEST(Controls, repeat_their_text_in_a_tooltip_only_if_it_was_shortened) {
    const std::string text = "A long name for a forge";
    for (const float width : {60.0f, 300.0f}) {
        SCOPED_TRACE(width);
        Interface controls;
        Player player{controls};
        auto& column = controls.root().add<Column>().anchored(Anchor::point({0, 0})).exactly(width, 60);
        column.add<Button>(text).named("button").shortened().tooltip(text);
        column.add<Label>(text).named("label").shortened().tooltip(text);
        controls.settle();
        for (const char* name : {"button", "label"}) {
            player.move(controls.find(name)->visible_rect().center());
            controls.frame_step(0.01);
            controls.frame_step(0.5);
            EXPECT_EQ(controls.tooltip() != nullptr, width < 100) << name;
        }
    }
}

TEST(Controls, show_a_tooltip_after_a_moment_for_pointer_or_focus) {
    Interface controls;
    Player player{controls};
    controls.root()
        .add<Button>("forge")
        .named("forge")
        .tooltip("Makes things")
        .anchored(Anchor::point({1, 1}));
    controls.settle();
    player.move({630, 350});
    controls.frame_step(0.2);
    EXPECT_EQ(controls.tooltip(), nullptr);
    controls.frame_step(0.4);
    ASSERT_NE(controls.tooltip(), nullptr);
    EXPECT_LE(controls.tooltip()->rect().end().x, 640);
    EXPECT_LE(controls.tooltip()->rect().end().y, 350);
    player.move({10, 10});
    controls.frame_step(0.01);
    EXPECT_EQ(controls.tooltip(), nullptr);

    controls.focus("forge");
    player.tap(Key::right);
    controls.frame_step(0.9);
    EXPECT_NE(controls.tooltip(), nullptr) << "the button has the keyboard focus";
    player.move({12, 10});
    controls.frame_step(0.9);
    EXPECT_EQ(controls.tooltip(), nullptr) << "the pointer isn't on it";
}

TEST(Controls, a_held_button_repeats) {
    Interface controls;
    Player player{controls};
    int points = 0;
    auto& more = controls.root().add<Button>("+").anchored(Anchor::point({0, 0})).repeats().on_press([&] {
        ++points;
    });
    controls.settle();
    player.button(more.canvas_rect().center(), true);
    EXPECT_EQ(points, 1);
    for (int i = 0; i < 60; ++i) controls.frame_step(0.01);
    EXPECT_GE(points, 3);
    player.button(more.canvas_rect().center(), false);
    int held = points;
    for (int i = 0; i < 60; ++i) controls.frame_step(0.01);
    EXPECT_EQ(points, held);
}

TEST(Controls, a_slider_may_start_between_its_steps) {
    Interface controls;
    Player player{controls};
    std::vector<double> told;
    auto& slider = controls.root().add<Slider>(0.3, 1.5, 0.01, 0.3225).on_change([&](double value) {
        told.push_back(value);
    });
    controls.focus(&slider);
    EXPECT_EQ(slider.value(), 0.3225);
    player.tap(Key::right);
    player.tap(Key::home);
    player.tap(Key::left);
    ASSERT_EQ(told.size(), 2u);
    EXPECT_NEAR(told[0], 0.33, 1e-9);
    EXPECT_EQ(told[1], 0.3);
}

TEST(Controls, a_field_accepts_only_text_that_fits) {
    Interface controls;
    Player player{controls};
    std::string submitted;
    auto& field = controls.root().add<TextField>().at_most(4).on_submit(
        [&](const std::string& text) { submitted = text; });
    controls.focus(&field);
    player.send({.kind = InputEvent::Kind::text, .text = "ação\nx"});
    EXPECT_EQ(field.text(), "ação");
    player.tap(Key::backspace);
    player.tap(Key::home);
    player.tap(Key::delete_);
    player.tap(Key::enter);
    EXPECT_EQ(submitted, "çã");
    clipboard::copy("12");
    player.send({.kind = InputEvent::Kind::key, .pressed = true, .key = Key::v, .ctrl = true});
    EXPECT_EQ(field.text(), "12çã");
    player.send({.kind = InputEvent::Kind::key, .pressed = true, .key = Key::a, .ctrl = true});
    player.send({.kind = InputEvent::Kind::text, .text = "new"});
    EXPECT_EQ(field.text(), "new");

    int chosen = 0;
    auto& count = controls.root().add<SpinBox>(1, 64, 8).on_change([&](int value) { chosen = value; });
    Control& number = *count.children()[1];
    controls.focus(&number);
    player.send({.kind = InputEvent::Kind::text, .text = "x9"});  // replaces the 8
    player.send({.kind = InputEvent::Kind::text, .text = "0"});
    player.tap(Key::enter);
    EXPECT_EQ(chosen, 64);
}

TEST(Controls, a_list_allows_one_or_several_choices) {
    Interface controls;
    auto press = [&](ItemList& list, int index) {
        static_cast<Button&>(*list.children()[0]->children()[static_cast<std::size_t>(index)]).act();
    };
    std::vector<Item> items{Item("a"), Item("b"), Item("c")};
    auto& one = controls.root().add<ItemList>().items(items, 0);
    press(one, 2);
    press(one, 2);
    EXPECT_EQ(one.chosen(), std::vector<int>{2});
    auto& several = controls.root().add<ItemList>().items(items).multi_select();
    press(several, 2);
    press(several, 0);
    press(several, 2);
    press(several, 1);
    EXPECT_EQ(several.chosen(), (std::vector<int>{0, 1}));
}

TEST(Controls, a_list_opens_at_the_chosen_row) {
    Interface controls;
    const std::vector<Item> items(100, Item("row"));
    auto& list = controls.root().add<ItemList>().items(items, 70).exactly(200, 60);
    controls.settle();
    const float offset = list.offset();
    EXPECT_GT(offset, 0);
    list.scroll_to(0);
    controls.settle();
    EXPECT_EQ(list.offset(), 0) << "the list only scrolls to it when it opens";
}

TEST(Controls, can_capture_the_next_event_before_all_others) {
    Interface controls;
    Player player{controls};
    auto& button = controls.root().add<Button>("Q").named("key");
    controls.focus(&button);
    Key taken = Key::none;
    controls.capture(Handle<>(&button), [&](InputEvent& event) {
        if (event.kind != InputEvent::Kind::key || !event.pressed) return false;
        event.taken = true;
        taken = event.key;
        return true;
    });
    player.button({300, 300}, true);
    EXPECT_TRUE(player.tap(Key::escape));
    EXPECT_EQ(taken, Key::escape);
    EXPECT_FALSE(player.tap(Key::escape));
}

}
