#include "view/world/hunt_camera.hpp"

#include "game/content/lair_rooms.hpp"
#include "game/settings/display.hpp"

#include <cmath>
#include <utility>

namespace qf {

namespace {

constexpr float notch = 0.05f;          // zoom for one notch of a wheel; trackpads send parts of one
constexpr float pixels_per_notch = 20;  // that two fingers move on a touch screen
constexpr float response = 36;          // of the easing, per second
constexpr float settled = 0.0005f;
constexpr float recentered_per_pixel = 0.75f;
constexpr float recentering = 3.5f;    // per second, after a pause
constexpr float looks_s = 0.6f;        // the pause after a zoom
constexpr float nearest_to_edge = 56;  // that zooming may bring the hunter
constexpr float margin = 4;            // of ready ground around the view

Vec2 shortened(Vec2 vector, float by) {
    float length = glm::length(vector);
    return length > by ? vector * (1 - by / length) : Vec2(0);
}

bool alike(float a, float b) { return std::abs(a - b) < 1e-5f; }

// The middle of a view that stays inside `bounds`, or `larger` where the view is larger.
Vec2 kept_within(const Rect& bounds, Vec2 center, Vec2 half, Vec2 larger) {
    const Vec2 first = bounds.pos + half, last = bounds.end() - half;
    return {first.x < last.x ? std::clamp(center.x, first.x, last.x) : larger.x,
            first.y < last.y ? std::clamp(center.y, first.y, last.y) : larger.y};
}

bool holds(const Rect& outer, const Rect& inner) {
    return inner.pos.x >= outer.pos.x && inner.pos.y >= outer.pos.y && inner.end().x <= outer.end().x &&
           inner.end().y <= outer.end().y;
}

}

HuntCameraZoom::HuntCameraZoom(const World& world, bool touch)
    : world_(world), touch_(touch), requested_zoom_(display::hunt_zoom(touch)), zoom_(requested_zoom_) {
    camera_.zoom = zoom_;
}

// --- the player ---

float HuntCameraZoom::input_delta(const InputEvent& event) const {
    if (event.device < 0) return 0;
    switch (event.kind) {
        case InputEvent::Kind::wheel:
            return notch * (std::isfinite(event.amount) ? event.amount : std::copysign(1.0f, event.amount));
        case InputEvent::Kind::pan:
            return std::isfinite(event.moved.y) ? -notch * event.moved.y / pixels_per_notch : 0;
        case InputEvent::Kind::magnify:
            return std::isfinite(event.amount) && event.amount > 0 ? zoom_ * (event.amount - 1) : 0;
        default: return 0;
    }
}

void HuntCameraZoom::scroll(Vec2 point, float delta) {
    bool turns_back = (requested_zoom_ - zoom_) * delta < 0;
    float next = std::clamp((turns_back ? zoom_ : requested_zoom_) + delta, DisplaySettings::hunt_zoom_min,
                            DisplaySettings::hunt_zoom_max);
    if (next == requested_zoom_) return;
    if (!pivot_ || pivot_->point != point || glm::distance(camera_.to_canvas()(pivot_->world), point) > 1)
        pivot_ = Pivot{point, camera_.to_world(point)};
    requested_zoom_ = next;
    display::set_hunt_zoom(next);
}

// --- each frame ---

// When the zoom is changed in the options, the view eases there.
void HuntCameraZoom::apply_settings() {
    const float chosen = display::hunt_zoom(touch_);
    if (alike(chosen, requested_zoom_)) return;
    requested_zoom_ = chosen;
    pan_ = {0, 0};
    pivot_.reset();
}

void HuntCameraZoom::resize(Vec2 canvas, float window_scale) {
    camera_.canvas = canvas;
    camera_.window_scale = window_scale;
}

const Camera& HuntCameraZoom::follow(const Frame& frame) {
    apply_settings();
    Vec2 movement = before_ ? frame.focus - before_->focus : Vec2(0);
    Vec2 lookahead_before = before_ ? before_->lookahead : Vec2(0), pan_before = pan_;
    pan_ = shortened(pan_, recentered_per_pixel * glm::length(movement));
    since_zoom_s_ = is_zooming() ? 0 : since_zoom_s_ + frame.seconds;
    if (since_zoom_s_ > looks_s) pan_ *= std::exp(-recentering * frame.seconds);
    if (is_zooming() && frame.seconds > 0)
        ease_zoom(frame, movement + pan_ - pan_before + frame.lookahead - lookahead_before);
    keep_hunter_in_sight(frame);

    const Vec2 from = frame.focus + frame.lookahead, half = camera_.canvas * 0.5f / zoom_;
    const DungeonLayout* lair = world_.dungeon();
    const bool shows_rooms = lair && !lair->is_hall() && !frame.by_touch;
    if (!shows_rooms && into_lair_) pan_ = *std::exchange(into_lair_, std::nullopt) - from;
    const Vec2 pan = shows_rooms ? look_into_lair(*lair, from + pan_, half, frame) - from : pan_;
    const Vec2 center = from + in_sight(pan, frame) + frame.shake;
    Rect view = Rect{center - half, half * 2.0f}.grown(margin);
    Rect ready = world_.camera_terrain_bounds(frame.focus, view);
    bool nothing_ready = ready.size == Vec2(0);
    if (!nothing_ready || !before_) {  // else the camera stays until the ground is ready
        camera_.center = center;
        float zoom = zoom_;
        if (!nothing_ready && !holds(ready, view))
            zoom = stay_on_ready_ground(frame.focus, ready.grown(-margin));
        if (!alike(camera_.zoom, zoom)) camera_.zoom = zoom;
    }
    before_ = frame;
    camera_.snap();
    return camera_;
}

// The pivot travels with the camera's own motion, and the view moves so that it stays under the pointer.
void HuntCameraZoom::ease_zoom(const Frame& frame, Vec2 moved_by) {
    zoom_ += (requested_zoom_ - zoom_) * (1 - std::exp(-response * frame.seconds));
    if (std::abs(zoom_ - requested_zoom_) < settled) zoom_ = requested_zoom_;
    if (!pivot_) return;
    pivot_->world += moved_by;
    Vec2 center = pivot_->world - (pivot_->point - camera_.canvas * 0.5f) / zoom_;
    pan_ = center - frame.focus - frame.lookahead - frame.shake;
}

void HuntCameraZoom::keep_hunter_in_sight(const Frame& frame) {
    constexpr float eagerness = 9;
    const Rect clear = frame.clear.size == Vec2(0) ? Rect{{0, 0}, camera_.canvas} : frame.clear;
    const float share = before_ ? 1 - std::exp(-eagerness * frame.seconds) : 1;
    clear_ = {lerp(clear_.pos, clear.pos, share), lerp(clear_.size, clear.size, share)};
    pan_ = in_sight(pan_, frame);
}

Vec2 HuntCameraZoom::in_sight(Vec2 pan, const Frame& frame) const {
    const Vec2 edge = glm::min(Vec2(nearest_to_edge), clear_.size * 0.5f), middle = camera_.canvas * 0.5f;
    const Vec2 least = (middle - clear_.end() + edge) / zoom_, most = (middle - clear_.pos - edge) / zoom_;
    return glm::clamp(pan, least - frame.lookahead, most - frame.lookahead);
}

// Shows a whole room, wherever the hunter stands in it, and glides to the next one. The earth around the
// rooms stays out of view, unless the player zooms out. On touch screens the view follows the hunter instead:
// in the corner of a room, they would fight below the player's thumbs.
Vec2 HuntCameraZoom::look_into_lair(const DungeonLayout& lair, Vec2 center, Vec2 half, const Frame& frame) {
    constexpr float glides = 5, earth = 48;
    auto with_far_wall = [](const TileRect& floor) {
        const Rect ground = pixels_of(floor);
        return Rect{ground.pos - Vec2(0, lair_wall), ground.size + Vec2(0, lair_wall)};
    };
    center.y = kept_within(with_far_wall(lair.bounds()).grown(earth), center, half, center).y;
    if (const DungeonLayout::Stage* stage = lair.stage_at(tile_of(frame.focus))) {
        const Rect room = with_far_wall(stage->room);
        center = kept_within(room, center, half, room.center());
    }
    if (!into_lair_) into_lair_ = before_ ? camera_.center : center;
    return *into_lair_ = lerp(*into_lair_, center, 1 - std::exp(-glides * frame.seconds));
}

// Moves the view onto ready ground, and returns the zoom at which it fits there.
float HuntCameraZoom::stay_on_ready_ground(Vec2 focus, const Rect& ready) {
    float zoom = std::max({zoom_, camera_.canvas.x / ready.size.x, camera_.canvas.y / ready.size.y});
    Vec2 half = camera_.canvas * 0.5f / zoom, first = ready.pos + half;
    Vec2 center = glm::clamp(camera_.center, focus - half, focus + half);
    camera_.center = glm::clamp(center, first, glm::max(ready.end() - half, first));
    return zoom;
}

}
