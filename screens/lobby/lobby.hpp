#pragma once

#include "engine/app/control_screen.hpp"
#include "game/coop/coop_game.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// Where hunters meet before they hunt together: one hosts, the others join by an address.
class LobbyScreen : public ControlScreen {
public:
    LobbyScreen(const ScreenNeeds& needs, CoopGame& coop);
    std::vector<std::string> state_lines() const override;

private:
    CoopGame& coop_;
    std::array<Connection, 4> connections_;
};

}
