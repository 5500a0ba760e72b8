#include "canvas.glsl"
#include "smoke.glsl"

// A fire of `custom.x` by `custom.y` pixels. Flames rise, tear off and cool.
void main() {
    vec2 at = floor(picture_uv() * custom.xy) + 0.5;
    float high = 1.0 - at.y / custom.y, aside = (at.x / custom.x - 0.5) * 2.0;
    float rising = view.time * 30.0;
    float broad = smoke(vec2(at.x, at.y + rising) / 8.0), fine = smoke(vec2(at.x, at.y + rising * 1.4) / 3.5);
    float curl = 0.6 * broad + 0.4 * fine - 0.5;
    float sway = 0.5 * high * (smoke(vec2(0.0, at.y * 0.5 + rising) / 9.0) - 0.5);
    float width = 0.9 * pow(1.0 - high, 0.7) * (0.55 + 0.45 * smoothstep(0.0, 0.2, high));
    float heat = 1.0 - abs(aside + sway) / max(width, 0.01) + curl * (0.9 + 1.8 * high);
    if (heat < 0.08) discard;
    heat -= 0.75 * high;  // it cools as it rises
    vec3 color = vec3(0.78, 0.20, 0.17);
    if (heat > -0.15) color = vec3(0.94, 0.38, 0.15);
    if (heat > 0.12) color = vec3(1.00, 0.62, 0.21);
    if (heat > 0.40) color = vec3(1.00, 0.84, 0.42);
    if (heat > 0.72) color = vec3(1.00, 0.97, 0.80);
    pixel = vec4(color, 1.0);
}
