#include "canvas.glsl"

// Only what shines by itself, as light.
void main() { pixel = vec4(0.7 * drawn().rgb * normal_at(uv, fwidth(uv)).w, 0.0); }
