#pragma once

#include "engine/net/http.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// Messages between the web page around the game and the player's session, on every screen: the language, the
// levels that a hunter gains, and the cast marks that the player's account on the page has earned.
class PageNews {
public:
    explicit PageNews(const ScreenNeeds& needs);
    void step();

private:
    void ask_for_marks();

    Session& session_;
    WebPage& page_;
    const std::string origin_;
    std::string_view language_;             // that the page was told
    std::unique_ptr<http::Request> marks_;  // the running request
    std::array<Connection, 2> connections_;
};

}
