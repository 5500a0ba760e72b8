#include "engine/app/screen_maker.hpp"
#include "game/arena/requests.hpp"
#include "screens/arena/duel_screen.hpp"

// The scene `duel`: two builds in a window, `--a dusk_revenant --b pyre_sovereign --policy-a ... --seconds
// 5`.
namespace qf {

namespace {

std::unique_ptr<Screen> open_duel(Devices&, const bench::Arguments& given) {
    MatchRequest asked = MatchRequest::of(given);
    asked.a = "core.arena." + given.option("a", "dusk_revenant");
    asked.b = "core.arena." + given.option("b", "pyre_sovereign");
    return std::make_unique<DuelScreen>(WatchedDuels{.rotation = {asked.plan()}});
}

const bench::ScreenMaker duel{"duel", open_duel};

}

}
