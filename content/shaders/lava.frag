#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "ground.glsl"

// Where the foam is orange, the ground is molten: plates of crust drift on the glow.
const vec3 magma[7] = vec3[7](vec3(0.110, 0.063, 0.149), vec3(0.196, 0.086, 0.180), vec3(0.416, 0.122, 0.188),
                              vec3(0.722, 0.227, 0.173), vec3(0.941, 0.478, 0.188), vec3(1.0, 0.761, 0.353),
                              vec3(1.0, 0.941, 0.690));

// The colour, and how much it glows.
vec4 molten(vec2 at, float shore) {
    vec2 drift = at + vec2(3.0, 1.0) * view.time;
    vec2 place = drift / vec2(19.0, 12.0) + 0.35 * noise_at(drift, 256.0).xy;
    float nearest = 9.0, second = 9.0;
    for (int j = -1; j < 2; ++j)
        for (int i = -1; i < 2; ++i) {
            ivec2 cell = ivec2(floor(place)) + ivec2(i, j);
            float far = distance(vec2(cell) + vec2(random_at(cell, 51), random_at(cell, 52)), place);
            second = min(second, max(nearest, far));
            nearest = min(nearest, far);
        }
    float open = clamp(0.30 + 0.9 * noise_at(at + vec2(7.0) * view.time, 1024.0).z, 0.0, 1.0);
    float heat = (1.0 - smoothstep(0.015, 0.07 + 0.40 * open, second - nearest)) * (0.45 + 0.55 * open);
    heat = max(heat, 0.62 * (1.0 - smoothstep(0.5, 4.0, shore)));
    float crust = clamp(0.75 + 0.9 * noise_at(drift, 128.0).x + 0.7 * smoothstep(0.5, 0.1, nearest), 0.0, 1.9);
    float level = heat > 0.10 ? 2.0 + 5.2 * heat * heat + 1.2 * heat : crust;
    return vec4(magma[int(clamp(level, 0.0, 6.0))], smoothstep(0.1, 0.4, heat));
}

void main() {
    Spot spot = spot_here();
    if (spot.shore.r <= 0.0 || spot.shore.b <= 0.5) discard;
    vec4 shown = molten(spot.at, spot.shore.r * 20.0);
    show_lit(shown.rgb, spot, shown.a);
}
