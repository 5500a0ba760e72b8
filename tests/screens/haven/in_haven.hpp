#pragma once

#include "screens/haven/haven.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

namespace qf {

// Mira is at home, and presses the buttons there.
struct InHaven : ScreenTest {
    std::optional<HavenScreen> haven;

    void SetUp() override {
        ASSERT_TRUE(session.login("Mira"));
        haven.emplace(needs, HavenScreen::Mode::home);
    }
    void click(std::string_view control) {
        haven->frame_step({.real_seconds = 1, .seconds = 1});  // so that no press is part of a double one
        haven->controls.settle();
        ASSERT_TRUE(shown(control)) << control;
        ui::Player{haven->controls}.click(control);
        haven->controls.settle();
    }
    const ui::Control* shown(std::string_view control) const { return haven->controls.find(control); }
    bool shows(std::string_view text) { return ui::Player{haven->controls}.shows(text); }
    const HunterState& hunter() const { return session.hunter(); }
};

}
