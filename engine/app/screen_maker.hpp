#pragma once

#include "engine/app/devices.hpp"
#include "engine/app/screen.hpp"
#include "engine/bench/bench.hpp"

#include <memory>

namespace qf::bench {

// Opens a screen for the workbench, ready to be looked at: `workbench shot NAME`, `workbench run SCRIPT`. Registered in
// one line, in a source named *_bench.cpp beside the screen:
//   static const bench::ScreenMaker title{"title", [](Devices& devices, const bench::Arguments&) {
//       return std::make_unique<TitleScreen>(devices);
//   }};
struct ScreenMaker {
    using Make = std::function<std::unique_ptr<Screen>(Devices&, const Arguments&)>;
    std::string name;
    Make make;
    ScreenMaker(std::string name, Make make);
};

std::span<const ScreenMaker* const> screen_makers();

}
