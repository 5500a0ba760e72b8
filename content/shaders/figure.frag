#include "canvas.glsl"
#include "dye.glsl"

// A dressed hunter in the interface, without the light of the world.
void main() {
    vec4 shown = default_pixel();
    pixel = shown.a < 0.004 ? shown : vec4(in_their_dye(shown.rgb / shown.a, normal_at(uv, fwidth(uv)).w), 1.0) * shown.a;
}
