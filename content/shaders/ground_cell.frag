#include "canvas.glsl"
#include "land.glsl"
#include "edges.glsl"
#include "rock.glsl"

// A piece of the ground under everything, painted once and kept (view/world/ground_view.hpp). Each pixel finds its
// tile, the material that lies there, and what the country lays over it. The painted cells end in steps of whole
// tiles; here materials meet along soft curves between the tiles' centres.
uniform vec2 pavers_at, masonry_at, covers_at;  // pictures on the page of the surfaces

vec4 painted(vec2 place) {
    return texelFetch(pages, ivec3(place, int(layers.x) - 1), 0);
}

// Paintings are laid in pieces with winding borders, each from another part, so that nobody sees them repeat.
vec2 piece_at(vec2 at) {
    vec2 winding = hills(at, 1024.0).xy * 90.0 + hills(at, 128.0).xy * 5.0;
    ivec2 piece = ivec2(floor((at + winding) / 256.0)) & 31;
    return floor(vec2(speck(piece, 1), speck(piece, 2)) * 255.0);
}

vec3 surface(int material, vec2 at) {
    if (material == grass || material == forest) at += piece_at(at);
    ivec2 place = tile_place(at);
    vec2 cell = vec2(material * 4, (place.x & 7) + (place.y & 7) * 8) * tile_size;
    return painted(region.xy + cell + mod(at, tile_size)).rgb;
}

// --- what people built ---

bool wall_at(vec2 at) { return tile_at(tile_place(at)).kind >= keep_wall; }

vec3 wall(vec2 at, Tile tile, Country country) {
    float below = tile_size - mod(at.y, tile_size);
    vec2 cell = masonry_at + vec2(float(tile.cell) * tile_size, 0.0);
    vec3 top = painted(cell + mod(at, tile_size)).rgb;
    top = mix(top, dyed(top, country), 0.3);
    if (!wall_at(at + vec2(0.0, tile_size)) && below < 11.0)  // its face
        return top * (below > 10.0 ? 1.5 : mix(0.4, 0.76, below / 10.0));
    bool lip = !wall_at(at - vec2(1.0, 0.0)) || !wall_at(at - vec2(0.0, 1.0));
    return top * (lip ? 1.4 : 1.0) * (1.0 - 0.25 * land_is_underground);
}

// Where a floor reaches over other ground, it is that of the nearest floor.
int band_at(vec2 at, Tile tile) {
    if (tile.kind >= keep_floor) return tile.cell;
    ivec2 place = tile_place(at), beside = ivec2(sign(mod(at, tile_size) - 0.5 * tile_size));
    for (int i = 1; i < 4; ++i) {
        Tile next = tile_at(place + beside * ivec2(i & 1, i >> 1));
        if (next.kind >= keep_floor && next.kind < keep_wall) return next.cell;
    }
    return 0;
}

vec3 paving(vec2 at, int band) {
    return painted(pavers_at + vec2(0.0, float(band) * 256.0) + mod(at, 256.0)).rgb;
}

// --- high ground: a face in front, a lit lip behind, a shadow to its lower right ---

const vec3 shadow = vec3(0.04, 0.063, 0.149);

vec3 heights_of(Edges edges) {
    float stone = min(edges.rock, -edges.road);
    return vec3(stone, min(vec2(stone), edges.terraces));
}
vec3 heights(vec2 at) { return heights_of(edges_at(at)); }

int level_of(vec3 heights) { return int(heights.x > 0.0) + int(heights.y > 0.0) + int(heights.z > 0.0); }

// Pixels down to the foot of the face that this pixel belongs to; 99 for none.
float face_below(vec2 at, vec3 here) {
    vec3 before = here;
    for (float down = 4.0; down <= 16.0; down += 4.0) {
        vec3 there = heights(at + vec2(0.0, down));
        float nearest = 99.0;
        for (int i = 0; i < 3; ++i)
            if (here[i] > 0.0 && there[i] <= 0.0)
                nearest = min(nearest, down - 4.0 * there[i] / min(there[i] - before[i], -1e-3));
        if (nearest < 99.0) return nearest;
        before = there;
    }
    return 99.0;
}

const vec3 stone_ramp[4] = vec3[4](vec3(0.125, 0.137, 0.227), vec3(0.196, 0.220, 0.318),
                                   vec3(0.290, 0.325, 0.408), vec3(0.404, 0.447, 0.486));

