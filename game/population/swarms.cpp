#include "game/population/swarms.hpp"

#include "game/career/contracts.hpp"
#include "game/population/squads.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/map_signs.hpp"

#include <algorithm>

namespace qf {

static constexpr float near_hunter = 45 * tile_px, entry_distance = 11.5f * tile_px;
static constexpr int smallest_squad = 3;
static constexpr float battle_rest_s = 45;  // after the battle against the army

Swarms::Swarms(Wilds& wilds, Warlords& warlords)
    : wilds_(wilds),
      warlords_(warlords),
      rng_(wilds.world.hunt_seed() ^ 20903),
      next_wave_s_(rng_.range(first_min_s, first_max_s)),
      level_(wilds.level()) {}

double Swarms::progress() const { return contracts::horde_progress(wilds_.session.hunter()); }

void Swarms::step() {
    watch_hunters();
    if (wilds_.at_war) {
        next_wave_s_ = battle_rest_s;
        return;
    }
    if (wave_.remaining == 0 && is_any_hunter_alive()) {
        next_wave_s_ -= Body::step_s;
        if (next_wave_s_ <= 0) repopulate();
        if (next_wave_s_ <= 0 && wave_.remaining == 0) finish_swarm();  // there was no way in
    }
    if (wave_.remaining > 0) advance_swarm();
    follow_prey();
    wilds_.swarm_comes = wave_.remaining > 0;
    show_front();
}

// Each wave hunts one member of the party. Hunters nearby meet it, too.
const Hunter& Swarms::prey() const {
    const Hunter* chosen = stage().find(prey_);
    return chosen ? *chosen : wilds_.hunter;
}

void Swarms::choose_prey() {
    std::vector<const Hunter*> living;
    for (const Hunter& hunter : stage().hunters) living.push_back(&hunter);
    if (living.size() > 1)
        prey_ = stage().ref(*rng_.pick(living));
    else
        prey_ = living.empty() ? Ref<Hunter>() : stage().ref(*living[0]);
}

bool Swarms::is_any_hunter_alive() const { return stage().hunters.begin() != stage().hunters.end(); }

// Whether a hunter has just been revived, and all of the party have died since the last such peace or wave.
// Some may always be alive while the others are killed.
bool Swarms::is_beaten_party_back() {
    const BodyList<Hunter>& hunters = stage().hunters;
    const auto dead = std::ranges::count_if(hunters.all(), &Body::dead);
    const bool is_back = dead < std::exchange(dead_, dead);
    for (const Body* hunter : hunters.all())
        if (hunter->dead) beaten_.insert(hunter->id());
    const auto was_beaten = [this](const Body* hunter) { return beaten_.contains(hunter->id()); };
    if (!is_back || !std::ranges::all_of(hunters.all(), was_beaten)) return false;
    beaten_.clear();
    return true;
}

// After a level-up, a revival or a fight in an arena, there is a moment of peace. Creatures that have killed
// everybody would otherwise wait where hunters are revived, and kill them again and again. So waves leave,
// and all others go home.
void Swarms::watch_hunters() {
    constexpr float grace_s = 20;
    const bool grew = wilds_.level() > level_, rose = is_beaten_party_back();
    level_ = wilds_.level();
    if (rose && !wilds_.at_war) {
        for (Creature& creature : stage().creatures)
            if (creature.placed_as.is_of_wave())
                creature.leave();
            else
                creature.return_home();
    }
    if (wave_.remaining > 0) return;
    if (grew || wilds_.arena_wakes) next_wave_s_ = std::max(next_wave_s_, grace_s);
    if (rose) next_wave_s_ = std::max(next_wave_s_, first_min_s);
}

// Creatures of a swarm count from far away, idle ones only where they may notice the hunter. That circle
// grows with the hunter's progress.
int Swarms::slots() const {
    constexpr float threat_radius = 22 * tile_px;
    const auto progress_now = static_cast<float>(progress());
    int near = 0;
    for (const Creature& creature : stage().creatures) {
        float radius = threat_radius;
        if (creature.placed_as.is_of_wave())
            radius = near_hunter;
        else if (creature.phase() == CreaturePhase::idle)
            radius = lerp(std::min(creature.numbers.aggro_range, threat_radius), threat_radius, progress_now);
        near += glm::distance(creature.place, prey().place) < radius;
    }
    return std::min(static_cast<int>(wilds_.room()), swarm_near_limit(danger(), progress()) - near);
}

// --- planning ---

void Swarms::repopulate() {
    constexpr std::array distances{34 * tile_px, 28 * tile_px};
    constexpr int lanes = 24;
    beaten_.clear();
    choose_prey();
    if (slots() < smallest_squad) return;
    const Vec2 origin = prey().place;
    const float base = rng_.range(0.0f, tau);
    for (float distance : distances)
        for (int lane = 0; lane < lanes; ++lane) {
            const Vec2 outward = direction_at(base + static_cast<float>(lane) * tau / lanes);
            const Vec2 entry = origin + outward * distance;
            if (!wilds_.swarm_approach_clear(origin, entry)) continue;
            std::vector<Vec2> places = plan_swarm_lane(origin, entry, outward);
            if (places.size() < smallest_squad) continue;
            const int most = swarm_size_ceiling(danger(), progress());
            wave_ = {.remaining = rng_.range(static_cast<int>(std::ceil(0.65 * most)), most),
                     .origin = origin,
                     .entry = entry,
                     .outward = outward,
                     .places = std::move(places)};
            wave_.warlord = warlords_.roll_roaming_boss(danger(), rng_);
            return;
        }
}

std::vector<Vec2> Swarms::plan_swarm_lane(Vec2 origin, Vec2 entry, Vec2 outward) const {
    std::vector<Vec2> places = swarm_formation(entry, outward);
    std::erase_if(places, [&](Vec2 at) {
        const Vec2 waypoint = origin + direction_of(at - origin) * entry_distance;
        return !may_appear_at(at) || !wilds_.world.is_walkable(waypoint) ||
               !wilds_.swarm_approach_clear(origin, at);
    });
    return places;
}

bool Swarms::may_appear_at(Vec2 at) const {
    return wilds_.world.is_walkable(at) && stage().host.permits_natural_spawn(at) &&
           !wilds_.swarm_spawn_visible(at);
}

// --- marching in ---

void Swarms::advance_swarm() {
    constexpr float deadline_s = 40, interval_s = 0.18f, safe_distance = 9 * tile_px;
    wave_.elapsed_s += Body::step_s;
    if (prey().dead || wave_.elapsed_s >= deadline_s) return finish_swarm();
    wave_.next_squad_s -= Body::step_s;
    if (wave_.next_squad_s > 0) return;
    wave_.next_squad_s = interval_s;
    const Vec2 way = wave_.entry - prey().place;
    if (glm::dot(way, wave_.outward) < safe_distance || glm::length(way) > near_hunter) return finish_swarm();
    send_squad(std::min({wave_.remaining, swarm_squad_limit(progress()), slots()}));
    if (wave_.remaining == 0) finish_swarm();
}

void Swarms::send_squad(int size) {
    constexpr float march_s = 12;
    std::vector<Vec2> free;
    for (Vec2 at : wave_.places)
        if (static_cast<int>(free.size()) < size && may_appear_at(at)) free.push_back(at);
    const bool first = wave_.vanguard.empty();
    if (first && free.size() < smallest_squad) return finish_swarm();
    if (free.empty()) return;
    wave_.remaining -= static_cast<int>(free.size());

    std::vector<Creature*> squad;
    const bool led = first && wave_.warlord && Warlords::has_roaming_boss_slot(stage());
    if (led) squad.push_back(&warlords_.spawn_roaming_boss(free[0], danger(), rng_));
    const SquadOrder order{.anchor = wave_.entry,
                           .positions = std::span(free).subspan(led ? 1 : 0),
                           .danger = danger(),
                           .elite_lead = first && wilds_.allows_hunt_rank(HuntRank::elite)};
    std::ranges::copy(spawn_swarm_escort(wilds_, rng_, order), std::back_inserter(squad));
    for (Creature* creature : squad) creature->march_to(arrival_of(*creature), march_s);
    if (!first) return;
    for (const Creature* creature : squad) wave_.vanguard.push_back(stage().ref(*creature));
    const std::string_view key = !led                           ? "msg_swarm_near"
                                 : Warlords::alive(stage()) > 1 ? "msg_warlord_crossover"
                                                                : "msg_warlord_near";
    announce_swarm(stage(), key, direction_of(wave_.entry - prey().place), led);
}

Vec2 Swarms::arrival_of(const Creature& creature) const {
    const Vec2 hunter = prey().place;
    return hunter + direction_of(creature.place - hunter) * entry_distance;
}

// Redirects marching creatures, so that hunters can't simply walk away from them.
void Swarms::follow_prey() {
    constexpr float looks_every_s = 1;
    if (!timer_fired(next_look_s_, looks_every_s, Body::step_s)) return;
    for (Creature& creature : stage().creatures)
        if (creature.phase() == CreaturePhase::march && creature.placed_as.is_of_wave())
            creature.march_on_to(arrival_of(creature));
}

void Swarms::finish_swarm() {
    wave_.remaining = 0;
    next_wave_s_ = rng_.range(rest_min_s, rest_max_s);
}

// The map shows the foremost creature that marches, until the whole first squad has arrived.
void Swarms::show_front() {
    const Creature* first = nullptr;
    auto depth = [&](const Creature& one) { return glm::dot(one.place - wave_.origin, wave_.outward); };
    for (Ref<Creature> ref : wave_.vanguard)
        if (const Creature* one = stage().find_living(ref);
            one && one->phase() == CreaturePhase::march && (!first || depth(*one) < depth(*first)))
            first = one;
    std::optional<SwarmFront>& front = stage().show<MapSigns>().swarm_front;
    front.reset();
    if (first) front = SwarmFront{first->place, -wave_.outward};
}

}
