/*
 * Opens the guild's battle without the rest of the game and measures the cost of drawing it.
 * open_battle makes a scene with its own session and runs its frames in a loop until the wanted
 * moment. The two measures start from such a scene, six seconds into the fight.
 */
#include "engine/app/screen_maker.hpp"
#include "engine/app/step_clock.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "game/session/guest_bench.hpp"
#include "screens/guild/guild_battle.hpp"

// The scene `guild_battle`. With `--seconds`, that much has been played already: the hunter goes to the
// banner and strikes, or stands still with `--idle`.
namespace qf {

namespace {

// A base class rather than members of BattleAlone: bases are built in order, so session and
// bindings exist before GuildBattleScene is given them, and are destroyed after it.
struct BattleSession {
    Session own_session;
    KeyBindings bindings;
    BattleSession(Devices& devices, const Arguments& given) : bindings(devices.input.actions) {
        bench::log_in_bench_hunter(own_session, given);
    }
};

class BattleAlone : private BattleSession, public GuildBattleScene {
public:
    BattleAlone(Devices& devices, const Arguments& given)
        : BattleSession(devices, given),
          GuildBattleScene({devices, own_session, bindings}),
          actions_(devices.input.actions),
          leads_(given.has("seconds") && !given.has("idle")) {}

    void frame_step(const FrameTime& time) override {
        // The actions must be set before the step that reads them.
        if (leads_) lead();
        GuildBattleScene::frame_step(time);
    }

private:
    void lead() {
        // Starts each frame with nothing held, so that move_right ends as soon as the hunter has
        // reached x = -19. Only the attack goes on.
        actions_.release_all();
        actions_.press("attack");
        if (battle().hero_position(1).x < -19) actions_.press("move_right");
    }
    Actions& actions_;
    const bool leads_;
};

std::unique_ptr<Screen> open_battle(Devices& devices, const Arguments& given) {
    constexpr double until_picture_s = 1;
    auto scene = std::make_unique<BattleAlone>(devices, given);
    // Leaves the last second to whoever takes the picture: 6 plays 5 s here. Without the argument
    // this is -1, and the loop doesn't run.
    const double seconds = given.number("seconds", 0) - until_picture_s;
    for (double passed = 0; passed < seconds; passed += step_seconds)
        scene->frame_step({.real_seconds = step_seconds, .seconds = step_seconds});
    return scene;
}

const bench::ScreenMaker guild_battle{"guild_battle", open_battle};

// --- the cost of a frame while both armies fight ---

struct Fight {
    // The order of the members matters: devices are made from the arguments, and the screen from
    // both. The screen is destroyed first, while its devices still exist.
    std::vector<std::string> given{"--seconds", "6"};
    Offscreen offscreen;
    bench::BenchDevices devices{Arguments(given)};
    std::unique_ptr<Screen> screen = open_battle(*devices, Arguments(given));
};

double record_picture() {
    Fight fight;
    return bench::recording_milliseconds([&](Canvas& canvas) { fight.screen->draw(canvas); });
}

double count_calls() {
    Fight fight;
    Renderer renderer;
    fight.screen->draw(renderer.begin({}));
    renderer.end();
    return renderer.statistics().draw_calls;
}

const bench::Measure recording{"guild_battle_record", "ms", 3, record_picture};
const bench::Measure calls{"guild_battle_calls", "calls", 30, count_calls};

}

}
