#include "canvas.glsl"
#include "post.glsl"

// Like post.frag, but with heat haze, colour fringes, or a transition between two gradings.
uniform float aberration;    // distance between red and blue at the edges, in logical pixels
uniform sampler2D lut_tex2;  // the next grading; lut_blend is how far the transition has come
uniform float lut_blend;
uniform int haze_count;
uniform vec4 haze_src[6];  // place in the frame, radius relative to its height, strength in pixels

// The offset by heat haze, in whole pixels. Its waves rise.
vec2 trembling() {
    vec2 here = across() * view.extent, moved = vec2(0.0);
    for (int i = 0; i < haze_count; ++i) {
        vec2 away = (here - haze_src[i].xy * view.extent) / (haze_src[i].z * view.extent.y);
        float near = max(0.0, 1.0 - dot(away, away));
        float wave = sin(here.y * 0.42 + view.time * 8.0 + 1.6 * sin(here.x * 0.13 + view.time * 2.0));
        moved += near * haze_src[i].w * vec2(wave, 0.35 * wave);
    }
    return floor(moved + 0.5);
}

vec3 seen_at(vec2 place) { return textureLod(screen, place / view.extent, 0.0).rgb; }

void main() {
    vec2 here = across() * view.extent + trembling(), parted = (across() * 2.0 - 1.0) * aberration;
    vec3 color = lifted(vec3(seen_at(here + parted).r, seen_at(here).g, seen_at(here - parted).b));
    pixel = framed(mix(graded(lut_tex, color), graded(lut_tex2, color), lut_blend));
}
