#include "canvas.glsl"
#include "land.glsl"
#include "rock.glsl"
#include "crater.glsl"

// The floor of a burning crater (view/effects/crater_fires.hpp): melt glows between the slabs that are also there when
// it is cold, and collects where it is deepest.
uniform sampler2D fire_mask;
uniform vec2 mask_size;  // in pixels
uniform vec4 own_disk;
uniform vec4 hotter_disks[8];  // fires that overlap this one and hide it
uniform int hotter_count;
uniform float seconds_left;
uniform float heat;  // falls from 1 to 0 as it cools

const vec3 melt_ramp[7] = vec3[7](vec3(0.122, 0.063, 0.090), vec3(0.263, 0.082, 0.102), vec3(0.502, 0.125, 0.114),
                                  vec3(0.780, 0.239, 0.122), vec3(0.957, 0.447, 0.145), vec3(1.000, 0.722, 0.286),
                                  vec3(1.000, 0.933, 0.659));

void main() {
    vec2 at = floor(custom.xy + picture_uv() * custom.zw) + 0.5, here = at - custom.xy + more.xy;
    if (length(here - own_disk.xy) > own_disk.z) discard;
    for (int i = 0; i < hotter_count; ++i)
        if (length(here - hotter_disks[i].xy) < hotter_disks[i].z) discard;
    float burns = texture(fire_mask, here / mask_size).r + 0.16 * noise_at(at, 128.0).z;
    if (burns < 0.5) discard;

    Hollow hollow = hollow_at(here, at);
    float deep = clamp(hollow.inside / max(hollow.radius, 1.0), 0.0, 1.0);
    float flow = seconds_left * 9.0;
    Crag slab = slab_at(at, hollow);
    bool gap = slab.level < 0.95;
    float swell = 0.6 * noise_at(at + vec2(flow, -0.7 * flow), 256.0).z + 0.5 * noise_at(at - vec2(0.6, 1.0) * flow, 128.0).w;
    float level = (gap ? 4.0 : 1.3) + 4.2 * (deep - 0.25) + 2.2 * swell + (slab.top && !gap ? -0.5 : 0.0);
    if (burns < 0.62) level -= 1.6;  // it cools from the rim inwards
    level -= 3.2 * (1.0 - heat);
    float cover = level > 1.4 ? 0.92 : 0.92 * heat;  // the crust cools first
    pixel = premultiplied(vec4(melt_ramp[int(clamp(level, 0.0, 6.0))], cover));
}
