#pragma once

#include "engine/app/control_screen.hpp"
#include "game/content/lair_chapter.hpp"
#include "game/lairs/lair_collection.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// All lairs on one page: which ones can be entered, how often each was cleared, and the artifacts won there.
class LairMenu : public ControlScreen {
public:
    LairMenu(const ScreenNeeds& needs, LairCollection& collection);

    void game_input(InputEvent& event) override;

private:
    void add_actions(ui::Control& rows);
    void add_lairs(ui::Control& rows);
    void add_lair(ui::Control& cells, const PlayableLair& lair);
    void add_artifacts(ui::Control& rows);
    void explore();
    void enter_hall(const std::string& rush_in = "");
    bool log_in(std::string_view name);
    void go_home();

    ScreenNeeds needs_;
    const LairCollection& collection_;
};

}
