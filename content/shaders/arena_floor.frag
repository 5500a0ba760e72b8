#include "canvas.glsl"

// The arena at night, in whole world pixels: raked sand around a star of darker stone, a wall with torches, and the
// spectators. `custom`: the radius of the sand, and the width of the whole picture.
const float torches = 8.0, wall = 26.0, rows = 5.0, row_height = 15.0;

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
    vec2 cell = floor(p), part = smoothstep(0.0, 1.0, fract(p));
    return mix(mix(hash(cell), hash(cell + vec2(1, 0)), part.x),
               mix(hash(cell + vec2(0, 1)), hash(cell + vec2(1, 1)), part.x), part.y);
}

// A compass star. Each of its points has a bright and a dark half.
vec3 star(vec2 at, vec3 ground) {
    for (float i = 0.0; i < 8.0; ++i) {
        bool large = mod(i, 2.0) == 1.0;
        float turn = (i + 1.0) * 0.785398, reach = large ? 92.0 : 56.0;
        vec2 way = vec2(cos(turn), sin(turn)), own = vec2(dot(at, way), way.x * at.y - way.y * at.x);
        if (own.x > 0.0 && abs(own.y) < (large ? 13.0 : 17.0) * min(own.x / 14.0, 1.0 - own.x / reach))
            ground = mix(ground, own.y > 0.0 ? vec3(0.55, 0.27, 0.25) : vec3(0.40, 0.20, 0.24), 0.8);
    }
    return ground;
}

vec3 sand(vec2 at, float radius) {
    const vec3 ramp[5] = vec3[](vec3(0.42, 0.24, 0.23), vec3(0.53, 0.32, 0.26), vec3(0.62, 0.40, 0.30),
                                vec3(0.69, 0.47, 0.34), vec3(0.77, 0.55, 0.39));
    float far = length(at);
    float level = 2.0 + 1.3 * noise(at / 47.0) + 0.5 * noise(at / 13.0) + 0.5 * (hash(at) - 0.5);
    float raked = abs(fract(far / 9.0 + 0.5 * noise(at / 40.0)) - 0.5);  // rake marks
    level -= raked < 0.07 && noise(at / 31.0 + 9.0) > 0.35 ? 0.8 : 0.0;
    vec3 shown = ramp[int(clamp(level - 1.2 * smoothstep(0.75, 1.0, far / radius), 0.0, 4.0))];
    float worn = noise(at / 9.0) + 0.3 * hash(at);  // partly covered by sand
    if (worn < 0.85) shown = star(at, shown);
    if (worn < 0.95 && min(abs(far - 112.0), abs(far - 0.72 * radius)) < 1.5) shown = mix(shown, vec3(0.40, 0.20, 0.24), 0.7);
    return shown;
}

vec3 stones(vec2 at, float away) {
    const vec3 ramp[4] = vec3[](vec3(0.12, 0.11, 0.17), vec3(0.21, 0.20, 0.28), vec3(0.30, 0.29, 0.38), vec3(0.40, 0.39, 0.48));
    float row = floor(away / 13.0), count = 96.0, turn = atan(at.y, at.x) / 6.28318 * count + 0.5 * row;
    vec2 within = vec2(fract(turn), fract(away / 13.0));
    if (min(within.x, 1.0 - within.x) < 0.035 || within.y < 0.09) return ramp[0];
    float level = 1.0 + 1.5 * hash(vec2(floor(turn), row)) + 0.6 * (hash(at) - 0.5) + (within.y > 0.8 ? 0.8 : 0.0);
    return ramp[int(clamp(level, 1.0, 3.0))];
}

// Rows of spectators, each a little higher than the one in front of it. Now and then one of them jumps.
vec3 crowd(vec2 at, float radius) {
    vec3 shown = mix(vec3(0.15, 0.13, 0.20), vec3(0.10, 0.09, 0.15), mod(floor((length(at) - radius - wall) / row_height), 2.0));
    for (float below = 1.0; below >= -1.0; --below)  // those lower on the screen hide those behind them
        for (float aside = -1.0; aside <= 1.0; ++aside) {
            float row = floor((length(at) - radius - wall) / row_height) - below * sign(at.y);
            if (row < 0.0 || row >= rows) continue;
            float away = radius + wall + (row + 0.5) * row_height, seats = floor(away * 6.28318 / 13.0);
            float seat = floor(atan(at.y, at.x) / 6.28318 * seats) + aside, spectator = hash(vec2(mod(seat, seats), row));
            if (spectator < 0.18) continue;  // an empty seat
            float turn = (seat + 0.5) * 6.28318 / seats;
            float up = step(0.82, sin(view.time * (1.5 + 2.0 * spectator) + 40.0 * spectator)) * 2.0;
            vec2 own = at - floor(away * vec2(cos(turn), sin(turn)) - vec2(0.0, up));
            vec3 coat = mix(vec3(0.42, 0.20, 0.22), vec3(0.18, 0.32, 0.38), fract(spectator * 7.0)) * (0.7 + 0.5 * fract(spectator * 13.0));
            vec2 body = own - vec2(0.0, 4.5), head = own + vec2(0.0, 2.5);
            if (length(body * vec2(1.0, 0.85)) < 5.0) shown = length(body * vec2(1.0, 0.85)) > 4.0 ? coat * 0.35 : body.x > 1.0 ? coat * 0.75 : coat;
            if (length(head) < 4.0) shown = length(head) > 3.0 ? coat * 0.3 : head.y < (at.y > 0.0 ? 1.0 : -1.0) ? mix(coat, vec3(0.5, 0.3, 0.2), 0.5) * 0.6 : vec3(0.66, 0.45, 0.36);
        }
    return shown;
}

void main() {
    vec2 at = floor((picture_uv() - 0.5) * custom.y) + 0.5;
    float radius = custom.x, away = length(at) - radius;
    vec3 shown = away < 0.0 ? sand(at, radius) : away < wall ? stones(at, away)
               : away < wall + rows * row_height ? crowd(at, radius) : vec3(0.05, 0.045, 0.08);
    if (away > -5.0 && away < 0.0) shown *= 0.55;  // the shadow of the wall
    float light = 1.0;
    for (float i = 0.0; i < torches; ++i) {
        vec2 torch = (radius + 0.5 * wall) * vec2(cos(i * 6.28318 / torches), sin(i * 6.28318 / torches));
        float breath = 1.0 + 0.08 * sin(view.time * 7.0 + i * 2.1) * sin(view.time * 3.1 + i);
        float near = max(0.0, 1.0 - length(at - torch) / (210.0 * breath));
        light += floor(9.0 * near * near) / 18.0;
        if (length(at - torch) < 3.0) { pixel = vec4(1.0, 0.86, 0.5, 1.0); return; }
    }
    pixel = vec4(shown * mix(vec3(0.84, 0.86, 1.0), vec3(1.25, 1.0, 0.74), clamp(light - 0.8, 0.0, 1.0)) * light * 1.12, 1.0);
}
