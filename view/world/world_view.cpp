#include "view/world/world_view.hpp"

namespace qf {

void WorldView::draw(Canvas& canvas, const Camera& camera) {
    land_.show(camera.seen());
    ground_.draw(canvas, camera);
    scenery_.draw(canvas, camera);
}

}
