#include "canvas.glsl"
#include "land.glsl"
#include "light.glsl"
#include "ground.glsl"

// All that is dry. Water moves, which costs more, and is drawn over it where there is some (lake.frag, lava.frag).
void main() {
    Spot spot = spot_here();
    float pale = 1.0 + 0.3 * spot.shore.g * (1.0 - daylight());  // paths stay so at night
    show_lit(kept(spot.exact) * pale, spot, 0.0);
}
