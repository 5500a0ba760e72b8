#include "engine/app/screen_maker.hpp"
#include "engine/net/memory_net.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/lobby/lobby.hpp"

// The lobby as one finds it (`lobby`), that of a host whom others have joined (`lobby_host`), and that of a
// guest (`lobby_guest`). Scripts can play on all three.
namespace qf {

namespace {

struct Somebody {
    Session session;
    CoopGame net{session};
};

// A party within one program. Whoever the player isn't does nothing.
struct WholeParty {
    Session session;
    KeyBindings keys;
    MemoryNet air;
    CoopGame net{session};
    std::vector<std::unique_ptr<Somebody>> others;

    WholeParty(Devices& devices, const Arguments& given) : keys(devices.input.actions) {
        bench::log_in_guest(session, given);
    }
    CoopGame& somebody() { return others.emplace_back(std::make_unique<Somebody>())->net; }
    void step() {
        air.pass(0.02);
        net.step();
        for (auto& other : others) other->net.step();
    }
    RosterEntry own() const { return {.name = session.player_name(), .class_id = session.class_id()}; }

    void nobody() {}
    void host() {
        net.host_game(air.host(), own());
        join(somebody(), {.name = "Corvin", .class_id = "core.class.rogue"}, true);
        join(somebody(), {.name = "Thessaly of Reed", .class_id = "core.class.frostbinder"}, false);
    }
    void guest() {
        somebody().host_game(air.host(), {.name = "Maren", .class_id = "core.class.emberkin"});
        net.join_game(air.join(), own());
        join(somebody(), {.name = "Corvin", .class_id = "core.class.archer"}, true);
    }

private:
    void join(CoopGame& other, RosterEntry who, bool ready) {
        other.join_game(air.join(), std::move(who));
        for (int i = 0; i < 4; ++i) step();
        if (ready) other.set_ready(true);
        step();
    }
};

template <void (WholeParty::*meet)()>
class LobbyAlone : private WholeParty, public LobbyScreen {
public:
    LobbyAlone(Devices& devices, const Arguments& given)
        : WholeParty(devices, given), LobbyScreen({devices, session, keys}, (((this->*meet)()), net)) {}
    void frame_step(const FrameTime& time) override {
        WholeParty::step();
        LobbyScreen::frame_step(time);
    }
};

template <void (WholeParty::*meet)()>
std::unique_ptr<Screen> open(Devices& devices, const Arguments& given) {
    return std::make_unique<LobbyAlone<meet>>(devices, given);
}

const bench::ScreenMaker lobby{"lobby", open<&WholeParty::nobody>};
const bench::ScreenMaker lobby_host{"lobby_host", open<&WholeParty::host>};
const bench::ScreenMaker lobby_guest{"lobby_guest", open<&WholeParty::guest>};

}

}
