#include "canvas.glsl"
#include "land.glsl"

// The red sky of a storm dragon, along the upper edge of the view: rolling clouds with lightning behind them.
// custom: how far the clouds have moved, the place and brightness of the flash, the strip's width relative to its
// height.
uniform float seed_offset;

void main() {
    vec2 at = picture_uv();
    float roll = custom.x * 40.0;
    vec2 place = vec2(at.x * custom.w, at.y * 1.6) * 70.0;
    float cloud = 0.5 + 0.5 * noise_at(place + vec2(roll, 0.0), 1024.0).z + 0.3 * noise_at(place * 2.0 + vec2(roll * 1.7, 30.0), 1024.0).w;
    float low = 1.0 - at.y, body = smoothstep(0.55, 0.0, at.y - 0.45 * cloud * low - 0.1);
    body = floor(body * 7.0 + 0.5) / 7.0;
    float path = custom.y + 0.05 * noise_at(vec2(seed_offset * 13.0, at.y * 90.0), 512.0).z;
    float bolt = smoothstep(0.006, 0.0, abs(at.x - path)) * step(at.y, 0.75) * custom.z;
    float flash = custom.z * exp(-18.0 * (at.x - custom.y) * (at.x - custom.y)) * cloud;
    vec3 red = mix(vec3(0.16, 0.02, 0.05), vec3(0.52, 0.08, 0.11), cloud) + vec3(1.0, 0.25, 0.3) * flash;
    float alpha = body * 0.72 * color.a;
    pixel = vec4(red * alpha + vec3(1.0, 0.75, 0.75) * bolt * color.a, alpha);
}