vec3 face(vec2 at, float below, float tall, vec3 top, Country country) {
    float foot = at.y + below;
    float level = 0.3 + 2.9 * below / tall + 1.2 * hills(vec2(at.x, foot * 0.25 + below * 2.0), 128.0).x;
    if (abs(hills(vec2(at.x * 1.5, foot * 0.25), 256.0).y) < 0.05) level -= 1.3;  // cracks
    vec3 stone = stone_ramp[int(clamp(level, 0.0, 3.0))];
    return mix(mix(stone, dyed(stone, country), 0.6), top, 0.2);
}

vec3 raised(vec3 color, vec2 at, Tile tile, Edges edges, Country country) {
    if (!tile.below) return color;
    vec3 here = heights_of(edges);
    int level = level_of(here);
    if (level > 0) {
        float tall = 11.0 + 3.0 * hills(vec2(at.x, 40.0), 256.0).x, below = face_below(at, here);
        if (below < tall - 1.0) return face(at, below, tall, color, country);
        color *= 0.94 + 0.09 * float(level);  // the higher, the brighter
        if (below < tall + 0.5) return color * 1.45;
        if (level_of(heights(at - 1.0)) < level) return color * (level == 1 ? 1.35 : 1.18);
    }
    if (level == 0 && edges.road < 0.0) {
        vec4 stone = rubble(at, -edges.rock);
        color = mix(color, dyed(stone.rgb, country), 0.8 * stone.a);
    }
    for (float far = 3.0; far < 10.0; far += 3.0)
        if (level_of(heights(at - far)) > level || wall_at(at - far))
            return mix(color, shadow, far < 7.0 ? 0.5 : 0.28);
    return color;
}

const int gloamfen = 1;  // lilies grow there and in the wilds

// --- water: the far bank shows its face, depth lies in flat bands. Its movement comes with the light. ---

// Lily pads in the shallows, some with a blossom; the swell rocks them.
vec3 lilies(vec3 color, vec2 at, float depth, vec3 deep) {
    const vec2 apart = vec2(16.0, 11.0);
    ivec2 cell = ivec2(floor(at / apart));
    vec2 middle = (vec2(cell) + 0.35 + 0.3 * vec2(speck(cell, 61), speck(cell, 62))) * apart;
    float radius = 2.4 + 1.6 * speck(cell, 63), patches = hills(middle, 1024.0).x;
    vec2 off = (at - middle) / (radius * vec2(1.0, 0.62));
    float far = dot(off, off);
    if (depth < 1.2 || depth > 3.6 || speck(cell, 64) > 0.45 || patches < 0.05 || far > 1.7) return color;
    if (far > 1.0 || (off.x > 0.1 && abs(off.y - 0.2) < 0.3)) return off.y > 0.0 ? mix(color, deep, 0.5) : color;
    if (speck(cell, 66) < 0.3 && far < 0.3) return off.y < 0.0 ? vec3(1.0, 0.88, 0.92) : vec3(0.91, 0.56, 0.69);
    float side = off.x + off.y;
    return side < -0.5 ? vec3(0.50, 0.68, 0.30) : side < 0.5 ? vec3(0.31, 0.55, 0.28) : vec3(0.20, 0.42, 0.29);
}

vec3 bed(vec3 land, vec2 at, Edges edges, Borders borders, int biome) {
    float up = bank_above(at);
    if (up > 0.0) {
        vec3 earth = mix(vec3(0.42, 0.31, 0.28), land, 0.3);
        float clod = speck(ivec2(at) / ivec2(3, 2), 5) - 0.5;
        return mix(earth, vec3(0.10, 0.10, 0.19), clamp(up / 8.0 + 0.3 * clod, 0.0, 1.0));
    }
    float level = edges.depth * 0.17 - 0.05 + 0.16 * hills(at, 512.0).z;
    vec3 shallow = mix(water_color(borders, 2), water_color(borders, 4), 0.12);
    vec3 deep = water_color(borders, 3), color = mix(shallow, deep, clamp(floor(level * 5.0) / 4.0, 0.0, 1.0));
    return biome <= gloamfen ? lilies(color, at, edges.depth, deep) : color;
}

// --- what the country lays over it ---

const int snowy = 4;

// How much of it lies on a biome's open grass.
const float amounts[12] = float[12](0.55, 0.62, 0.62, 0.62, 0.66, 0.60, 0.60, 0.60, 0.62, 0.60, 0.58, 0.60);

vec3 covered(vec3 color, vec2 at, int material, float rim, Country country) {
    vec2 corner = covers_at + vec2(float(country.biome & 3), float(country.biome >> 2)) * 256.0;
    vec2 off = country.biome == snowy ? vec2(0.0) : piece_at(at);  // snow would show the cuts
    vec4 laid = painted(corner + mod(at + off, 256.0));  // alpha is its height
    float amount = amounts[country.biome] + 0.5 * hills(at, 4096.0).z + 0.25 * hills(at, 1024.0).w;
    amount *= smoothstep(0.5, 0.85, country.share);
    if (material == forest) amount -= 0.12;
    if (material == rock) amount -= (country.biome == snowy ? 0.15 : 0.38) + 0.4 * smoothstep(9.0, 3.0, rim);
    if (material == road) amount -= 0.28 + 0.02 * rim;
    return laid.a > max(1.0 - amount, 0.05) ? mix(laid.rgb / laid.a, color, 0.13) : color;
}

