#pragma once

#include "engine/ui/control.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// The worlds that a hunter has walked in, each as a small map of what was seen of it. In the one that is
// hunted in now it also knows the way to far regions. The page that shows it keeps one and is written anew
// after each change.
class Atlas {
public:
    Atlas(PanelHost& host, std::function<void()> changed) : host_(host), changed_(std::move(changed)) {}

    void build(ui::Control& rows);  // nothing, where no world is known yet

private:
    void add_routes(ui::Control& rows);
    void track(const std::string& region);
    bool shows_running_world() const;

    PanelHost& host_;
    std::function<void()> changed_;
    std::optional<HuntSeed> shown_;
    std::string region_;       // whose way is offered
    std::string_view status_;  // the key of what came of the last press
};

}
