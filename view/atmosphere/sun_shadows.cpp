/*
 * Draws the scenery and the bodies queued for this frame into one shadow picture, at half the
 * canvas's resolution, which is rebuilt when the canvas changes size.
 */
#include "view/atmosphere/sun_shadows.hpp"

namespace qf {

void SunShadows::paint(Canvas& canvas, const View& view,
                       const std::function<void(Canvas&, const Program&)>& scenery) {
    constexpr float fine = 0.5f;  // pixels to a logical one: their edges are soft anyway
    if (shade_->size() != canvas.size()) shade_.emplace(canvas.size(), fine, true);
    canvas.paint(*shade_, [&](Canvas& shade) {
        if (view.sun.a <= 0) return;
        shade.view(view);
        shade.transform(view.camera);
        scenery(shade, program_);
        shade.program(&program_);
        for (const Body& body : bodies_) shade.sprite(body.picture, body.foot, body.how);
    });
    // Also runs without sun, or bodies would pile up all night.
    bodies_.clear();
}

}
