/*
 * Draws a stage on a bare canvas: `frame` hands the effects setting on and then steps whatever
 * moves, and `draw` paints fields, warnings, bodies and effects in that order under the camera's
 * transform.
 */
#include "view/bodies/duel_view.hpp"

#include "game/settings/settings.hpp"

namespace qf {

DuelView::DuelView(Stage& stage, const Program* light, ViewedFrom from)
    : stage_(stage), fx_(stage), bodies_(stage, light, &fx_.swings()), fields_(stage), numbers_(stage) {
    bodies_.shows_plates = false;
    numbers_.compact = from == ViewedFrom::far;
}

void DuelView::frame(const FrameTime& time) {
    const auto seconds = static_cast<float>(time.seconds);
    const EffectsQuality quality{settings().display.effects};
    share_ = time.share;
    fx_.set_quality(quality);
    bodies_.set_quality(quality);
    numbers_.quality = quality;
    fx_.step(seconds);
    bodies_.step(seconds);
    numbers_.step(seconds);
}

void DuelView::draw(Canvas& canvas, const Camera& camera) {
    {
        auto scope = canvas.push();
        canvas.transform(camera.to_canvas());
        fields_.draw(canvas);
        warnings_.draw(canvas, stage_.telegraphs);
        bodies_.draw(canvas, camera.seen(), share_);
        fx_.draw(canvas, share_);
    }
    // The camera's transform ended with the scope, so the numbers need the camera itself, and
    // before they are drawn.
    numbers_.set_camera(camera);
    numbers_.draw(canvas);
}

}
