#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "dye.glsl"

// Things that stand in the world. Those that would hide the hunter or a nearby foe become transparent around them,
// except at the foot.
in vec2 at;
in float above, foot_y;
in vec3 sky;

uniform vec4 in_sight[8];  // bodies that must stay visible: place in the world, radius, strength
uniform int in_sight_count;
uniform vec4 open_room;  // the floor of the open room: left, top, right, bottom; empty without one
uniform float room_wall;  // height of its back wall; 0 without a room

float thins_out_around(vec4 body, float zoom) {
    vec2 feet = to_canvas(body.xy);
    if (foot_y <= feet.y + zoom) return 0.0;
    const float waist = 13.0;
    vec2 away = (floor((at - feet) / zoom) + vec2(0.5, 0.5 + waist)) * vec2(1.0, 0.86);
    return body.w * (1.0 - smoothstep(0.55 * body.z, body.z, length(away)));
}

float hidden_behind() {
    const float solid_foot = 9.0;
    if (custom.z <= 0.0 || above < solid_foot) return 0.0;
    float zoom = length(view.camera_x), hidden = 0.0;
    for (int i = 0; i < in_sight_count; ++i) hidden = max(hidden, thins_out_around(in_sight[i], zoom));
    vec2 low = to_canvas(open_room.xy), high = to_canvas(open_room.zw);
    if (foot_y > high.y + zoom && all(greaterThan(at, low)) && all(lessThan(at, high))) hidden = 1.0;
    return floor(hidden * 4.0 + 0.5) / 4.0;
}

// Whether this is behind the walls of that room, like a neighbour's house or a tree.
bool is_behind_room() {
    float zoom = length(view.camera_x);
    vec2 low = to_canvas(open_room.xy - vec2(0.0, room_wall)), high = to_canvas(open_room.zw);
    return custom.z > 0.0 && foot_y <= high.y + zoom && all(greaterThan(at, low)) && all(lessThan(at, high));
}

// Trees and walls are lit on the side that faces the lamp, which is where the light gets brighter.
vec3 lamplight(vec3 normal, vec2 ground) {
    vec3 light = lamps_at(ground);
    float here = brightness(light);
    if (here < 0.01) return vec3(0.0);
    const float step = 6.0;
    vec2 toward = vec2(brightness(lamps_at(ground + vec2(step, 0.0)) - lamps_at(ground - vec2(step, 0.0))),
                       brightness(lamps_at(ground + vec2(0.0, step)) - lamps_at(ground - vec2(0.0, step))));
    vec3 lamp = normalize(vec3(toward / (0.15 * here + length(toward)), 0.45));
    return light * clamp(0.30 + 1.1 * dot(normal, lamp), 0.05, 1.5) * (1.0 - 0.8 * smoothstep(22.0, 60.0, above));
}

// The bright outline of rarer creatures, if `custom.z` is -3. `more.yzw` is its colour.
vec3 rim(float alpha) {
    int sides = custom.z > -2.5 || alpha < 0.5 ? 0 : 4;  // most have none, and then no texture is read
    float covered = 1.0;
    for (int i = 0; i < sides; ++i) {
        vec2 beside = uv + vec2(i == 0 ? 1.0 : i == 1 ? -1.0 : 0.0, i == 2 ? 1.0 : i == 3 ? -1.0 : 0.0) * 1.5;
        bool on_page = all(greaterThan(beside, region.xy)) && all(lessThan(beside, region.xy + region.zw));
        covered = min(covered, on_page ? picture_at(beside, vec2(1e-4)).a : 0.0);
    }
    return more.yzw * (1.0 - covered);
}

// The current strength of its glow. If it has a source, pulses spread from there and fade.
float breath() {
    if (custom.z < -2.5) return 1.0;
    float away = more.z > 0.0 ? length(uv - region.xy - more.zw) : 0.0;
    return 1.0 + more.y * exp(-away / 30.0) * sin(view.time * 1.3 + custom.y * 6.283 - away * 0.09);
}

void main() {
    vec4 shown = default_pixel();
    if (custom.z < -3.5) {  // only the shape, in the unlit colour `more.yzw`
        pixel = vec4(more.yzw, 1.0) * step(0.5, shown.a);
        return;
    }
    if (room_wall > 0.0 && is_behind_room()) shown = vec4(0.0);
    if (shown.a < 0.004) {  // nothing, or added light
        pixel = shown;
        return;
    }
    vec4 normal = normal_at(uv, fwidth(uv));  // the fourth component is how much it glows
    vec3 color = in_their_dye(shown.rgb / shown.a, normal.w);
    float zoom = length(view.camera_x);
    vec2 ground = vec2(at.x, foot_y - (more.x > 0.0 ? 5.0 * zoom : 0.0));  // behind its own shadow

    vec3 lit = shaded(color, ground, 1.0 - smoothstep(10.0, 50.0, above));
    lit = lit * sky + under_lamps(color, lamplight(normal.xyz, ground));
    lit = mix(lit, color * 1.25 * breath(), clamp(normal.w * mix(1.6, 0.5, daylight()), 0.0, 1.0));
    vec3 edge = rim(shown.a);
    lit = mix(graded(lit), edge, 0.8 * max(edge.r, max(edge.g, edge.b)));
    pixel = vec4(lit, 1.0) * shown.a * (1.0 - 0.78 * hidden_behind());
}
