#pragma once

#include "engine/app/display.hpp"
#include "engine/app/screen_loop.hpp"
#include "engine/audio/audio.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/settings/settings.hpp"
#include "screens/panels/panel_host.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

namespace qf {

// What screens need from the program, without a window and without sound.
class ScreenTest : public testing::Test {
protected:
    ~ScreenTest() override { settings() = {}; }

    TestFolder folder;
    Input input;
    Audio audio{Audio::Output::none};
    Jobs jobs{0};
    Display display;
    Devices devices{input, audio, jobs, display};
    Session session;
    KeyBindings keys{input.actions};
    const ScreenNeeds needs{devices, session, keys};
};

}
