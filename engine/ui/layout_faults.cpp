/*
 * Walks the tree of controls once to report those out of reach and to collect the ones with text
 * or for pressing. These are then checked for cut text, for sticking out of their panel and, pair
 * by pair, for overlaps. The tree must not change meanwhile, as the collected pointers refer to
 * its controls. An empty result means that none of these checks found anything.
 */
#include "engine/ui/layout_faults.hpp"

#include "engine/ui/containers.hpp"
#include "engine/ui/scroll.hpp"

#include <fmt/format.h>

namespace qf::ui {

static bool matters(const Control& control) { return !control.shown_text().empty() || control.pressable(); }

// "Back", or for a control without a name, its text and its nearest named ancestor.
static std::string name_of(const Control& control) {
    if (!control.name().empty()) return control.name();
    const Control* above = control.parent();
    while (above && above->name().empty()) above = above->parent();
    // Gives, for example, "Save" in Options for an unnamed button inside a control named Options.
    const std::string text =
        control.shown_text().empty() ? "a panel" : fmt::format("\"{}\"", control.shown_text());
    return text + (above ? " in " + above->name() : "");
}

static bool within(Rect inner, Rect outer) {
    constexpr float hair = 0.5f;
    Rect room = outer.grown(hair);
    return inner.pos.x >= room.pos.x && inner.pos.y >= room.pos.y && inner.end().x <= room.end().x &&
           inner.end().y <= room.end().y;
}

// Whether the player can bring the whole control into view.
static bool reachable(const Control& control, Rect canvas) {
    Rect rect = control.canvas_rect();
    for (const Control* above = control.parent(); above; above = above->parent()) {
        auto* scroll = dynamic_cast<const Scroll*>(above);
        if (!scroll) continue;
        Rect view = scroll->canvas_rect();
        // Scrolling can bring any height into view, so the vertical place is replaced by a line of
        // no height at the top of the view: a row at y 900 in a view from 100 to 300 is tested at
        // 100. The horizontal place still has to fit, and the scroll itself must be reachable,
        // which also covers nested scrolls.
        rect = {{rect.pos.x, view.pos.y}, {rect.size.x, 0}};
        return within(rect, view) && reachable(*scroll, canvas);
    }
    return within(rect, canvas);
}

// The inside of the panel behind it, with one pixel of tolerance. Returns nothing for controls in a scroll.
static std::optional<Rect> plate_below(const Control& control) {
    for (const Control* above = control.parent(); above; above = above->parent()) {
        // The walk goes upwards, so a scroll counts just when it lies between the control and its
        // nearest panel. What it holds may extend past the panel and be scrolled into view.
        if (dynamic_cast<const Scroll*>(above)) return std::nullopt;
        if (auto* plate = dynamic_cast<const Panel*>(above))
            return plate->look().box[State::normal].margin.inside(plate->canvas_rect()).grown(1);
    }
    return std::nullopt;
}

// The modal control it belongs to, or the root: popups may cover other controls.
static const Control* ground_of(const Control& control) {
    // Starts at the control itself, so a modal control is its own ground.
    const Control* above = &control;
    while (above->parent() && !above->is_modal()) above = above->parent();
    return above;
}

std::vector<std::string> layout_faults(const Interface& controls) {
    std::vector<std::string> faults;
    std::vector<const Control*> all;
    const Rect canvas = controls.rect();
    controls.for_each([&](const Control& control) {
        if (matters(control)) all.push_back(&control);
        // Panels without text are tested for reach, but stay out of `all`: they lie behind other
        // controls and would overlap them.
        if (!matters(control) && !dynamic_cast<const Panel*>(&control)) return;
        if (const Rect place = control.canvas_rect(); !reachable(control, canvas))
            faults.push_back(
                fmt::format("{}: is outside the visible area, from {:.0f}, {:.0f} to {:.0f}, {:.0f}",
                            name_of(control), place.pos.x, place.pos.y, place.end().x, place.end().y));
    });
    for (std::size_t i = 0; i < all.size(); ++i) {
        const Control& one = *all[i];
        // Overlaps are judged by the visible parts, so rows scrolled out of view don't collide
        // with what is drawn there.
        Rect place = one.canvas_rect(), seen = one.visible_rect();
        if (one.cuts_text())
            faults.push_back(fmt::format("{}: its text is cut off: \"{}\"", name_of(one), one.shown_text()));
        if (const auto plate = plate_below(one); plate && !within(place, *plate))
            faults.push_back(fmt::format("{}: extends beyond its panel", name_of(one)));
        // Starting after i reports each pair once.
        for (std::size_t j = i + 1; j < all.size(); ++j) {
            const Control& other = *all[j];
            Vec2 shared = seen.clipped_to(other.visible_rect()).size;
            // Shared strips thinner than a pixel come from rounding or touching edges. A control
            // inside the other one, such as a label in a button, is meant to cover it, and so is a
            // popup with another ground.
            if (shared.x < 1 || shared.y < 1 || other.inside(one) || ground_of(one) != ground_of(other))
                continue;
            faults.push_back(fmt::format("{}: overlaps {}", name_of(one), name_of(other)));
        }
    }
    return faults;
}

}
