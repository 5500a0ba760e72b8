#include "canvas.glsl"
#include "smoke.glsl"

// Water, ice and ash that spells leave on the ground, in squares of 8 pixels. Squares merge, and only have a shore
// where a neighbour is missing.
// custom: the kind, as in game/world/surfaces.hpp; how much of it is left; the square's corner in the world.
// more: which neighbours it has; how much current runs through it.
// A whirlwind is a single square, with its centre instead of the corner, and its radius instead of the neighbours.
uniform sampler2D lamps;

const float side = 8.0;
const int ash = 0, wet = 1, flame = 2, air = 5, fire = 6;

bool beside(int way) { return ((int(more.x) >> way) & 1) == 1; }

// 1 in the middle, 0.5 on a side without a neighbour: shores cut straight across the squares' corners.
float fullness(vec2 at) {
    vec2 away = abs(at / side - 0.5);
    bool left = at.x < side * 0.5, top = at.y < side * 0.5;
    float x = float(beside(left ? 0 : 1)), y = float(beside(top ? 2 : 3));
    float corner = float(beside(4 + (left ? 0 : 1) + (top ? 0 : 2)));
    return mix(mix(1.0, x, away.x), mix(y, corner, away.x), away.y);
}

vec4 water(vec2 world, float depth) {
    float drift = view.time * 4.0;
    float bed = smoke(world / 12.0), swell = smoke(vec2(world.x + 2.0 * sin(view.time), world.y * 2.0 + drift) / 6.0);
    vec4 shown = vec4(0.12, 0.51, 0.68, 0.50);
    if (bed > 0.52) shown = vec4(0.06, 0.38, 0.58, 0.58);
    if (swell > 0.66) shown = vec4(0.20, 0.62, 0.74, 0.58);
    if (swell > 0.78) shown = vec4(0.72, 0.95, 0.97, 0.80);
    if (depth < 0.12) shown = vec4(0.05, 0.25, 0.36, 0.42);
    else if (depth < 0.22) shown = vec4(0.50, 0.84, 0.88, 0.62);
    return shown;
}

vec4 ice(vec2 world, float depth) {
    vec3 shown = vec3(0.65, 0.82, 0.93);
    float cover = 0.66;
    float plate = smoke(world / 11.0), grain = smoke(world / 3.0);
    float crack = abs(smoke(world / 9.0 + 40.0) - 0.5);
    if (plate > 0.55) shown = vec3(0.76, 0.90, 0.98);
    if (grain > 0.74) shown = vec3(0.89, 0.97, 1.0), cover = 0.82;
    if (crack < 0.025) shown = vec3(0.42, 0.62, 0.82), cover = 0.75;
    float gleam = fract((world.x + world.y) / 90.0 - view.time * 0.22);
    if (gleam < 0.05 && plate > 0.4) shown = vec3(1.0), cover = 0.8;
    if (depth < 0.12) shown = vec3(0.95, 0.99, 1.0), cover = 0.9;
    return vec4(shown, cover);
}

vec4 soot(vec2 world) {
    float grain = smoke(world / 3.5);
    return vec4(mix(vec3(0.09, 0.07, 0.09), vec3(0.24, 0.18, 0.16), step(0.62, grain)), 0.35 + 0.35 * step(0.4, grain));
}

// Pulsating embers.
vec4 embers(vec2 world) {
    float breath = view.time * 0.9;
    float heat = 0.6 * smoke(vec2(world.x, world.y + breath * 3.0) / 7.0) + 0.4 * smoke(world / 2.6 + vec2(0.0, breath));
    heat += 0.10 * sin(breath * 2.0 + world.x * 0.11 + world.y * 0.07) - 0.35 * (1.0 - min(custom.y * 2.2, 1.0));
    vec3 shown = heat > 0.70   ? vec3(1.00, 0.81, 0.43)
                 : heat > 0.60 ? vec3(0.97, 0.48, 0.21)
                 : heat > 0.51 ? vec3(0.83, 0.31, 0.19)
                 : heat > 0.43 ? vec3(0.45, 0.17, 0.17)
                 : heat > 0.33 ? vec3(0.26, 0.16, 0.17)
                               : vec3(0.13, 0.10, 0.13);
    return vec4(shown, 0.92);
}