// Waves keep the shore bare in places.
vec3 strand(vec3 color, vec2 at, Edges edges, Country country) {
    float away = -edges.water;  // pixels
    float bare = 6.0 + 4.0 * blade_at(at) + 8.0 * hills(at, 1024.0).z + 4.0 * hills(at, 256.0).w;
    if (away > min(bare, 8.5) * smoothstep(0.0, 0.1, edges.depth)) return color;
    const vec3 dry = vec3(0.56, 0.47, 0.35);
    vec3 sand = mix(mix(dry, dyed(dry, country), 0.7), color, 0.4);
    float wet = away < 2.0 ? 0.74 : 1.0, pebble = speck(ivec2(at) >> 1, 81);
    return sand * wet * (pebble > 0.93 ? 1.25 : pebble < 0.08 ? 0.85 : 1.0);
}

// The mean colours of the surfaces.
const vec3 means[5] = vec3[5](vec3(0.0), vec3(0.231, 0.325, 0.227), vec3(0.184, 0.259, 0.208),
                              vec3(0.310, 0.337, 0.365), vec3(0.435, 0.376, 0.298));

vec3 open_ground(vec2 at, Edges edges, Country country) {
    int material = grass;
    float rim = 99.0;  // pixels to the nearest edge
    if (edges.forest > 0.0) material = forest;
    if (edges.rock > 0.0) material = rock, rim = edges.rock;
    if (edges.road > 0.0) material = road, rim = edges.road;
    else if (edges.road > -2.2) rim = -edges.road * 0.5;

    vec3 color = material == rock ? living_rock(at) : mix(surface(material, at), means[material], 0.21);  // calmer
    if (material == road && rim < 6.0) {  // tufts grow into it
        float worn = 2.0 + 4.0 * blade_at(at) + 5.0 * hills(at, 256.0).w;
        color = mix(color, surface(grass, at), rim < worn ? 0.75 : rim < worn + 1.5 ? 0.25 : 0.0);
    }
    if (material != rock && rim < 1.1) color = mix(color, vec3(0.057, 0.093, 0.08), 0.24);
    float own = material == road ? 0.4 : material == rock ? 0.2 : 0.0;  // stone keeps some of its colour
    color = covered(mix(dyed(color, country), color, own), at, material, rim, country);
    return material < rock && edges.depth > 0.0 ? strand(color, at, edges, country) : color;
}

// Stone that nobody dug through: faint strata that sink into the dark.
vec3 unexcavated(vec2 at) {
    vec3 stone = surface(rock, at) * vec3(0.64, 0.62, 0.69);
    float strata = hills(vec2(at.x * 0.5, at.y * 2.0 + 60.0 * hills(at, 2048.0).x), 1024.0).z;
    return stone * (0.24 + 0.14 * strata);
}

void main() {
    vec2 at = floor(custom.xy + share() * custom.zw) + 0.5;
    Tile tile = tile_at(tile_place(at));
    if (land_is_underground > 0.0 && (tile.kind == not_ready || tile.kind == rock)) {
        pixel = vec4(unexcavated(at), 1.0);
        return;
    }
    if (tile.kind == not_ready) {
        pixel = vec4(0.03, 0.04, 0.07, 1.0);
        return;
    }

    Edges edges = edges_at(at);
    Borders borders = borders_at(at);
    vec2 tufts = 45.0 * hills(at, 256.0).zw + 40.0 * hills(at, 128.0).xy + 24.0 * blade_at(at);
    Country country = country_of(borders_at(at + tufts));  // what grows there mingles along the borders
    vec3 color;
    if (tile.kind >= keep_wall) color = wall(at, tile, country);
    else if (edges.floor > 0.0) color = paving(at, band_at(at, tile));
    else color = open_ground(at, edges, country);

    if (edges.water > 0.0) color = bed(color, at, edges, borders, country.biome);
    else if (tile.kind < keep_wall) color = raised(color, at, tile, edges, country);

    float slow = clamp(0.5 + 0.7 * hills(at, 4096.0).w, 0.0, 1.0);
    pixel = vec4(color * mix(vec3(0.92, 0.95, 1.00), vec3(1.10, 1.05, 0.96), slow), 1.0);
}
