/*
 * Describes a screen's controls to scripts: the named ones with their visible places, and the one
 * that has the focus.
 */
#include "engine/app/control_screen.hpp"

namespace qf {

std::vector<NamedControl> ControlScreen::named_controls() const {
    std::vector<NamedControl> named;
    controls.for_each([&](const ui::Control& control) {
        Rect seen = control.visible_rect();
        // Controls without any visible area are left out, since they offer no place to click.
        if (!control.name().empty() && seen.size.x > 0 && seen.size.y > 0)
            named.push_back({control.name(), seen});
    });
    return named;
}

std::vector<std::string> ControlScreen::state_lines() const {
    const ui::Control* focus = controls.focused();
    if (!focus) return {"focus none"};
    return {"focus " + std::string(focus->name().empty() ? focus->shown_text() : focus->name())};
}

}
