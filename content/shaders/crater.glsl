// Overlapping craters: the place of their walls, and the depth of their floor. Needs land.glsl and rock.glsl.
uniform vec4 basin_disks[104];  // place and radius, relative to a corner of the basin
uniform int basin_count;

struct Hollow {
    float inside;  // pixels from its edge; negative outside
    vec2 inwards;  // direction away from the nearest edge
    float radius;  // of the crater that is deepest here
};

// The edge is ragged, in the same way for all craters that overlap here.
Hollow hollow_at(vec2 here, vec2 at) {
    float ragged = 0.9 * noise_at(at, 512.0).x + 0.5 * noise_at(at, 128.0).y;
    Hollow hollow = Hollow(-1e6, vec2(0.0), 1.0);
    for (int i = 0; i < basin_count; ++i) {
        vec4 disk = basin_disks[i];
        vec2 off = here - disk.xy;
        float inside = disk.z * (1.0 + 0.13 * ragged) - length(off * vec2(1.0, 1.04));
        if (inside > hollow.inside) hollow = Hollow(inside, -off / max(length(off), 0.01), disk.z);
    }
    return hollow;
}

// The broken stone on its floor. Large craters have larger pieces.
Crag slab_at(vec2 at, Hollow hollow) {
    return crag_at(at + 3.0 * noise_at(at, 128.0).xy, vec2(hollow.radius > 60.0 ? 16.0 : 8.0), 47);
}
