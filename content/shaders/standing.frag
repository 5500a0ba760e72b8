#include "canvas.glsl"

// What stands in the world. Whatever would hide the hunter thins out around them, except at its foot.
in vec2 at;
in float above, foot_y;
in vec3 sun;

uniform vec2 hunter;     // where they stand, in the world
uniform vec4 open_room;  // left, top, right and bottom of the floor that is looked into; empty without one

float hidden_behind() {
    const float waist = 13.0, inner = 17.0, outer = 31.0, solid_foot = 9.0;
    if (custom.z <= 0.0 || above < solid_foot) return 0.0;
    float zoom = length(view.camera_x);
    vec2 feet = to_canvas(hunter);
    float hidden = 0.0;
    if (foot_y > feet.y + zoom) {
        vec2 away = (floor((at - feet) / zoom) + vec2(0.5, 0.5 + waist)) * vec2(1.0, 0.86);
        hidden = 1.0 - smoothstep(inner, outer, length(away));
    }
    vec2 low = to_canvas(open_room.xy), high = to_canvas(open_room.zw);
    if (foot_y > high.y + zoom && all(greaterThan(at, low)) && all(lessThan(at, high))) hidden = 1.0;
    return floor(hidden * 4.0 + 0.5) / 4.0;
}

void main() {
    vec4 shown = drawn();
    shown.rgb *= sun;
    if (more.y > 0.0) {  // what shines by itself breathes
        float breath = sin(view.time * 1.3 + custom.y * 6.283);
        shown.rgb *= 1.0 + normal_at(uv, fwidth(uv)).w * more.y * breath;
    }
    pixel = shown * (1.0 - 0.78 * hidden_behind());
}
