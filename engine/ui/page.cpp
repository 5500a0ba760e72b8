#include "engine/ui/page.hpp"

#include "engine/ui/interface.hpp"

#include <map>
#include <utility>

namespace qf::ui {

void Page::attached() { build(); }

void Page::refresh(std::vector<std::string> focus) {
    Interface* all = interface();
    if (!focus.empty()) focus_next_ = std::move(focus);
    if (stale_ || !all) return;
    stale_ = true;
    all->defer([self = Handle<Page>(this)] {
        if (self) self->rebuild();
    });
}

// Calls each(name, control) for all controls whose state is kept. Those without a name are numbered.
template <class Each>
static void for_each_lasting(const std::vector<std::unique_ptr<Control>>& controls, int& number,
                             Each&& each) {
    for (const auto& control : controls) {
        if (!control->name().empty())
            each(control->name(), *control);
        else if (control->keeps_state_unnamed())
            each(std::to_string(number++), *control);
        for_each_lasting(control->children(), number, each);
    }
}

void Page::rebuild() {
    stale_ = false;
    Interface& all = *interface();
    auto before = std::exchange(children_, {});
    build();
    std::map<std::string, Control*> old;
    int number = 0;
    for_each_lasting(before, number,
                     [&](const std::string& name, Control& control) { old.emplace(name, &control); });
    number = 0;
    for_each_lasting(children_, number, [&](const std::string& name, Control& control) {
        if (auto known = old.extract(name)) control.replace(*known.mapped());
    });
    for (auto& control : before) all.destroy_later(std::move(control));
    changed();
    for (const std::string& name : std::exchange(focus_next_, {}))
        if (all.focus(name)) break;
}

Dialog& Page::ask(std::string_view title, std::string_view text) {
    return interface()->overlay().add<Dialog>(title, text).closes_with(this);
}

bool Page::command(Command command, bool) { return command == Command::cancel && cancel(); }

const Control* Page::page_of(const Control* control) {
    for (const Control* above = control; above; above = above->parent())
        if (dynamic_cast<const Page*>(above)) return above;
    return control;
}

}
