#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// Tells more about the control that the player stays at, after a moment.
class Tooltip {
public:
    // Where the player is: keys are at a whole control, a pointer or a finger rests at a place of it.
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
