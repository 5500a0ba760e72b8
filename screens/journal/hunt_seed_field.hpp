#pragma once

#include "engine/ui/page.hpp"
#include "game/session/session.hpp"

namespace qf {

// Lets the player choose the world of the next hunt, beside a button that starts it. The page keeps the field
// as a member, since its controls are rebuilt:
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

    std::function<void()> submitted;  // Enter was pressed in the field, whatever it contains

    void add_to(ui::Control& rows);
    bool is_valid() const { return hunt_seed_valid(text_); }
    std::optional<HuntSeed> seed() const { return parse_hunt_seed(text_); }  // none: any world
    bool apply();  // uses it for the next hunt; returns false if it is invalid

private:
    void add_buttons(ui::Control& rows);
    void choose(std::string_view text);
    void toggle_favorite();

    Session& session_;
    ui::Page& page_;
    std::string start_button_, text_;
};

}
