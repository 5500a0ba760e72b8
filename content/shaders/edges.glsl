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

const float wood_reach = 4.0;  // tiles that grass and litter may wander from where a wood ends

// Single blades, four pixels tall: -0.5 to 0.5.
float blade_at(vec2 at) {
    ivec2 place = ivec2(floor(at));
    return speck(ivec2(place.x, (place.y + 3 * (place.x & 1)) >> 2), 71) - 0.5;
}

// Grass and leaves reach over each other: the edge of a wood strays by tiles, by tufts and by single blades.
float straying(vec2 at, vec4 broad, vec4 fine) {
    float tiles = 2.2 * hills(at, 2048.0).y + 2.4 * hills(at + 300.0, 1024.0).z;
    float tufts = 1.3 * broad.z + 0.7 * fine.w;
    float leaf = speck(ivec2(floor(at)) >> 1, 72) - 0.5;
    return clamp(tiles + tufts + 0.4 * blade_at(at) + 0.25 * leaf, 1.0 - wood_reach, wood_reach - 1.0);
}

// A spline over the nine tiles around. At a tile's centre its own weight is more than a half, so every tile keeps
// its middle.
Edges edges_at(vec2 at) {
    ivec2 place = tile_place(at);
    Tile own = tile_at(place);
    bool even = !own.edge && own.kind != rock && own.kind != water;
    if (even && ((own.kind != grass && own.kind != forest) || own.depth > wood_reach)) return all_of(own.kind);
    vec2 u = at / tile_size - vec2(place);
    vec3 across = vec3(0.5 * (1.0 - u.x) * (1.0 - u.x), 0.5 + u.x * (1.0 - u.x), 0.5 * u.x * u.x);
    vec3 down = vec3(0.5 * (1.0 - u.y) * (1.0 - u.y), 0.5 + u.y * (1.0 - u.y), 0.5 * u.y * u.y);
    vec2 over = vec2(0.0);  // rock, and whatever people built; only the latter
    float wood = 0.0, soil = 0.0, built = 0.0, wet = 0.0, high = 0.0, depth = 0.0;
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i) {
            Tile tile = tile_at(place + ivec2(i - 1, j - 1));
            float weight = across[i] * down[j];
            int kind = tile.kind == not_ready ? rock : tile.kind;
            over += weight * vec2(greaterThanEqual(ivec2(kind), ivec2(rock, road)));
            if (kind != rock && kind != water) {
                soil += weight;
                wood += weight * (kind == forest ? tile.depth - 0.5 : 0.5 - tile.depth);
            }
            if (kind >= keep_floor) built += weight;
            if (kind == water) wet += weight, depth += weight * tile.depth;
            if (kind == rock) high += weight * tile.depth;
        }
    vec2 off_center = u - 0.5;
    float still = smoothstep(0.02, 0.16, dot(off_center, off_center));  // tiles keep their middles
    vec4 broad = hills(at, 512.0), fine = hills(at, 128.0);
    float wobble = still * clamp(0.55 * broad.x + 0.22 * fine.y, -0.36, 0.36);  // and no holes in them
    vec2 steps = vec2(high) - vec2(2.6, 5.0) + 1.5 * hills(at, 1024.0).xy + 0.5 * broad.yx;
    over = (over - 0.5 + wobble) * 20.0;
    wood = wood / max(soil, 0.01) + straying(at, broad, fine);
    return Edges(wood * tile_size, over.x, over.y, (built - 0.5 + 0.3 * wobble) * 20.0, (wet - 0.5 + wobble) * 20.0,
                 steps * 13.0, depth);
}

// Pixels up to the edge of the far bank, whose face hides the water there; 0 for open water.
float bank_above(vec2 at) {
    float bank = 6.0 + 2.5 * hills(vec2(at.x, 90.0), 256.0).x;
    for (float up = 2.0; up < bank; up += 2.0)
        if (edges_at(at - vec2(0.0, up)).water <= 0.0) return up;
    return 0.0;
}
