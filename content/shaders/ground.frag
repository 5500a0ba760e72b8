#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "ground.glsl"

// Dry ground. Water moves, which costs more, so it is drawn on top only where there is some (lake.frag, lava.frag).
void main() {
    Spot spot = spot_here();
    float pale = 1.0 + 0.3 * spot.shore.g * (1.0 - daylight());  // paths stay visible at night
    show_lit(kept(spot.exact) * pale, spot, 0.0);
}
