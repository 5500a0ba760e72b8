#pragma once

#include <memory>

namespace qf {

// An OpenGL ES 3.0 context without a window, current as long as it exists. For the workbench and for tests: a
// renderer created after it draws the same as in a window. Software rendering is enough.
class Offscreen {
public:
    Offscreen();
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    explicit operator bool() const;  // false if OpenGL isn't available; the log says why
    // Waits until everything is drawn. Call it after each picture when drawing many: pending work takes
    // memory.
    void finish() const;

private:
    struct Context;
    std::unique_ptr<Context> context_;
};

}
