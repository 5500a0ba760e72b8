#pragma once

#include "engine/input/event.hpp"
#include "engine/ui/interface.hpp"

namespace qf::ui {

// Operates controls like a player.
struct Player {
    Interface& controls;
    int device = 0;

    bool send(InputEvent event) {
        event.device = device;
        controls.overlay_input(event);
        if (!event.taken) controls.control_input(event);
        return event.taken;
    }
    bool tap(Key key) {
        bool taken = send({.kind = InputEvent::Kind::key, .pressed = true, .key = key});
        send({.kind = InputEvent::Kind::key, .pressed = false, .key = key});
        return taken;
    }
    bool button(Vec2 place, bool pressed) {
        return send({.kind = InputEvent::Kind::mouse_button,
                     .pressed = pressed,
                     .button = MouseButton::left,
                     .place = place});
    }
    void move(Vec2 place, Vec2 moved = {0, 0}) {
        send({.kind = InputEvent::Kind::mouse_move, .place = place, .moved = moved});
    }
    bool click(Vec2 place) {
        bool taken = button(place, true);
        button(place, false);
        return taken;
    }
    bool click(std::string_view name) {
        controls.settle();
        return click(controls.find(name)->canvas_rect().center());
    }
    bool shows(std::string_view text) const {
        bool found = false;
        controls.for_each([&](const Control& control) { found |= control.shown_text() == text; });
        return found;
    }
    std::string focus() const { return controls.focused() ? controls.focused()->name() : ""; }
};

}
