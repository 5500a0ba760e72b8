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

// What went by since the last frame.
struct FrameTime {
    double real_seconds = 0;  // by the clock on the wall
    double seconds = 0;       // the same, slowed or stopped by the screen's time scale
    float share = 0;          // how far this picture lies between the last fixed step and the next, 0 to 1
};

// Where a screen wants to go: the name of another one, and what that one has to know. The program makes it.
struct Next {
    std::string screen;
    std::any with;
};

// A control that a script may name, and where it is on the canvas.
struct NamedControl {
    std::string name;
    Rect place;
};

// What fills the window: one screen at a time, and each replaces the last. A frame first hands it the events
// (in the three passes of InputListener), then as many fixed steps as are due, then one frame step, and then
// it draws. Everything here is optional but drawing.
class Screen : public InputListener {
public:
    virtual ~Screen() = default;

    // 1/60 s of the rules. More real time goes by meanwhile when they are slowed.
    virtual void fixed_step(double /*real_seconds*/) {}
    virtual void frame_step(const FrameTime&) {}
    virtual void draw(Canvas& canvas) = 0;
    virtual float time_scale() const { return 1; }
    // That the player has pressed to write in it: where there are no keys, some come on the screen.
    virtual std::optional<ui::TextTarget> text_target() const { return std::nullopt; }
    virtual void leave() {}  // the last call, before another screen comes and before the program ends

    // For scripts of the workbench: what can be clicked by name, and lines that say how things stand.
    virtual std::vector<NamedControl> named_controls() const { return {}; }
    virtual std::vector<std::string> state_lines() const { return {}; }

    // The change happens at the end of the frame, so whoever asks for it may finish what it does.
    void go(std::string_view screen, std::any with = {}) {
        next_ = Next{std::string(screen), std::move(with)};
    }
    void quit() { go(""); }
    std::optional<Next> take_next() { return std::exchange(next_, std::nullopt); }

private:
    std::optional<Next> next_;
};

}
