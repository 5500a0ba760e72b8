#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"

// A single particle that falls or drifts through the air (view/atmosphere/ambient.cpp). It is lit by the current light,
// so that rain glitters around lamps.
const int flake = 0, streak = 1, splash = 2, glow = 3;

void main() {
    vec2 across = picture_uv() * 2.0 - 1.0;
    float alpha = color.a;
    int shape = int(custom.x + 0.5);
    if (shape == streak) alpha *= 0.25 + 0.75 * picture_uv().x;  // its head is bright
    if (shape == splash) alpha *= dot(across, across) < 0.35 || dot(across, across) > 1.0 ? 0.0 : 1.0;
    if (shape == glow) alpha *= pow(max(1.0 - dot(across, across), 0.0), 2.0);
    // Flakes have a dark lower half, or they would be invisible in front of snow.
    float shade = shape == flake && picture_uv().y > 0.55 ? 0.66 : 1.0;
    vec3 light = min(view.sun.rgb * 0.9 + lamps_at(gl_FragCoord.xy / view.window_scale), vec3(1.5));
    pixel = vec4(color.rgb * shade * mix(light, vec3(1.0), custom.y) * alpha, shape == glow ? 0.0 : alpha);
}
