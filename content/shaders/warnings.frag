#include "canvas.glsl"

// Only dangerous ground has a closed bright line on a dark bed, with a striped filling that reaches the line when the
// blow lands. So players recognise it by its shape, in any colour and on any ground.
// view/signs/warnings_view.cpp sets the eight numbers. Lengths are in world pixels, progress runs from 0 to 1.

const float pi = 3.14159265;
const int ring = 0, lane = 1, beams = 2, aura = 3, pounce = 4, landed = 5;
const vec3 iron = vec3(0.106, 0.067, 0.082), ivory = vec3(1.0, 0.914, 0.792);
const vec3 amber = vec3(1.0, 0.6, 0.2);
const vec3 dark_fill = vec3(0.541, 0.165, 0.125), bright_fill = vec3(0.91, 0.314, 0.173);

int kind = 0, count = 0;
bool storm = false, line_alone = false;  // only the line, drawn again over bodies that stand in it
float progress = 0.0, radius = 0.0, half_arc = 0.0, along = 0.0;

vec4 paint(vec3 paint, float opacity) { return premultiplied(vec4(paint, opacity * color.a)); }

// Distance from the edge, positive inside, for a circle, a sector along x, or a lane along x.
float within(vec2 p) {
    float r = length(p - vec2(clamp(p.x, 0.0, along), 0.0)), deep = radius - r;
    if (half_arc <= 0.0 || half_arc > 3.1) return deep;
    float aside = abs(atan(p.y, p.x));
    return min(deep, aside > half_arc + 0.5 * pi ? -r : r * sin(half_arc - aside));
}

// The progress at which the filling reaches this place. Lanes fill with arrowheads in the direction of the blow.
float filled_at(vec2 p) {
    if (along > 0.0) return (p.x + radius + 0.5 * abs(p.y)) / (along + 2.0 * radius);
    return length(p) / radius;
}

// Signs inside the ring: three bolts that point inwards, or the closing claws of a leap.
bool is_sign(vec2 p) {
    float r = length(p) / radius, angle = atan(p.y, p.x);
    if (storm) {
        float third = 2.0 * pi / 3.0, down = (0.9 - r) / 0.5, wide = 0.13 * radius;
        float a = (mod(angle + 0.5 * pi + 0.5 * third, third) - 0.5 * third) * length(p);
        float bent = down < 0.5 ? mix(1.0, -0.9, 2.0 * down) : mix(0.9, -0.6, 2.0 * down - 1.0);
        return down > 0.0 && down < 1.0 && abs(a - bent * wide) < wide * (0.75 - 0.5 * down);
    }
    if (kind == pounce) {
        float quarter = 0.5 * pi, a = abs(mod(angle + 0.25 * pi, quarter) - 0.25 * pi) * length(p);
        float tip = mix(0.72, 0.16, progress);
        return r > tip && r < tip + 0.3 && a < 5.0 * (r - tip) + 0.5;
    }
    return false;
}

// Lances that converge from all sides.
bool is_lance(vec2 p) {
    float far = radius > 0.0 ? radius * 0.88 : along + 40.0, near = mix(0.92, radius > 0.0 ? 0.2 : 0.07, progress) * far;
    float turn = 2.0 * pi / float(count), a = (mod(atan(p.y, p.x) + 0.5 * turn, turn) - 0.5 * turn) * length(p);
    float r = length(p), width = radius > 0.0 ? max(radius * 0.08, 1.2) : 8.0;
    return r > near && r < far && abs(a) < width * (r - near) / max(far - near, 1.0) + 0.5;
}

vec4 painted() {
    const float cell = 0.5;  // half a world pixel, the resolution of bodies
    int what = int(custom.x + 0.5);
    kind = what % 8, storm = (what & 8) != 0, line_alone = (what & 16) != 0;
    progress = custom.y, radius = custom.z, half_arc = more.x, along = more.y, count = int(more.z + 0.5);
    vec2 here = (floor((picture_uv() - 0.5) * more.w / cell) + 0.5) * cell, p = turned(here, -custom.w);

    if (kind == aura) {  // for friends, or without danger: never closed, never filled
        float r = length(here), part = fract((atan(here.y, here.x) / (2.0 * pi)) * 12.0 + 0.5 * view.time);
        if (abs(r - radius) > 0.8 || part > 0.55) discard;
        return paint(color.rgb, 0.75);
    }
    if (kind == beams && radius <= 0.0) {  // beams without an area
        if (!is_lance(p)) discard;
        return paint(mix(color.rgb, ivory, progress * progress), 0.75);
    }
    if (kind == beams) along = 0.0;
    float deep = within(p);
    if (kind == landed) {
        if (deep < 0.0 || deep > 1.5 || line_alone) discard;
        return paint(vec3(0.5, 0.34, 0.3), 0.9 * (1.0 - progress));
    }
    if (deep < 0.0) discard;

    bool late = progress > 0.82;
    float line = late ? 2.5 : 1.5;
    if (deep >= 0.5 && deep < 0.5 + line) {
        if (line_alone) return paint(amber, 0.9);  // white is reserved for the player's own hunter
        return paint(late ? ivory : mix(color.rgb, ivory, 0.18 + 0.48 * progress * progress), 1.0);
    }
    if (deep < line + 1.5) return paint(iron, line_alone ? 0.5 : 0.85);
    if (line_alone) discard;
    if (is_sign(p) || (kind == beams && is_lance(p))) return paint(mix(color.rgb, ivory, 0.42), 0.93);

    float full = filled_at(p), way = along > 0.0 ? along + 2.0 * radius : radius;
    bool at_sign = along <= 0.0 && length(p) < 7.0;
    if (abs(full - progress) * way < 0.75 && !at_sign) return paint(mix(color.rgb, ivory, 0.42), 0.9);
    if (full > progress) return paint(iron, 0.34);
    bool stripe = fract((here.x + here.y) / 8.0 - 1.5 * view.time) < 0.5;
    return paint(late || stripe ? bright_fill : dark_fill, stripe ? 0.55 : 0.36);
}

void main() { pixel = painted(); }
