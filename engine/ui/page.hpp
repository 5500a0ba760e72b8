#pragma once

#include "engine/ui/containers.hpp"
#include "engine/ui/popup.hpp"

namespace qf::ui {

// The basis of most screens: `build` creates all controls from the current state, and `refresh` rebuilds them
// when it changes. A new control takes over the state of the old one with the same name: its scroll offset,
// the focus, the caret, a press, and every Handle. So keep Handles, not pointers, to controls. Parts of a
// control, such as the rows of a list, need no names: they are recognised by their texts.
class Page : public Fluent<Page, Layer> {
public:
    // Rebuilds the page after the current event, so its own buttons may call it. The focus stays where it is,
    // or moves to the first of these names that can take it.
    void refresh(std::vector<std::string> focus = {});

    // Opens a question above the page, which closes with it.
    Dialog& ask(std::string_view title, std::string_view text);

    bool command(Command command, bool repeated) override;
    // Popups and questions belong to this very page, not to a new one of the same name.
    bool passes_on_handles() const override { return false; }
    // The page that contains a control, or the control itself.
    static const Control* page_of(const Control* control);

protected:
    virtual void build() = 0;
    virtual bool cancel() { return false; }  // Escape or B; returns true if it was handled
    void attached() override;

private:
    void rebuild();
    bool stale_ = false;
    std::vector<std::string> focus_next_;
};

}
