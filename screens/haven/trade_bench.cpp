#include "screens/haven/haven_bench.hpp"

// The pages where hunters sell, store and train, for scripts and for `workbench screens`: with nothing yet,
// with a few things, and with as much as a hunter can have.
namespace qf {

namespace {

using bench::open_page;

const bench::ScreenMaker market{"quartermaster", open_page({"Quartermaster"}, "ordinary")};
const bench::ScreenMaker full_market{"quartermaster-full", open_page({"Quartermaster"}, "full")};
const bench::ScreenMaker new_market{"quartermaster-new", open_page({"Quartermaster"}, "new")};
const bench::ScreenMaker chest{"chest", open_page({"Stash"}, "ordinary")};
const bench::ScreenMaker full_chest{"chest-full", open_page({"Stash"}, "full")};
const bench::ScreenMaker new_chest{"chest-new", open_page({"Stash"}, "new")};
const bench::ScreenMaker points{"attribute-points", open_page({"Attributes"}, "ordinary")};
const bench::ScreenMaker trainer{"trainer", open_page({"Attributes", "EnduranceTraining"}, "ordinary")};
const bench::ScreenMaker full_trainer{"trainer-full", open_page({"Attributes", "EnduranceTraining"}, "full")};
const bench::ScreenMaker new_trainer{"trainer-new", open_page({"Attributes", "EnduranceTraining"}, "new")};

}

}
