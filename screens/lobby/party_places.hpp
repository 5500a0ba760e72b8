#pragma once

#include "engine/ui/containers.hpp"
#include "game/coop/messages.hpp"
#include "view/bodies/dressed_hunter.hpp"

namespace qf {

// The four places of a party, side by side before the gate. Beside each hunter is a lantern that burns once
// they are ready. The page that shows the places keeps this as a member.
class PartyPlaces {
public:
    void build(ui::Control& rows, const Party& party, PeerId own);

private:
    struct Place {
        RosterEntry who;
        HunterLook look;
    };
    void add_place(ui::Control& row, const RosterEntry& who, std::optional<int> level, std::string_view role);
    void draw(Canvas& canvas, Rect at);

    std::vector<Place> places_;  // only those that are taken
    HunterFigure figure_;
    double drawn_at_s_ = 0;
};

}
