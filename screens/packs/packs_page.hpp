#pragma once

#include "engine/ui/button.hpp"
#include "engine/ui/page.hpp"
#include "game/packs/pack_desk.hpp"
#include "screens/packs/sheet_pictures.hpp"

namespace qf {

// All controls of the pack console: the packs and their actions on the left, and packsmith's findings about
// the chosen pack in the tabs.
class PacksPage : public ui::Fluent<PacksPage, ui::Page> {
public:
    PacksPage(PackDesk& desk, const PackSheet& sheet, std::function<void()> back);
    void show_frame();  // called in each frame, since clips are animated

private:
    ui::Button& add_button(ui::Control& row, std::string_view text, std::function<void()> work);
    void build() override;
    bool cancel() override { return back_(), true; }

    void add_packs(ui::Control& rows);
    void add_review(ui::Control& rows);
    void add_pictures(ui::Control& rows);
    void add_audit(ui::Control& rows);
    void add_art(ui::Control& rows);
    void add_create(ui::Control& rows);

    PackDesk& desk_;
    const PackSheet& sheet_;
    std::function<void()> back_;
};

}
