#pragma once

#include "engine/ui/control.hpp"
#include "engine/ui/text_target.hpp"

namespace qf::ui {

// One line of text that the player types. When the field gets the focus, everything is selected, so that the
// first letter replaces it.
class TextField : public Fluent<TextField> {
public:
    explicit TextField(std::string_view text = "");

    // Shown while it is empty.
    TextField& placeholder(std::string_view text) { return placeholder_ = text, *this; }
    TextField& at_most(std::size_t characters) { return most_ = characters, *this; }
    TextField& digits() { return digits_ = true, for_typing(Keyboard::digits); }  // only those and a minus
    TextField& for_typing(Keyboard keyboard) { return keyboard_ = keyboard, *this; }  // on touch screens
    TextField& clearable() { return clearable_ = true, *this; }  // with a small cross at its end
    TextField& align_text(Align align) { return align_ = align, *this; }
    TextField& on_change(std::function<void(const std::string&)> handler) {
        return on_change_ = std::move(handler), *this;
    }
    TextField& on_submit(std::function<void(const std::string&)> handler) {
        return on_submit_ = std::move(handler), *this;
    }

    const std::string& text() const { return text_; }
    void set(std::string_view text);  // without calling the handler; the caret goes to the end
    std::size_t caret() const { return caret_; }
    void put_caret(std::size_t character);

    bool press(Vec2 at) override;
    void drag(Vec2 at) override;
    bool command(Command command, bool repeated) override;
    bool type(const InputEvent& event) override;
    void focus_changed(bool focused) override;
    bool takes_text() const override { return enabled(); }
    Keyboard keyboard() const { return keyboard_; }
    bool takes_drags() const override { return focused(); }
    bool pressable() const override { return true; }

protected:
    float content_width() const override { return 50; }
    float content_height(float width) const override;
    void draw(Canvas& canvas, Rect at) const override;
    void copy_state(const Control& before) override;

private:
    float width_before(std::size_t character) const;
    float text_left(Rect inner) const;
    std::size_t character_at(Vec2 place) const;
    Rect cross(Rect at) const;
    void insert(std::string_view typed);
    void erase(std::size_t from, std::size_t to);
    void submit();

    std::string text_, placeholder_, submitted_;
    std::size_t caret_ = 0, most_ = 1000;  // in characters
    bool all_chosen_ = false;
    bool digits_ = false, clearable_ = false;
    Keyboard keyboard_ = Keyboard::text;
    Align align_ = Align::left;
    std::function<void(const std::string&)> on_change_, on_submit_;
};

}
