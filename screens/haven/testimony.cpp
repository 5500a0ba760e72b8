#include "screens/haven/testimony.hpp"

#include "engine/ui/label.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;

// Reports no text, since it may cover other controls for a few seconds.
struct Spoken : Label {
    using Label::Label;
    std::string_view shown_text() const override { return {}; }
};

constexpr float below_page = 25;  // the room below the tallest page

bool Testimony::has_room(Rect page) const {
    return page.end().y + below_page <= controls_.root().canvas_rect().end().y;
}

void Testimony::say(std::string_view who, std::string_view words, Color accent, double seconds) {
    constexpr float width = 616;
    hush();
    left_s_ = seconds;
    speaker_ = who;
    auto& plate = controls_.overlay().add<Panel>().named("ResidentTestimony").stops_pointer(false);
    const bool over_page = controls_.top() != &controls_.root();
    plate.anchored(over_page ? Anchor::point({0.5f, 1}, {0, -3}) : Anchor::point({0.5f, 0}, {0, 4}))
        .min_size(width, over_page ? below_page : 0)
        .restyle([&](Look& look) {
            look.all_boxes(theme::box(theme::panel_bg, theme::darkened(accent, 0.35f), 3, 5));
        });
    auto& line = plate.add<Row>(8);
    if (!who.empty())
        line.add<Spoken>(who).variation("Accent").color(accent).align(Placing::begin, Placing::center);
    line.add<Spoken>(words).wrapped().align(Placing::fill, Placing::center).wide();
    plate_ = &plate;
    changed();
}

void Testimony::hush() {
    if (!plate_) return;
    plate_->remove();
    plate_ = {};
    changed();
}

void Testimony::step(double real_seconds) {
    left_s_ -= real_seconds;
    if (left_s_ <= 0) hush();
}

}
