#include "canvas.glsl"
#include "land.glsl"
#include "edges.glsl"

// What moving water must know of a piece of ground: how far its shore lies, how deep it is, and whether it is hot.
void main() {
    vec2 at = floor(custom.xy + share() * custom.zw) + 0.5;
    pixel = vec4(0.0, 0.0, 0.0, 1.0);
    Edges edges = edges_at(at);
    if (edges.water <= 0.0 || tile_at(tile_place(at)).kind == not_ready || bank_above(at) > 0.0) return;
    vec3 foam = water_color(borders_at(at), 4);
    pixel.rgb = vec3(edges.water / 20.0, edges.depth / 8.0, foam.r - foam.b > 0.5);
}
