#include "canvas.glsl"

void main() { pixel = drawn(); }
