#pragma once

#include "engine/base/geometry.hpp"
#include "engine/input/input.hpp"
#include "engine/ui/text_target.hpp"

#include <any>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace qf {

class Canvas;

// The time since the last frame.
struct FrameTime {
    double real_seconds = 0;  // real time
    double seconds = 0;       // the same, scaled or stopped by the screen's time scale
    float share = 0;          // where this frame is between the last fixed step and the next, 0 to 1
};

// The next screen to show: its name, and the data it needs. The program creates it.
struct Next {
    std::string screen;
    std::any with;
};

// A control that scripts can name, and its place on the canvas.
struct NamedControl {
    std::string name;
    Rect place;
};

// A screen fills the window; only one is shown at a time. In each frame it receives the input events (in the
// three passes of InputListener), then runs as many fixed steps as are due, then one frame step, and then
// draws. Only drawing is mandatory.
class Screen : public InputListener {
public:
    virtual ~Screen() = default;

    // 1/60 s of game time. It takes more real time when the game is slowed down.
    virtual void fixed_step(double /*real_seconds*/) {}
    virtual void frame_step(const FrameTime&) {}
    virtual void draw(Canvas& canvas) = 0;
    virtual float time_scale() const { return 1; }
    // The text field that has the focus, if any: devices without a keyboard then show one on the screen.
    virtual std::optional<ui::TextTarget> text_target() const { return std::nullopt; }
    virtual void leave() {}  // the last call, before another screen opens or the program ends

    // For scripts of the workbench: controls that can be clicked by name, and lines that describe the current
    // state.
    virtual std::vector<NamedControl> named_controls() const { return {}; }
    virtual std::vector<std::string> state_lines() const { return {}; }

    // The screen changes at the end of the frame, so the caller can finish its work. Until then, the screen
    // gets no more input: what its controls stand for may already be gone.
    void go(std::string_view screen, std::any with = {}) {
        next_ = Next{std::string(screen), std::move(with)};
    }
    void quit() { go(""); }
    bool wants_input() const final { return !next_; }
    std::optional<Next> take_next() { return std::exchange(next_, std::nullopt); }

private:
    std::optional<Next> next_;
};

}
