// Living rock seen from above: slabs of all sizes that catch the light, long clefts between them, moss where rain
// stays. Needs land.glsl.

struct Slab {
    float tone;  // its own, 0 to 1
    vec2 off;    // from its middle, in slabs
    vec2 next;   // the way to its nearest neighbour
    float edge;  // pixels to there
};

// Each cell of a lattice has a slab; heavy ones take the place of their neighbours. `pitch` is a power of two.
Slab slab_at(vec2 at, float pitch, int salt) {
    vec2 place = at / pitch;
    ivec2 own = ivec2(floor(place));
    float nearest = 9.0, second = 9.0, tone = 0.0;
    vec2 off = vec2(0.0), second_off = vec2(1.0);
    for (int j = -1; j < 2; ++j)
        for (int i = -1; i < 2; ++i) {
            ivec2 cell = own + ivec2(i, j), key = cell & (int(8192.0 / pitch) - 1);
            vec2 there = place - vec2(cell) - vec2(speck(key, salt), speck(key, salt + 1));
            float far = dot(there, there) - 0.85 * speck(key, salt + 2);
            if (far < nearest) {
                second = nearest, second_off = off;
                nearest = far, off = there, tone = speck(key, salt + 3);
            } else if (far < second) {
                second = far, second_off = there;
            }
        }
    vec2 next = off - second_off;
    float apart = max(length(next), 0.05);
    return Slab(tone, off, next / apart, 0.5 * (second - nearest) / apart * pitch);
}

// How brightly a slab is lit: its back falls away from the light, its rim catches it.
float relief(Slab slab) {
    const vec2 light = vec2(-0.55, -0.83);
    float facing = dot(slab.next, light);
    float level = 2.2 * (slab.tone - 0.5) + 1.5 * dot(slab.off, light);
    if (slab.edge < 1.0) level += facing > 0.3 ? 1.2 : -1.6;
    else if (slab.edge < 3.5 && facing < -0.3) level -= 0.9;
    return level;
}

const vec3 rock_ramp[7] = vec3[7](vec3(0.118, 0.133, 0.184), vec3(0.180, 0.204, 0.255), vec3(0.239, 0.267, 0.314),
                                  vec3(0.302, 0.329, 0.369), vec3(0.369, 0.396, 0.420), vec3(0.447, 0.471, 0.478),
                                  vec3(0.545, 0.561, 0.545));
const vec3 moss_ramp[3] = vec3[3](vec3(0.157, 0.227, 0.192), vec3(0.208, 0.298, 0.216), vec3(0.275, 0.376, 0.243));

vec3 living_rock(vec2 at) {
    vec4 slow = hills(at, 1024.0), quick = hills(at, 128.0);
    vec2 bent = at + 4.0 * hills(at, 256.0).xy + 1.2 * quick.xy;
    bool broken = slow.z > 0.05;
    float level = 3.2 + relief(slab_at(bent, 32.0, 21)) + 0.5 * quick.w;
    if (broken) level += 0.6 * relief(slab_at(bent, 16.0, 31));
    Slab cliff = slab_at(bent, 128.0, 41);
    bool cleft = cliff.edge < 1.3 + 2.0 * max(hills(at, 512.0).y, -0.3);
    if (cleft) level = 0.0;
    float damp = slow.w + 0.3 * quick.z - 0.02 * min(cliff.edge, 20.0) - 0.05 * level;
    if (damp > 0.0 && !cleft) return moss_ramp[int(clamp(0.5 * level + quick.x, 0.0, 2.0))];
    return rock_ramp[int(clamp(level + 0.5, 0.0, 6.0))];
}

// Stones that broke off and lie `away` pixels from the foot of a rock. Alpha 0: none here.
vec4 rubble(vec2 at, float away) {
    ivec2 heap = ivec2(floor(at / 8.0));
    if (speck(heap, 61) > 1.1 - 0.11 * away + 0.5 * hills(at, 512.0).z) return vec4(0.0);
    vec2 size = vec2(3.0, 2.0) + floor(vec2(3.9, 2.9) * vec2(speck(heap, 62), speck(heap, 63)));
    vec2 corner = floor((8.0 - size) * vec2(speck(heap, 64), speck(heap, 65)) + 0.5);
    vec2 within = floor(mod(at, 8.0)) - corner, far = abs(2.0 * within + 1.0 - size);  // from its middle, doubled
    if (any(greaterThanEqual(far, size)) || all(equal(far, size - 1.0))) return vec4(0.0);  // no sharp corners
    if (within.y == size.y - 1.0) return vec4(rock_ramp[1], 1.0);
    return vec4(rock_ramp[within.y == 0.0 ? 6 : within.x == size.x - 1.0 ? 2 : 4], 1.0);
}
