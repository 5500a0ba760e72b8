#include "game/population/army_battle.hpp"

#include "game/career/contracts.hpp"
#include "game/population/squads.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/ground_loot.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

void ArmyBattle::begin() {
    wilds_.at_war = stage().show<GroundLoot>().between_armies = true;
    // Reads the catalogue of species, which no fight can wait for.
    wilds_.biome_roster_at(wilds_.hunter.place);
}

void ArmyBattle::step() {
    constexpr float cadence_s = 0.65f;
    if (!wilds_.at_war) return tell_of_defeat();
    if (wilds_.hunter.dead) return lose();
    notice_s_ = counted_down(notice_s_, Body::step_s);
    if (comes_due(next_muster_s_, cadence_s, Body::step_s)) army_reinforce();
}

void ArmyBattle::end() { wilds_.at_war = stage().show<GroundLoot>().between_armies = false; }

// Its soldiers leave when the hunter rises, as every swarm does.
void ArmyBattle::lose() {
    is_lost_ = true;
    end();
}

// Nobody reads while they lie there.
void ArmyBattle::tell_of_defeat() {
    if (!is_lost_ || wilds_.hunter.dead) return;
    is_lost_ = false;
    stage().tell(SwarmNotice{.key = "army_withdraws", .direction = from_, .amount = reserve()});
}

int ArmyBattle::available() const {
    constexpr float near_hunter = 45 * tile_size;
    int near = 0, deployed = 0;
    for (const Creature& creature : stage().creatures) {
        near += glm::distance(creature.place, wilds_.hunter.place) < near_hunter;
        deployed += creature.placed_as.army;
    }
    const int limit =
        swarm_near_limit(wilds_.danger_at(wilds_.hunter.place), contracts::horde_progress(session_.hunter()));
    return std::min({reserve() - deployed, limit - near, static_cast<int>(wilds_.room())});
}

// The greater the army, the longer each soldier stands, and the less it does: hundreds strike at once.
void ArmyBattle::army_reinforce() {
    constexpr int danger = 4;
    constexpr float notice_lasts_s = 3;
    const int squad_limit = swarm_squad_limit(contracts::horde_progress(session_.hunter()));
    const int size = std::min(available(), squad_limit);
    Rng rng = Rng::from_entropy();
    const std::vector<Vec2> positions = size > 0 ? swarm_positions(size, rng) : std::vector<Vec2>();
    if (positions.empty()) return call_the_lost();
    const auto progress = static_cast<float>(contracts::horde_progress(session_.hunter()));
    for (Creature* soldier : spawn_swarm_escort(
             wilds_, rng, {.anchor = positions[0], .positions = positions, .danger = danger, .army = true}))
        soldier->grow_by(lerp(1.0f, 3.5f, progress), lerp(1.0f, 0.12f, std::sqrt(progress)));
    notice_s_ = notice_lasts_s;
    from_ = direction_of(positions[0] - wilds_.hunter.place);
    announce_reserve();
}

// Who has lost sight of the hunter would stand there for ever.
void ArmyBattle::call_the_lost() {
    for (Creature& creature : stage().creatures)
        if (creature.placed_as.army && creature.phase() == CreaturePhase::idle)
            creature.come_for(wilds_.hunter);
}

void ArmyBattle::announce_reserve() {
    stage().tell(SwarmNotice{.key = "army_wave", .direction = from_, .amount = reserve()});
}

std::vector<Vec2> ArmyBattle::swarm_positions(int size, Rng& rng) const {
    constexpr int lanes = 12, smallest = 3;
    constexpr float nearest = 9 * tile_size, farthest = 12 * tile_size;
    const Vec2 origin = wilds_.hunter.place;
    const float base = rng.range(0.0f, tau);
    for (int lane = 0; lane < lanes; ++lane) {
        const Vec2 forward = direction_at(base + static_cast<float>(lane) * tau / lanes);
        std::vector<Vec2> places = swarm_formation(origin + forward * rng.range(nearest, farthest), forward);
        std::erase_if(places, [&](Vec2 at) { return !wilds_.swarm_approach_clear(origin, at); });
        if (static_cast<int>(places.size()) >= std::min(size, smallest)) {
            places.resize(std::min(places.size(), static_cast<std::size_t>(size)));
            return places;
        }
    }
    return {};
}

void ArmyBattle::creature_died(Creature& creature, const Hit&) { resolve_army_rank(creature); }

void ArmyBattle::resolve_army_rank(Creature& creature) {
    if (!wilds_.at_war || !std::exchange(creature.placed_as.army, false)) return;
    int& left = session_.change().contracts.dark_army_remaining;
    left = std::max(left - 1, 0);
    if (left == 0) {
        end();
        announce_swarm(stage(), "army_victory", {0, -1}, true);
    } else if (notice_s_ > 0) {
        announce_reserve();
    }
}

}
