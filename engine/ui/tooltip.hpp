#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// Tells more about the control that the player stays at, after a moment.
class Tooltip {
public:
    // `owner` is where the player is: a pointer lies at a place, keys show the whole control.
    void step(double real_seconds, Control* owner, std::optional<Vec2> pointer, Vec2 canvas);
    void hide() { plate_.reset(), waited_s_ = 0; }
    const Control* plate() const { return plate_.get(); }

private:
    Handle<> owner_;
    double waited_s_ = 0;
    std::unique_ptr<Control> plate_;
};

}
