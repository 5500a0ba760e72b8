#include "canvas.glsl"
#include "smoke.glsl"

// The shadow of a red storm cloud on the land, and its glow when it flashes. custom: how dark it is, how bright, how
// far it has drifted. more: its size in pixels.
void main() {
    vec2 at = floor((picture_uv() - 0.5) * more.xy / 2.0) * 2.0, from = at / (0.5 * more.xy);
    vec2 moved = at + vec2(60.0 * custom.z, 0.0);
    float body = 0.6 * smoke(moved / 90.0) + 0.3 * smoke(moved / 34.0) + 0.1 * smoke(moved / 12.0);
    float cover = 1.0 - length(from) + 0.75 * (body - 0.5);
    if (cover < 0.1) discard;
    float dark = (cover > 0.5 ? 0.44 : cover > 0.28 ? 0.31 : 0.16) * custom.x;
    float lit = floor(5.0 * max(cover - 0.2 + 0.5 * (body - 0.5), 0.0)) / 5.0;
    pixel = vec4(vec3(0.11, 0.02, 0.05) * dark + color.rgb * custom.y * 0.24 * lit, dark);
}
