#pragma once

#include "engine/ui/page.hpp"
#include "game/hunt/journal.hpp"
#include "game/hunter/hunter_sheet.hpp"

namespace qf {

// The marks that a hunter has set in the world they hunt in: to set one, to follow or erase it, or to travel
// there from a refuge.
class WaypointPanel : public ui::Kind<WaypointPanel, ui::Page> {
public:
    WaypointPanel(Journal& journal, const HunterSheet& hunter, std::function<void(std::string place)> arrived)
        : journal_(journal), hunter_(hunter), arrived_(std::move(arrived)) {
        named("HuntWaypoints");
        chosen_ = journal.waypoints().target;
    }

private:
    void build() override;
    void add_actions(ui::Control& rows);
    std::string bearing() const;
    void mark();
    void track();
    void erase();
    void travel();
    bool did(std::string_view problem, std::string_view done = "");

    Journal& journal_;
    const HunterSheet& hunter_;
    std::function<void(std::string)> arrived_;
    int chosen_;
    std::string name_, status_;  // the key of what came of the last press
};

}
