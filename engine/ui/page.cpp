#include "engine/ui/page.hpp"

#include "engine/ui/interface.hpp"
#include "engine/ui/nearest.hpp"

#include <limits>
#include <map>

namespace qf::ui {

void Page::entered() { build(); }

void Page::refresh() {
    Interface* all = interface();
    if (stale_ || !all) return;
    stale_ = true;
    all->later([self = Handle<Page>(this)] {
        if (self) self->rebuild();
    });
}

// Calls each(name, control) for all that stands in it; who has no name goes by its number among those.
template <class Each>
static void for_each_below(const Control& within, Each&& each) {
    int number = 0;
    auto walk = [&](auto& self, const Control& control) -> void {
        for (const auto& child : control.children()) {
            if (child->kept()) each(child->name().empty() ? std::to_string(number++) : child->name(), *child);
            self(self, *child);
        }
    };
    walk(walk, within);
}

static Control* closest(const Control& within, Vec2 place) {
    Control* best = nullptr;
    float best_distance = std::numeric_limits<float>::max();
    auto walk = [&](auto& self, const Control& control) -> void {
        for (const auto& child : control.children()) {
            if (!child->visible()) continue;
            float distance = glm::length(child->canvas_rect().center() - place);
            if (child->takes_focus() && distance < best_distance) best = child.get(), best_distance = distance;
            self(self, *child);
        }
    };
    walk(walk, within);
    return best;
}

void Page::rebuild() {
    stale_ = false;
    Interface& all = *interface();
    std::map<std::string, float> kept;
    for_each_below(*this, [&](const std::string& name, const Control& control) { kept[name] = *control.kept(); });

    Control* focus = all.focused();
    bool had_focus = focus && focus != this && focus->inside(*this);
    std::string focus_name = had_focus ? focus->name() : "";
    Vec2 focus_place = had_focus ? focus->canvas_rect().center() : Vec2(0);

    clear();
    build();

    for_each_below(*this, [&](const std::string& name, Control& control) {
        if (auto value = kept.find(name); value != kept.end()) control.restore(value->second);
    });
    if (!had_focus) return;
    Control* again = focus_name.empty() ? nullptr : find(focus_name);
    if (again && again->takes_focus() && again->shown()) return all.focus(again);
    place(rect());  // what had the focus is gone: whoever now stands nearest to its place gets it
    if (Control* next = closest(*this, focus_place)) all.focus(next);
}

Dialog& Page::ask(std::string_view title, std::string_view text) {
    return interface()->above().add<Dialog>(title, text).as_long_as(this);
}

bool Page::command(Command command, bool) { return command == Command::cancel && cancel(); }

const Control* Page::around(const Control* control) {
    for (const Control* above = control; above; above = above->parent())
        if (dynamic_cast<const Page*>(above)) return above;
    return control;
}

}
