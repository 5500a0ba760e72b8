// The last look of a hunt (view/atmosphere/post_process.hpp), once the picture of it is finished.
uniform float bright_boost;  // lifts what is light; black and white stay
uniform float intensity;     // how lively the player wants the world
uniform sampler2D lut_tex;   // how each colour changes; `color_lookup` makes it

// Blue takes the nearest of sixteen squares: between two of them a change differs by less than one can see.
vec3 graded(sampler2D table, vec3 color) {
    const float steps = 16.0;
    vec2 at = vec2(color.r * (steps - 1.0) + 0.5 + floor(color.b * (steps - 1.0) + 0.5) * steps,
                   color.g * (steps - 1.0) + 0.5);
    return color + 0.5 * textureLod(table, at / vec2(steps * steps, steps), 0.0).rgb - 0.25;
}

// 0 to 1 across the whole picture, whatever part of it is drawn.
vec2 across() { return gl_FragCoord.xy / (view.extent * view.window_scale); }

vec3 lifted(vec3 color) { return color + 2.2 * bright_boost * color * color * (1.0 - color); }

// The eye rests on the middle, where the hunter is.
vec4 framed(vec3 color) {
    vec2 from_middle = across() * 2.0 - 1.0;
    return vec4(color * (1.0 - mix(0.2, 0.3, intensity) * smoothstep(0.5, 1.25, length(from_middle))), 1.0);
}
