#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// Shows more about a control when the player stays on it for a moment.
class Tooltip {
public:
    // What the player points with. Keys point at a whole control, a pointer or a finger at a place.
    enum class By { keys, pointer, finger };
    void step(double real_seconds, Control* owner, By by, Vec2 at, Vec2 canvas);
    void hide() { plate_.reset(), waited_s_ = 0; }
    const Control* plate() const { return plate_.get(); }

private:
    Handle<> owner_;
    double waited_s_ = 0;
    std::unique_ptr<Control> plate_;
};

}
