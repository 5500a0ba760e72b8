#include "canvas.glsl"
#include "land.glsl"
#include "edges.glsl"

// What the light must know of a piece of ground. Of water: how far its shore lies, how deep it is, and whether it is
// hot. Of land, where the first is 0: how much of it is a path.
void main() {
    vec2 at = floor(custom.xy + share() * custom.zw) + 0.5;
    pixel = vec4(0.0, 0.0, 0.0, 1.0);
    Edges edges = edges_at(at);
    if (tile_at(tile_place(at)).kind == not_ready) return;
    if (edges.water <= 0.0) {
        pixel.g = smoothstep(0.0, 4.0, edges.road) * (1.0 - land_is_underground);
        return;
    }
    if (bank_above(at) > 0.0) return;
    vec3 foam = water_color(borders_at(at), 4);
    pixel.rgb = vec3(edges.water / 20.0, edges.depth / 8.0, foam.r - foam.b > 0.5);
}
