#include "screens/hunt/touch_controls.hpp"

#include "view/kit/theme.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float stick_radius = 34, dead_zone = 0.15f, aims_from = 9;  // pixels of the canvas

}

bool TouchControls::take(const InputEvent& event, Vec2 canvas) {
    using Kind = InputEvent::Kind;
    if (event.kind != Kind::touch && event.kind != Kind::drag) return false;
    used_ = true;
    if (event.kind == Kind::touch && event.pressed) return press(event, canvas);
    const bool ours =
        stick_finger_ == event.finger ||
        std::ranges::any_of(buttons_, [&](const Button& button) { return button.finger == event.finger; });
    if (event.kind == Kind::drag)
        follow(event, canvas);
    else
        lift(event.finger);
    return ours;
}

bool TouchControls::press(const InputEvent& event, Vec2 canvas) {
    for (Button& button : buttons_) {
        if (button.finger || glm::distance(event.place, canvas - button.from_corner) > button.radius)
            continue;
        button.finger = event.finger;
        act(button.action, 1);
        return true;
    }
    const bool for_stick = event.place.x < canvas.x * 0.42f && event.place.y > canvas.y * 0.45f;
    if (!for_stick || stick_finger_) return false;
    stick_finger_ = event.finger;
    stick_at_ = event.place;
    return true;
}

void TouchControls::follow(const InputEvent& event, Vec2 canvas) {
    if (stick_finger_ == event.finger) push_stick((event.place - stick_at_) / stick_radius);
    for (Button& button : buttons_)
        if (button.finger == event.finger) button.pulled = event.place - (canvas - button.from_corner);
}

void TouchControls::lift(int finger) {
    if (stick_finger_ == finger) {
        stick_finger_.reset();
        push_stick({0, 0});
    }
    for (Button& button : buttons_) {
        if (button.finger != finger) continue;
        button.finger.reset();
        button.pulled = {0, 0};
        act(button.action, 0);
    }
}

void TouchControls::let_go() {
    if (stick_finger_) lift(*stick_finger_);
    for (const Button& button : buttons_)
        if (button.finger) lift(*button.finger);
}

void TouchControls::push_stick(Vec2 way) {
    stick_ = way / std::max(glm::length(way), 1.0f);
    if (glm::length(stick_) < dead_zone) stick_ = {0, 0};
    if (stick_ != Vec2(0)) walked_ = direction_of(stick_);
    act("move_right", std::max(stick_.x, 0.0f));
    act("move_left", std::max(-stick_.x, 0.0f));
    act("move_down", std::max(stick_.y, 0.0f));
    act("move_up", std::max(-stick_.y, 0.0f));
}

// As an event, so that a cast which waits may take it.
void TouchControls::act(std::string_view action, float strength) {
    input_.send({.kind = InputEvent::Kind::action,
                 .pressed = strength > 0,
                 .device = InputEvent::emulated,
                 .amount = strength,
                 .text = std::string(action)});
}

std::optional<Vec2> TouchControls::aim() const {
    if (!used_) return std::nullopt;
    const Vec2 pulled = buttons_[0].pulled;
    return glm::length(pulled) > aims_from ? direction_of(pulled) : walked_;
}

void TouchControls::draw(Canvas& canvas) const {
    if (!used_) return;
    auto knob = [&](Vec2 at, float radius, bool down) {
        canvas.disk(at, radius, ProtoTheme::panel_bg.with_alpha(down ? 0.65f : 0.4f));
        canvas.ring(at, radius, (down ? ProtoTheme::lumen : ProtoTheme::brass_light).with_alpha(0.8f),
                    {.width = 1.5f});
    };
    const Vec2 rest(62, canvas.size().y - 62), base = stick_finger_ ? stick_at_ : rest;
    knob(base, stick_radius, false);
    knob(base + stick_ * stick_radius, 13, stick_finger_.has_value());
    for (const Button& button : buttons_) {
        const Vec2 at = canvas.size() - button.from_corner;
        knob(at, button.radius, button.finger.has_value());
        const float size = button.radius * 0.4f;
        if (button.action == "attack") {
            canvas.line(at + Vec2(-size, size), at + Vec2(size, -size), ProtoTheme::pale, {.width = 2.5f});
            canvas.line(at + Vec2(-size, 0), at + Vec2(0, size), ProtoTheme::pale, {.width = 2});
        } else {
            for (float x : {-0.5f, 0.5f}) {
                const std::array<Vec2, 3> arrow{at + Vec2(x - 0.5f, -1) * size, at + Vec2(x + 0.5f, 0) * size,
                                                at + Vec2(x - 0.5f, 1) * size};
                canvas.polyline(arrow, ProtoTheme::pale, {.width = 2});
            }
        }
    }
}

}
