#include "canvas.glsl"
#include "battle.glsl"

// Dust over the armies, bright where the sun comes from, in a few steps and whole pixels.
void main() {
    vec2 dot_place = floor(at * 2.0) / 2.0;
    float thick = ground_here().g;
    vec2 drift = dot_place / 17.0 - vec2(view.time * 0.35, -view.time * 0.07);
    float billow = 0.6 * noise(drift) + 0.4 * noise(drift * 2.6 + 3.0);
    float dust = thick * (0.35 + 1.1 * billow) + 0.05 * (hash(floor(at * 2.0)) - 0.5);
    float steps = floor(clamp(dust, 0.0, 0.999) * 7.0) / 7.0;
    float lee = ground_here().g - texture(ground, (at - field_center - vec2(9.0, 5.0)) / field_size + 0.5).g;
    vec3 tone = mix(vec3(0.71, 0.57, 0.50), vec3(1.0, 0.86, 0.64), clamp(0.5 + 2.2 * lee + 0.5 * (billow - 0.5), 0.0, 1.0));
    pixel = vec4(lit(tone * 0.92), 1.0) * steps * 0.62;
}
