#include "canvas.glsl"

void main() { pixel = vec4(smoothstep(0.2, 0.7, picture_at(uv, fwidth(uv)).a)); }
