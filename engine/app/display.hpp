#pragma once

#include "engine/base/signal.hpp"
#include "engine/canvas/renderer.hpp"

#include <string>

namespace qf {

// The window, and what else belongs to where the player sits. This one stands for a program without a window:
// it keeps what it is told and shows nothing. `Window` is the real one.
class Display {
public:
    enum class Mode { window, maximized, minimized, full_screen };

    explicit Display(Vec2i size = {1280, 720}) : size_(size) {}
    virtual ~Display() = default;

    // How the canvas lies in the window, from the next picture on.
    Vec2 canvas{640, 360};
    bool handheld = false;  // a phone or a tablet
    bool expands = false;   // a wider or taller window grows the canvas, instead of leaving bars
    bool integer_scale = false;
    bool at_canvas_size = false;
    Stretch stretch() const;

    // How much of each edge a notch or a bar of the system covers, in pixels of the window. A phone or a page
    // says it; fingers still reach all that lies in the clear area of the canvas.
    struct Covered {
        float left = 0, top = 0, right = 0, bottom = 0;
    } covered;
    Rect safe_area() const;

    int frame_cap = 0;  // pictures each second; 0: as many as there can be

    virtual bool has_window() const { return false; }
    virtual Vec2i size() const { return size_; }  // in pixels
    virtual Mode mode() const { return full_ ? Mode::full_screen : Mode::window; }
    virtual void set_full_screen(bool full) { full_ = full; }
    // The screen without its bars and docks, and where on it the window stands.
    virtual Rect usable_area() const { return {{0, 0}, Vec2(size_)}; }
    virtual void place(Rect) {}
    virtual void fill_desktop() {}
    bool was_placed = false;  // once it was given one, only the player moves it
    // Nobody sees the window now, and where it is the page of a browser, it may be gone for good without
    // another word. Whoever has something to save saves it before the call ends.
    Signal<> went_to_background;
    virtual bool vsync() const { return false; }
    virtual void set_vsync(bool) {}

    virtual bool touch_screen() const { return false; }
    virtual void rumble(float /*weak*/, float /*strong*/, double /*seconds*/) {}
    // In the player's browser. Only what begins with http or https: false for all else, and where there is
    // none.
    bool open_address(const std::string& address);

protected:
    virtual bool browse(const std::string& /*address*/) { return false; }

private:
    Vec2i size_;
    bool full_ = false;
};

}
