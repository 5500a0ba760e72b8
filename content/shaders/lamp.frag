#include "canvas.glsl"

// The light of a single lamp on the ground. The light of all lamps is added up in a small picture of the view.
uniform sampler2D rocks;  // each tile's distance from rock and walls; 1 is 500 pixels
uniform vec4 rock_area;   // its place in the world: corner and size

// 1 if nothing is between a place and the lamp, with soft edges.
float reaches(vec2 from, vec2 lamp) {
    float far = distance(from, lamp), open = 1.0, way = 14.0;  // a lit face doesn't shadow itself
    vec2 toward = (lamp - from) / max(far, 1.0);
    for (int i = 0; i < 10 && way < far - 14.0; ++i) {
        vec2 at = (from + toward * way - rock_area.xy) / max(rock_area.zw, 1.0);
        float room = textureLod(rocks, at, 0.0).r * 500.0 - 6.0;
        open = min(open, 6.0 * room / way);
        way += max(room, 5.0);
    }
    return clamp(open, 0.0, 1.0);
}

void main() {
    vec2 away = picture_uv() * 2.0 - 1.0;
    float near = max(0.0, 1.0 - dot(away, away));
    // A lamp adds less to what the sky already lights, even where clouds hide the sun.
    float sky = smoothstep(0.64, 0.9, dot(view.sun.rgb, vec3(0.3, 0.59, 0.11)));
    float light = near * near * more.x * (1.0 - 0.6 * sky);
    if (custom.w > 0.0 && rock_area.z > 0.0 && light > 0.004)
        light *= reaches(custom.xy + away * custom.z * vec2(1.0, 1.0 / 1.55), custom.xy);
    pixel = vec4(color.rgb * light * 0.5, 0.0);
}
