#include "game/population/army_battle.hpp"

#include "game/career/contracts.hpp"
#include "game/population/squads.hpp"
#include "game/population/warlords.hpp"
#include "game/session/deeds/goals.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/ground_loot.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

void ArmyBattle::begin() {
    wilds_.at_war = stage().show<GroundLoot>().between_armies = true;
    // Loads the catalogue of species now, because that would take too long during the fight.
    wilds_.biome_roster_at(wilds_.hunter.place);
    struck_ = stage().hear<Hurt>([this](const Hurt& told) {
        if (Stage::are_foes(wilds_.hunter, told.who)) lull_s_ = 0;
    });
}

void ArmyBattle::step() {
    constexpr float cadence_s = 0.65f;
    if (!wilds_.at_war) return;
    if (wilds_.hunter.dead) return lose();
    notice_s_ = counted_down(notice_s_, Body::step_s);
    lull_s_ += Body::step_s;
    if (timer_fired(next_muster_s_, cadence_s, Body::step_s)) army_reinforce();
}

void ArmyBattle::end() { wilds_.at_war = stage().show<GroundLoot>().between_armies = false; }

// Its soldiers leave when the hunter is revived, like those of every swarm.
void ArmyBattle::lose() {
    end();
    stage().tell(FieldHint{wilds_.hunter.id(), "army_withdraws", {reserve()}});
}

int ArmyBattle::squad_limit() const {
    return swarm_squad_limit(contracts::horde_progress(session_.hunter()));
}

bool ArmyBattle::has_general() const { return wilds_.allows_hunt_rank(HuntRank::legendary); }

// Includes a general who has vanished for a moment, as wyrms do. Otherwise, another one would come.
int ArmyBattle::deployed() const {
    return static_cast<int>(std::ranges::count_if(stage().creatures.all(), [](const Body* creature) {
        return static_cast<const Creature*>(creature)->placed_as.army;
    }));
}

// The general waits until all others have died. So there is only one, however often the hunter leaves.
int ArmyBattle::available() const {
    constexpr float near_hunter = 45 * tile_size;
    const int waiting = std::max(reserve() - has_general(), 1) - deployed();
    int near = 0;
    for (const Creature& creature : stage().creatures)
        near += glm::distance(creature.place, wilds_.hunter.place) < near_hunter;
    const int limit =
        swarm_near_limit(wilds_.danger_at(wilds_.hunter.place), contracts::horde_progress(session_.hunter()));
    return std::min({waiting, limit - near, static_cast<int>(wilds_.room())});
}

void ArmyBattle::army_reinforce() {
    Rng rng = Rng::from_entropy();
    const int size = std::min(available(), squad_limit());
    const std::vector<Vec2> places = size > 0 ? swarm_positions(size, rng) : std::vector<Vec2>();
    if (places.empty()) return call_the_lost(rng);
    from_ = direction_of(places[0] - wilds_.hunter.place);
    if (reserve() == 1 && has_general())
        send_general(places[0], rng);
    else
        send_soldiers(places, rng);
}

// The larger the army, the more health each soldier has.
void ArmyBattle::send_soldiers(std::span<const Vec2> places, Rng& rng) {
    constexpr int danger = 4;
    constexpr float notice_lasts_s = 3;
    const auto progress = static_cast<float>(contracts::horde_progress(session_.hunter()));
    choose_force(progress);
    const Squad squad = spawn_swarm_escort(
        wilds_, rng, {.anchor = places[0], .positions = places, .danger = danger, .army = true});
    for (Creature* soldier : squad.creatures) soldier->multiply_strength(lerp(1.0f, 2.5f, progress), force_);
    notice_s_ = notice_lasts_s;
    announce_reserve();
}

// In a large army, each soldier deals little damage, because hundreds strike at once. But while they can't
// hurt the hunter, each squad is stronger than the one before it.
void ArmyBattle::choose_force(float progress) {
    constexpr float untouched = 0.8f, rises = 1.02f, falls = 0.7f, most = 1.5f;
    const float least = lerp(1.0f, 0.12f, std::sqrt(progress));
    const bool bleeds = wilds_.hunter.hp < untouched * wilds_.hunter.max_hp;
    force_ = std::clamp(force_ * (bleeds ? falls : rises), least, most);
}

// The general belongs to the army, and never falls asleep.
void ArmyBattle::send_general(Vec2 at, Rng& rng) {
    Creature& general = Warlords::place_one(wilds_, at, rng);
    general.placed_as.army = general.placed_as.swarm = true;
    general.may_sleep = false;
    notice_s_ = 0;
    announce_swarm(stage(), "army_general", from_, true);
}

// Idle soldiers have lost sight of the hunter, and are sent after them again. If none has been hit for a
// while, there is no way between them: then the rest come from another side, and the hunter is told from
// which.
void ArmyBattle::call_the_lost(Rng& rng) {
    constexpr float timeout_s = 8;
    const bool is_cut_off = lull_s_ > timeout_s;
    std::vector<Creature*> lost;
    for (Creature& creature : stage().creatures)
        if (creature.placed_as.army && (is_cut_off || creature.phase() == CreaturePhase::idle))
            lost.push_back(&creature);
    for (Creature* soldier : lost) soldier->come_for(wilds_.hunter);
    if (!is_cut_off) return;
    lull_s_ = 0;
    const std::vector<Vec2> places = swarm_positions(squad_limit(), rng);
    for (std::size_t i = 0; i < std::min(places.size(), lost.size()); ++i) lost[i]->teleport(places[i]);
    if (!lost.empty()) from_ = direction_of(lost[0]->place - wilds_.hunter.place);
    announce_reserve();
}

void ArmyBattle::announce_reserve() {
    stage().tell(SwarmNotice{.key = "army_wave", .direction = from_, .with = {reserve()}});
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

// After a lost battle, burns and companions may still kill soldiers until the hunter is revived. These count,
// too: otherwise, a general who dies then would come again.
void ArmyBattle::resolve_army_rank(Creature& creature) {
    if (!std::exchange(creature.placed_as.army, false)) return;
    int& left = session_.change().contracts.dark_army_remaining;
    left = std::max(left - 1, 0);
    if (left == 0)
        win(creature);
    else if (wilds_.at_war && notice_s_ > 0)
        announce_reserve();
}

// The army's loot lies where its last soldier died.
void ArmyBattle::win(const Creature& last) {
    constexpr int soldiers_a_piece = 400;
    constexpr float around_px = 30;
    const int called = session_.hunter().contracts.dark_army_called;
    // The remainder is the chance of one more piece, so that small armies don't pay better than large ones.
    const int pieces = (called + stage().rng.range(0, soldiers_a_piece - 1)) / soldiers_a_piece;
    for (int i = 0; i < pieces; ++i)
        drops_.drop_gear(
            {.elite = true,
             .source = items::LootSource::legendary,
             .quality = 0.5,
             .enemy_level = last.spawn_level()},
            drop_origin(last,
                        direction_at(static_cast<float>(i) * tau / static_cast<float>(pieces)) * around_px));
    end();
    deeds::record_hunt_annals(session_, {AnnalsEvent::quest, contracts::dark_army});
    announce_swarm(stage(), "army_victory", {0, -1}, true, {called});
    stage().tell(FieldHint{wilds_.hunter.id(), "army_land_is_empty"});
}

}
