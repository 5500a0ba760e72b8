#include "canvas.glsl"

// What was drawn below, seen through moving water.
uniform float strength;  // in logical pixels

void main() {
    vec2 aside = vec2(sin(picture_uv().y * 18.0 + custom.x * 2.0 + view.time * 4.0), 0.0) * strength * view.window_scale;
    pixel = vec4(texture(screen, (gl_FragCoord.xy + aside) / vec2(textureSize(screen, 0))).rgb, 1.0);
}
