#pragma once

#include <optional>

namespace qf {
struct InputEvent;
}

namespace qf::ui {

enum class Way { up, down, left, right };

// What keys and gamepads can tell controls to do.
enum class Command {
    up,
    down,
    left,
    right,
    next,
    previous,
    accept,
    cancel,
    page_up,
    page_down,
    home,
    end,
    previous_tab,  // these four switch visible tabs, wherever the focus is
    next_tab,
    previous_subtab,
    next_subtab
};

std::optional<Way> way_of(Command command);
std::optional<Command> command_of(const InputEvent& event);  // from a key or a gamepad button

}
