// Shared by all shaders of the guild's battle: the light, and what thousands of feet do to the ground.
uniform sampler2D ground;  // red: how trodden it is, green: dust
uniform vec4 field;        // centre and size, in logical pixels
uniform vec4 mood;         // seconds since the end, or 0; 1: won, -1: lost; the banner's place

#define at (gl_FragCoord.xy / view.window_scale)  // in logical pixels

float hash(vec2 p) { return fract(sin(dot(p, vec2(127.1, 311.7))) * 43758.5453); }
float noise(vec2 p) {
    vec2 i = floor(p), f = fract(p);
    f = f * f * (3.0 - 2.0 * f);
    return mix(mix(hash(i), hash(i + vec2(1.0, 0.0)), f.x), mix(hash(i + vec2(0.0, 1.0)), hash(i + 1.0), f.x), f.y);
}

vec2 ground_at(vec2 place) { return texture(ground, (place - field.xy) / field.zw + 0.5).rg; }

// A low sun in the west, with passing clouds.
vec3 lit(vec3 color) {
    vec2 sky = at / 150.0 - vec2(view.time * 0.045, view.time * 0.012);
    float cloud = smoothstep(0.50, 0.68, 0.65 * noise(sky) + 0.35 * noise(sky * 2.3 + 7.0));
    vec3 light = mix(vec3(1.20, 1.05, 0.83), vec3(0.80, 0.80, 0.90), cloud);
    light *= mix(1.08, 0.92, at.x / 640.0);
    float away = length((at - mood.zw) * vec2(1.0, 1.3)), front = mood.x * 190.0;
    if (mood.y > 0.0) light += vec3(0.75, 0.52, 0.12) * smoothstep(70.0, 0.0, abs(away - front)) * max(0.0, 1.0 - mood.x / 4.0);
    if (mood.y < 0.0) light *= mix(vec3(1.0), vec3(0.62, 0.56, 0.70), clamp(mood.x * 0.4, 0.0, 1.0));
    return color * light;
}
