#include "canvas.glsl"

// The area that an aimed skill will cover, in whole pixels like the ground: a bright line between two dark ones, so
// that it is visible on snow and at night. view/signs/ground_aim_view.cpp sets the eight numbers.

uniform vec4 room;  // where the skill may land, relative to the ring's centre: left, top, right, bottom

const vec3 bed = vec3(0.0745, 0.1059, 0.1412);

// Distance from a shape; negative inside. Sectors and lanes extend along x.
float sector(vec2 p, float reach, float half_arc) {
    vec2 side = vec2(cos(half_arc), sin(half_arc));
    p.y = abs(p.y);
    float from_side = length(p - side * clamp(dot(p, side), 0.0, reach));
    return max(length(p) - reach, from_side * sign(side.x * p.y - side.y * p.x));
}
float lane(vec2 p, float half_width, float way) { return length(p - vec2(clamp(p.x, 0.0, way), 0.0)) - half_width; }
float ring_in_room(vec2 p, float radius) {
    vec2 beyond = max(room.xy - p, p - room.zw);
    return max(length(p) - radius, max(beyond.x, beyond.y));
}
float dashes(vec2 p, float way) {
    const float dash = 5.0, half_line = 0.5;
    float begins = clamp(floor(p.x / (2.0 * dash)) * 2.0 * dash, 0.0, way), ends = min(begins + dash, way);
    return length(p - vec2(clamp(p.x, begins, ends), 0.0)) - half_line;
}

void main() {
    const float cell = 0.5;  // half a world pixel, the resolution of bodies
    const float line = 0.55, bed_width = 1.3;
    int kind = int(custom.x + 0.5);
    float radius = custom.y, heading = custom.z, extent = custom.w, filled = more.x, strength = more.y;
    vec2 p = (floor((picture_uv() - 0.5) * more.w / cell) + 0.5) * cell, q = turned(p, -heading);
    float away = kind == 0   ? length(p) - radius
                 : kind == 1 ? sector(q, radius, extent)
                 : kind == 2 ? lane(q, radius, extent)
                 : kind == 3 ? ring_in_room(p, radius)
                             : dashes(q, extent);
    float edge = kind == 4 ? max(away, 0.0) : abs(away);
    if (edge < line)
        pixel = premultiplied(color);
    else if (edge < bed_width)
        pixel = premultiplied(vec4(bed, 0.82 * strength));
    else if (away < 0.0 && filled > 0.0)
        pixel = premultiplied(vec4(color.rgb, (away > -4.5 ? 0.2 : 0.09) * strength));
    else
        discard;
}
