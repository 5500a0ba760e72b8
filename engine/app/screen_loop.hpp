#pragma once

#include "engine/app/devices.hpp"
#include "engine/app/step_clock.hpp"
#include "engine/base/signal.hpp"

#include <functional>
#include <memory>

namespace qf {

// Shows one screen after another, frame by frame. Its owner sets the pace: a window runs it once per picture
// shown, a test or a headless host as fast as possible.
class ScreenLoop {
public:
    // Returns null if there is no such screen; the loop then ends.
    using Make = std::function<std::unique_ptr<Screen>(Next)>;

    ScreenLoop(Devices& devices, Make make);
    ~ScreenLoop();

    Signal<const FrameTime&> frame_began;  // for work that every screen needs, such as saving regularly

    void open(Next next);
    void frame(double real_seconds = step_seconds);
    void draw(Canvas& canvas);
    void end();

    bool running() const { return screen_ != nullptr; }
    Screen& screen() { return *screen_; }

private:
    Devices& devices_;
    Make make_;
    StepClock clock_;
    std::unique_ptr<Screen> screen_;
};

}
