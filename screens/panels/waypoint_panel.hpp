#pragma once

#include "engine/ui/page.hpp"
#include "game/career/travels.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// The marks that a hunter has set in a world. In the one that they hunt in now they can set one, follow or
// erase it, or travel there from a refuge; those of other worlds can be read. The page that shows them keeps
// one and is written anew after each change.
class WaypointPanel {
public:
    // `arrived`: the hunter stands elsewhere now, and wants to see it.
    WaypointPanel(PanelHost& host, ui::Page& page, std::function<void()> arrived)
        : host_(host), page_(page), arrived_(std::move(arrived)) {}

    void build(ui::Control& rows, HuntSeed seed);
    void say(std::string_view key);  // what came of a press elsewhere on the page

private:
    const WaypointEntry& entry() const;
    Journal* journal() const;  // none: this world can't be changed from here
    std::vector<int> destinations() const;
    void add_marking(ui::Control& rows);
    void add_destinations(ui::Control& rows);
    void add_actions(ui::Control& rows);
    std::string bearing() const;
    void mark();
    void track();
    void erase();
    void travel();
    bool show_result(std::string_view problem, std::string_view done = "");

    PanelHost& host_;
    ui::Page& page_;
    std::function<void()> arrived_;
    std::optional<HuntSeed> seed_;
    int chosen_ = waypoints::no_target;
    std::string name_, status_;  // the key of what came of the last press
};

}
