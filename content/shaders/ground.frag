#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "water.glsl"

// The ground as it is kept (ground_cell.frag), in the light of the hour, with its water moving.
uniform sampler2D laid, shores;
uniform vec2 laid_at, laid_size;  // where the view begins there, and where it wraps around; in pixels

// Hard pixels whose borders are blended over one pixel of the window.
vec3 kept(vec2 at, float footprint) {
    vec2 seam = floor(at + 0.5);
    at = seam + clamp((at - seam) / clamp(footprint, 1e-4, 1.0), -0.5, 0.5);
    return textureLod(laid, mod(at, laid_size) / laid_size, 0.0).rgb;
}

void main() {
    vec2 within = share() * custom.zw, at = floor(custom.xy + within) + 0.5;
    vec2 here = gl_FragCoord.xy / view.window_scale;
    float footprint = custom.z / view.extent.x / view.window_scale;  // world pixels to one of the window
    vec3 shore = texelFetch(shores, ivec2(mod(laid_at + within, laid_size)), 0).rgb;
    bool wet = shore.r > 0.0;
    vec2 drift = wet ? swell(at, shore.g) : vec2(0.0);
    vec3 color = kept(laid_at + within + drift, footprint);
    float glow = 0.0;
    if (wet) {
        Water water = shore.b > 0.5 ? molten(at, shore.r * 20.0) : lake(color, at, here, shore.r * 20.0, shore.g * 8.0);
        color = water.color, glow = water.glow;
    } else {
        color *= 1.0 + 0.3 * shore.g * (1.0 - daylight());  // paths stay pale at night
    }
    color = shaded(color, here, 1.0 - glow);
    vec3 lit = under_sky(color, skylight(at)) + under_lamps(color, lamps_at(here));
    pixel = vec4(graded(mix(lit, color, glow)), 1.0);
}
