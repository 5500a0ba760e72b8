#include "canvas.glsl"
#include "battle.glsl"

// Dust over the armies, in whole pixels and a few shades, brightest on the side of the sun.
void main() {
    vec2 dot_place = floor(at) + 0.5;
    float thick = ground_at(dot_place).g;
    vec2 drift = dot_place / 26.0 - vec2(view.time * 0.22, -view.time * 0.05);
    float billow = 0.65 * noise(drift) + 0.35 * noise(drift * 2.7 + 3.0);
    float dust = thick * smoothstep(0.15, 0.8, billow) * 1.5;
    float steps = floor(clamp(dust, 0.0, 0.999) * 6.0) / 6.0;
    float lit_side = noise(drift + vec2(0.16, 0.12)) - noise(drift);
    vec3 tone = mix(vec3(0.66, 0.50, 0.44), vec3(0.98, 0.83, 0.60), clamp(0.55 - 2.5 * lit_side, 0.0, 1.0));
    pixel = vec4(lit(tone), 1.0) * steps * 0.5;
}
