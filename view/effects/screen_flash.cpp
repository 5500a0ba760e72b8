#include "view/effects/screen_flash.hpp"

#include "view/kit/depths.hpp"

namespace qf {

ScreenFlashView::ScreenFlashView(Stage& stage)
    : heard_{stage.hear<ScreenFlash>([this](const ScreenFlash& told) {
                 told_ = told;
                 left_s_ = life_s;
             }),
             stage.hear<ScreenPulse>([this](const ScreenPulse& told) {
                 pulse_ = std::max(pulse_, std::clamp(told.strength, 0.0f, 1.5f));
             })} {}

void ScreenFlashView::draw(Canvas& canvas) const {
    constexpr float brightens = 0.14f;
    auto scope = canvas.push();
    if (pulse_ > 0) {
        auto below = canvas.push();
        canvas.depth(depth::screen::post_processing);
        canvas.blend(Blend::add);
        canvas.rect({{0, 0}, canvas.size()}, Color(1, 0.97f, 0.92f, brightens * pulse_));
    }
    if (left_s_ <= 0) return;
    canvas.depth(depth::screen::flash);
    canvas.rect({{0, 0}, canvas.size()}, told_.colour.with_alpha(told_.strength * left_s_ / life_s));
}

}
