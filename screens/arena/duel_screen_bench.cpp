#include "engine/app/screen_maker.hpp"
#include "screens/arena/duel_screen.hpp"

// The scene `duel`: two builds in a window, `--a dusk_revenant --b pyre_sovereign`, or `--replay TRACE`.
namespace qf {

static const bench::ScreenMaker duel{"duel", [](Devices& devices, const Arguments& given) {
                                         return std::make_unique<DuelScreen>(devices, watched_duels(given));
                                     }};

}
