#include "view/bodies/companions_bench.hpp"

#include "engine/base/log.hpp"
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/career/companions.hpp"
#include "game/career/mounts.hpp"
#include "game/companions/pet.hpp"
#include "game/hunter/hunter.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"
#include "view/world/places_bench.hpp"

#include <fmt/ranges.h>

#include <sstream>

// The companions of hunters, and their mounts:
//
//     workbench shot companions --steps 200 --kinds stalker,brute,ember_wisp,lunger --hour 23
//     workbench shot riders --mount gloam_eagle
namespace qf {

std::vector<PetRecord> bench::companions_of(const std::string& kinds) {
    Stage nursery;
    std::vector<PetRecord> pets;
    std::istringstream words(kinds);
    for (std::string kind; std::getline(words, kind, ',');) {
        auto creature = make_creature(kind);
        if (!creature) continue;
        const Creature& born = nursery.add(std::move(creature));
        if (auto pet = companions::roll_pet(born.capture_profile(), nursery.rng)) pets.push_back(*pet);
    }
    for (PetRecord& pet : pets) pet.bond_xp = 144;  // the highest bond: they have all their skills
    return pets;
}

namespace {

// A stage in a generated world, and its view.
struct Outdoors {
    Jobs jobs;
    WorldStreamer streamer;
    Stage stage;
    std::optional<StageView> view;
    Vec2 middle;

    explicit Outdoors(const Arguments& given)
        : streamer(jobs, {.forced_seed = given.seed(), .boot_position = bench::wanted_place(given)}),
          stage(streamer.world(), HuntHost::none(), given.seed()),
          middle(bench::wanted_place(given)) {
        streamer.boot_now();
    }
    void play(BodyId watched, int steps) {
        view.emplace(stage, streamer.world(), jobs, watched);
        for (int i = 0; i < steps; ++i) {
            stage.step();
            view->frame({.seconds = Body::step_s, .share = 1});
        }
    }
    void draw(Canvas& canvas, float zoom, const Arguments& given) {
        Camera camera{middle, zoom, canvas.size(), canvas.window_scale()};
        camera.snap();
        view->draw(canvas, camera, day_s_at_hour(given.number("hour", 12)));
    }
};

HunterBuild beginner(std::string_view class_id) {
    HunterBuild build;
    build.change().class_id = class_id;
    return build;
}

// Three fight, and the last one rests.
void draw_companions(Canvas& canvas, const Arguments& given) {
    Outdoors outdoors(given);
    Stage& stage = outdoors.stage;
    const HunterBuild build = beginner("core.class.mage");
    auto hunter = std::make_unique<Hunter>(build);
    hunter->place = outdoors.middle;
    const BodyId watched = stage.add(std::move(hunter)).id();

    std::vector<PetRecord> pets =
        bench::companions_of(given.option("kinds", "stalker,brute,ember_wisp,lunger"));
    if (!pets.empty()) pets.back().recovery_left = 9;
    for (const PetRecord& pet : pets) {
        auto body = std::make_unique<Pet>(pet, 1);
        body->place = outdoors.middle + Vec2(20 * static_cast<float>(stage.companions.all().size()) - 30, 26);
        stage.add(std::move(body));
    }
    for (int i = 0; i < static_cast<int>(given.number("foes", 3)); ++i) {
        auto foe = make_creature(given.option("foe", "stalker"));
        if (!foe) return;
        foe->place = outdoors.middle + Vec2(90, 34 * static_cast<float>(i - 1));
        stage.add(std::move(foe)).take_damage({.amount = 1});
    }
    outdoors.play(watched, static_cast<int>(given.number("steps", 110)));
    outdoors.draw(canvas, static_cast<float>(given.number("zoom", 1.6)), given);
}

const bench::Scene companions{"companions", draw_companions};

// Each class on each mount, facing both ways.
void draw_riders(Canvas& canvas, const Arguments& given) {
    Outdoors outdoors(given);
    std::vector<std::string> mounts, all;
    for (const auto& [key, profile] : mounts::profiles()) {
        all.push_back(key);
        if (!given.has("mount") || given.option("mount") == key) mounts.push_back(key);
    }
    if (mounts.empty())
        return log::error(fmt::format("unknown mount; choose one of: {}", fmt::join(all, ", ")));
    const float zoom = given.has("mount") ? 1.0f : 0.5f;
    const Vec2 cell = canvas.size() / zoom / Vec2(class_ids.size(), given.has("mount") ? 2 : mounts.size());
    const Vec2 corner = outdoors.middle - canvas.size() / zoom / 2.0f;

    std::vector<std::unique_ptr<HunterBuild>> builds;
    BodyId watched = 0;
    for (std::size_t row = 0; row < std::max<std::size_t>(mounts.size(), 2); ++row)
        for (std::size_t column = 0; column < class_ids.size(); ++column) {
            builds.push_back(std::make_unique<HunterBuild>(beginner(class_ids[column])));
            auto body = std::make_unique<Hunter>(*builds.back());
            body->place = corner + (Vec2(column, row) + Vec2(0.5f, 0.8f)) * cell;
            Hunter& rider = outdoors.stage.add(std::move(body));
            const bool left = (row + (given.has("mount") ? 0 : column)) % 2 == 1;
            rider.face({left ? -1 : 1, 0});
            rider.mounting.choose(Mount::of(mounts::new_instance(mounts[row % mounts.size()])));
            rider.mounting.toggle();
            rider.intent.move = given.has("moving") ? Vec2(left ? -1 : 1, 0) : Vec2(0);
            watched = rider.id();
        }
    outdoors.play(watched, static_cast<int>(given.number("steps", 20)));
    outdoors.draw(canvas, zoom, given);
}

const bench::Scene riders{"riders", draw_riders};

}

}
