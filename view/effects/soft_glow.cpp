#include "view/effects/soft_glow.hpp"

#include "view/kit/soft_pictures.hpp"

namespace qf {

void SoftGlow::draw(Canvas& canvas, Vec2 at, float clock_s) const {
    const float now = breath(clock_s), reach = radius * (0.94f + 0.06f * now);
    auto scope = canvas.push();
    canvas.blend(Blend::add);
    canvas.soft(true);
    canvas.draw(sprites::glow_picture(), {at - reach, Vec2(2 * reach)}, colour.with_alpha(alpha * now));
}

}
