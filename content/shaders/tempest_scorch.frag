#include "canvas.glsl"
#include "smoke.glsl"

// Ground burnt by lightning: soot that frays at the rim, and cracks that glow until they are cold.
// custom: position from -1 to 1, radius in pixels, heat.
// more: how much of it is left, the first shock, 1 for a red storm, a random number.
void main() {
    vec2 at = (floor(custom.xy * custom.z) + 0.5);
    float r = length(at) / custom.z, angle = atan(at.y, at.x);
    float grain = 0.65 * smoke(at / 8.0, more.w) + 0.35 * smoke(at / 3.0, more.w);
    float burnt = 1.12 - r + 1.1 * (grain - 0.5);
    if (r > 1.0 || burnt < 0.16) discard;

    float bent = angle + 0.9 * (smoke(at / 13.0, more.w) - 0.5) + 0.5 * (smoke(at / 5.0, more.w) - 0.5);
    float arms = r < 0.4 ? 5.0 : 8.0, crack = abs(sin(0.5 * arms * bent)) * r * custom.z * 2.0 / arms;
    bool red = more.z > 0.5, cracked = crack < mix(1.5, 0.6, r) && r < 0.3 + grain * 0.6;
    vec3 soot = burnt > 0.5 ? vec3(0.078, 0.063, 0.086) : vec3(0.18, 0.135, 0.14);
    vec3 hot = red ? vec3(1.0, 0.24, 0.3) : vec3(0.66, 0.84, 1.0), cold = red ? vec3(0.36, 0.05, 0.1) : vec3(0.5, 0.23, 0.13);
    float strength = burnt > 0.32 ? 0.72 : 0.42;
    vec3 shown = soot;
    if (cracked) shown = mix(cold, hot, custom.w * custom.w), strength = 0.95;
    shown = mix(shown, mix(hot, vec3(1.0), 0.5), 0.8 * more.y * (1.0 - r));
    pixel = premultiplied(vec4(shown, strength * more.x));
}
