#include "screens/hunt/hunt_bench.hpp"

#include "engine/base/clock.hpp"
#include "engine/bench/bench.hpp"
#include "engine/canvas/offscreen.hpp"
#include "screens/title/title.hpp"

// The scene `hunt`: a hunter in the wilds, with a stalker close by. The last hunter who was made on the
// workbench goes on; `--class mage` makes another. `--foes 3`, `--hour 23` and `--seed 7` change the scene,
// `--mount gloam_eagle`, `--dye amber` and `--cape travel` the new hunter, who may live through a `--moment`:
// level, burial, or a class form like pyre.
namespace qf {

namespace {

const bench::ScreenMaker hunt{"hunt", [](Devices& devices, const bench::Arguments& given) {
                                  return std::make_unique<HuntAlone>(devices, given);
                              }};

// From the press that enters, in a title that was seen, to the first picture of a hunter who walks.
double enter() {
    const std::vector<std::string> nothing;
    const bench::Arguments given(nothing);
    bench::BenchDevices devices(given);
    Offscreen offscreen;
    Renderer renderer;
    auto draw = [&](Screen& screen) {
        screen.frame_step({});
        screen.draw(renderer.begin({}));
        renderer.end();
    };
    Player player(*devices, given);
    const ScreenNeeds needs{*devices, player.session, player.keys};
    TitleScreen title(needs);
    for (int i = 0; i < 30; ++i) draw(title);

    const double from = clock::seconds();
    HuntScreen screen(needs, {.seed = 1});
    while (!screen.play()) {
        draw(screen);
        std::this_thread::sleep_for(std::chrono::milliseconds(8));  // as a window waits for its screen
    }
    devices->input.actions.press("move_right");
    screen.fixed_step(Body::step_s);
    draw(screen);
    renderer.read();  // waits for the picture
    return clock::seconds() - from;
}

const bench::Measure entering{"hunt_from_entering_to_walking", "s", 1.5, enter};

}

}
