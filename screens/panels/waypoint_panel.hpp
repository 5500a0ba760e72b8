#pragma once

#include "engine/ui/page.hpp"
#include "game/career/travels.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// The marks that a hunter has set in a world. In the world of the running hunt, they can set one, follow or
// delete it, or travel there from a refuge; those of other worlds can only be read. The page that shows this
// panel keeps it as a member, and is rebuilt after each change.
class WaypointPanel {
public:
    // `arrived` is called when the hunter has travelled to a mark, so that the page can get out of the way.
    WaypointPanel(PanelHost& host, ui::Page& page, std::function<void()> arrived)
        : host_(host), page_(page), arrived_(std::move(arrived)) {}

    void build(ui::Control& rows, HuntSeed seed);
    void offer_travel();             // chooses a mark to which the hunter can travel from here
    void say(std::string_view key);  // shows the result of a press elsewhere on the page

private:
    const WaypointEntry& entry() const;
    Journal* journal() const;  // null: this world can't be changed from here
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
    std::string name_, status_;  // status_: the text key for the last press's result
};

}
