#pragma once

#include "engine/base/signal.hpp"
#include "engine/canvas/renderer.hpp"

#include <string>

namespace qf {

// The window, and other properties of the player's device. This base class is for programs without a window:
// it stores its settings and shows nothing. `Window` is the real one.
class Display {
public:
    enum class Mode { window, maximized, minimized, full_screen };

    explicit Display(Vec2i size = {1280, 720}) : size_(size) {}
    virtual ~Display() = default;

    // How the canvas fits into the window, from the next frame on.
    Vec2 canvas{640, 360};
    bool handheld = false;  // a phone or a tablet
    bool expands = false;   // a wider or taller window enlarges the canvas instead of showing bars
    bool integer_scale = false;
    bool at_canvas_size = false;
    Stretch stretch() const;

    // How much of each edge a notch or a system bar covers, in window pixels, as reported by phones and web
    // pages. Everything within `safe_area()` can be touched.
    struct Covered {
        float left = 0, top = 0, right = 0, bottom = 0;
    } covered;
    Rect safe_area() const;

    int frame_cap = 0;  // frames per second; 0: unlimited

    virtual bool has_window() const { return false; }
    virtual Vec2i size() const { return size_; }  // in pixels
    // In the desktop's units, which `usable_area` and `place` use, too. One can have several pixels.
    virtual Vec2i desktop_size() const { return size(); }
    virtual Mode mode() const { return full_ ? Mode::full_screen : Mode::window; }
    virtual bool has_full_screen() const { return true; }  // some phones and pages have none
    virtual void set_full_screen(bool full) { full_ = full; }
    // The screen without its bars and docks. `place` moves the window to a part of it.
    virtual Rect usable_area() const { return {{0, 0}, Vec2(size_)}; }
    virtual void place(Rect) {}
    virtual void fill_desktop() {}
    bool was_placed = false;  // once the program has placed the window, only the player moves it
    // The window has been hidden. In a browser, the page may be closed without any further event, so
    // listeners must save before they return.
    Signal<> went_to_background;
    virtual bool vsync() const { return false; }
    virtual void set_vsync(bool) {}

    virtual bool touch_screen() const { return false; }
    virtual void rumble(float /*weak*/, float /*strong*/, double /*seconds*/) {}
    // Opens http and https addresses in the player's browser. Returns false for all others, and if there is
    // no browser.
    bool open_address(const std::string& address);

protected:
    virtual bool browse(const std::string& /*address*/) { return false; }

private:
    Vec2i size_;
    bool full_ = false;
};

}
