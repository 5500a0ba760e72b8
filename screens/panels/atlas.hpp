#pragma once

#include "engine/ui/control.hpp"
#include "screens/panels/waypoint_panel.hpp"

namespace qf {

// The worlds that a hunter has been in, each as a small map of what they have seen there. For the world of
// the running hunt, it also shows the way to distant regions. The page that shows the atlas keeps it as a
// member, and is rebuilt after each change.
class WorldAtlas {
public:
    // `arrived` is called when the hunter has travelled to one of their marks.
    WorldAtlas(PanelHost& host, ui::Page& page, std::function<void()> arrived)
        : host_(host), page_(page), marks_(host, page, std::move(arrived)) {}

    void build(ui::Control& rows);  // adds nothing while no world is known

private:
    void add_routes(ui::Control& rows);
    void track(const std::string& region);
    bool shows_running_world() const;

    PanelHost& host_;
    ui::Page& page_;
    WaypointPanel marks_;
    std::optional<HuntSeed> shown_;
    std::string region_;  // the one whose way is shown
};

}
