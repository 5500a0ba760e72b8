#include "canvas.glsl"

void main() { pixel = default_pixel(); }
