#include "screens/browser/page_news.hpp"

#include "engine/app/web_page.hpp"
#include "engine/input/input.hpp"
#include "engine/text/lang.hpp"
#include "game/session/deeds/looks.hpp"

namespace qf {

// Asks for the marks whenever the player comes back to the game, since they may have earned some elsewhere.
PageNews::PageNews(const ScreenNeeds& needs)
    : session_(needs.session),
      page_(needs.devices.page),
      origin_(page_.origin()),
      connections_{
          needs.session.level_gained.connect([this](int level) { page_.call("starveilLevel", level); }),
          needs.devices.input.global_event.connect([this](const InputEvent& event) {
              if (event.kind == InputEvent::Kind::window_focus && event.pressed) ask_for_marks();
          })} {
    ask_for_marks();
}

void PageNews::ask_for_marks() {
    constexpr double timeout_s = 5;
    if (!origin_.empty()) marks_ = http::get(origin_ + "/api/playtest/indicator-themes", timeout_s);
}

void PageNews::step() {
    if (std::exchange(language_, lang::code()) != lang::code())
        page_.call("useLanguage", std::string(language_));
    const auto reply = marks_ ? marks_->poll() : std::nullopt;
    if (!reply) return;
    marks_.reset();
    deeds::read_account_themes(session_, reply->status, reply->body);
}

}
