// The final processing of a hunt's finished frame (view/atmosphere/post_process.hpp).
uniform float bright_boost;  // brightens light tones; black and white stay
uniform float intensity;     // how vivid the world should be, by the player's settings
uniform sampler2D lut_tex;   // how each colour changes; created by `color_lookup`

// Blue uses the nearest of sixteen squares: the difference between two of them is invisible.
vec3 graded(sampler2D table, vec3 color) {
    const float steps = 16.0;
    vec2 at = vec2(color.r * (steps - 1.0) + 0.5 + floor(color.b * (steps - 1.0) + 0.5) * steps,
                   color.g * (steps - 1.0) + 0.5);
    return color + 0.5 * textureLod(table, at / vec2(steps * steps, steps), 0.0).rgb - 0.25;
}

// 0 to 1 across the whole frame, whichever part of it is drawn.
vec2 across() { return gl_FragCoord.xy / (view.extent * view.window_scale); }

vec3 lifted(vec3 color) { return color + 2.2 * bright_boost * color * color * (1.0 - color); }

// Darkens the edges, to draw the eye to the hunter in the middle.
vec4 framed(vec3 color) {
    vec2 from_middle = across() * 2.0 - 1.0;
    return vec4(color * (1.0 - mix(0.2, 0.3, intensity) * smoothstep(0.5, 1.25, length(from_middle))), 1.0);
}
