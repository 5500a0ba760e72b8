#include "screens/panels/open_panels.hpp"

namespace qf {

BlockingPanel* OpenPanels::top() const {
    auto open = std::ranges::find_if(panels_.rbegin(), panels_.rend(),
                                     [](const auto& panel) { return static_cast<bool>(panel); });
    return open == panels_.rend() ? nullptr : open->get();
}

void OpenPanels::close_all() {
    while (BlockingPanel* panel = top()) panel->close();
}

bool OpenPanels::take(InputEvent& event) {
    using Kind = InputEvent::Kind;
    BlockingPanel* panel = top();
    if (!panel) return false;
    const bool closes = event.pressed && !event.repeat && !controls_.wants_text() &&
                        actions_.matches(event, panel->toggled_by);
    if (closes)
        panel->close();
    else
        controls_.control_input(event);
    // Touches aren't taken: each is followed by a mouse event, which presses the control below the finger.
    event.taken |= event.kind != Kind::touch && event.kind != Kind::drag && event.kind != Kind::mouse_move;
    return true;
}

}
