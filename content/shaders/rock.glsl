// Living rock seen from above: planes of all sizes that lean their own ways, cracks that run on through them, moss
// where rain stays. Needs land.glsl.

struct Plane {
    ivec2 id;
    vec2 lean;  // which way it slopes down
    float edge; // pixels to the next plane
};

// Each cell of a lattice has a plane; heavy ones take the place of their neighbours. `pitch` is a power of two.
Plane plane_at(vec2 at, float pitch, int salt) {
    vec2 place = at / pitch;
    ivec2 own = ivec2(floor(place));
    float nearest = 9.0, second = 9.0;
    vec2 nearest_off = vec2(0.0), second_off = vec2(0.0);
    ivec2 id = own;
    for (int j = -1; j < 2; ++j)
        for (int i = -1; i < 2; ++i) {
            ivec2 cell = own + ivec2(i, j), key = cell & (int(8192.0 / pitch) - 1);
            vec2 off = place - vec2(cell) - vec2(speck(key, salt), speck(key, salt + 1));
            float far = dot(off, off) - 0.7 * speck(key, salt + 2);
            if (far < nearest) {
                second = nearest, second_off = nearest_off;
                nearest = far, nearest_off = off, id = key;
            } else if (far < second) {
                second = far, second_off = off;
            }
        }
    float turn = 6.2832 * speck(id, salt + 3);
    float edge = 0.5 * (second - nearest) / max(distance(nearest_off, second_off), 0.05) * pitch;
    return Plane(id, vec2(cos(turn), sin(turn)), edge);
}

const vec3 rock_ramp[7] = vec3[7](vec3(0.130, 0.149, 0.200), vec3(0.184, 0.208, 0.255), vec3(0.235, 0.263, 0.306),
                                  vec3(0.294, 0.322, 0.357), vec3(0.357, 0.384, 0.408), vec3(0.427, 0.451, 0.459),
                                  vec3(0.510, 0.529, 0.518));
const vec3 moss_ramp[3] = vec3[3](vec3(0.157, 0.227, 0.192), vec3(0.208, 0.298, 0.216), vec3(0.275, 0.376, 0.243));

vec3 living_rock(vec2 at) {
    const vec2 light = vec2(-0.6, -0.8);
    vec2 flat_at = (at + 5.0 * hills(at, 512.0).xy) * vec2(1.0, 1.0);
    Plane great = plane_at(flat_at, 64.0, 21), small = plane_at(flat_at, 16.0, 31);
    vec4 slow = hills(at, 1024.0), quick = hills(at, 256.0);
    float broken = smoothstep(0.0, 0.25, slow.z);  // here the planes have split into lesser ones
    float level = 3.0 + 1.1 * dot(great.lean, light) + (0.3 + 0.9 * broken) * dot(small.lean, light) + 0.5 * quick.w;
    if (great.edge < 1.2) level += dot(great.lean, light) > 0.0 ? 1.0 : -1.6;
    else if (small.edge < 0.8 && broken > 0.5) level -= 1.0;
    float crack = abs(hills(at, 2048.0).z + 0.1 * quick.x);
    if (crack < 0.012 + 0.02 * max(slow.x, 0.0)) level = 0.0;
    vec3 stone = rock_ramp[int(clamp(level + 0.5, 0.0, 6.0))];
    float damp = slow.w + 0.35 * quick.z - 0.04 * min(great.edge, 8.0);
    if (damp > 0.28) return moss_ramp[int(clamp(1.2 + 2.0 * quick.y + 0.3 * level - 0.8, 0.0, 2.0))];
    return stone;
}
