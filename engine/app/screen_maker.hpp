#pragma once

#include "engine/app/devices.hpp"
#include "engine/app/screen.hpp"
#include "engine/canvas/scene.hpp"

#include <memory>

namespace qf::bench {

// Opens a screen for the workbench: `workbench shot NAME` takes a picture of it, and scripts of `workbench
// run` operate it. Registered in one line, in a source named *_bench.cpp beside the screen:
//   static const bench::ScreenMaker maker{"name", [](Devices& devices, const Arguments&) {
//       return std::make_unique<MyScreen>(devices);
//   }};
struct ScreenMaker {
    using Make = std::function<std::unique_ptr<Screen>(Devices&, const Arguments&)>;
    std::string name;
    Make make;
    ScreenMaker(std::string name, Make make);

private:
    Scene picture_;
};

std::span<const ScreenMaker* const> screen_makers();
const ScreenMaker* screen_maker(std::string_view name);  // null if there is none of that name

// Devices without a window or a sound card, and an empty user folder for as long as they exist, so that
// screens on the workbench never change the player's files.
class BenchDevices {
public:
    explicit BenchDevices(const Arguments& given);
    ~BenchDevices();
    BenchDevices(const BenchDevices&) = delete;
    BenchDevices& operator=(const BenchDevices&) = delete;
    Devices& operator*();
    Devices* operator->() { return &**this; }

private:
    struct Parts;
    std::unique_ptr<Parts> parts_;
};

}
