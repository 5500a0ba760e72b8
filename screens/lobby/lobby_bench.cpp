/*
 * Builds lobby screens for the bench, with the whole party simulated in one program. A template
 * argument names the WholeParty function that gathers the party, and it runs before the lobby is
 * made. From then on a frame first moves the network and the players' games on, then the lobby
 * itself, so that the lobby works with what has just arrived.
 */
#include "engine/app/screen_maker.hpp"
#include "engine/net/memory_net.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/lobby/lobby.hpp"

// The lobby of a player without a party (`lobby`), that of a host whom others have joined (`lobby_host`), and
// that of a guest (`lobby_guest`). Scripts can play on all three.
namespace qf {

namespace {

struct OtherPlayer {
    Session session;
    CoopGame coop{session};
};

// A party within one program. The other players do nothing by themselves.
struct WholeParty {
    Session session;
    KeyBindings keys;
    MemoryNet network;
    CoopGame coop{session};
    // Held by pointer, so that references from add_player() stay valid when the vector grows.
    std::vector<std::unique_ptr<OtherPlayer>> others;

    WholeParty(Devices& devices, const Arguments& given) : keys(devices.input.actions) {
        bench::log_in_bench_hunter(session, given);
    }
    CoopGame& add_player() { return others.emplace_back(std::make_unique<OtherPlayer>())->coop; }
    void step() {
        // A fixed step, whatever the frame's length: 50 calls add up to 1.0.
        network.advance(0.02);
        coop.step();
        for (auto& other : others) other->coop.step();
    }
    RosterEntry own() const { return {.name = session.player_name(), .class_id = session.class_id()}; }

    void nobody() {}
    void host() {
        coop.host_game(network.host(), own());
        join(add_player(), {.name = "Corvin", .class_id = "core.class.rogue"}, true);
        join(add_player(), {.name = "Thessaly of Reed", .class_id = "core.class.frostbinder"}, false);
    }
    void guest() {
        add_player().host_game(network.host(), {.name = "Maren", .class_id = "core.class.emberkin"});
        coop.join_game(network.join(), own());
        join(add_player(), {.name = "Corvin", .class_id = "core.class.archer"}, true);
    }

private:
    void join(CoopGame& other, RosterEntry who, bool ready) {
        other.join_game(network.join(), std::move(who));
        // Joining goes over the network, so the games are stepped before the newcomer reports
        // ready.
        for (int i = 0; i < 4; ++i) step();
        if (ready) other.set_ready(true);
        step();
    }
};

template <void (WholeParty::*meet)()>
class LobbyAlone : private WholeParty, public LobbyScreen {
public:
    // WholeParty is the first base, so session, keys and coop exist when LobbyScreen is given
    // them. The comma expression runs meet first and then yields coop.
    LobbyAlone(Devices& devices, const Arguments& given)
        : WholeParty(devices, given), LobbyScreen({devices, session, keys}, (((this->*meet)()), coop)) {}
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
