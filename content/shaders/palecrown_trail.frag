#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"

// The path over the mountains (view/world/trail_strip.cpp). custom: position across it, -1 to 1; pixels along it; its
// height there, 0 to 1. It has steps where it climbs, and snow on its highest part.
void main() {
    vec2 here = gl_FragCoord.xy / view.window_scale;
    vec2 at = floor((here - view.camera_origin) / view.camera_x.x) + 0.5;
    float ragged = abs(custom.x) + 0.22 * noise_at(at, 256.0).w + 0.1 * (random_at(ivec2(at) >> 1, 7) - 0.5);
    if (ragged > 0.78) discard;
    float climb = min(length(vec2(dFdx(custom.z), dFdy(custom.z))) / max(length(vec2(dFdx(custom.y), dFdy(custom.y))), 1e-4) * 250.0, 1.0);
    float step_at = fract((custom.y + 3.0 * noise_at(at, 128.0).x) / 9.0);
    vec3 stone = mix(vec3(0.41, 0.43, 0.50), vec3(0.56, 0.61, 0.71), custom.z);
    stone *= 0.94 + 0.12 * random_at(ivec2(at) >> 1, 3);
    if (climb > 0.25) stone *= step_at < 0.16 ? 0.62 : step_at < 0.34 ? 1.18 : 1.0;
    if (ragged > 0.66) stone *= 0.78;
    stone = shaded(stone, here, 1.0);
    vec3 lit = under_sky(stone, skylight(at)) + under_lamps(stone, lamps_at(here));
    float solid = 0.86 * smoothstep(0.04, 0.24, custom.z);
    pixel = vec4(graded(lit), 1.0) * solid;
}
