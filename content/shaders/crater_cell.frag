#include "canvas.glsl"
#include "land.glsl"
#include "edges.glsl"
#include "rock.glsl"
#include "crater.glsl"

// A meteor's crater, drawn once into the stored ground (view/world/crater_art.hpp): burnt earth around a rim, steep
// walls, and a floor of broken stone.

// Soot and clods around the crater, in rays over the grass.
vec4 thrown_out(vec2 at, Hollow hollow, Country country) {
    float reach = 0.42 * hollow.radius + 6.0, away = -hollow.inside / reach;
    if (away > 1.0) return vec4(0.0);
    vec2 around = vec2(atan(hollow.inwards.y, hollow.inwards.x) * 163.0, 30.0);  // about 1024 for a full circle
    float ray = 0.5 + noise_at(around, 256.0).z, grain = random_at(ivec2(floor(at)) >> 1, 41);
    float soot = (1.0 - away) * (0.55 + 0.7 * ray) + 0.3 * (grain - 0.5);
    vec4 clod = rubble(at, 2.0 + 8.0 * away);
    if (clod.a > 0.0 && away < 0.75 && ray > 0.35) return burnt(clod.r > 0.5 ? 5.0 : clod.r > 0.3 ? 4.0 : 1.0, country, 1.0);
    return soot > 0.85 ? burnt(2.0, country, 0.85) : soot > 0.55 ? burnt(1.0, country, 0.5) : vec4(0.0);
}

// Light comes from the upper left: the wall on that side is in shadow, the opposite one is lit.
vec4 wall(vec2 at, Hollow hollow, float down, Country country) {
    float lit = dot(-hollow.inwards, vec2(0.45, 0.89));  // 1 in the south-east
    float crack = random_at(ivec2(floor(vec2(atan(hollow.inwards.y, hollow.inwards.x) * 0.35 * hollow.radius, 0.0))), 43);
    float level = 2.9 + 1.9 * lit + 1.1 * (crack - 0.5) - 1.3 * down * (1.0 - 0.5 * lit);
    if (abs(down - 0.35 - 0.3 * crack) < 0.07) level += 0.9;  // a ledge
    return burnt(level, country, 1.0);
}

vec4 floor_of_it(vec2 at, Hollow hollow, float high, Country country) {
    float deep = (hollow.inside - high) / max(hollow.radius - high, 1.0);
    Crag slab = slab_at(at, hollow);
    float level = 0.7 + 0.85 * slab.level + 0.9 * noise_at(at, 256.0).x - 1.1 * deep;
    bool in_shade = dot(hollow.inwards, vec2(0.45, 0.89)) > 0.2;  // in the shadow of the upper left wall
    if (in_shade && hollow.inside < high + 5.0) level -= 1.4;
    return burnt(level, country, 1.0);
}

// Rock that still stands keeps its shape under soot.
vec4 scorched(vec2 at, Country country) {
    return burnt(noise_at(at, 256.0).x + noise_at(at, 64.0).z > 0.2 ? 1.0 : 0.0, country, 1.0);
}

void main() {
    vec2 at = floor(custom.xy + picture_uv() * custom.zw) + 0.5, here = at - custom.xy + more.xy;
    Tile tile = tile_at(tile_place(at));
    if (tile.kind == not_ready || tile.kind >= keep_wall) discard;
    Hollow hollow = hollow_at(here, at);
    if (hollow.inside < -0.5 * hollow.radius - 6.0) discard;
    Edges edges = edges_at(at);
    if (edges.water > -1.5) discard;
    Country country = country_of(borders_at(at));

    // The far wall faces the camera and is fully visible; the near one is hidden by its rim.
    float high = clamp(0.2 * hollow.radius, 3.0, 22.0) * (0.75 + 0.6 * hollow.inwards.y);
    high = max(high, 2.0);
    bool solid = edges.rock > 0.0 && edges.road <= 0.0;
    vec4 shown;
    if (solid && hollow.inside > 0.0) shown = scorched(at, country);
    else if (hollow.inside < 0.0) shown = thrown_out(at, hollow, country);
    else if (hollow.inside < 1.6) shown = burnt(5.6 - 1.5 * hollow.inwards.y, country, 1.0);  // the rim
    else if (hollow.inside < high) shown = wall(at, hollow, hollow.inside / high, country);
    else shown = floor_of_it(at, hollow, high, country);
    pixel = shown * (solid ? 0.45 : 1.0);
}
