#pragma once

#include "engine/input/event.hpp"
#include "game/world/world.hpp"
#include "view/world/camera.hpp"

#include <optional>

namespace qf {

// The place and the zoom of the hunt's camera. A zoom keeps what is under the pointer there; soon the view
// comes back to the hunter. The camera never shows ground that isn't ready: until it is, it zooms in.
class HuntCameraZoom {
public:
    explicit HuntCameraZoom(const World& world, bool touch = false);
    bool began_by_touch() const { return touch_; }  // this decides the default zoom

    // --- the player ---
    float input_delta(const InputEvent& event) const;  // how far the event zooms in; mostly 0
    void scroll(Vec2 point, float delta);  // about that point of the canvas; the zoom is kept in the settings
    bool is_zooming() const { return zoom_ != requested_zoom_; }

    // --- each frame ---
    struct Frame {
        Vec2 focus{0, 0};      // the hunter
        Vec2 lookahead{0, 0};  // towards the pointer
        Vec2 shake{0, 0};
        float seconds = 0;
        Rect clear;             // of the canvas: where no plate hides the hunter; empty: all of it
        bool by_touch = false;  // the controls cover the lower corners of the canvas
    };
    const Camera& follow(const Frame& frame);
    void resize(Vec2 canvas, float window_scale);  // when the window changed
    const Camera& camera() const { return camera_; }

private:
    struct Pivot {
        Vec2 point, world;  // this place of the world stays under the pointer
    };
    void apply_settings();
    void ease_zoom(const Frame& frame, Vec2 moved_by);
    void keep_hunter_in_sight(const Frame& frame);
    Vec2 in_sight(Vec2 pan, const Frame& frame) const;
    Vec2 look_into_lair(const DungeonLayout& lair, Vec2 center, Vec2 half, const Frame& frame);
    float stay_on_ready_ground(Vec2 focus, const Rect& ready);

    const World& world_;
    bool touch_;
    float requested_zoom_, zoom_;
    Camera camera_;
    Rect clear_;                     // eases to its new size when a plate appears
    Vec2 pan_{0, 0};                 // from the hunter to the middle of the view, left over from zooming
    std::optional<Vec2> into_lair_;  // the middle of the view, where there are rooms
    float since_zoom_s_ = 0;
    std::optional<Pivot> pivot_;
    std::optional<Frame> before_;
};

}
