#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"

// Mist in long, drifting banks. It is thicker at the top of the screen, which gives depth, and thin in the middle,
// where players fight.
uniform float density;
uniform vec4 tint;  // of the weather; alpha: how much it replaces the country's colour

void main() {
    vec2 at = custom.xy + picture_uv() * custom.zw, across = picture_uv() - 0.5;
    vec4 mist = mist_color(borders_at(at));
    mist.rgb = mix(mist.rgb, tint.rgb, tint.a);
    vec2 wind = vec2(8.0, 1.5) * view.time;
    float bank = 0.42 + 0.7 * noise_at(at * vec2(1.0, 3.0) + wind, 2048.0).z + 0.3 * noise_at(at + wind * 1.7, 1024.0).w;
    bank = clamp(mix(bank, floor(bank * 8.0) / 8.0, 0.3), 0.0, 1.0);
    float clear = smoothstep(0.1, 0.55, length(across * vec2(1.0, 1.2)));
    float thick = 7.0 * density * mist.a * bank * mix(1.35, 0.65, picture_uv().y) * mix(0.5, 1.0, clear);
    thick /= 1.0 + 0.7 * thick;  // never hides everything
    vec2 here = picture_uv() * view.extent;
    vec3 light = view.sun.rgb + lamps_at(here);

    // Beams from the upper left, where the sun comes through.
    float beam = noise_at(vec2(dot(at, vec2(1.0, -1.0)), dot(at, vec2(0.25, 0.25))), 1024.0).z;
    float rays = 0.13 * smoothstep(0.1, 0.7, beam) * (1.0 - picture_uv().y) * daylight();
    pixel = vec4(mist.rgb * light * thick + vec3(1.0, 0.86, 0.58) * view.sun.rgb * rays, thick);
}
