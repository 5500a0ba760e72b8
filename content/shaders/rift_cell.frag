#include "canvas.glsl"
#include "land.glsl"
#include "rock.glsl"

// A rift torn open by a great spell, drawn once into the stored ground (view/world/crater_art.hpp).
// more: position relative to its centre, half its length, 1 if it runs from north to south.

// The edge's distance from the middle line: straight segments between teeth, and pointed ends.
float edge_at(float along, float half_length, int salt) {
    const float tooth = 6.0;
    float place = along / tooth, u = along / half_length;
    int i = int(floor(place));
    float out_there = mix(random_at(ivec2(i, salt), 51), random_at(ivec2(i + 1, salt), 51), fract(place));
    return (5.4 + 4.6 * out_there) * max(1.0 - abs(u * u * u), 0.0);
}

// Thin cracks beyond its ends and along its sides.
bool cracks(float along, float across, float half_length, int salt) {
    float beyond = abs(along) - half_length + 3.0;
    if (beyond > 0.0) return beyond < 16.0 && abs(across - 0.35 * beyond * sign(along) - 2.0 * sin(0.5 * along)) < 0.8;
    int i = int(floor(along / 11.0));
    float lean = 2.0 * random_at(ivec2(i, salt), 53) - 1.0, reach = 9.0 + 8.0 * random_at(ivec2(i, salt), 54);
    float off = along - (float(i) + 0.5) * 11.0 - lean * (abs(across) - 7.0) * 0.6;
    return abs(across) < reach && abs(off) < 0.6;
}

void main() {
    vec2 at = floor(custom.xy + picture_uv() * custom.zw) + 0.5, here = at - custom.xy + more.xy;
    bool upright = more.w > 0.5;
    float along = upright ? here.y : here.x, across = upright ? here.x : here.y;
    int salt = int(floor(at.x - here.x)) + 3 * int(floor(at.y - here.y));
    across += 2.0 * sin(0.19 * along + float(salt));  // it winds a little
    float from_far = across + edge_at(along, more.z, salt), from_near = edge_at(along, more.z, salt + 1) - across;
    Country country = country_of(borders_at(at));
    pixel = vec4(0.0);
    if (min(from_far, from_near) < 0.0) {
        if (min(from_far, from_near) > -1.4 && abs(along) < more.z) pixel = burnt(from_near < 0.0 ? 6.0 : 5.2, country, 1.0);
        else if (cracks(along, across, more.z, salt)) pixel = burnt(0.0, country, 0.85);
        return;
    }
    // If it runs from west to east, the far wall is visible; otherwise the one that faces the light.
    float down = upright ? from_near : from_far, high = upright ? 2.5 : 4.0;
    float grain = random_at(ivec2(floor(along / 2.0), salt), 55);
    high += 2.0 * grain - 0.5;
    float level = down < high ? 4.0 - 3.0 * down / high + 1.2 * (grain - 0.5) : -1.0;
    pixel = level < 0.0 ? vec4(0.024, 0.020, 0.043, 1.0) : burnt(level, country, 1.0);
}
