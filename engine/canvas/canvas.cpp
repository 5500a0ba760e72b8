#include "engine/canvas/canvas.hpp"

#include "engine/canvas/gpu.hpp"
#include "engine/canvas/recording.hpp"
#include "engine/canvas/texture_data.hpp"

#include <algorithm>
#include <bit>

namespace qf {

Canvas::Canvas(Recording& recording, Vec2 size, float window_scale)
    : recording_(recording), size_(size), window_scale_(window_scale) {}

// --- state ---

void Canvas::transform(const Transform& more) { state_.transform = state_.transform * more; }
void Canvas::tint(Color more) { state_.tint = state_.tint * more; }
void Canvas::blend(Blend blend) { state_.blend = blend; }
void Canvas::soft(bool soft) { state_.soft = soft; }

void Canvas::depth(int depth) {
    state_.depth = depth;
    state_.foot_y = flat;
}

void Canvas::depth(StandingDepth depth, float foot_y) {
    state_.depth = depth.value;
    state_.foot_y = foot_y;
}

void Canvas::clip(Rect rect) {
    Vec2 a = state_.transform(rect.pos), b = state_.transform(rect.end());
    Vec2 from = glm::min(a, b);
    Rect narrow{from, glm::max(a, b) - from};
    Batch batch = recording_.batch(state_.batch);
    batch.clip = batch.clip ? narrow.clipped_to(*batch.clip) : narrow;
    state_.batch = recording_.batch_like(batch);
}

void Canvas::program(const Program* program) {
    Batch batch = recording_.batch(state_.batch);
    batch.program = program ? program->values() : nullptr;
    state_.batch = recording_.batch_like(batch);
}

void Canvas::view(const View& view) {
    recording_.view = view;
    recording_.lights.assign(view.lights.begin(), view.lights.end());
}

// By depth first, then by foot_y. The bits of a float sort like its value, once the sign bit is handled.
std::uint64_t Canvas::order() const {
    auto depth = static_cast<std::uint64_t>(std::clamp(state_.depth, -32768, 32767) + 32768);
    auto foot = std::bit_cast<std::uint32_t>(state_.foot_y + 0.0f);
    foot = foot & 0x80000000u ? ~foot : foot | 0x80000000u;
    return depth << 32 | foot;
}

float Canvas::pixel() const {
    float scale = std::min(glm::length(state_.transform.x), glm::length(state_.transform.y));
    return 1 / (window_scale_ * std::max(scale, 1e-3f));
}

// --- pictures ---

PackedVertex Canvas::filled(Color color) const {
    PackedVertex corner;
    corner.color = packed(color * state_.tint);
    corner.look = static_cast<std::uint8_t>((state_.blend == Blend::add ? added_light : 0) |
                                            (state_.soft ? soft_pixels : 0));
    corner.region = {0, 0, 8, 8};
    return corner;
}

PackedVertex Canvas::pictured(const Picture& picture, Color color) const {
    const Pages::Place page = recording_.gpu.pages.place(picture);
    PackedVertex corner = filled(page.is_loading ? Color(0, 0, 0, 0) : color);
    corner.layer = page.layers[0];
    corner.normal_layer = page.layers[1];
    corner.look |= static_cast<std::uint8_t>(Look::picture);
    corner.uv = page.corner;
    corner.region = packed(Rect{corner.uv + picture.pixels.pos, picture.pixels.size});
    return corner;
}

void Canvas::quad(const Transform& transform, Rect place, Rect uv, PackedVertex corner) {
    Vec2 right = transform.x * place.size.x, down = transform.y * place.size.y;
    std::array<PackedVertex, 4> corners{corner, corner, corner, corner};
    corners[0].place = transform(place.pos);
    corners[1].place = corners[0].place + right;
    corners[2].place = corners[1].place + down;
    corners[3].place = corners[0].place + down;
    corners[0].uv += uv.pos;
    corners[1].uv += Vec2(uv.pos.x + uv.size.x, uv.pos.y);
    corners[2].uv += uv.pos + uv.size;
    corners[3].uv += Vec2(uv.pos.x, uv.pos.y + uv.size.y);
    recording_.quad(order(), state_.batch, corners);
}

void Canvas::sprite(const Picture& picture, Vec2 place, const Sprite& how) {
    if (!picture) return;
    Transform at = state_.transform * Transform::move(place);
    if (how.turn != 0) at = at * Transform::turn(how.turn);
    Vec2 scale = how.flip ? Vec2(-how.scale.x, how.scale.y) : how.scale;
    at.x *= scale.x;
    at.y *= scale.y;
    PackedVertex corner = pictured(picture, how.tint);
    corner.custom = how.custom;
    quad(at, {-how.root.value_or(picture.root), picture.size}, picture.pixels, corner);
}

void Canvas::draw(const Picture& picture, Rect into, Color tint, bool flip) {
    if (!picture) return;
    Rect uv = picture.pixels;
    if (flip) uv = {{uv.end().x, uv.pos.y}, {-uv.size.x, uv.size.y}};
    quad(state_.transform, into, uv, pictured(picture, tint));
}

void Canvas::tile(const Picture& picture, Rect over, Color tint) {
    if (picture.size.x < 0.5f || picture.size.y < 0.5f) return;
    for (float y = 0; y < over.size.y; y += picture.size.y)
        for (float x = 0; x < over.size.x; x += picture.size.x) {
            Vec2 size = glm::min(picture.size, over.size - Vec2(x, y));
            draw(picture.part({{0, 0}, size}), {over.pos + Vec2(x, y), size}, tint);
        }
}

// --- prebuilt things, and custom programs ---

void Canvas::quads(const Program& program, std::span<const Quad> quads, const Picture& picture) {
    Scope scope = push();
    this->program(&program);
    PackedVertex corner = picture ? pictured(picture, {}) : filled({});
    Rect uv = picture ? picture.pixels : Rect{{0, 0}, {1, 1}};
    for (const Quad& one : quads) {
        corner.color = packed(one.color * state_.tint);
        corner.custom = one.custom;
        quad(state_.transform * one.transform, {{-0.5f, -0.5f}, {1, 1}}, uv, corner);
    }
}

void Canvas::mesh(const Mesh& mesh, const Program* program) {
    if (!mesh) return;
    Batch batch = recording_.batch(state_.batch);
    if (program) batch.program = program->values();
    batch.mesh = mesh.data();
    batch.mesh_transform = state_.transform;
    batch.mesh_tint = state_.tint;
    recording_.alone(order(), batch);
}

void Canvas::texture(const Texture& texture, Rect into, Color tint) {
    Scope scope = push();
    Batch batch = recording_.batch(state_.batch);
    batch.texture = texture.data();
    state_.batch = recording_.batch_like(batch);
    PackedVertex corner = filled(tint);
    Rect all{{0, 0}, Vec2(texture.size())};
    corner.look |= static_cast<std::uint8_t>(Look::picture) | (texture.data()->smooth ? soft_pixels : 0);
    corner.region = packed(all);
    quad(state_.transform, into, all, corner);
}

void Canvas::target(const RenderTarget& target, Rect into, Color tint) {
    texture(target.texture(), into, tint);
}

void Canvas::read_screen() {
    Batch batch;
    batch.reads_screen = true;
    recording_.alone(order(), batch);
}

Mesh Canvas::mesh_of(const std::function<void(Canvas&)>& draw) const {
    Recording recording(recording_.gpu);
    Canvas canvas(recording, size_, window_scale_);
    draw(canvas);
    return recording_.gpu.mesh_of(recording);
}

void Canvas::paint(const RenderTarget& target, const std::function<void(Canvas&)>& draw,
                   std::optional<Color> background) {
    Recording recording(recording_.gpu);
    Canvas canvas(recording, target.size(), target.scale());
    draw(canvas);
    recording_.gpu.draw(recording, *target.texture().data(), target.scale(), background);
}

}
