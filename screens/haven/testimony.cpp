#include "screens/haven/testimony.hpp"

#include "engine/ui/label.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;

void Testimony::say(std::string_view who, std::string_view words, Color accent) {
    constexpr double shown_s = 7;
    constexpr float width = 616;
    hush();
    left_s_ = shown_s;
    speaker_ = who;
    auto& plate = controls_.above().add<Panel>().named("ResidentTestimony").stops_pointer(false);
    plate.anchored(Anchor::point({0.5f, 0}, {0, 4})).min_size(width).restyle([&](Look& look) {
        look.all_boxes(ProtoTheme::box(ProtoTheme::panel_bg, ProtoTheme::darkened(accent, 0.35f), 3, 5));
    });
    auto& line = plate.add<Row>(8);
    if (!who.empty()) line.add<Label>(who).variation("Accent").color(accent);
    line.add<Label>(words).wrapped().wide();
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
