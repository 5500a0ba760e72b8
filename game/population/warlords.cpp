#include "game/population/warlords.hpp"

#include "engine/base/log.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/population/great_ones.hpp"
#include "game/stage/countdown.hpp"

#include <fmt/format.h>

namespace qf {

int Warlords::alive(const Stage& stage) {
    int alive = 0;
    for (const Creature& creature : stage.creatures) alive += creature.placed_as.warlord;
    return alive;
}

static std::unique_ptr<Creature> make_nameless() {
    auto hag = make_creature("hag");
    hag->display_name = lang::both("warlord_nameless");
    return hag;
}

void Warlords::step() {
    rest_s_ = counted_down(rest_s_, Body::step_s);
    next_check_s_ = counted_down(next_check_s_, Body::step_s);
}

bool Warlords::roll_roaming_boss(int danger, Rng& rng) {
    constexpr float cadence_s = 12;
    constexpr double least = 0.15, per_danger = 0.02, most = 0.22, crossover = 1.35;
    constexpr int max_misses = 5;
    if (next_check_s_ > 0 || !wilds_.allows_hunt_rank(HuntRank::legendary)) return false;
    next_check_s_ = cadence_s;
    if (rest_s_ > 0 || !has_roaming_boss_slot(stage())) return false;
    const double odds = std::min(least + danger * per_danger, most) * (alive(stage()) > 0 ? crossover : 1);
    if (rng.chance(odds) || misses_ >= max_misses) return true;
    ++misses_;
    return false;
}

Creature& Warlords::place_one(Wilds& wilds, Vec2 at, Rng& rng) {
    const Species legend = random_legend(wilds, rng);
    Creature& warlord = legend ? place_catalog_boss(wilds, *legend, at, at, "warlord_suffix")
                               : wilds.place(make_nameless(), at, at);
    warlord.placed_as.warlord = true;
    warlord.give_chase();
    return warlord;
}

Creature& Warlords::spawn_roaming_boss(Vec2 at, int danger, Rng& rng) {
    constexpr float after_one_s = 45;
    rest_s_ = after_one_s;
    misses_ = 0;
    Creature& warlord = place_one(wilds_, at, rng);
    log::note(fmt::format("[hunt] roaming boss: {} (danger {}, {} alive)", warlord.display_name.en, danger,
                          alive(stage())));
    return warlord;
}

}
