#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"

// Things that stand in the world (view/world/standing.hpp): the top sways in the wind, the foot never moves.
out vec2 at;       // in logical pixels
out float above;   // height above the foot, in world pixels
out float foot_y;  // in logical pixels
out vec3 sky;      // the sky's light at its place

uniform vec4 footfalls[8];  // place, radius and strength of steps that push the grass aside
uniform int footfall_count;
uniform float wind;  // 1 on a quiet day, 0 where nothing sways

// Low plants are pushed to both sides of a foot.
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

    const float rigid = 0.22;  // the share above the foot that doesn't bend
    float bend = max(0.0, above / max(height, 1.0) - rigid) / (1.0 - rigid);
    float gust = sin(view.time * 1.7 + phase * 6.283 - foot.x * 0.011) + 0.45 * sin(view.time * 3.9 + phase * 17.0);
    at.x += wind * sway * (0.5 + gust) * bend * bend * zoom;
    if (sway != 0.0) at += pushed(foot, height) * bend * zoom;
    show_at(at);
}
