#include "engine/ui/scroll.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

constexpr float bar_width = 4, bar_gap = 3, least_thumb = 12, notch_step = 24;

float Scroll::range() const { return std::max(content_length_ - length(rect_.size), 0.0f); }

void Scroll::scroll_to(float offset) {
    offset_ = std::floor(std::max(offset, 0.0f) + 0.5f);
    changed();
    if (on_scroll_) on_scroll_();
}

bool Scroll::move(Way way) {
    bool level = way == Way::left || way == Way::right;
    bool back = way == Way::up || way == Way::left;
    if (level != sideways_ || (back ? offset_ <= 0 : offset_ >= range())) return false;
    scroll_to(std::min(offset_ + (back ? -step_ : step_), range()));
    return true;
}

void Scroll::reveal(Rect canvas_rect) {
    Rect view = this->canvas_rect();
    float from = length(canvas_rect.pos - view.pos), to = from + length(canvas_rect.size),
          size = length(view.size);
    if (from < 0) scroll_to(offset_ + from);
    else if (to > size) scroll_to(offset_ + std::min(to - size, from));
}

void Scroll::pull(Vec2 moved) { scroll_to(std::min(offset_ - length(moved), range())); }

bool Scroll::press(Vec2 at) {
    Rect here = canvas_rect();
    if (range() <= 0 || !bar(here).grown(1).contains(at)) return false;
    Rect grip = thumb(here);
    grabbed_at_ = grip.contains(at) ? length(at - grip.pos) : length(grip.size) / 2;
    dragging_ = true;
    drag(at);
    return true;
}

void Scroll::drag(Vec2 at) {
    Rect here = canvas_rect();
    float way = length(here.size) - length(thumb(here).size);
    if (way > 0) scroll_to(std::min((length(at - here.pos) - grabbed_at_) / way * range(), range()));
}

bool Scroll::wheel(Vec2, float notches) {
    float to = std::clamp(offset_ - notches * notch_step, 0.0f, range());
    if (to == offset_) return false;  // whatever this stands in may go on
    scroll_to(to);
    return true;
}

bool Scroll::command(Command command, bool) {
    auto way = way_of(command);
    if (way) return focused() && move(*way);
    float page = length(rect_.size) * 0.8f;
    switch (command) {
        case Command::page_up: return wheel({}, page / notch_step);
        case Command::page_down: return wheel({}, -page / notch_step);
        default: return false;
    }
}

float Scroll::content_width() const {
    return sideways_ ? 0 : Control::content_width() + bar_gap + bar_width;
}

float Scroll::content_height(float width) const {
    if (!sideways_) return 0;
    return Control::content_height(std::max(width, Control::content_width())) + bar_gap + bar_width;
}

void Scroll::arrange() {
    Vec2 inner = rect_.size;
    auto measure = [&] {
        float width = sideways_ ? std::max(inner.x, Control::content_width()) : inner.x;
        content_length_ = sideways_ ? width : Control::content_height(inner.x);
    };
    measure();
    if (range() > 0) {
        (sideways_ ? inner.y : inner.x) -= bar_gap + bar_width;
        measure();
    }
    offset_ = std::min(offset_, range());
    (sideways_ ? inner.x : inner.y) = std::max(content_length_, length(rect_.size));
    Vec2 moved = sideways_ ? Vec2(-offset_, 0) : Vec2(0, -offset_);
    for (const auto& child : children_)
        if (child->visible()) child->place({moved, inner});
}

void Scroll::resume(const Control& before) {
    auto& scroll = static_cast<const Scroll&>(before);
    offset_ = scroll.offset_;
    dragging_ = scroll.dragging_;
    grabbed_at_ = scroll.grabbed_at_;
}

Rect Scroll::bar(Rect at) const {
    if (sideways_) return {{at.pos.x, at.end().y - bar_width}, {at.size.x, bar_width}};
    return {{at.end().x - bar_width, at.pos.y}, {bar_width, at.size.y}};
}

Rect Scroll::thumb(Rect at) const {
    Rect track = bar(at);
    float whole = length(track.size);
    float size = std::max(std::floor(whole * whole / std::max(content_length_, 1.0f)), least_thumb);
    float from = range() > 0 ? std::floor((whole - size) * offset_ / range()) : 0;
    if (sideways_) return {track.pos + Vec2(from, 0), {size, track.size.y}};
    return {track.pos + Vec2(0, from), {track.size.x, size}};
}

void Scroll::draw_over(Canvas& canvas, Rect at) const {
    if (range() <= 0) return;
    theme().look("ScrollTrack").box[State::normal].draw(canvas, bar(at));
    bool lit = dragging_ || focus_shown() || (hovered() && bar(canvas_rect()).grown(1).contains(pointer_));
    theme().look("ScrollThumb").box[lit ? State::hover : State::normal].draw(canvas, thumb(at));
}

}
