/*
 * Shows a duel between two creatures as a picture, and measures what the health bars of a swarm
 * cost in draw calls. Both build a dungeon, a stage and a view without any hunter, and let the
 * stage step before the view draws. The measure subtracts the calls for one wounded creature from
 * those for a hundred, so that what both pictures share drops out.
 */
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/world/dungeon_world.hpp"
#include "view/bodies/stage_view.hpp"

// Two creatures that fight in a dungeon, with no hunter near:
//     workbench shot creature_duel --one matriarch --other brute --steps 40 --out F.png
namespace qf {

namespace {

void draw_duel(Canvas& canvas, const Arguments& given) {
    constexpr float distance = 90;
    Jobs jobs;
    DungeonWorld dungeon(3);
    Stage stage(dungeon, HuntHost::none(), given.seed());
    // Side and place are set before the stage takes ownership, and the returned pointer refers to
    // the creature the stage now holds. An unknown word gives null, and the scene then ends
    // without a picture.
    auto add = [&](std::string_view word, Side side, float aside) -> Creature* {
        auto creature = make_creature(word);
        if (!creature) return nullptr;
        creature->side = side;
        creature->place = dungeon.dungeon_room_anchor(1) + Vec2(aside, 0);
        return &stage.add(std::move(creature));
    };
    Creature* one = add(given.option("one", "matriarch"), Side::hunters, -distance / 2);
    Creature* other = add(given.option("other", "brute"), Side::creatures, distance / 2);
    if (!one || !other) return;
    // Targets are set once both are on the stage, as each needs a reference to the other. The
    // override makes them fight although no hunter is there to chase.
    one->target_override = stage.ref<Body>(*other);
    other->target_override = stage.ref<Body>(*one);

    StageView view(stage, dungeon, jobs, one->id());
    for (int i = 0; i < static_cast<int>(given.number("steps", 40)); ++i) {
        stage.step();
        view.frame({.seconds = Body::step_s, .share = 1});
    }
    view.draw(canvas, {dungeon.dungeon_room_anchor(1), 1.4f}, 0);
}

const bench::Scene duel{"creature_duel", draw_duel};

int calls_with(int wounded) {
    constexpr int row = 10;
    Offscreen offscreen;
    Renderer renderer;
    Jobs jobs;
    DungeonWorld dungeon(3);
    Stage stage(dungeon, HuntHost::none(), 1);
    const Vec2 middle = dungeon.dungeon_room_anchor(1);
    for (int i = 0; i < wounded; ++i) {
        auto creature = make_creature("stalker");
        // Rows of ten, 12 apart: a hundred creatures reach from -60 to 48 around the middle on
        // both axes, and a single one stands at the corner of -60.
        creature->place = middle + 12.0f * Vec2(i % row - row / 2, i / row - row / 2);
        creature->hp *= 0.5f;
        stage.add(std::move(creature));
    }
    stage.step();
    StageView view(stage, dungeon, jobs, 0);
    view.frame({.share = 1});
    Canvas& canvas = renderer.begin({});
    view.draw(canvas, {middle, 1, canvas.size()}, 0);
    renderer.end();
    return renderer.statistics().draw_calls;
}

// A swarm with all its bars takes no more calls than one creature.
const bench::Measure health_calls{"swarm_health_draw_calls", "calls", 2,
                                  [] { return static_cast<double>(calls_with(100) - calls_with(1)); }};

}

}
