// What every program of the canvas can use. A fragment shader writes `pixel`, premultiplied: opaque colours have alpha
// 1, added light has alpha 0. default_pixel() returns what the canvas itself would draw. A vertex shader calls
// show_at().

layout(std140) uniform View {
    vec2 extent;               // of the frame, in logical pixels
    float window_scale, time;  // time in seconds
    vec2 camera_x, camera_y, camera_origin;  // from world to logical pixels
    vec2 sun_direction;
    vec4 sun;                  // colour, and height from 0 to 1
    int light_count;
    vec4 lights[32];           // in pairs: place in the world, radius, energy; colour
} view;

// How the canvas draws a vertex; engine/canvas/recording.hpp has the same numbers.
const uint look_fill = 0u, look_picture = 1u, look_stroke = 2u, look_ring = 3u;
const uint soft_pixels = 16u, jagged_edge = 32u, added_light = 128u;

vec2 turned(vec2 p, float angle) {
    return vec2(cos(angle) * p.x - sin(angle) * p.y, sin(angle) * p.x + cos(angle) * p.y);
}
vec2 to_canvas(vec2 world) { return view.camera_x * world.x + view.camera_y * world.y + view.camera_origin; }

#ifdef VERTEX

layout(location = 0) in vec2 corner_place;
layout(location = 1) in vec2 corner_uv;
layout(location = 2) in vec4 corner_region;
layout(location = 3) in vec4 corner_color;
layout(location = 4) in uvec3 corner_layers;
layout(location = 5) in vec4 corner_custom;
layout(location = 6) in vec4 corner_more;

uniform vec2 mesh_x, mesh_y, mesh_origin;
uniform vec4 mesh_tint;

out vec2 uv;
out vec4 color, custom, more;
flat out vec4 region;
flat out uvec3 layers;

// The vertex's place, in logical pixels.
vec2 place() { return mesh_x * corner_place.x + mesh_y * corner_place.y + mesh_origin; }

// 0 to 1 across the picture.
vec2 picture_uv() { return (corner_uv - corner_region.xy / 8.0) / (corner_region.zw / 8.0); }

void show_at(vec2 place) {
    uv = corner_uv;
    region = corner_region / 8.0;
    color = corner_color * 8.0 * mesh_tint;
    layers = corner_layers;
    custom = corner_custom;
    more = corner_more;
    gl_Position = vec4(place / view.extent * 2.0 - 1.0, 0.0, 1.0);
}

#endif
#ifdef FRAGMENT

uniform sampler2DArray pages, normals;
uniform sampler2D picture;  // the texture or target to draw; only in variants with OWN_PICTURE defined
uniform sampler2D screen;   // what was drawn before Canvas::read_screen

in vec2 uv;                // pixels of the page
in vec4 color;             // not premultiplied; above 1 brightens
in vec4 custom, more;      // the eight numbers of this drawing call
flat in vec4 region;       // the picture's corner and size on its page
flat in uvec3 layers;      // colour, normal (both from 1, 0 for none), look
out vec4 pixel;

// 0 to 1 across the picture or quad.
vec2 picture_uv() { return (uv - region.xy) / region.zw; }

vec4 screen_pixel() { return texelFetch(screen, ivec2(gl_FragCoord.xy), 0); }

vec4 premultiplied(vec4 straight) { return vec4(straight.rgb * straight.a, straight.a); }

// Pixel art has hard pixels at any size: only their edges are blended, over one window pixel.
vec2 snap_to_pixels(vec2 at, vec2 footprint) {
    if ((layers.z & soft_pixels) == 0u) {
        vec2 seam = floor(at + 0.5);
        at = seam + clamp((at - seam) / clamp(footprint, 1e-4, 1.0), -0.5, 0.5);
    }
    return clamp(at, region.xy + 0.5, region.xy + region.zw - 0.5);
}

vec4 page_at(sampler2DArray array, uint layer, vec2 at, vec2 footprint) {
    return textureLod(array, vec3(snap_to_pixels(at, footprint) / vec2(textureSize(array, 0).xy), float(layer) - 1.0), 0.0);
}

// The picture's colour at a point of its page, premultiplied.
vec4 picture_at(vec2 at, vec2 footprint) {
#ifdef OWN_PICTURE
    return textureLod(picture, snap_to_pixels(at, footprint) / vec2(textureSize(picture, 0)), 0.0);
#else
    return layers.x == 0u ? vec4(1.0, 0.35, 0.7, 1.0) : page_at(pages, layers.x, at, footprint);
#endif
}

// The normal at a point, a unit vector (right, down, out of the picture); `w` is how much the pixel glows. Pictures
// without normals are flat.
vec4 normal_at(vec2 at, vec2 footprint) {
    if (layers.y == 0u) return vec4(0.0, 0.0, 1.0, 0.0);
    vec4 stored = page_at(normals, layers.y, at, footprint);
    return vec4(normalize(stored.xyz * 255.0 - 128.0 + vec3(0.0, 0.0, 1e-3)), stored.w);
}

// How much of this pixel is inside an edge. `away` is its distance from the edge, negative inside.
float inside(float away, float step) {
    if ((layers.z & jagged_edge) != 0u) return away < 0.0 ? 1.0 : 0.0;
    return clamp(0.5 - away / max(step, 1e-5), 0.0, 1.0);
}

float step_of(float value) { return length(vec2(dFdx(value), dFdy(value))); }

// How much of this pixel a stroke or ring covers.
// A stroke's custom: distance from its middle line, half its width, position along it, its length.
// A ring's custom: position relative to its centre, radius, half its width; more: gives the distance from the arc's
// ends.
float shape_coverage() {
    bool round = (layers.z & 15u) == look_ring;
    float aside = round ? length(custom.xy) - custom.z : custom.x;
    float half_width = round ? custom.w : custom.y;
    float beyond = max(-custom.z, custom.z - custom.w);
    if (round) beyond = more.x < 0.0 && custom.x > 0.0 ? -1e6 : more.x * abs(custom.y) - more.y * custom.x + more.z;
    float step = step_of(aside);
    return (inside(aside - half_width, step) - inside(aside + half_width, step)) * inside(beyond, step_of(beyond));
}

vec4 default_pixel() {
    uint look = layers.z & 15u;
    vec4 shown = premultiplied(color);
    if (look >= look_stroke) shown *= shape_coverage();
    if (look == look_picture) shown *= picture_at(uv, fwidth(uv));
    if ((layers.z & added_light) != 0u) shown.a = 0.0;
    return shown;
}

#endif
