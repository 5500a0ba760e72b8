#include "engine/app/screen_maker.hpp"
#include "engine/app/step_clock.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/guild/guild_battle.hpp"

// The scene `guild_battle`: the hunter goes to the banner and strikes, or only looks on with `--idle`. It is
// shown `--seconds` after the beginning.
namespace qf {

namespace {

struct Guest {
    Session guest;
    KeyBindings bindings;
    Guest(Devices& devices, const bench::Arguments& given) : bindings(devices.input.actions) {
        bench::log_in_guest(guest, given);
    }
};

struct BattleAlone : private Guest, public GuildBattleScene {
    BattleAlone(Devices& devices, const bench::Arguments& given)
        : Guest(devices, given), GuildBattleScene({devices, guest, bindings}) {}
};

std::unique_ptr<Screen> open_battle(Devices& devices, const bench::Arguments& given) {
    auto scene = std::make_unique<BattleAlone>(devices, given);
    Actions& actions = devices.input.actions;
    const auto frames = static_cast<int>(given.number("seconds", 0) / step_seconds);
    for (int i = 0; i < frames; ++i) {
        actions.release_all();
        if (!given.has("idle")) {
            actions.press("attack");
            if (scene->battle().hero_position(1).x < -19) actions.press("move_right");
        }
        scene->frame_step({.real_seconds = step_seconds, .seconds = step_seconds});
    }
    actions.release_all();
    return scene;
}

const bench::ScreenMaker scene{"guild_battle", open_battle};

}

}
