#pragma once

#include "engine/ui/containers.hpp"
#include "engine/ui/popup.hpp"

namespace qf::ui {

// What most screens are made of: a page writes all its controls in `build` from what is true now, and is
// written anew when that changes. By its name a new control takes after the old one: it is scrolled as far,
// has the focus or the caret, is held down, and every Handle now leads to it. So nobody keeps pointers to
// controls.
class Page : public Fluent<Page, Layer> {
public:
    // Soon: when the event under way is over. Safe from the page's own buttons. The focus stays where it is,
    // or goes to the first of these names that can take it.
    void refresh(std::vector<std::string> focus = {});

    // A question over the page, which closes with it.
    Dialog& ask(std::string_view title, std::string_view text);

    bool command(Command command, bool repeated) override;
    // Its lists and questions call this very page, not one of that name which takes its place.
    bool passes_on_handles() const override { return false; }
    static const Control* page_of(const Control* control);  // the page that a control stands in, else itself

protected:
    virtual void build() = 0;
    virtual bool cancel() { return false; }  // Escape or B: true when that was of use
    void attached() override;

private:
    void rebuild();
    bool stale_ = false;
    std::vector<std::string> focus_next_;
};

}
