#include "canvas.glsl"
#include "land.glsl"

// What stands in the world (view/world/standing.hpp): its top sways in the wind, its foot never moves.
out vec2 at;       // in logical pixels
out float above;   // the foot, in world pixels
out float foot_y;  // in logical pixels
out vec3 sun;      // where it stands

void main() {
    float zoom = length(view.camera_x), sway = corner_custom.x, phase = corner_custom.y;
    float height = corner_custom.w, whole = corner_more.x;  // above the foot, and of the whole picture
    at = place();
    above = whole > 0.0 ? height - share().y * whole : 0.0;  // shapes and flat pieces have no height
    foot_y = at.y + above * zoom;
    vec2 foot = (vec2(at.x, foot_y) - view.camera_origin) / zoom;
    sun = mix(vec3(1.0), sunlight(foot), 0.75);

    const float rigid = 0.22;  // the part above the foot that no wind bends
    float bend = max(0.0, above / max(height, 1.0) - rigid) / (1.0 - rigid);
    float gust = sin(view.time * 1.7 + phase * 6.283 - foot.x * 0.011) + 0.45 * sin(view.time * 3.9 + phase * 17.0);
    at.x += sway * (0.5 + gust) * bend * bend * zoom;
    show_at(at);
}
