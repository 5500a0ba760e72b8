#include "canvas.glsl"
#include "land.glsl"
#include "edges.glsl"
#include "rock.glsl"

// Mountains, drawn over the rocks they consist of (view/world/palecrown_relief.hpp), and their shadows on open ground.
uniform sampler2D relief;  // height, light, weathering and strength of each tile
uniform vec2 relief_at;    // its first tile

vec4 texel(ivec2 tile) {
    tile &= 511;  // places repeat
    return any(greaterThanEqual(tile, textureSize(relief, 0))) ? vec4(0.0) : texelFetch(relief, tile, 0) * 255.0;
}

// Interpolates between four tiles, using only mountains or only the others; `part` is how much of the weight they have.
vec4 soft_texel(vec2 place, bool mountain, out float part) {
    vec2 off = fract(place - 0.5);
    ivec2 tile = ivec2(floor(place - 0.5));
    vec4 sum = vec4(0.0);
    part = 0.0;
    for (int i = 0; i < 4; ++i) {
        ivec2 beside = ivec2(i & 1, i >> 1);
        vec4 found = texel(tile + beside);
        if ((found.r > 0.0) != mountain) continue;
        vec2 near = mix(1.0 - off, off, vec2(beside));
        sum += found * near.x * near.y;
        part += near.x * near.y;
    }
    return sum / max(part, 1e-4);
}

void main() {
    vec2 at = floor(custom.xy + picture_uv() * custom.zw) + 0.5;
    vec2 place = at / tile_size - relief_at;
    vec4 own = texel(ivec2(floor(place)));
    float part;
    if (own.r == 0.0) {
        float dark = 0.8 * soft_texel(place, false, part).a / 255.0;
        pixel = vec4(vec3(0.025, 0.038, 0.071) * dark, dark);
        return;
    }
    vec4 stone = soft_texel(place, true, part);
    // Ragged, so that edges don't follow the tiles.
    float ragged = 0.62 + 0.16 * noise_at(at, 128.0).x + 0.06 * random_at(ivec2(at) >> 1, 11);
    float height = stone.r / 255.0, lit = clamp((stone.g - 132.0) / 80.0, -1.0, 1.0);
    Edges edges = edges_at(at);
    if (part < ragged || height < 0.04 || edges.water > 0.0) {
        pixel = vec4(0.0);
        return;
    }
    bool ridge = own.b > 127.0;
    float worn = (stone.b - (ridge ? 128.0 : 0.0)) / 122.0;
    Country country = country_of(borders_at(at));
    Crag crag = living_rock(at, edges.terrace > 0.0);
    float level = crag.level + 0.1 + 1.5 * lit + 1.2 * height - 0.8 * (1.0 - worn);
    vec3 color = rock_ramp[int(clamp(level, 0.0, 6.0))];
    color = mix(color, dyed(color, country), 0.55);
    float snow = height + 0.45 * lit + 0.35 * noise_at(at, 512.0).z - 0.7 * (1.0 - worn) - (ridge ? 0.75 : 0.12);
    if (crag.top && snow > 0.0) color = vec3(0.66, 0.74, 0.88) * clamp(0.60 + 0.07 * level, 0.45, 1.0);
    float solid = own.a / 255.0 * smoothstep(0.04, 0.10, height);
    pixel = vec4(color, 1.0) * solid;
}
