/*
 * Translates key and gamepad events into the commands that controls understand, and the direction
 * commands into a Way. Both functions are plain lookups without state, and an input that has no
 * meaning here gives nullopt.
 */
#include "engine/ui/command.hpp"

#include "engine/input/event.hpp"

namespace qf::ui {

std::optional<Way> way_of(Command command) {
    // Relies on up, down, left and right coming first in Command, in the same order as in Way. A
    // command inserted before or between them would break both this test and the cast.
    if (command > Command::right) return std::nullopt;
    return static_cast<Way>(command);  // the first four commands are the four directions
}

std::optional<Command> command_of(const InputEvent& event) {
    // While Alt is held no key counts, so Alt+Enter isn't an accept. Shift only matters for Tab,
    // where it reverses the direction.
    if (event.kind == InputEvent::Kind::key && !event.alt) switch (event.key) {
            case Key::up: return Command::up;
            case Key::down: return Command::down;
            case Key::left: return Command::left;
            case Key::right: return Command::right;
            case Key::tab: return event.shift ? Command::previous : Command::next;
            case Key::enter:
            case Key::pad_enter:
            case Key::space: return Command::accept;
            case Key::escape: return Command::cancel;
            case Key::page_up: return Command::page_up;
            case Key::page_down: return Command::page_down;
            case Key::home: return Command::home;
            case Key::end: return Command::end;
            default: return std::nullopt;
        }
    if (event.kind == InputEvent::Kind::pad_button) switch (event.pad_button) {
            case PadButton::up: return Command::up;
            case PadButton::down: return Command::down;
            case PadButton::left: return Command::left;
            case PadButton::right: return Command::right;
            case PadButton::a: return Command::accept;
            case PadButton::left_shoulder: return Command::previous_tab;
            case PadButton::right_shoulder: return Command::next_tab;
            case PadButton::b:
            case PadButton::start: return Command::cancel;
            default: return std::nullopt;
        }
    return std::nullopt;
}

}
