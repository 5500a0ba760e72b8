#include "engine/ui/slider.hpp"

#include "engine/ui/text_field.hpp"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace qf::ui {

// --- Slider ---

Slider::Slider(double lowest, double highest, double step, double value)
    : lowest_(lowest), highest_(highest), step_(step), value_(value) {
    use_look("Slider");
    focusable_ = stops_pointer_ = true;
}

void Slider::choose(double value) {
    if (step_ > 0) value = lowest_ + std::round((value - lowest_) / step_) * step_;
    value = std::clamp(value, lowest_, highest_);
    if (value == value_) return;
    value_ = value;
    auto tell = on_change_;
    if (tell) tell(value);
}

bool Slider::press(Vec2 at) {
    if (!enabled()) return true;
    dragging_ = true;
    drag(at);
    return true;
}

void Slider::drag(Vec2 at) {
    if (!dragging_) return;
    Rect here = canvas_rect();
    float grip = look().mark.size.x;
    double share = (at.x - here.pos.x - grip / 2) / std::max(here.size.x - grip, 1.0f);
    choose(lowest_ + std::clamp(share, 0.0, 1.0) * (highest_ - lowest_));
}

bool Slider::wheel(Vec2, float notches) {
    if (ignores_wheel_ || !enabled()) return false;
    choose(value_ + notches * step_);
    return true;
}

bool Slider::command(Command command, bool) {
    if (!enabled()) return false;
    switch (command) {
        case Command::left: return choose(value_ - step_), true;
        case Command::right: return choose(value_ + step_), true;
        case Command::home: return choose(lowest_), true;
        case Command::end: return choose(highest_), true;
        default: return false;
    }
}

float Slider::content_height(float) const { return look().mark.size.y + 2; }

void Slider::draw(Canvas& canvas, Rect at) const {
    bool lit = dragging_ || hovered() || focus_shown();
    State state = !enabled() ? State::disabled : lit ? State::hover : State::normal;
    const Box& track = look().box[state];
    Vec2 grip = look().mark.size;
    float height = std::max(track.margin.sum().y + track.border.sum().y, 1.0f);
    Rect line{{at.pos.x, std::floor(at.center().y - height / 2 + 0.5f)}, {at.size.x, height}};
    track.draw(canvas, line);

    double share = highest_ > lowest_ ? std::clamp((value_ - lowest_) / (highest_ - lowest_), 0.0, 1.0) : 0;
    float x = std::floor(at.pos.x + static_cast<float>(share) * (at.size.x - grip.x) + 0.5f);
    Rect filled{line.pos, {x - at.pos.x + std::floor(grip.x / 2), height}};
    theme().look("SliderFill").box[state].draw(canvas, filled);
    if (look().mark.paint)
        look().mark.paint(canvas, {x, std::floor(at.center().y - grip.y / 2 + 0.5f)}, state, true);
}

// --- SpinBox ---

SpinBox::SpinBox(int lowest, int highest, int value, int step)
    : Fluent(2.0f), lowest_(lowest), highest_(highest), value_(value) {
    add<Button>("−").min_size(18).repeats().on_press([this, step] { choose(value_ - step); });
    field_ = &add<TextField>(std::to_string(value)).digits().wide().min_size(34);
    field_->align_text(Align::center).on_submit([this](const std::string& text) {
        int typed = value_;
        std::from_chars(text.data(), text.data() + text.size(), typed);
        choose(typed);
        field_->set(std::to_string(value_));
    });
    add<Button>("+").min_size(18).repeats().on_press([this, step] { choose(value_ + step); });
}

void SpinBox::set(int value) {
    value_ = std::clamp(value, lowest_, highest_);
    field_->set(std::to_string(value_));
}

void SpinBox::choose(int value) {
    int before = value_;
    set(value);
    auto tell = on_change_;
    if (value_ != before && tell) tell(value_);
}

}
