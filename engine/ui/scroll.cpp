#include "engine/ui/scroll.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ui {

constexpr float bar_width = 4, bar_gap = 3, min_thumb = 12, notch_step = 24;

float Scroll::range() const { return std::max(whole_height_ - rect_.size.y, 0.0f); }

void Scroll::scroll_to(float offset) {
    offset_ = std::floor(std::max(offset, 0.0f) + 0.5f);
    changed();
}

bool Scroll::move(Way way) {
    if (way == Way::up ? offset_ <= 0 : way != Way::down || offset_ >= range()) return false;
    scroll_to(std::min(offset_ + (way == Way::up ? -step_ : step_), range()));
    return true;
}

void Scroll::reveal(Rect canvas_rect) {
    Rect view = this->canvas_rect();
    float above = view.pos.y - canvas_rect.pos.y, below = canvas_rect.end().y - view.end().y;
    if (above > 0)
        scroll_to(offset_ - above);
    else if (below > 0)
        scroll_to(offset_ + std::min(below, -above));
}

void Scroll::pull(Vec2 moved) { scroll_to(std::min(offset_ - moved.y, range())); }

static bool shows_focusable(const Control& control) {
    return std::ranges::any_of(control.children(), [](const auto& child) {
        if (!child->visible()) return false;
        const Vec2 seen = child->takes_focus() ? child->visible_rect().size : Vec2(0);
        return (seen.x > 0 && seen.y > 0) || shows_focusable(*child);
    });
}

bool Scroll::takes_focus() const { return range() > 0 && !shows_focusable(*this); }

bool Scroll::press(Vec2 at) {
    Rect here = canvas_rect();
    if (range() <= 0 || !bar(here).grown(1).contains(at)) return false;
    Rect grip = thumb(here);
    grabbed_at_ = grip.contains(at) ? at.y - grip.pos.y : grip.size.y / 2;
    dragging_ = true;
    drag(at);
    return true;
}

void Scroll::drag(Vec2 at) {
    Rect here = canvas_rect();
    float way = here.size.y - thumb(here).size.y;
    if (way > 0) scroll_to(std::min((at.y - here.pos.y - grabbed_at_) / way * range(), range()));
}

bool Scroll::wheel(Vec2, float notches) {
    float to = std::clamp(offset_ - notches * notch_step, 0.0f, range());
    if (to == offset_) return false;  // its parents may scroll instead
    scroll_to(to);
    return true;
}

bool Scroll::command(Command command, bool) {
    float page = rect_.size.y * 0.8f;
    switch (command) {
        case Command::page_up: return wheel({}, page / notch_step);
        case Command::page_down: return wheel({}, -page / notch_step);
        default: return false;
    }
}

float Scroll::content_width() const { return Control::content_width() + bar_gap + bar_width; }

float Scroll::content_height(float width) const { return std::min(Control::content_height(width), highest_); }

void Scroll::arrange() {
    Vec2 inner = rect_.size;
    whole_height_ = Control::content_height(inner.x);
    if (range() > 0) {
        inner.x -= bar_gap + bar_width;
        whole_height_ = Control::content_height(inner.x);
    }
    offset_ = std::min(offset_, range());
    inner.y = std::max(whole_height_, rect_.size.y);
    for (const auto& child : children_)
        if (child->visible()) child->place({{0, -offset_}, inner});
}

void Scroll::copy_state(const Control& before) {
    auto& scroll = static_cast<const Scroll&>(before);
    offset_ = scroll.offset_;
    dragging_ = scroll.dragging_;
    grabbed_at_ = scroll.grabbed_at_;
}

Rect Scroll::bar(Rect at) const { return {{at.end().x - bar_width, at.pos.y}, {bar_width, at.size.y}}; }

Rect Scroll::thumb(Rect at) const {
    Rect track = bar(at);
    float whole = track.size.y;
    float size = std::max(std::floor(whole * whole / std::max(whole_height_, 1.0f)), min_thumb);
    float from = range() > 0 ? std::floor((whole - size) * offset_ / range()) : 0;
    return {track.pos + Vec2(0, from), {track.size.x, size}};
}

void Scroll::draw_over(Canvas& canvas, Rect at) const {
    if (range() <= 0) return;
    theme().look("ScrollTrack").box[State::normal].draw(canvas, bar(at));
    bool lit = dragging_ || focus_shown() || (hovered() && bar(canvas_rect()).grown(1).contains(pointer_));
    theme().look("ScrollThumb").box[lit ? State::hover : State::normal].draw(canvas, thumb(at));
}

}
