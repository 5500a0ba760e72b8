#pragma once

#include "engine/net/http.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// What the page around the game and its player's session tell each other, whatever is on the screen: the
// levels that a hunter gains, and the cast marks that the player's account with the page has earned.
class PageNews {
public:
    explicit PageNews(const ScreenNeeds& needs);
    void step();

private:
    void ask_for_marks();

    Session& session_;
    const std::string origin_;
    std::unique_ptr<http::Request> marks_;  // that are asked for just now
    std::array<Connection, 2> connections_;
};

}
