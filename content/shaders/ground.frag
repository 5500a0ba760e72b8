#include "canvas.glsl"
#include "land.glsl"

// The ground under everything. Each pixel finds its tile, the material that lies there, and what the country lays over it.
// The painted cells end in steps of whole tiles; here materials meet along soft curves that pass between the tiles'
// centres.
uniform vec2 pavers_at, masonry_at, covers_at;  // pictures on the page of the surfaces

// A pixel of a painted cell, blended over one pixel of the window and never with its neighbours.
vec4 painted(vec2 corner, vec2 within, float side, float footprint) {
    vec2 seam = floor(within + 0.5);
    within = clamp(seam + clamp((within - seam) / clamp(footprint, 1e-4, 1.0), -0.5, 0.5), 0.5, side - 0.5);
    return textureLod(pages, vec3((corner + within) / vec2(textureSize(pages, 0).xy), float(layers.x) - 1.0), 0.0);
}

vec3 surface(int material, vec2 at, float footprint) {
    ivec2 place = tile_place(at);
    float phase = float((place.x & 7) + (place.y & 7) * 8);
    return painted(region.xy + vec2(float(material) * 64.0, phase * tile_size), mod(at, tile_size), tile_size, footprint).rgb;
}

// --- where materials end ---

// How far a pixel lies inside of each kind, in pixels; below 0 outside.
struct Edges {
    float forest, rock, road, floor, water;
    vec2 terraces;  // of mountains, above their foot
};

// A spline over the nine tiles around. At a tile's centre its own weight is more than a half, so every tile keeps its
// middle.
Edges edges_at(vec2 at, bool only_rock) {
    ivec2 place = tile_place(at);
    vec2 u = at / tile_size - vec2(place);
    vec3 across = vec3(0.5 * (1.0 - u.x) * (1.0 - u.x), 0.5 + u.x * (1.0 - u.x), 0.5 * u.x * u.x);
    vec3 down = vec3(0.5 * (1.0 - u.y) * (1.0 - u.y), 0.5 + u.y * (1.0 - u.y), 0.5 * u.y * u.y);
    float over_grass = 0.0, over_forest = 0.0, over_rock = 0.0, built = 0.0, wet = 0.0, high = 0.0;
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i) {
            Tile tile = tile_at(place + ivec2(i - 1, j - 1));
            float weight = across[i] * down[j];
            int kind = tile.kind == not_ready ? rock : tile.kind;
            if (kind >= forest) over_grass += weight;
            if (kind >= rock) over_forest += weight;
            if (kind >= road) over_rock += weight;
            if (kind >= keep_floor) built += weight;
            if (kind == water) wet += weight;
            if (kind == rock) high += weight * tile.depth;
        }
    vec2 off_center = u - 0.5;
    float still = smoothstep(0.02, 0.16, dot(off_center, off_center));  // no wobble where a tile has its middle
    float wobble = still * (0.16 * hills(at, 256.0).x + 0.09 * hills(at, 128.0).y);
    vec2 steps = vec2(high) - vec2(2.6, 5.0) + 1.5 * hills(at, 1024.0).xy + 0.5 * hills(at, 256.0).yx;
    return Edges((over_grass - 0.5 + wobble) * 20.0 + 5.0 * hills(at, 64.0).x, (over_forest - 0.5 + wobble) * 20.0,
                 (over_rock - 0.5 + wobble) * 20.0, (built - 0.5 + 0.3 * wobble) * 20.0,
                 (wet - 0.5 + wobble) * 20.0, steps * 13.0);
}

// --- high ground: a face in front, a lit lip, a shadow to its lower right ---

vec4 heights(vec2 at) {
    Edges edges = edges_at(at, true);
    float stone = min(edges.rock, -edges.road);
    return vec4(stone, min(vec2(stone), edges.terraces), 0.0);
}

// Pixels down to the foot of the face that this pixel belongs to; 99 for none.
float face_below(vec2 at, vec3 here) {
    float nearest = 99.0;
    vec3 before = here;
    for (float down = 4.0; down <= 16.0; down += 4.0) {
        vec3 there = heights(at + vec2(0.0, down)).xyz;
        for (int i = 0; i < 3; ++i)
            if (here[i] > 0.0 && before[i] > 0.0 && there[i] <= 0.0)
                nearest = min(nearest, down - 4.0 * there[i] / (there[i] - before[i]));
        if (nearest < 99.0) return nearest;
        before = there;
    }
    return nearest;
}

