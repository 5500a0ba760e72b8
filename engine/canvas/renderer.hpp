#pragma once

#include "engine/canvas/canvas.hpp"

#include <memory>
#include <vector>

namespace qf {

// How the canvas fits into the window: its aspect ratio is kept, and black bars fill the rest.
struct Stretch {
    Vec2i window{1280, 720};     // in pixels, as reported by the window system
    Vec2 canvas{640, 360};       // logical pixels; the developer consoles use more
    bool integer_scale = false;  // only 1x, 2x, 3x ...
    // Draws one pixel per logical pixel, then enlarges the frame: faster on slow machines.
    bool at_canvas_size = false;

    float factor() const;                     // window pixels per logical pixel
    Rect area() const;                        // the canvas's place in the window, in whole pixels
    Vec2 to_canvas(Vec2 window_point) const;  // for the mouse position
};

struct Pixels {
    Vec2i size{0, 0};
    std::vector<std::uint8_t> rgba;  // starting at the upper left corner, premultiplied

    Color at(int x, int y) const;
};

// Draws frames into the window. Its OpenGL ES 3.0 context must be current the whole time:
//
//     Canvas& canvas = renderer.begin(stretch);
//     screen.draw(canvas);
//     renderer.end();
//     SDL_GL_SwapWindow(window);
class Renderer {
public:
    Renderer();
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    Canvas& begin(const Stretch& stretch, Color background = {0, 0, 0});
    void end();

    Pixels read() const;  // the last frame as shown in the window; also works without a window

    // Counts of the last frame.
    struct Statistics {
        int draw_calls = 0, pieces = 0, triangles = 0;
    };
    Statistics statistics() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}
