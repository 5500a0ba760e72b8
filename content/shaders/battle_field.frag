#include "canvas.glsl"
#include "battle.glsl"

// The meadow. Where many have walked, the grass turns into bare earth, tuft by tuft.
void main() {
    vec3 shown = default_pixel().rgb;
    vec2 tuft = floor(at * 2.0);
    vec2 ragged = vec2(noise(tuft / 11.0), noise(tuft / 11.0 + 40.0)) - 0.5;  // gives tracks uneven edges
    float trodden = ground_at(at + 16.0 * ragged).r;
    float gives_way = 0.45 * hash(tuft) + 0.55 * noise(tuft / 5.0);
    float light = dot(shown, vec3(0.3, 0.6, 0.1));
    vec3 earth = mix(vec3(0.20, 0.15, 0.18), vec3(0.62, 0.49, 0.36), clamp(light * 1.7 - 0.12 + 0.14 * (hash(tuft + 3.0) - 0.5), 0.0, 1.0));
    bool bare = trodden > 0.12 + 0.62 * gives_way;
    shown = bare ? earth : mix(shown, earth, 0.45 * smoothstep(0.04, 0.5, trodden));
    pixel = vec4(lit(shown), 1.0);
}
