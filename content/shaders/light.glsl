// The light of the hour (view/atmosphere). All that stands or lies in the world multiplies its colours with it, and
// grades them alike. Needs land.glsl. `here` is a place in logical pixels.
uniform sampler2D lamps;    // over the view, at half their strength
uniform sampler2D shadows;  // over the view: where the sun doesn't reach

float daylight() { return view.sun.a * (1.0 - land_is_underground); }

// By day the sun falls through the clouds in pools, warm against cool shade. The lower it stands, the more it glows.
vec3 skylight(vec2 at) {
    float day = daylight(), low = 4.0 * day * (1.0 - day);
    vec3 shade = mix(vec3(0.89, 0.95, 1.04), vec3(0.86, 0.77, 0.96), low);
    vec3 sun = mix(vec3(1.44, 1.32, 1.08), vec3(1.52, 1.10, 0.74), low);
    vec4 clouds = hills(at + vec2(at.y * 0.5, -at.x * 0.5), 4096.0);
    float open = smoothstep(-0.34, 0.38, clouds.z + 0.25 * hills(at, 1024.0).w);
    return view.sun.rgb * mix(vec3(1.0), mix(shade, sun, open), smoothstep(0.0, 0.5, day));
}

vec3 lamps_at(vec2 here) { return textureLod(lamps, here / view.extent, 0.0).rgb * 2.0; }

vec3 shaded(vec3 color, vec2 here, float share) {
    const vec3 shadow = vec3(0.025, 0.038, 0.071);
    float hidden = textureLod(shadows, here / view.extent, 0.0).a;
    return mix(color, shadow, 0.57 * daylight() * hidden * share);
}

// Bright ground changes less with the clouds, or snow would burn out. The moon takes some of all
// colour, and leaves nothing black.
vec3 under_sky(vec3 color, vec3 sky) {
    float moon = (1.0 - view.sun.a) * (1.0 - land_is_underground);
    color = mix(color, vec3(0.045 + 0.95 * brightness(color)), 0.3 * moon) + 0.025 * moon;
    return color * mix(sky, view.sun.rgb, 0.7 * daylight() * clamp(brightness(color), 0.0, 1.0));
}

// Even black ground shows some of a lamp, and snow doesn't burn out.
vec3 under_lamps(vec3 color, vec3 light) { return (color * (0.95 - 0.5 * brightness(color)) + 0.035) * light; }

// A little more contrast and colour, and a breath of violet in the darkest tones.
vec3 graded(vec3 color) {
    float light = brightness(color);
    color = max(light + (color - light) * 1.12, 0.0);
    color = mix(color, smoothstep(0.0, 1.0, color), 0.22) * 1.06;
    color -= 0.4 * max(color - 0.78, 0.0);  // snow in the sun keeps its drifts
    return color + vec3(0.016, 0.0, 0.034) * (1.0 - smoothstep(0.0, 0.28, light));
}
