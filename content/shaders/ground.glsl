// The stored ground (ground_cell.frag), for programs that draw it in the current light. Needs light.glsl.
uniform sampler2D laid, shores;
// Offset from the world to the stored ground, and the size after which it repeats; in pixels.
uniform vec2 laid_at, laid_size;
uniform float footprint;  // world pixels per window pixel

struct Spot {
    vec2 exact, at;  // in the world; `at` is the centre of its pixel
    vec2 here;       // in logical pixels
    vec3 shore;      // see shore_cell.frag
};

Spot spot_here() {
    vec2 exact = custom.xy + picture_uv() * custom.zw;
    vec3 shore = texelFetch(shores, ivec2(mod(exact + laid_at, laid_size)), 0).rgb;
    return Spot(exact, floor(exact) + 0.5, gl_FragCoord.xy / view.window_scale, shore);
}

// Hard pixels whose edges are blended over one window pixel.
vec3 kept(vec2 exact) {
    vec2 at = exact + laid_at, seam = floor(at + 0.5);
    at = seam + clamp((at - seam) / clamp(footprint, 1e-4, 1.0), -0.5, 0.5);
    return textureLod(laid, mod(at, laid_size) / laid_size, 0.0).rgb;
}

void show_lit(vec3 color, Spot spot, float glow) {
    color = shaded(color, spot.here, 1.0 - glow);
    vec3 lit = under_sky(color, skylight(spot.at)) + under_lamps(color, lamps_at(spot.here));
    pixel = vec4(graded(mix(lit, color, glow)), 1.0);
}