// Spiral arms of air or fire around a calm eye.
vec4 whirlwind(vec2 at, float radius, bool burns) {
    float r = length(at) / radius;
    if (r > 1.0) discard;
    float turn = view.time * 7.0 + 2.6 * log(r + 0.12);
    vec2 wound = turned(at, -turn);
    float arm = 0.5 + 0.5 * cos(3.0 * atan(wound.y, wound.x));
    float body = 0.55 * arm + 0.45 * smoke(wound / 5.0) + 0.25 * smoothstep(1.0, 0.35, r) - 0.5 * smoothstep(0.22, 0.05, r);
    bool rim = r > 1.0 - 1.6 / radius;
    if (burns) {
        if (rim) return vec4(0.97, 0.48, 0.21, 0.8);
        if (body > 0.96) return vec4(1.00, 0.95, 0.69, 1.0);
        if (body > 0.82) return vec4(1.00, 0.72, 0.35, 0.96);
        if (body > 0.66) return vec4(0.97, 0.45, 0.18, 0.92);
        if (body > 0.50) return vec4(0.72, 0.20, 0.15, 0.82);
        return vec4(0.20, 0.10, 0.13, 0.55);
    }
    if (rim) return vec4(0.80, 0.94, 0.97, 0.6);
    if (body > 0.96) return vec4(1.0, 1.0, 1.0, 0.85);
    if (body > 0.82) return vec4(0.82, 0.94, 0.97, 0.68);
    if (body > 0.66) return vec4(0.62, 0.80, 0.86, 0.50);
    if (body > 0.50) return vec4(0.38, 0.55, 0.62, 0.36);
    return vec4(0.14, 0.22, 0.28, 0.24);
}

vec3 in_the_light(vec3 shown, vec2 place) {
    return shown * min(view.sun.rgb + textureLod(lamps, to_canvas(place) / view.extent, 0.0).rgb * 2.0, vec3(1.3));
}

void main() {
    int kind = int(custom.x);
    float left = min(custom.y * 2.2, 1.0);
    if (kind >= air) {
        vec2 from_middle = floor((picture_uv() - 0.5) * 2.0 * more.x) + 0.5;
        vec4 shown = whirlwind(from_middle, more.x, kind == fire);
        if (kind == air) shown.rgb = in_the_light(shown.rgb, custom.zw + from_middle);
        pixel = premultiplied(vec4(shown.rgb, shown.a * left));
        return;
    }
    vec2 at = floor(picture_uv() * side) + 0.5, world = mod(custom.zw, 4096.0) + at;
    float depth = fullness(at) - 0.5 - 0.44 * (0.7 * smoke(world / 9.0) + 0.3 * smoke(world / 3.0) - 0.15);
    // It disappears patch by patch.
    if (depth < 0.0 || (kind != flame && smoke(world / 5.0) < 0.8 - 1.8 * custom.y)) discard;
    if (kind == flame) {
        pixel = premultiplied(embers(world));
        return;
    }
    vec4 shown = kind == ash ? soot(world) : kind == wet ? water(world, depth) : ice(world, depth);
    shown = vec4(in_the_light(shown.rgb, custom.zw + at), shown.a * left);
    // Electric current runs along the seams of the water.
    float seam = abs(smoke(world / 6.0 + floor(view.time * 24.0) * 7.3) - 0.5);
    vec4 current = seam < 0.04   ? vec4(0.95, 1.0, 1.0, 1.0)
                   : seam < 0.10 ? vec4(0.47, 0.82, 1.0, 0.95)
                                 : vec4(0.20, 0.50, 0.92, 0.75);
    pixel = premultiplied(mix(shown, current, more.y));
}
