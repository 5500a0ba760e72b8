#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "ground.glsl"

// Lakes and rivers. Everything moves except the shores, which players rely on.
uniform vec4 water_waves[4];  // place, radius and age of rings on the water; radius 0: none

vec3 waves_on(vec3 color, vec2 at, vec3 foam) {
    for (int i = 0; i < 4; ++i) {
        vec4 wave = water_waves[i];
        if (wave.z <= 0.0) continue;
        float far = length((at - wave.xy) * vec2(1.0, 1.4)) - wave.z * 0.5 - 55.0 * wave.w;
        float crest = smoothstep(3.0, 1.0, abs(far)) + 0.5 * smoothstep(2.0, 1.0, abs(far + 9.0));
        color = mix(color, foam, 0.7 * crest * (1.0 - wave.w / 2.4));
    }
    return color;
}

// Lamps are reflected as broken streaks.
vec3 mirrored(vec2 here, float ripple) {
    vec3 sum = vec3(0.0);
    float zoom = length(view.camera_x), shine = ripple > 0.25 ? 1.0 : 0.12;
    for (int i = 0; i < view.light_count; ++i) {
        vec4 lamp = view.lights[2 * i];
        vec2 away = abs(here - to_canvas(lamp.xy)) / zoom;
        float far = length(vec2(away.x * 1.3, max(0.0, away.y - 6.0) * 0.8) / lamp.z);
        sum += view.lights[2 * i + 1].rgb * lamp.w * smoothstep(1.0, 0.0, far) * shine * 0.42;
    }
    return sum * (1.0 - 0.7 * daylight());
}

// How far things in the water seem to move, in pixels.
vec2 swell(vec2 at, float depth) {
    vec2 sway = noise_at(at + vec2(5.0, 2.0) * view.time, 512.0).xy;
    return floor(sway * vec2(9.0, 5.0) * smoothstep(0.15, 0.5, depth) + 0.5);
}

vec3 lake(vec3 color, vec2 at, vec2 here, float shore, float depth) {
    float time = view.time;
    vec3 foam = color * 0.3 + vec3(0.56, 0.62, 0.62);
    vec2 flat_at = at * vec2(1.0, 5.0);
    float ripple = 0.7 * noise_at(flat_at + vec2(9.0, 6.0) * time, 512.0).z +
                   0.55 * noise_at(flat_at - vec2(6.0, 9.0) * time, 512.0).w;
    if (ripple > 0.30) color = mix(color, foam, ripple > 0.46 ? 0.34 : 0.14);
    if (ripple < -0.42) color *= 0.86;
    if (ripple > 0.62) color += vec3(0.5, 0.46, 0.36) * daylight();  // the sun on a crest
    float lap = shore + 1.7 * sin(time * 1.2 + 7.0 * noise_at(at, 1024.0).x);  // moves back and forth
    if (shore < 2.0) color = mix(color, foam, noise_at(at + vec2(4.0, 0.0) * time, 128.0).x > -0.1 ? 0.55 : 0.2);
    else if (depth < 1.5 && lap > 4.4 && lap < 5.6 && noise_at(at, 256.0).y > -0.15) color = mix(color, foam, 0.34);
    return waves_on(color, at, foam) + mirrored(here, ripple);
}

void main() {
    Spot spot = spot_here();
    if (spot.shore.r <= 0.0 || spot.shore.b > 0.5) discard;
    vec3 color = kept(spot.exact + swell(spot.at, spot.shore.g));
    show_lit(lake(color, spot.at, spot.here, spot.shore.r * 20.0, spot.shore.g * 8.0), spot, 0.0);
}
