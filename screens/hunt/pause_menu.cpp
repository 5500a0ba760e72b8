#include "screens/hunt/pause_menu.hpp"

#include "engine/text/lang.hpp"
#include "engine/ui/button.hpp"
#include "engine/ui/label.hpp"
#include "engine/ui/slider.hpp"
#include "game/settings/display.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;
using ProtoLang::t;

void PauseMenu::entered() {
    BlockingPanel::entered();
    find("ConfirmNo")->focus();
}

void PauseMenu::build() {
    auto& rows = add<Panel>().anchored(Anchor::point({0.5f, 1}, {0, -8})).min_size(250).add<Column>(8);
    rows.add<Label>(t("confirm_return")).variation("Title");
    rows.add<Label>(t("confirm_return_hint")).wrapped(240).color(ProtoTheme::dim);
    auto& answers = rows.add<Row>(6);
    answers.add<Button>(t("confirm_yes")).named("ConfirmYes").wide().min_size(0, 22).on_press([this] {
        host_.go_to("title");
    });
    answers.add<Button>(t("confirm_no"))
        .named("ConfirmNo")
        .variation("PrimaryButton")
        .wide()
        .min_size(0, 22)
        .on_press([this] { close(); });
    rows.add<Button>(t("menu_character")).named("Character").min_size(0, 22).on_press([this] {
        auto open = open_character_;
        close();
        open();
    });
    auto& night = rows.add<Row>(6);
    night.add<Label>(t("opt_visibility")).wide();
    night.add<Slider>(0, 1, 0.05, settings().display.visibility)
        .named("Visibility")
        .tooltip(t("opt_visibility_hint"))
        .min_size(100)
        .on_change([](double value) { ProtoDisplay::set_visibility(static_cast<float>(value)); });
}

}
