#include "canvas.glsl"

// Projects standing things (view/world/standing.hpp) onto the ground, away from the sun.
void main() {
    float zoom = length(view.camera_x), height = corner_custom.w, whole = corner_more.x;
    float above = (height - picture_uv().y * whole) * zoom;
    show_at(place() + vec2(0.0, above) + view.sun_direction * above);
}
