/*
 * Puts one hunter with very high health in the middle of rings of foes, runs stage and view side
 * by side for some steps, and paints the last state as one picture. World, hunter and foes come in
 * that order, because the rings are measured from where the hunter stands.
 */
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/content/bestiary_catalog.hpp"
#include "game/creatures/swarm_spacing.hpp"
#include "game/hunter/hunter.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"
#include "view/world/places_bench.hpp"

// Thirty brutes ring a hunter, warn and slam together:
//     workbench shot pack --steps 25 --hour 23 --out F.png
// `--foe mixed` brings every kind there is, and `--foe gloamfen` the species of that country.
namespace qf {

namespace {

// A pack that is not mixed gets the same foe for any number, and no affix. In a mixed one, steps
// of 37, a prime, reach the whole list before a species comes again, unless its length is a
// multiple of 37.
std::unique_ptr<Creature> member(const std::string& foe, int number) {
    static const auto& species = bestiary_catalog::entries(bestiary_catalog::Kind::normal);
    constexpr auto affixes = static_cast<int>(words<EliteAffix>.size());
    // The fourth of each eight gets an affix other than 0: number 3 gets affix 1, and number 11
    // gets affix 2 where there are at least three.
    const int every_eighth = number % 8 == 3 ? number / 8 % (affixes - 1) + 1 : 0;
    if (foe != "mixed") return make_creature(foe);
    return make_creature(species[static_cast<std::size_t>(number * 37) % species.size()],
                         static_cast<EliteAffix>(every_eighth));
}

void draw_pack(Canvas& canvas, const Arguments& given) {
    const auto count = static_cast<int>(given.number("foes", 30));
    const auto distance = static_cast<float>(given.number("distance", 34));
    Jobs jobs;
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .boot_position = bench::wanted_place(given)});
    streamer.boot_now();
    Stage stage(streamer.world(), HuntHost::none(), given.seed());
    stage.open(std::make_unique<CrowdSpacing>());
    const HunterBuild build;
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    hunter.teleport(streamer.world().resume_point(bench::wanted_place(given)));
    hunter.hp = hunter.max_hp = 1e5f;
    for (int i = 0; i < count; ++i) {
        auto creature = member(given.option("foe", "brute"), i);
        if (!creature) return;
        // With the usual distance, foes 0 to 14 stand 34 away and foes 15 to 29 stand 57.8 away.
        // The second ring is also turned by 0.7 radians, while neighbours are 0.42 apart, so its
        // foes are not straight behind the first.
        const float ring = 1 + static_cast<float>(i / 15) * 0.7f;
        creature->place =
            hunter.place + direction_at(tau * static_cast<float>(i % 15) / 15 + ring) * distance * ring;
        creature->spawn_level_override = 1 + i * 3;
        Creature& added = stage.add(std::move(creature));
        added.give_chase();
        // Leaves 100, 70, 40 or 10 percent of their health, in turn.
        added.hp *= 1 - 0.3f * static_cast<float>(i % 4);
    }
    StageView view(stage, streamer.world(), jobs, hunter.id());
    for (int i = 0; i < static_cast<int>(given.number("steps", 25)); ++i) {
        stage.step();
        view.frame({.seconds = Body::step_s, .share = 1});
    }
    view.draw(canvas, {hunter.place, static_cast<float>(given.number("zoom", 1.6))},
              day_s_at_hour(given.number("hour", 12)));
}

const bench::Scene pack{"pack", draw_pack};

}

}
