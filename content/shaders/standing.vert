#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"

// What stands in the world (view/world/standing.hpp): its top sways in the wind, its foot never moves.
out vec2 at;       // in logical pixels
out float above;   // the foot, in world pixels
out float foot_y;  // in logical pixels
out vec3 sky;      // its light where it stands

uniform vec4 footfalls[8];  // place, radius and strength of steps that press the grass down
uniform int footfall_count;
uniform float wind;  // 1 on a quiet day, 0 where nothing sways

// What is low gives way to both sides of a foot.
vec2 pushed(vec2 foot, float height) {
    vec2 push = vec2(0.0);
    for (int i = 0; i < footfall_count; ++i) {
        vec2 away = foot - footfalls[i].xy;
        float near = max(0.0, 1.0 - length(away) / footfalls[i].z);
        push += vec2(away.x < 0.0 ? -1.0 : 1.0, 0.45) * near * footfalls[i].w;
    }
    return push * min(height, 16.0) * 0.6 * smoothstep(40.0, 20.0, height);
}

void main() {
    float zoom = length(view.camera_x), sway = corner_custom.x, phase = corner_custom.y;
    float height = corner_custom.w, whole = corner_more.x;  // above the foot, and of the whole picture
    at = place();
    above = whole > 0.0 ? height - picture_uv().y * whole : 0.0;  // shapes and flat pieces have no height
    foot_y = at.y + above * zoom;
    vec2 foot = (vec2(at.x, foot_y) - view.camera_origin) / zoom;
    sky = mix(view.sun.rgb, skylight(foot), 0.75);

    const float rigid = 0.22;  // the part above the foot that no wind bends
    float bend = max(0.0, above / max(height, 1.0) - rigid) / (1.0 - rigid);
    float gust = sin(view.time * 1.7 + phase * 6.283 - foot.x * 0.011) + 0.45 * sin(view.time * 3.9 + phase * 17.0);
    at.x += wind * sway * (0.5 + gust) * bend * bend * zoom;
    if (sway != 0.0) at += pushed(foot, height) * bend * zoom;
    show_at(at);
}
