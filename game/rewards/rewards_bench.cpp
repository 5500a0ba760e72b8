#include "engine/bench/bench.hpp"
#include "game/items/roll_item.hpp"
#include "game/rewards/drops.hpp"

namespace qf {

namespace {

// A hunter with a full bag stands among items, with many more around: the most that a step can cost.
double step_among_drops() {
    constexpr int near = 100, times = 1000;
    Session session;
    for (int i = 0; i < items::inventory_cap; ++i) session.edit().items.inventory.push_back({.uid = i + 1});
    Stage stage;
    auto& hunter = stage.add(std::make_unique<Hunter>(session));
    auto& drops = stage.open(std::make_unique<Drops>(session, hunter, true));
    for (int i = 0; i < near; ++i) drops.drop_item({.base_id = "core.item.any"}, {hunter.place});
    for (int i = 0; i < 20 * near; ++i)
        drops.drop(PickupKind::gold, 5, {hunter.place + Vec2(100 + 12 * (i % 45), 12 * (i / 45))});
    return bench::milliseconds([&] {
               for (int i = 0; i < times; ++i) drops.step();
           }) *
           1000 / times;
}

const bench::Measure among_drops{"step_among_a_hundred_drops", "µs", 15, step_among_drops};

}

}
