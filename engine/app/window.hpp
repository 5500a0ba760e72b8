#pragma once

#include "engine/app/display.hpp"
#include "engine/ui/text_target.hpp"

#include <memory>

namespace qf {

class Input;
class ScreenLoop;

// A desktop window with its keyboard, mouse, gamepads and touch screen. If none can be opened, the program
// ends and says why.
class Window : public Display {
public:
    explicit Window(const std::string& title);
    ~Window() override;

    // Shows screens until the last one asks to quit or the player closes the window.
    void run(ScreenLoop& loop, Input& input);

    // Asks in a message box of the desktop, even when no screen is left, and waits for the answer. Returns
    // true only for `yes`, so also false if no box can be shown.
    bool ask(const std::string& text, std::string_view yes, std::string_view no);

    bool has_window() const override { return true; }
    Vec2i size() const override;
    Vec2i desktop_size() const override;
    Mode mode() const override;
    bool has_full_screen() const override;
    void set_full_screen(bool full) override;
    Rect usable_area() const override;
    void place(Rect rect) override;
    void fill_desktop() override;
    bool vsync() const override;
    void set_vsync(bool on) override;
    bool touch_screen() const override;
    void rumble(float weak, float strong, double seconds) override;

private:
    bool browse(const std::string& address) override;
    void update_keyboard(const std::optional<ui::TextTarget>& field);
    bool poll_events(Input& input);  // false: the player closed the window
    bool too_early() const;
    void wait_for_next_picture();

    struct Parts;
    std::unique_ptr<Parts> parts_;
    double next_picture_ = 0;
    std::optional<ui::TextTarget> text_target_;
};

}
