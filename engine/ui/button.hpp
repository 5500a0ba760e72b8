#pragma once

#include "engine/ui/control.hpp"

namespace qf::ui {

// Something to press with a pointer, a finger, a key or a gamepad. It shows a text, a picture, or child
// controls.
class Button : public Fluent<Button> {
public:
    explicit Button(std::string_view text = "", std::string_view look = "Button");

    Button& text(std::string_view text);
    const std::string& text() const { return text_; }
    Button& icon(const Picture& picture, Vec2 size = {0, 0});  // in its own size unless one is given
    Button& align_text(Align align) { return align_ = align, *this; }
    Button& shortened() { return shortens_ = true, changed(), *this; }

    Button& on_press(std::function<void()> handler) { return on_press_ = std::move(handler), *this; }
    Button& on_toggle(std::function<void(bool on)> handler) {
        return on_toggle_ = std::move(handler), toggles(on_);
    }
    // Each press switches it on or off.
    Button& toggles(bool on = false) { return toggles_ = true, on_ = on, *this; }
    // One of a group: switching it on switches the others off.
    Button& choice(std::string_view group, bool on = false);
    // Acts when it is pressed down, and repeatedly while it is held.
    Button& repeats() { return repeats_ = true, allows_quick_presses(); }
    // Ignores the second press of a double-click, even by key.
    Button& pays_once() { return second_ = SecondPress::nothing, *this; }
    // For actions that are easily undone.
    Button& allows_quick_presses() { return second_ = SecondPress::any, *this; }

    bool is_toggle() const { return toggles_; }
    bool on() const { return on_; }
    void set_on(bool on);  // without calling the handlers
    void act();            // as if it had been pressed
    virtual State state() const;

    bool press(Vec2 at) override;
    void drag(Vec2 at) override;
    void release(Vec2 at, bool inside) override;
    bool command(Command command, bool repeated) override;
    void command_released() override { down_ = false; }
    void hold(double real_seconds) override;
    void focus_changed(bool focused) override { down_ = down_ && focused; }

    SecondPress second_press() const override { return second_; }
    bool pressable() const override { return true; }
    std::string_view shown_text() const override { return text_; }
    bool cuts_text() const override;
    bool shows_whole_text() const override { return missing_room() <= 0; }

protected:
    Sides margins() const override { return look().box[State::normal].margin; }
    float content_width() const override;
    float content_height(float width) const override;
    void draw(Canvas& canvas, Rect at) const override;
    void draw_over(Canvas& canvas, Rect at) const override;
    void copy_state(const Control& before) override;
    virtual bool mark_at_end() const { return false; }
    virtual bool mark_on() const { return on_; }
    virtual float caption_width() const;

    std::string text_;
    Align align_ = Align::center;
    bool toggles_ = false, on_ = false;

private:
    float beside_text() const;   // the width taken from the text by mark and icon
    float missing_room() const;  // how much wider it must be to show the whole text

    Picture icon_;
    Vec2 icon_size_{0, 0};
    std::function<void()> on_press_;
    std::function<void(bool)> on_toggle_;
    std::string group_;
    bool shortens_ = false, repeats_ = false, down_ = false;
    SecondPress second_ = SecondPress::same;
    double repeat_wait_s_ = 0;
};

// A box to tick, in front of its text.
class CheckBox : public Fluent<CheckBox, Button> {
public:
    explicit CheckBox(std::string_view text, bool on = false);
};

// A switch at the end of its text.
class Switch : public Fluent<Switch, Button> {
public:
    explicit Switch(std::string_view text, bool on = false);

protected:
    bool mark_at_end() const override { return true; }
};

}
