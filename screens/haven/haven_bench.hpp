#pragma once

#include "engine/app/screen_maker.hpp"
#include "engine/ui/button.hpp"
#include "game/session/guest_bench.hpp"
#include "game/settings/key_bindings.hpp"
#include "screens/haven/haven.hpp"

namespace qf::bench {

// The session of the hunter who is at home. In the title, nobody is logged in.
struct HavenSession {
    Session own_session;
    KeyBindings bindings;
    HavenSession(Devices& devices, const Arguments& given, HavenScreen::Mode mode)
        : bindings(devices.input.actions) {
        if (mode == HavenScreen::Mode::home) log_in_bench_hunter(own_session, given);
    }
    ~HavenSession() {
        if (own_session.logged_in()) pass_on_hunter(own_session.player_name());
    }
};

// The Haven by itself, with a session of its own.
struct HavenAlone : private HavenSession, public HavenScreen {
    HavenAlone(Devices& devices, const Arguments& given, Mode mode)
        : HavenSession(devices, given, mode), HavenScreen({devices, own_session, bindings}, mode) {}

    void press(std::string_view button) {
        controls.settle();
        if (auto* found = dynamic_cast<ui::Button*>(controls.find(button))) {
            controls.focus(found);
            found->act();
        }
        controls.settle();
    }
    std::vector<std::string> state_lines() const override {
        auto lines = HavenScreen::state_lines();
        if (session.logged_in()) std::ranges::copy(saved_lines(session), std::back_inserter(lines));
        return lines;
    }
};

// The Haven of a hunter with that `--life`, after these buttons have been pressed in order.
inline ScreenMaker::Make open_page(std::vector<std::string_view> buttons, std::string life) {
    return [=](Devices& devices, const Arguments&) {
        const std::vector<std::string> given{"--life", life};
        auto haven = std::make_unique<HavenAlone>(devices, Arguments(given), HavenScreen::Mode::home);
        for (std::string_view button : buttons) haven->press(button);
        return haven;
    };
}

}
