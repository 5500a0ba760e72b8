#include "view/world/camera.hpp"

namespace qf {

void Camera::snap() {
    Vec2 origin = to_canvas().origin * window_scale;
    Vec2 off = origin - Vec2(std::round(origin.x), std::round(origin.y));
    center += off / (window_scale * zoom);
}

}
