#include "screens/haven/haven_bench.hpp"

#include "game/settings/settings.hpp"

// The scene `haven`: the courtyard and whoever played last, or a new hunter of a `--class`. `--page Forge`
// presses that button; `--dawn` shows the morning.
namespace qf {

namespace {

using bench::HavenAlone;

std::unique_ptr<Screen> open_haven(Devices& devices, const bench::Arguments& given) {
    settings().display.haven_dawn_preview = given.has("dawn");
    auto haven = std::make_unique<HavenAlone>(devices, given, HavenScreen::Mode::home);
    if (given.has("page")) haven->press(given.option("page"));
    return haven;
}

const bench::ScreenMaker haven{"haven", open_haven};

}

}
