#pragma once

#include "engine/ui/page.hpp"
#include "game/session/session.hpp"

namespace qf {

// Lets the player choose the world of the next hunt, beside a button that starts it. The page keeps it as a
// member, since its controls are written anew:
//
//     HuntSeedField seed_{session, *this, "HuntStart"};                // and seed_.submitted = ...
//
//     seed_.add_to(rows);
//     rows.add<Button>(t("hunt_start")).named("HuntStart").disabled(!seed_.is_valid()).on_press([this] {
//         if (seed_.apply()) start();
//     });
class HuntSeedField {
public:
    HuntSeedField(Session& session, ui::Page& page, std::string_view start_button);

    std::function<void()> submitted;  // Enter in the field, whatever stands there

    void add_to(ui::Control& rows);
    bool is_valid() const { return hunt_seed_valid(text_); }
    std::optional<HuntSeed> seed() const { return parse_hunt_seed(text_); }  // none: any world
    bool apply();  // the next hunt takes it; false: it is no seed

private:
    void add_buttons(ui::Control& rows);
    void choose(std::string_view text);
    void toggle_favorite();

    Session& session_;
    ui::Page& page_;
    std::string start_button_, text_;
};

}
