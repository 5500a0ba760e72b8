#include "engine/ui/page.hpp"

#include "engine/ui/interface.hpp"

#include <algorithm>
#include <map>
#include <typeindex>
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

namespace {

// By this, a new control recognises the old one whose state it takes over. Without a name, it is the one with
// the same text in the same named control. So a press on a row of a list never counts for another row that
// has taken its place.
struct Identity {
    std::string_view name, text;
    std::type_index type;
    auto operator<=>(const Identity&) const = default;
};
using Known = std::map<Identity, std::vector<Control*>>;

void note_all(const std::vector<std::unique_ptr<Control>>& controls, std::string_view inside, Known& known) {
    for (const auto& owned : controls) {
        Control& control = *owned;
        const bool named = !control.name().empty();
        const std::string_view name = named ? control.name() : inside;
        known[{name, named ? "" : control.shown_text(), typeid(control)}].push_back(&control);
        note_all(control.children(), name, known);
    }
}

// If the number of buttons with the same text has changed, nobody knows which of them was pressed.
void hand_over(const std::vector<Control*>& before, const std::vector<Control*>& now) {
    if (now.front()->pressable() && now.size() != before.size()) return;
    for (std::size_t i = 0; i < std::min(before.size(), now.size()); ++i) now[i]->replace(*before[i]);
}

}

void Page::rebuild() {
    stale_ = false;
    Interface& all = *interface();
    auto before = std::exchange(children_, {});
    build();
    Known old, now;
    note_all(before, "", old);
    note_all(children_, "", now);
    for (const auto& [identity, controls] : now)
        if (const auto known = old.find(identity); known != old.end()) hand_over(known->second, controls);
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
