#include "canvas.glsl"

void main() { show_at(place()); }
