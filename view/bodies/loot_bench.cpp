/*
 * Lays drops on the ground in a grid and draws them, once as a scene and once to time it.
 * `draw_loot` works near the spawn point of a real world, with gold, other pickups and an item of
 * each rarity, and lets stage and view run before the picture. `draw_a_hundred` takes a bare stage
 * and only LootFlight, so that no world or bodies are in the time.
 */
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/scene.hpp"
#include "game/items/loot.hpp"
#include "game/items/named_gear.hpp"
#include "game/items/rarity.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"

// Everything that can lie on the ground, some steps after it fell:
//     workbench shot loot --steps 200 --in palecrown_peaks --hour 23 --out F.png
namespace qf {

namespace {

void draw_loot(Canvas& canvas, const Arguments& given) {
    constexpr Vec2 apart(44, 40);
    constexpr int columns = 6;
    Jobs jobs;
    const std::string biome = "core.biome." + given.option("in", "everbloom_wilds");
    WorldStreamer streamer(jobs, {.forced_seed = given.seed(), .biome_pool = biome});
    streamer.boot_now();
    const Vec2 middle = streamer.world().spawn_point() + Vec2(110, 30);
    Stage stage(streamer.world());
    StageView view(stage, streamer.world(), jobs, 0);

    int laid = 0;
    // Fills rows of six around `middle`: the seventh drop has `laid` 6, so column 0 of row 1,
    // which is (-2.5, 0) times `apart` or 110 to the left. `Dropped` needs the id that the ground
    // loot gives out, so laying comes first.
    auto lay = [&](Pickup thing) {
        thing.at = middle + (Vec2(laid % columns, laid / columns) - Vec2(2.5f, 1)) * apart;
        thing.from = thing.at - Vec2(18, 4);
        ++laid;
        stage.tell(Dropped{stage.show<GroundLoot>().lay(std::move(thing)).id});
    };
    auto lay_item = [&](ItemRecord item) {
        Pickup thing{.kind = PickupKind::item};
        thing.item.edit() = std::move(item);
        lay(std::move(thing));
    };
    for (int gold : {5, 260}) lay({.kind = PickupKind::gold, .amount = gold});
    for (PickupKind kind : {PickupKind::stone, PickupKind::snare, PickupKind::egg}) lay({.kind = kind});
    lay_item(items::make_rune("rune_of_cinders"));
    lay_item(items::make_essence());
    for (std::string_view rarity : rarities) {
        // Only the rarity is replaced afterwards; the rest of the item stays as it was rolled.
        ItemRecord item = items::roll_loot(stage.rng, {.level = 20});
        item.rarity = rarity;
        lay_item(std::move(item));
    }
    for (int i = 0; i < static_cast<int>(given.number("steps", 200)); ++i) {
        stage.step();
        view.frame({.seconds = Body::step_s, .share = 0});
    }
    view.draw(canvas, {.center = middle, .zoom = 2, .canvas = canvas.size()},
              day_s_at_hour(given.number("hour", 12)));
}

const bench::Scene loot{"loot", draw_loot};

double draw_a_hundred() {
    Offscreen offscreen;
    Stage stage;
    LootFlight view(stage);
    // Fifty heaps of gold and fifty items, ten in a row and 30 apart, so they span 270 units each
    // way.
    for (int i = 0; i < 100; ++i) {
        Pickup thing{.kind = i % 2 ? PickupKind::gold : PickupKind::item, .amount = 20};
        if (i % 2 == 0) thing.item.edit() = items::roll_loot(stage.rng, {.elite = true});
        thing.at = Vec2(i % 10, i / 10) * 30.0f;
        stage.show<GroundLoot>().lay(std::move(thing));
    }
    for (int i = 0; i < 200; ++i) stage.step();
    return bench::recording_milliseconds([&](Canvas& canvas) { view.draw(canvas, {{0, 0}, {640, 360}}, 0); });
}

const bench::Measure loot_drawing{"loot_draws_a_hundred", "ms", 0.5, draw_a_hundred};

}

}
