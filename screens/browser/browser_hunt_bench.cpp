#include "engine/app/screen_maker.hpp"
#include "screens/browser/browser_hunt.hpp"

// The scene `browser_hunt`: the choice of a new hunter's first skills, which the web page leaves to the game.
namespace qf {

namespace {

// A page that asks for a new hunter at once.
struct EagerPage : WebPage {
    std::string class_id;
    void invoke(const Call& call) override {
        if (call.heard_as == "enter") said.emit("enter", {"create", "Mira", class_id, ""});
    }
};

struct Asked {
    EagerPage page;
    Devices devices;
    Session session;
    KeyBindings keys;
    Asked(Devices& given, const Arguments& arguments)
        : devices{given.input, given.audio, given.jobs, given.display, page}, keys(given.input.actions) {
        page.class_id = "core.class." + arguments.option("class", "mage");
    }
};

struct AskedHunt : private Asked, public BrowserHunt {
    AskedHunt(Devices& devices, const Arguments& given)
        : Asked(devices, given), BrowserHunt({Asked::devices, session, keys}) {}
};

const bench::ScreenMaker scene{"browser_hunt", [](Devices& devices, const Arguments& given) {
                                   return std::make_unique<AskedHunt>(devices, given);
                               }};

}

}
