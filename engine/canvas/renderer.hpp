#pragma once

#include "engine/canvas/canvas.hpp"

#include <memory>
#include <vector>

namespace qf {

// How the canvas lies in the window: its aspect is kept, and black bars fill the rest.
struct Stretch {
    Vec2i window{1280, 720};     // in pixels, as the window system counts them
    Vec2 canvas{640, 360};       // logical pixels; the consoles ask for more
    bool integer_scale = false;  // only 1x, 2x, 3x ... instead of whatever fits
    // Drawn at one pixel to each logical one, then enlarged: light on slow machines.
    bool at_canvas_size = false;

    float factor() const;                     // window pixels to one logical pixel
    Rect area() const;                        // where the canvas lies in the window, in whole pixels
    Vec2 to_canvas(Vec2 window_point) const;  // for the pointer
};

struct Pixels {
    Vec2i size{0, 0};
    std::vector<std::uint8_t> rgba;  // from the upper left corner, premultiplied

    Color at(int x, int y) const;
};

// Draws frames into the window, whose OpenGL ES 3.0 context must be current from first to last:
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

    Pixels read() const;  // the last frame as the window shows it; without a window, too

    // Of the last frame.
    struct Statistics {
        int draw_calls = 0, pieces = 0, triangles = 0;
    };
    Statistics statistics() const;

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}
