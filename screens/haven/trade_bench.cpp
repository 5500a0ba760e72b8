#include "screens/haven/haven_bench.hpp"

// The pages where a hunter sells, stores and trains, for scripts and for whoever checks that everything fits:
// with nothing yet, with some things, and with as much as anybody can have.
namespace qf {

namespace {

using bench::haven_page;

const bench::ScreenMaker market{"quartermaster", haven_page("ordinary", {"Quartermaster"})};
const bench::ScreenMaker full_market{"quartermaster-full", haven_page("full", {"Quartermaster"})};
const bench::ScreenMaker new_market{"quartermaster-new", haven_page("new", {"Quartermaster"})};
const bench::ScreenMaker chest{"chest", haven_page("ordinary", {"Stash"})};
const bench::ScreenMaker full_chest{"chest-full", haven_page("full", {"Stash"})};
const bench::ScreenMaker new_chest{"chest-new", haven_page("new", {"Stash"})};
const bench::ScreenMaker points{"attribute-points", haven_page("ordinary", {"Attributes"})};
const bench::ScreenMaker trainer{"trainer", haven_page("ordinary", {"Attributes", "EnduranceTraining"})};
const bench::ScreenMaker new_trainer{"trainer-new", haven_page("new", {"Attributes", "EnduranceTraining"})};

}

}
