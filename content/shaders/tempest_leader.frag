#include "canvas.glsl"

// A strip of lightning: a white core that wanders, its colour around it, and light that fades in steps.
// custom: -1 to 1 across, 0 to 1 along, half its width in pixels.
float random_at(float at) { return fract(sin(at * 127.1) * 43758.5453); }

void main() {
    float half_width = custom.z, along = custom.y * 48.0 + floor(view.time * 40.0) * 3.7;
    float bend = mix(random_at(floor(along)), random_at(floor(along) + 1.0), fract(along)) - 0.5;
    float aside = abs(custom.x * half_width - bend * min(0.35 * half_width, 2.5));
    float heart = max(0.14 * half_width, 0.45), body = max(0.36 * half_width, 1.0);
    if (aside < heart) {
        pixel = premultiplied(vec4(mix(color.rgb, vec3(1.0), 0.88), color.a));
    } else if (aside < body) {
        pixel = premultiplied(vec4(mix(color.rgb, vec3(1.0), 0.22), color.a));
    } else {
        float halo = 1.0 - (aside - body) / max(half_width - body, 0.5);
        if (halo <= 0.0) discard;
        float step = ceil(3.0 * halo) / 3.0;
        pixel = vec4(color.rgb * color.a * 0.3 * step * step, 0.0);
    }
}
