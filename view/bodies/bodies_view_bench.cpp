#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/scene.hpp"
#include "game/creatures/creature.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/bodies_view.hpp"

namespace qf {

namespace {

// A full swarm in view, without the world around it.
double record_swarm() {
    constexpr int swarm = 416;
    Offscreen offscreen;
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = 1});
    streamer.boot_now();
    Stage stage(streamer.world());
    for (int i = 0; i < swarm; ++i) {
        auto stalker = std::make_unique<Creature>();
        stalker->setup_archetype(CreatureKind::stalker);
        stalker->place = Vec2(i % 32, i / 32) * 40.0f;
        stage.add(std::move(stalker));
    }
    for (Creature& creature : stage.creatures) creature.take_damage({.amount = 1});  // all show their health
    stage.step();

    WorldView world(streamer.world());
    BodiesView bodies(stage, world.scenery().program());
    return bench::recording_milliseconds([&](Canvas& canvas) {
        bodies.queue_lights(world, 0.5f);
        bodies.draw(canvas, {{0, 0}, {1280, 520}}, 0.5f);
    });
}

const bench::Measure swarm{"bodies_record_a_swarm", "ms", 2, record_swarm};

}

}
