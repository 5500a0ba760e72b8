#include "engine/app/screen_maker.hpp"
#include "game/league/repository.hpp"
#include "screens/training/training_console.hpp"

// The scene `training`: the console over a repository of its own, or over this one with `--here`.
namespace qf {

namespace {

struct Desk {
    explicit Desk(const bench::Arguments& given)
        : desk(given.has("here") ? find_repository() : files::user_folder() / "league") {}
    TrainingDesk desk;
};

struct ConsoleAlone : private Desk, public TrainingConsole {
    ConsoleAlone(Devices& devices, const bench::Arguments& given)
        : Desk(given), TrainingConsole(devices, desk) {}
};

const bench::ScreenMaker console{"training", [](Devices& devices, const bench::Arguments& given) {
                                     return std::make_unique<ConsoleAlone>(devices, given);
                                 }};

}

}
