#pragma once

#include "engine/audio/audio.hpp"
#include "screens/options/combat_options.hpp"
#include "screens/options/option_sample.hpp"
#include "screens/panels/open_panels.hpp"
#include "screens/panels/panel_host.hpp"

namespace qf {

// The player's preferences for window, sound and picture. Every change takes effect at once.
class OptionsPanel : public BlockingPanel {
public:
    // With `go_to`, the panel also has buttons for screens where there is only something to look at.
    OptionsPanel(const ScreenNeeds& needs, OpenPanels& panels, const CombatOptions::Player& player = {},
                 std::function<void(std::string_view screen)> go_to = {});

private:
    void attached() override;
    void build() override;
    void draw(Canvas& canvas, Rect at) const override;
    void add_display(ui::Control& rows);
    void add_sound(ui::Control& rows);
    void add_volume(ui::Control& rows, std::string_view title, bool& on, float& volume, Bus bus);
    void add_visual(ui::Control& rows);
    void add_links(ui::Control& row);
    void add_cycle(ui::Control& rows, std::string_view title, std::string_view value,
                   std::function<void()> next);
    void play_test_sound(Bus bus);  // so that players hear the new volume

    ScreenNeeds needs_;
    OpenPanels& panels_;
    CombatOptions::Player player_;
    std::function<void(std::string_view)> go_to_;
    Voice music_, sfx_;
    PictureSample sample_;
    Connection keys_pressed_;  // full screen can also be switched by its key
};

}
