#include "screens/title/title.hpp"

#include "engine/canvas/canvas.hpp"
#include "engine/text/lang.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

TitleScreen::TitleScreen(const ScreenNeeds& needs, const std::vector<std::string>& notices)
    : menu_(controls.root().add<TitleMenu>(needs.devices, needs.session, needs.keys)) {
    menu_.hunter_entered = [this] { go("hunt"); };
    auto tell = [this](const std::string& notice) {
        menu_.tell(notice).answer(ProtoLang::t("menu_notice_read"), {}, "PrimaryButton");
    };
    std::ranges::for_each(notices, tell);
    if (needs.session.logged_in()) tell(ProtoLang::t("hunter_not_saved", needs.session.player_name()));
}

void TitleScreen::frame_step(const FrameTime& time) {
    ControlScreen::frame_step(time);
    courtyard_.show_class(menu_.class_shown());
    courtyard_.step(time.seconds);
}

void TitleScreen::draw(Canvas& canvas) {
    courtyard_.draw(canvas);
    auto scope = canvas.push();
    canvas.depth(depth::screen::hud);
    ControlScreen::draw(canvas);
}

std::vector<std::string> TitleScreen::state_lines() const {
    auto lines = ControlScreen::state_lines();
    lines.push_back("class " + menu_.class_shown());
    for (const SaveListRow& save : menu_.saves())
        lines.push_back(fmt::format("saved {}, {}, level {}", save.name, save.class_id, save.level));
    return lines;
}

}
