#include "engine/ui/page.hpp"

#include "engine/ui/interface.hpp"
#include "engine/ui/nearest.hpp"
#include "engine/ui/scroll.hpp"
#include "engine/ui/text_field.hpp"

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

// Every scroll with its name, or its number where it has none.
template <class Each>
static void for_each_scroll(const Control& within, Each&& each) {
    int number = 0;
    auto walk = [&](auto& self, const Control& control) -> void {
        for (const auto& child : control.children()) {
            if (auto* scroll = dynamic_cast<Scroll*>(child.get()))
                each(scroll->name().empty() ? std::to_string(number++) : scroll->name(), *scroll);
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
    std::map<std::string, float> offsets;
    for_each_scroll(*this, [&](const std::string& name, const Scroll& scroll) { offsets[name] = scroll.offset(); });

    Control* focus = all.focused();
    bool had_focus = focus && focus != this && focus->inside(*this);
    std::string focus_name = had_focus ? focus->name() : "";
    Vec2 focus_place = had_focus ? focus->canvas_rect().center() : Vec2(0);
    auto* field = had_focus ? dynamic_cast<TextField*>(focus) : nullptr;
    std::size_t caret = field ? field->caret() : 0;

    clear();
    build();

    for_each_scroll(*this, [&](const std::string& name, Scroll& scroll) {
        if (offsets.contains(name)) scroll.scroll_to(offsets[name]);
    });
    if (!had_focus) return;
    Control* again = focus_name.empty() ? nullptr : find(focus_name);
    if (again && again->takes_focus() && again->shown()) {
        all.focus(again);
        if (auto* same_field = dynamic_cast<TextField*>(again)) same_field->put_caret(caret);
        return;
    }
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
