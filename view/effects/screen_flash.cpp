#include "view/effects/screen_flash.hpp"

#include "view/kit/depths.hpp"

namespace qf {

ScreenFlashView::ScreenFlashView(Stage& stage)
    : heard_(stage.hear<ScreenFlash>([this](const ScreenFlash& told) {
          told_ = told;
          left_s_ = life_s;
      })) {}

void ScreenFlashView::draw(Canvas& canvas) const {
    if (left_s_ <= 0) return;
    auto scope = canvas.push();
    canvas.depth(depth::screen::flash);
    canvas.rect({{0, 0}, canvas.size()}, told_.colour.with_alpha(told_.strength * left_s_ / life_s));
}

}
