#include "engine/app/screen_maker.hpp"
#include "screens/welcome/welcome.hpp"

using namespace qf;

static const bench::ScreenMaker welcome{"welcome", [](Devices&, const bench::Arguments& given) {
    return std::make_unique<WelcomeScreen>(!given.has("unwritable"));
}};
