#include "canvas.glsl"
#include "dye.glsl"

// People in the courtyard, lit by its evening light, and by the nearest fires on the sides that face them. The
// courtyard's own picture already includes its light.
in vec2 at;

void main() {
    vec4 shown = default_pixel();
    if (custom.z < -3.5) {  // only the shape, in the unlit colour `more.yzw`
        pixel = vec4(more.yzw, 1.0) * step(0.5, shown.a);
        return;
    }
    if (shown.a < 0.004) {  // nothing, or added light
        pixel = shown;
        return;
    }
    vec4 normal = normal_at(uv, fwidth(uv));
    vec3 light = view.sun.rgb;
    for (int i = 0; i < view.light_count; ++i) {
        vec4 lamp = view.lights[2 * i];
        vec2 way = lamp.xy - at;
        float near = max(0.0, 1.0 - length(way) / lamp.z);
        float turned = 0.35 + 0.65 * max(0.0, dot(normal.xyz, normalize(vec3(way, 26.0))));
        light += view.lights[2 * i + 1].rgb * lamp.w * near * near * turned;
    }
    light = mix(light, vec3(1.25), clamp(normal.w, 0.0, 1.0));  // what glows needs no other light
    pixel = vec4(in_their_dye(shown.rgb / shown.a, normal.w) * light, 1.0) * shown.a;
}
