#include "canvas.glsl"

// Night over what has been drawn: as bright as the moon and the lights make it.
uniform vec4 moonlight;

vec2 to_world(vec2 at) {
    at -= view.camera_origin;
    float area = view.camera_x.x * view.camera_y.y - view.camera_x.y * view.camera_y.x;
    return vec2(at.x * view.camera_y.y - at.y * view.camera_y.x, at.y * view.camera_x.x - at.x * view.camera_x.y) / area;
}

void main() {
    const float brightest = 1.35;
    vec2 at = floor(to_world(share() * view.extent)) + 0.5;
    vec3 light = moonlight.rgb, haze = vec3(0.0);
    for (int i = 0; i < view.light_count; ++i) {
        vec4 lamp = view.lights[2 * i];  // place, radius, energy
        float far = length((at - lamp.xy) * vec2(1.0, 1.35)) / lamp.z;
        float falloff = max(1.0 - far, 0.0);
        vec3 shed = view.lights[2 * i + 1].rgb * falloff * falloff * lamp.w;
        light += shed;
        haze += shed * falloff * falloff * 0.06;
    }
    light *= brightest / max(brightest, light.r);  // close to a fire colours stay what they are
    pixel = vec4(screen_here().rgb * light + haze, 1.0);
}
