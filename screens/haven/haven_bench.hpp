#pragma once

#include "engine/app/screen_maker.hpp"
#include "game/settings/key_bindings.hpp"
#include "screens/haven/haven.hpp"

namespace qf::bench {

// Who plays on the workbench.
struct HavenGuest {
    Session guest;
    KeyBindings bindings;
    explicit HavenGuest(Devices& devices) : bindings(devices.input.actions) {}
};

// The Haven with a program of its own around it.
struct HavenAlone : private HavenGuest, public HavenScreen {
    HavenAlone(Devices& devices, Mode mode)
        : HavenGuest(devices), HavenScreen({devices, guest, bindings}, mode) {}

    void press(std::string_view button) {
        controls.settle();
        if (auto* found = dynamic_cast<ui::Button*>(controls.find(button))) found->act();
        controls.settle();
    }
};

}
