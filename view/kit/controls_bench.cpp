#include "engine/app/control_screen.hpp"
#include "engine/app/screen_maker.hpp"
#include "engine/text/lang.hpp"
#include "engine/ui/item_list.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/page.hpp"
#include "engine/ui/shapes.hpp"
#include "engine/ui/slider.hpp"
#include "engine/ui/tabs.hpp"
#include "engine/ui/text_field.hpp"
#include "view/kit/theme.hpp"

// The scene `controls`: every control in every state.
namespace qf {

using namespace ui;
using lang::t;

namespace {

// Shows a button as it looks in a state that a player would have to bring about.
class Posed : public Fluent<Posed, Button> {
public:
    Posed(std::string_view text, State state) : Fluent(text), state_(state) {
        disabled(state == State::disabled);
    }

protected:
    void draw(Canvas& canvas, Rect at) const override {
        const Box& box = look().box[state_ == State::focus ? State::normal : state_];
        box.draw(canvas, at);
        if (state_ == State::focus) look().box[state_].draw(canvas, at);
        TextStyle style = look().text_style(state_ == State::focus ? State::normal : state_);
        style.align = Align::center;
        TextMetrics font = metrics(style);
        canvas.text(text(),
                    {at.center().x, box.margin.inside(at).center().y - font.line_height / 2 + font.ascent},
                    style);
    }

private:
    State state_;
};

class ControlsPage : public Page {
    void build() override {
        auto& page = add<Panel>().anchored(Anchor::all(4)).add<Row>(10);
        auto& left = page.add<Column>(6).wide(3);
        add_states(left);
        left.add<Separator>();
        add_tabs(left);
        auto& right = page.add<Column>(5).wide(2);
        add_switches(right);
        right.add<Separator>();
        add_fields(right);
    }

    void add_states(Control& parent) {
        const std::pair<const char*, theme::Style> styles[] = {
            {"kit_button", [](ui::Look&) {}},
            {"kit_primary", [](ui::Look& look) { look = ui::theme().look("PrimaryButton"); }},
            {"kit_choice", theme::navigation()},
            {"kit_slot", theme::socket_button(Color(0xb06cff))},
            {"kit_slot_chosen", theme::socket_button(Color(0xb06cff), true)},
            {"kit_purchase", theme::accent_button(theme::gold)},
            {"kit_way_back", theme::accent_button(theme::lumen)},
        };
        auto& grid = parent.add<Grid>(7, 4, 3);
        grid.add<Label>();
        for (const char* state :
             {"kit_idle", "kit_hovered", "kit_pressed", "kit_both", "kit_disabled", "kit_focused"})
            grid.add<Label>(t(state)).variation("Hint").align_text(Align::center).wide();
        for (const auto& [name, style] : styles) {
            grid.add<Label>(t(name));
            for (std::size_t state = 0; state < state_count; ++state)
                grid.add<Posed>(t("kit_hunt"), static_cast<State>(state)).restyle(style).focusable(false);
        }
    }

    void add_tabs(Control& parent) {
        auto& tabs = parent.add<Tabs>().tall();
        auto& story = tabs.leaf(t("kit_text"), "TabText").add<Scroll>().named("Story").tall().add<Column>(4);
        story.add<Label>(t("kit_story_title")).variation("Title");
        story.add<Label>(t("kit_story")).wrapped();
        auto& list = tabs.leaf(t("kit_list"), "TabList");
        std::vector<Item> items;
        for (int i = 1; i <= 12; ++i) items.emplace_back(t("kit_entry", i));
        items[2].selectable = false;
        items[3].color = theme::gold;
        list.add<ItemList>().items(items, 1).named("List").tall();
        auto& flow = tabs.leaf(t("kit_flow"), "TabFlow").add<Flow>(4, 4);
        for (const char* word :
             {"kit_ignite", "kit_chill", "kit_bleed", "kit_choice", "kit_purchase", "kit_way_back"})
            flow.add<Button>(t(word)).restyle(theme::navigation()).choice("words", word[4] == 'c');
    }

    void add_switches(Control& parent) {
        auto& grid = parent.add<Grid>(2, 8, 3);
        grid.add<Switch>(t("kit_switch"), true).named("Switch").wide();
        grid.add<Switch>(t("kit_switch")).wide().disabled();
        grid.add<CheckBox>(t("kit_box"), true).named("Box").tooltip(t("kit_tip")).wide();
        grid.add<CheckBox>(t("kit_box")).disabled();
        grid.add<Slider>(0, 1, 0.05, 0.3).named("Slider").wide();
        grid.add<Slider>(0, 1, 0.05, 0.7).disabled();
        grid.add<ProgressBar>(0.6f).text("60 %");
        grid.add<SpinBox>(0, 99, 12).named("Count");
    }

    void add_fields(Control& parent) {
        parent.add<TextField>().placeholder(t("kit_name")).named("Name").at_most(24).clearable();
        parent.add<TextField>("Maren").named("Other").at_most(24).clearable();
        auto& row = parent.add<Row>(4);
        row.add<DropDown>()
            .options({t("kit_rarity"), t("kit_power"), {t("kit_slot"), "", false}})
            .named("Sort")
            .wide();
        row.add<DropDown>()
            .options({Option::part(t("kit_text")), t("kit_list")})
            .caption(t("kit_menu"))
            .named("Menu");
        auto& inset = parent.add<Panel>().variation("InsetPanel").tall().add<Column>(2);
        inset.add<Label>(t("kit_hint")).variation("Hint").wrapped();
        inset.add<Label>(t("kit_short")).shortened();
        auto& footer = parent.add<Row>(6);
        footer.add<Button>(t("kit_again")).named("Again").wide().on_press([this] { refresh(); });
        footer.add<Button>(t("kit_ask"), "PrimaryButton").named("Ask").wide().on_press([this] {
            auto& dialog = ask(t("kit_ask"), t("kit_question"));
            dialog.answer(t("yes"), [this] { refresh(); }, "PrimaryButton").answer(t("no"));
        });
    }
};

const bench::ScreenMaker controls{"controls", [](Devices&, const Arguments&) {
                                      auto screen = std::make_unique<ControlScreen>();
                                      screen->controls.root().add<ControlsPage>();
                                      return screen;
                                  }};

}

}