const vec3 stone_ramp[5] = vec3[5](vec3(0.13, 0.14, 0.23), vec3(0.20, 0.22, 0.32), vec3(0.29, 0.33, 0.41),
                                   vec3(0.40, 0.45, 0.49), vec3(0.62, 0.65, 0.62));

vec3 face(vec2 at, float below, float tall, vec3 top) {
    float level = 0.4 + 2.7 * below / tall + 1.1 * hills(vec2(at.x, at.y + below * 2.0), 128.0).x;
    if (abs(hills(vec2(at.x * 2.0, (at.y + below) * 0.25), 128.0).y) < 0.09) level -= 1.4;  // cracks
    return mix(stone_ramp[int(clamp(level, 0.0, 3.0))], top, 0.18);
}

// --- what the country lays over it ---

struct Laid { vec3 color; float height; };

Laid cover(Country country, vec2 at, float footprint) {
    vec2 corner = covers_at + vec2(float(country.biome & 3), float(country.biome >> 2)) * 128.0;
    vec4 found = painted(corner, mod(at, 128.0), 128.0, footprint);
    return Laid(found.rgb / max(found.a, 0.05), found.a);
}

// How much of it lies on a biome's open grass, and how far it creeps over forests, rocks and roads.
const float amounts[12] = float[12](0.55, 0.62, 0.62, 0.62, 0.66, 0.60, 0.60, 0.60, 0.62, 0.60, 0.58, 0.60);

void main() {
    vec2 at = custom.xy + share() * custom.zw;
    float footprint = custom.z / view.extent.x / view.window_scale;  // world pixels to one of the window
    vec2 dot_at = floor(at) + 0.5;                                    // edges are as coarse as the paintings
    ivec2 place = tile_place(dot_at);
    Tile tile = tile_at(place);
    if (tile.kind == not_ready) {
        pixel = vec4(0.03, 0.04, 0.07, 1.0);
        return;
    }

    Country country = country_at(dot_at);
    float calm = 0.2 + 0.5 * smoothstep(0.9, 2.2, footprint);         // busy paintings rest when seen from afar
    Edges edges = edges_at(dot_at, false);

    int material = grass;
    float rim = 99.0;                                                 // pixels to the nearest edge
    if (edges.forest > 0.0) material = forest;
    if (edges.rock > 0.0) material = rock, rim = edges.rock;
    if (edges.road > 0.0) material = road, rim = edges.road;
    else if (edges.road > -2.2) rim = min(rim, -edges.road * 0.5);

    vec3 color = surface(material, at, footprint);
    if (material == forest) color = mix(color, vec3(0.184, 0.259, 0.208), calm);
    if (material == rock) color = mix(color, vec3(0.310, 0.337, 0.365), calm);
    if (material == road) color = mix(color, vec3(0.435, 0.376, 0.298), calm);
    if (material == grass) color = mix(color, vec3(0.231, 0.325, 0.227), calm - 0.2);
    if (material == road && rim < 3.2) color = mix(color, surface(grass, at, footprint), rim < 1.4 ? 0.6 : 0.25);
    if (rim < 1.1) color = mix(color, vec3(0.057, 0.093, 0.08), 0.24);
    color = dyed(color, country);

    Laid laid = cover(country, at, footprint);
    float amount = amounts[country.biome] + 0.22 * hills(dot_at, 2048.0).z + 0.16 * hills(dot_at, 512.0).w;
    amount *= smoothstep(0.5, 0.85, country.share);
    if (material == forest) amount -= 0.12;
    if (material == rock) amount -= 0.2;
    if (material == road) amount -= 0.28 + 0.02 * rim;
    if (laid.height > 1.0 - amount) color = mix(laid.color, color, 0.12);

    float slow = clamp(0.5 + 0.7 * hills(dot_at, 4096.0).w, 0.0, 1.0);
    color *= mix(vec3(0.88, 0.94, 1.05), vec3(1.14, 1.07, 0.93), slow);
    pixel = vec4(color * sunlight(dot_at), 1.0);
}
