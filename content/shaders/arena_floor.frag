#include "canvas.glsl"

// The arena at night, in whole pixels of the world: trodden sand, a ring of old stones around it, and torches on them.
// `custom` gives the radius of the sand, and how wide all that is drawn here is.
const float torches = 8.0, wall = 26.0;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
    vec2 cell = floor(p), part = smoothstep(0.0, 1.0, fract(p));
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), part.x),
               mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), part.x), part.y);
}

vec3 sand(vec2 at, float radius) {
    const vec3 ramp[5] = vec3[](vec3(0.20, 0.13, 0.17), vec3(0.27, 0.18, 0.20), vec3(0.34, 0.23, 0.23),
                                vec3(0.41, 0.28, 0.26), vec3(0.49, 0.35, 0.29));
    float far = length(at) / radius;
    float level = 1.2 + 1.7 * noise(at / 37.0) + 0.9 * noise(at / 11.0) + 0.7 * (hash(at) - 0.5);
    float raked = abs(fract(length(at) / 52.0 + 0.1 * noise(at / 60.0)) - 0.5);  // by those who rake it each evening
    level -= raked < 0.022 ? 0.9 : 0.0;
    return ramp[int(clamp(level - 0.8 * smoothstep(0.75, 1.0, far), 0.0, 4.0))];
}

vec3 stones(vec2 at, float away) {
    const vec3 ramp[4] = vec3[](vec3(0.12, 0.11, 0.17), vec3(0.21, 0.20, 0.28), vec3(0.30, 0.29, 0.38), vec3(0.40, 0.39, 0.48));
    float row = floor(away / 13.0), count = 96.0, turn = atan(at.y, at.x) / 6.28318 * count + 0.5 * row;
    vec2 within = vec2(fract(turn), fract(away / 13.0));
    if (min(within.x, 1.0 - within.x) < 0.035 || within.y < 0.09) return ramp[0];
    float level = 1.0 + 1.5 * hash(vec2(floor(turn), row)) + 0.6 * (hash(at) - 0.5) + (within.y > 0.8 ? 0.8 : 0.0);
    return ramp[int(clamp(level, 1.0, 3.0))];
}

void main() {
    vec2 at = floor((share() - 0.5) * custom.y) + 0.5;
    float radius = custom.x, away = length(at) - radius;
    vec3 shown = away < 0.0 ? sand(at, radius) : away < wall ? stones(at, away) : vec3(0.05, 0.045, 0.08);
    if (away > -5.0 && away < 0.0) shown *= 0.55;  // the foot of the wall lies in its shadow
    float light = 1.0;
    for (float i = 0.0; i < torches; ++i) {
        vec2 torch = (radius + 0.5 * wall) * vec2(cos(i * 6.28318 / torches), sin(i * 6.28318 / torches));
        float breath = 1.0 + 0.08 * sin(view.time * 7.0 + i * 2.1) * sin(view.time * 3.1 + i);
        float near = max(0.0, 1.0 - length(at - torch) / (210.0 * breath));
        light += floor(10.0 * near * near) / 10.0;
        if (length(at - torch) < 3.0) { pixel = vec4(1.0, 0.86, 0.5, 1.0); return; }
    }
    pixel = vec4(shown * mix(vec3(0.86, 0.84, 1.0), vec3(1.35, 1.0, 0.72), clamp(light - 0.75, 0.0, 1.0)) * light * 1.25, 1.0);
}
