#pragma once

#include <memory>

namespace qf {

// An OpenGL ES 3.0 context without a window, current as long as it lives. For the workbench and for tests; a
// renderer made after it draws as it would in a window. Software rendering is enough.
class Offscreen {
public:
    Offscreen();
    ~Offscreen();
    Offscreen(const Offscreen&) = delete;
    Offscreen& operator=(const Offscreen&) = delete;

    explicit operator bool() const;  // false where there is no OpenGL at all; the log says why
    void finish() const;  // after each picture where many are drawn: what waits to be drawn takes memory

private:
    struct Context;
    std::unique_ptr<Context> context_;
};

}
