// Where the ground's materials end: soft curves between the tiles' centres. Needs land.glsl.

// How far a pixel lies inside of each kind and all that lies over it, in pixels; below 0 outside.
struct Edges {
    float forest, rock, road, floor, water;
    vec2 terraces;  // of mountains, above their foot
    float depth;    // of water: tiles from the shore
};

// Far from any edge.
Edges all_of(int kind) {
    vec3 over = 20.0 * vec3(greaterThanEqual(ivec3(kind), ivec3(forest, rock, road))) - 10.0;
    return Edges(over.x, over.y, over.z, kind >= keep_floor ? 10.0 : -10.0, -10.0, vec2(-10.0), 0.0);
}

// A spline over the nine tiles around. At a tile's centre its own weight is more than a half, so every tile keeps
// its middle.
Edges edges_at(vec2 at) {
    ivec2 place = tile_place(at);
    Tile own = tile_at(place);
    if (!own.edge && own.kind != rock && own.kind != water) return all_of(own.kind);
    vec2 u = at / tile_size - vec2(place);
    vec3 across = vec3(0.5 * (1.0 - u.x) * (1.0 - u.x), 0.5 + u.x * (1.0 - u.x), 0.5 * u.x * u.x);
    vec3 down = vec3(0.5 * (1.0 - u.y) * (1.0 - u.y), 0.5 + u.y * (1.0 - u.y), 0.5 * u.y * u.y);
    vec3 over = vec3(0.0);  // grass, forest, rock
    float built = 0.0, wet = 0.0, high = 0.0, depth = 0.0;
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i) {
            Tile tile = tile_at(place + ivec2(i - 1, j - 1));
            float weight = across[i] * down[j];
            int kind = tile.kind == not_ready ? rock : tile.kind;
            over += weight * vec3(greaterThanEqual(ivec3(kind), ivec3(forest, rock, road)));
            if (kind >= keep_floor) built += weight;
            if (kind == water) wet += weight, depth += weight * tile.depth;
            if (kind == rock) high += weight * tile.depth;
        }
    vec2 off_center = u - 0.5;
    float still = smoothstep(0.02, 0.16, dot(off_center, off_center));  // tiles keep their middles
    vec4 broad = hills(at, 512.0), fine = hills(at, 128.0);
    float wobble = still * clamp(0.55 * broad.x + 0.22 * fine.y, -0.36, 0.36);  // and no holes in them
    vec2 steps = vec2(high) - vec2(2.6, 5.0) + 1.5 * hills(at, 1024.0).xy + 0.5 * broad.yx;
    float litter = 0.36 * hills(at, 1024.0).y + 0.2 * broad.y + 0.14 * fine.x;  // leaves blow about
    litter *= smoothstep(0.0, 0.2, over.x) * smoothstep(1.0, 0.8, over.x);  // as far as the nine tiles tell
    over = (over - 0.5 + vec3(litter, wobble, wobble)) * 20.0;
    return Edges(over.x, over.y, over.z, (built - 0.5 + 0.3 * wobble) * 20.0, (wet - 0.5 + wobble) * 20.0,
                 steps * 13.0, depth);
}

// Pixels up to the edge of the far bank, whose face hides the water there; 0 for open water.
float bank_above(vec2 at) {
    float bank = 6.0 + 2.5 * hills(vec2(at.x, 90.0), 256.0).x;
    for (float up = 2.0; up < bank; up += 2.0)
        if (edges_at(at - vec2(0.0, up)).water <= 0.0) return up;
    return 0.0;
}
