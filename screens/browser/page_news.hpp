#pragma once

#include "screens/panels/panel_host.hpp"

namespace qf {

// What the page around the game and its player's session tell each other, whatever is on the screen: the
// levels that a hunter gains, and the cast marks that the player's account there has earned.
class PageNews {
public:
    explicit PageNews(const ScreenNeeds& needs);

private:
    Connection levels_;
};

}
