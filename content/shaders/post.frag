#include "canvas.glsl"
#include "post.glsl"

void main() { pixel = framed(graded(lut_tex, lifted(screen_pixel().rgb))); }
