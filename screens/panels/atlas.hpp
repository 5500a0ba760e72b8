#pragma once

#include "engine/ui/control.hpp"
#include "screens/panels/waypoint_panel.hpp"

namespace qf {

// The worlds that a hunter has walked in, each as a small map of what was seen of it. In the one that is
// hunted in now it also knows the way to far regions. The page that shows it keeps one and is written anew
// after each change.
class WorldAtlas {
public:
    // `arrived`: the hunter has travelled to one of their marks.
    WorldAtlas(PanelHost& host, ui::Page& page, std::function<void()> arrived)
        : host_(host), page_(page), marks_(host, page, std::move(arrived)) {}

    void build(ui::Control& rows);  // nothing, where no world is known yet

private:
    void add_routes(ui::Control& rows);
    void track(const std::string& region);
    bool shows_running_world() const;

    PanelHost& host_;
    ui::Page& page_;
    WaypointPanel marks_;
    std::optional<HuntSeed> shown_;
    std::string region_;  // whose way is offered
};

}
