#include "engine/app/screen_maker.hpp"
#include "game/content/lair_chapter.hpp"
#include "screens/lairs/lair_menu.hpp"

namespace qf {

namespace {

// The scene `lairs` for a player who has cleared some of them; `--new`: for one who has never been there.
struct Collector {
    Session session;
    KeyBindings keys;
    LairCollection collection{files::user_folder() / "lairs.txt"};
    Collector(Devices& devices, const Arguments& given) : keys(devices.input.actions) {
        if (given.has("new")) return;
        const auto& lairs = lair_chapter().playable.lairs;
        for (std::size_t been : {0, 0, 0, 0, 0, 2}) collection.record_clear(lairs[been].id);
    }
};

struct MenuAlone : private Collector, public LairMenu {
    MenuAlone(Devices& devices, const Arguments& given)
        : Collector(devices, given), LairMenu({devices, session, keys}, collection) {}
};

const bench::ScreenMaker menu{"lairs", [](Devices& devices, const Arguments& given) {
                                  return std::make_unique<MenuAlone>(devices, given);
                              }};

}

}
