#include "engine/ui/button.hpp"

#include "engine/ui/interface.hpp"

#include <algorithm>
#include <cmath>
#include <utility>

namespace qf::ui {

constexpr double first_repeat_s = 0.4, next_repeat_s = 0.08;
constexpr float mark_gap = 5;

Button::Button(std::string_view text, std::string_view look) : text_(text) {
    use_look(look);
    focusable_ = stops_pointer_ = true;
}

Button& Button::text(std::string_view text) {
    if (text_ == text) return *this;
    text_ = text;
    changed();
    return *this;
}

Button& Button::icon(const Picture& picture, Vec2 size) {
    icon_ = picture;
    icon_size_ = size == Vec2(0) ? picture.size : size;
    changed();
    return *this;
}

Button& Button::choice(std::string_view group, bool on) {
    group_ = group;
    return toggles(on);
}

void Button::set_on(bool on) { on_ = on; }

// --- pressing ---

void Button::act() {
    if (!enabled()) return;
    auto press = on_press_;  // either may remove this button, and its handlers with it
    auto toggle = on_toggle_;
    if (!group_.empty()) {
        if (Interface* all = interface())
            all->for_each([&](Control& other) {
                auto* button = dynamic_cast<Button*>(&other);
                if (button && button != this && button->group_ == group_) button->on_ = false;
            });
        on_ = true;
    } else if (toggles_) {
        on_ = !on_;
    }
    bool on = on_;
    if (toggle) toggle(on);
    if (press) press();
}

bool Button::press(Vec2) {
    if (!enabled()) return true;
    down_ = true;
    repeat_wait_s_ = first_repeat_s;
    if (repeats_) act();
    return true;
}

void Button::drag(Vec2 at) { down_ = enabled() && visible_rect().contains(at); }

void Button::release(Vec2, bool inside) {
    bool was_down = std::exchange(down_, false);
    if (was_down && inside && !repeats_) act();
}

bool Button::command(Command command, bool repeated) {
    if (command != Command::accept) return false;
    if (repeated) return true;
    down_ = true;
    repeat_wait_s_ = first_repeat_s;
    act();
    return true;
}

void Button::hold(double real_seconds) {
    if (!repeats_ || !down_) return;
    repeat_wait_s_ -= real_seconds;
    if (repeat_wait_s_ > 0) return;
    repeat_wait_s_ = next_repeat_s;
    act();
}

void Button::copy_state(const Control& before) {
    auto& button = static_cast<const Button&>(before);
    down_ = button.down_;
    repeat_wait_s_ = button.repeat_wait_s_;
}

State Button::state() const {
    if (!enabled()) return State::disabled;
    if (down_) return State::pressed;
    if (on_ && toggles_) return hovered() ? State::hover_pressed : State::pressed;
    return hovered() ? State::hover : State::normal;
}

// --- appearance ---

float Button::caption_width() const { return text_width(text_, look().text_style()); }

float Button::beside_text() const {
    float width = 0;
    bool more = !text_.empty();
    if (look().mark.paint) width += look().mark.size.x + (more || icon_ ? mark_gap : 0);
    if (icon_) width += icon_size_.x + (more ? mark_gap : 0);
    return width;
}

float Button::content_width() const {
    float text = shortens_ ? 0 : std::ceil(caption_width());
    return std::max(Control::content_width(), beside_text() + text + margins().sum().x);
}

float Button::content_height(float width) const {
    float text = text_.empty() ? 0 : metrics(look().text_style()).line_height;
    float inner = std::max({text, icon_ ? icon_size_.y : 0, look().mark.paint ? look().mark.size.y : 0});
    return std::max(Control::content_height(width), inner + margins().sum().y);
}

float Button::missing_room() const {
    return caption_width() + beside_text() + margins().sum().x - rect().size.x;
}

bool Button::cuts_text() const { return !shortens_ && missing_room() > 1; }

void Button::draw(Canvas& canvas, Rect at) const {
    const State state = this->state();
    const Look& look = this->look();
    const Box& box = look.box[state];
    box.draw(canvas, at);

    Rect inner = box.margin.inside(at);
    auto middle = [&](float height) { return std::floor(inner.pos.y + (inner.size.y - height) / 2 + 0.5f); };
    if (look.mark.paint) {
        Vec2 size = look.mark.size;
        float x = mark_at_end() ? inner.end().x - size.x : inner.pos.x;
        look.mark.paint(canvas, {x, middle(size.y)}, state, mark_on());
        if (!mark_at_end()) inner.pos.x += size.x + mark_gap;
        inner.size.x -= size.x + mark_gap;
    }

    TextStyle style = look.text_style(state);
    std::string shown(text_);
    float icon_room = icon_ ? icon_size_.x + (shown.empty() ? 0 : mark_gap) : 0;
    if (shortens_) shown = qf::shortened(shown, style, inner.size.x - icon_room);
    float width = icon_room + text_width(shown, style);
    float x = inner.pos.x;
    if (align_ == Align::center) x += (inner.size.x - width) / 2;
    if (align_ == Align::right) x += inner.size.x - width;
    if (icon_) {
        Color tint = enabled() ? Color() : Color(0.6f, 0.6f, 0.6f, 0.7f);
        canvas.draw(icon_, {{std::floor(x + 0.5f), middle(icon_size_.y)}, icon_size_}, tint);
    }
    if (shown.empty()) return;
    TextMetrics font = metrics(style);
    canvas.text(shown, {x + icon_room, inner.pos.y + (inner.size.y - font.line_height) / 2 + font.ascent},
                style);
}

void Button::draw_over(Canvas& canvas, Rect at) const {
    if (focus_shown()) look().box[State::focus].draw(canvas, at);
}

CheckBox::CheckBox(std::string_view text, bool on) : Fluent(text, "CheckBox") {
    toggles(on);
    align_ = Align::left;
}

Switch::Switch(std::string_view text, bool on) : Fluent(text, "Switch") {
    toggles(on);
    align_ = Align::left;
}

}
