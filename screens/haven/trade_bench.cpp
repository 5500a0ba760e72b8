#include "screens/haven/haven_bench.hpp"

// The pages where a hunter sells, stores and trains, for scripts and for whoever checks that everything fits:
// with nothing yet, with some things, and with as much as anybody can have.
namespace qf {

namespace {

using bench::Arguments;
using bench::HavenAlone;

using Buttons = std::vector<std::string_view>;  // pressed one after the other

bench::ScreenMaker::Make open_page(Buttons buttons, std::string life) {
    return [=](Devices& devices, const Arguments&) {
        const std::vector<std::string> given{"--life", life};
        auto haven = std::make_unique<HavenAlone>(devices, Arguments(given), HavenScreen::Mode::home);
        for (std::string_view button : buttons) haven->press(button);
        return haven;
    };
}

const bench::ScreenMaker market{"quartermaster", open_page({"Quartermaster"}, "ordinary")};
const bench::ScreenMaker full_market{"quartermaster-full", open_page({"Quartermaster"}, "full")};
const bench::ScreenMaker new_market{"quartermaster-new", open_page({"Quartermaster"}, "new")};
const bench::ScreenMaker chest{"chest", open_page({"Stash"}, "ordinary")};
const bench::ScreenMaker full_chest{"chest-full", open_page({"Stash"}, "full")};
const bench::ScreenMaker new_chest{"chest-new", open_page({"Stash"}, "new")};
const bench::ScreenMaker points{"attribute-points", open_page({"Attributes"}, "ordinary")};
const bench::ScreenMaker trainer{"trainer", open_page({"Attributes", "EnduranceTraining"}, "ordinary")};
const bench::ScreenMaker new_trainer{"trainer-new", open_page({"Attributes", "EnduranceTraining"}, "new")};

}

}
