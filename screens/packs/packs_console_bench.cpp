#include "engine/app/screen_maker.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/league/repository.hpp"
#include "screens/packs/packs_console.hpp"

#include <thread>

// The scene `packs`: the console with a copy of this repository's packs, or with the packs themselves if
// `--here` is given.
namespace qf {

namespace {

files::Path packs_to_try(const Arguments& given) {
    const files::Path here = find_repository();
    if (given.has("here") || here.empty()) return here;
    const files::Path copy = files::user_folder() / "packs", releases = "packsmith/releases";
    std::error_code failed;  // if it fails, there are no packs to show
    std::filesystem::create_directories(copy / releases, failed);
    std::filesystem::copy(here / releases, copy / releases, std::filesystem::copy_options::recursive, failed);
    return copy;
}

// Waits in each frame until packsmith is done, so that scripts don't have to.
struct PacksAlone : PacksmithConsole {
    PacksAlone(Devices& devices, const Arguments& given)
        : PacksmithConsole(devices, packs_to_try(given)), jobs(devices.jobs) {}

    void frame_step(const FrameTime& time) override {
        constexpr FrameTime look{.real_seconds = 0.5};
        for (PacksmithConsole::frame_step(time); works(); PacksmithConsole::frame_step(look)) {
            jobs.work_for(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    }
    Jobs& jobs;
};

const bench::ScreenMaker packs{"packs", [](Devices& devices, const Arguments& given) {
                                   return std::make_unique<PacksAlone>(devices, given);
                               }};

}

}
