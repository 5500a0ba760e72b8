#include "screens/haven/testimony.hpp"

#include "engine/ui/label.hpp"
#include "view/kit/theme.hpp"

namespace qf {

using namespace ui;

void Testimony::say(std::string_view text) {
    constexpr double shown_s = 7;
    constexpr float width = 604;
    hush();
    left_s_ = shown_s;
    auto& plate = controls_.above().add<Panel>().named("ResidentTestimony").stops_pointer(false);
    plate.anchored(Anchor::point({0.5f, 0})).min_size(width).restyle([](Look& look) {
        look.all_boxes(ProtoTheme::rail(ProtoTheme::btn_bg, ProtoTheme::gold, 8, 0, 1));
    });
    plate.add<Label>(text).align_text(Align::center).wrapped(width - 16);
    plate_ = &plate;
}

void Testimony::hush() {
    if (plate_) plate_->remove();
}

void Testimony::step(double real_seconds) {
    left_s_ -= real_seconds;
    if (left_s_ <= 0) hush();
}

}
