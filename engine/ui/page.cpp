#include "engine/ui/page.hpp"

#include "engine/ui/interface.hpp"

#include <limits>
#include <map>
#include <utility>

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

// Calls each(name, control) for all that have a name; those that last without one go by their number.
template <class Each>
static void for_each_lasting(const std::vector<std::unique_ptr<Control>>& controls, int& number, Each&& each) {
    for (const auto& control : controls) {
        if (!control->name().empty()) each(control->name(), *control);
        else if (control->lasts_without_name()) each(std::to_string(number++), *control);
        for_each_lasting(control->children(), number, each);
    }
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
    Control* focus = all.focused();
    bool had_focus = focus && focus != this && focus->inside(*this);
    Vec2 focus_place = had_focus ? focus->canvas_rect().center() : Vec2(0);

    auto before = std::exchange(children_, {});
    build();
    std::map<std::string, Control*> old;
    int number = 0;
    for_each_lasting(before, number, [&](const std::string& name, Control& control) { old.emplace(name, &control); });
    number = 0;
    for_each_lasting(children_, number, [&](const std::string& name, Control& control) {
        if (auto known = old.extract(name)) control.succeed(*known.mapped());
    });
    for (auto& control : before) all.destroy_later(std::move(control));
    changed();

    focus = all.focused();
    if (!had_focus || (focus && focus->takes_focus() && focus->shown())) return;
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
