/*
 * Puts the showroom on the bench by itself, with its own session and key bindings, and opens the
 * page given as an argument.
 */
#include "engine/app/screen_maker.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/showroom/duduzivor_showroom.hpp"

// The scene `showroom`: `--page 2` is the wyrm.
namespace qf {

namespace {

// It is a base class, listed first, so that the session and bindings exist before the showroom's
// constructor receives them.
struct ShowroomNeeds {
    Session own_session;
    KeyBindings bindings;
    explicit ShowroomNeeds(Devices& devices) : bindings(devices.input.actions) {}
};

struct ShowroomAlone : private ShowroomNeeds, public DuduzivorShowroom {
    ShowroomAlone(Devices& devices, const Arguments& given)
        : ShowroomNeeds(devices), DuduzivorShowroom({devices, own_session, bindings}) {
        const int page = static_cast<int>(given.number("page", 0));
        // Numbers out of range land on the nearest page: 9 gives 4, and -1 gives 0.
        select(static_cast<Page>(std::clamp(page, 0, page_count - 1)));
    }
};

const bench::ScreenMaker showroom{"showroom", [](Devices& devices, const Arguments& given) {
                                      return std::make_unique<ShowroomAlone>(devices, given);
                                  }};

}

}
