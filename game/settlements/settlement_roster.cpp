/*
 * Brings the people of a settlement onto the stage, sends them round their daily stops and
 * remembers their wounds. Twice a second the roster looks up which town's ground is loaded;
 * without one it sends everybody away, and methods such as `place_of` need `town_` to be set.
 * `days_` ties a resident's id to their figure on the stage, and walking, talk and ground blows
 * all go through it. `WoundedPeople` holds the health of those hurt in this hunt, while assaults
 * are also recorded in the session; both are read when a resident appears or somebody worries
 * about them.
 */
#include "game/settlements/settlement_roster.hpp"

#include "game/career/contracts.hpp"
#include "game/creatures/creature.hpp"
#include "game/hunter/hunter.hpp"
#include "game/session/deeds/frontier.hpp"
#include "game/settlements/daily_round.hpp"
#include "game/settlements/hunt_refuge.hpp"
#include "game/settlements/shielding_walls.hpp"
#include "game/settlements/talk.hpp"
#include "game/stage/countdown.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr std::string_view watch = "core.settlement.watch", trail = "core.settlement.trail";
constexpr std::string_view watch_site = "watch";  // the site under which its people's wounds are saved
constexpr float hearing = 47;                     // pixels

bool lives_in(std::string_view settlement, std::string_view resident) {
    const auto& residents = settlement_graph().settlements.find(settlement)->second.residents;
    return std::ranges::find(residents, resident) != residents.end();
}

}

std::optional<SettlementRoster::Town> SettlementRoster::watch_town(const World& world) {
    const auto& town = world.town_site();
    if (!town || !world.is_ready_at(town->site())) return std::nullopt;
    return Town{.settlement = std::string(watch),
                .site = std::string(watch_site),
                .name = fmt::format("town_{}", town->name),
                .middle = town->site(),
                .reach = 170,
                .mirror = static_cast<float>(town->mirror)};
}

std::optional<SettlementRoster::Town> SettlementRoster::first_refuge(const World& world) {
    const HuntRefuge refuge(world);
    const std::optional<Vec2> site = refuge.site_at({0, 0});
    if (!site) return std::nullopt;
    return Town{.settlement = std::string(trail),
                .site = refuge.primary_site_id(),
                .name = "hunt_refuge_name",
                .middle = *site,
                .reach = 60};
}

// --- who is there ---

void SettlementRoster::step() {
    constexpr float lively = 600, looks_every_s = 0.5f;
    if (timer_fired(next_look_s_, looks_every_s, Body::step_s)) town_ = find_(world_);
    if (!town_) return send_home();
    // Runs even when no hunter is near enough for the people to move, because it notes the time of
    // the last fight, by which later hits are judged.
    stray_blows_.look_around(stage());
    const auto leg = daily_round::leg_at(stage().seconds());
    if (gathered_for_ != leg) gather(leg);
    follow_talk();
    // With no hunter within 600 pixels of the middle, nobody walks or offers talk. An open
    // conversation has to be followed before this, or nothing would end it.
    if (!stage().hunters.nearest(town_->middle, lively)) return;
    for (auto& [_, day] : days_)
        if (TownActor* actor = stage().find(day.actor)) {
            go_on(day, *actor);
            offer_talk(*actor);
            // In a party `add_resident` puts them on nobody's side, and this call would move them
            // back to the creatures' side whenever the hunter is outdoors.
            if (session_.plays_alone()) shield_from_indoor_hunters(*actor);
        }
}

// Residents who are already there stay as they are.
void SettlementRoster::gather(std::optional<int> leg) {
    gathered_for_ = leg;
    for (const std::string& id : settlement_graph().settlements.at(town_->settlement).residents) {
        std::vector<std::string> stops =
            daily_round::stops(*settlement_graph().resident(id), town_->settlement, leg);
        TownActor* known = actor(id);
        if (stops.empty() && known) known->fade_out();
        // The figure may still be fading, but without an entry here it no longer walks, offers
        // talk or takes ground blows, and `actor` doesn't find it.
        if (stops.empty()) days_.erase(id);
        if (!stops.empty() && !known) add_resident(id, std::move(stops));
    }
}

// `stops` must not be empty, as the resident appears at the first one. `gather` sees to that.
void SettlementRoster::add_resident(const std::string& id, std::vector<std::string> stops) {
    auto made = std::make_unique<TownActor>(id, *settlement_graph().resident(id));
    if (!session_.plays_alone()) made->side = Side::nobody;  // in a party, hunters can't hurt them
    Day day{.stops = std::move(stops)};
    made->standing_at = day.stops.front();
    made->teleport(world_.resume_point(spot_for(day, made->standing_at)));  // a lake may have come there
    // Health from this hunt is restored exactly. Otherwise only a recorded assault can make
    // `is_wounded` true here, and it leaves a quarter: 40 becomes 10.
    const auto& hurt_today = stage().show<WoundedPeople>().health;
    const auto known = hurt_today.find(id);
    if (known != hurt_today.end())
        made->hp = known->second;
    else if (is_wounded(id))
        made->hp = made->max_hp / 4;
    made->fade_in();
    TownActor& actor = stage().add(std::move(made));
    day.actor = stage().ref(actor);
    day.hurt = actor.hurt.connect([this, &actor](const Hit& hit) { on_resident_hurt(actor, hit); });
    days_[id] = std::move(day);
}

void SettlementRoster::send_home() {
    for (auto& [_, day] : days_)
        if (TownActor* actor = stage().find(day.actor)) actor->leave();
    days_.clear();
    gathered_for_.reset();
    follow_talk();
}

TownActor* SettlementRoster::actor(std::string_view resident) const {
    const auto day = days_.find(resident);
    return day == days_.end() ? nullptr : stage().find(day->second.actor);
}

TownActor* SettlementRoster::lend(Vec2 bench) {
    for (const auto& [_, day] : days_) {
        TownActor* actor = stage().find(day.actor);
        if (!actor || actor->injured() || !world_.path_walkable(actor->place, bench)) continue;
        lent_ = day.actor;
        return actor;
    }
    return nullptr;
}

// --- where they go ---

// The wounded stay at home. If something is in the way, the others soon go elsewhere.
void SettlementRoster::go_on(Day& day, TownActor& actor) {
    constexpr float stops_s = 3;
    // A lent resident gets no orders here until `take_back`, not even to flee.
    if (day.actor == lent_) return;
    // Danger goes before talk, so even a speaker runs.
    if (const Body* from = stage().find_living(danger); from && !actor.injured())
        return flee(day, actor, from->place);
    if (speaker_ == day.actor) return actor.stand();
    const std::string& to = day.stops[actor.injured() ? 0 : day.next];
    const Vec2 there = spot_for(day, to);
    if (actor.walk(there)) return;
    // `walk` also returns false when the way is blocked, so only a distance of at most 1 pixel
    // counts as arrival.
    if (glm::distance(actor.place, there) <= 1) actor.standing_at = to;
    // The wait runs only in steps without walking: 1 s at first, then 3 s. With three stops,
    // `next` goes 0, 1, 2 and back to 0.
    day.waits_s = counted_down(day.waits_s, Body::step_s);
    if (day.waits_s > 0 || actor.injured()) return;
    day.next = (day.next + 1) % day.stops.size();
    day.waits_s = stops_s;
}

// Runs away from the danger, but only within the settlement, where guards help, and to places with a straight
// way to the next stop.
void SettlementRoster::flee(const Day& day, TownActor& actor, Vec2 from) const {
    constexpr float safe = 150, look_ahead = 8;
    const Vec2 way = actor.place - from;
    if (glm::length(way) > safe) return actor.face(from), actor.stand();
    // Tries straight away from the danger first, then turns ever further to both sides. `walk`
    // stands last in the condition because it moves the actor, so it runs only for a spot that has
    // passed the other tests. If no turn will do, they stand still, however near the danger is.
    for (float turn : {0.0f, 0.8f, -0.8f, 1.6f, -1.6f}) {
        const Vec2 to = actor.place + direction_at(angle_of(way) + turn) * look_ahead;
        if (glm::distance(to, town_->middle) <= town_->reach &&
            world_.path_walkable(to, place_of(day.stops[day.next]), 1) && actor.walk(to, Figure::march))
            return;
    }
    actor.stand();
}

// With `mirror` at -1, an offset of 30 from a middle at x = 500 gives 470. The id must be in the
// graph.
Vec2 SettlementRoster::place_of(std::string_view id) const {
    const auto [x, y] = settlement_graph().places.find(id)->second.offset;
    return town_->middle + Vec2(x * town_->mirror, y);
}

// A free spot at that place from which all stops can be reached in a straight line.
Vec2 SettlementRoster::spot_for(const Day& day, std::string_view place) const {
    constexpr float elbow_room = 16;
    const Vec2 middle = place_of(place);
    const TownActor* own = stage().find(day.actor);
    // Whoever already has a spot keeps it, or they would shift each time a neighbour comes or
    // goes. A side spot is 16 pixels from the middle and arrival allows 1 more, hence 17.
    if (own && own->standing_at == place && glm::distance(own->place, middle) <= elbow_room + 1)
        return own->place;
    // Only people whose `standing_at` is this place count, and only within 8 pixels, so somebody
    // passing through doesn't take the spot.
    const auto is_taken = [&](Vec2 spot) {
        return std::ranges::any_of(days_, [&](const auto& other) {
            const TownActor* actor = stage().find(other.second.actor);
            return actor && actor != own && actor->standing_at == place &&
                   glm::distance(actor->place, spot) < elbow_room / 2;
        });
    };
    if (!is_taken(middle)) return middle;
    for (float aside : {-elbow_room, elbow_room}) {
        const Vec2 spot = middle + Vec2(aside, 0);
        const auto leads_to = [&](const std::string& stop) {
            return world_.path_walkable(spot, place_of(stop));
        };
        if (!is_taken(spot) && std::ranges::all_of(day.stops, leads_to)) return spot;
    }
    // Both sides are taken or cut off, so they share the middle.
    return middle;
}

// --- wounds ---

// A great enemy's own target is skipped, because the blow has already hit it.
void SettlementRoster::ground_struck(const GroundBlow& blow) {
    const Body* prey = stage().find(blow.by.target_override);
    for (auto& [_, day] : days_)
        if (TownActor* actor = stage().find(day.actor);
            actor && actor != prey && blow.ground.touches(actor->place, actor->body_radius))
            actor->take_damage({.amount = blow.damage, .source = stage().ref<Body>(blow.by)});
}

// While the settlement is in danger, no hit counts as an assault, however far away the fight is.
bool SettlementRoster::is_assault(const Hit& hit) {
    // `on_purpose` looks for a fight again itself, so a hit in the very step in which a beast
    // wakes is already forgiven.
    return stray_blows_.on_purpose(stage(), hit) && !stage().find_living(danger);
}

// By the next hunt, all wounds have healed except those of assaults.
void SettlementRoster::on_resident_hurt(const TownActor& actor, const Hit& hit) {
    // Accidents are noted too, with the health left after the blow, so that somebody who leaves
    // and comes back in this hunt is still hurt.
    stage().show<WoundedPeople>().health[actor.id_in_graph] = actor.hp;
    if (!is_assault(hit)) return;
    session_.save_if(deeds::record_settlement_injury(
        session_, {world_.hunt_seed(), site_of(actor.id_in_graph), actor.id_in_graph}));
    assaulted.emit();
}

bool SettlementRoster::is_wounded(std::string_view resident) const {
    const auto* today = stage().shown<WoundedPeople>();
    if (today && today->health.contains(resident)) return true;
    return frontier::settlement_injured(session_.hunter().frontier,
                                        {world_.hunt_seed(), site_of(resident), resident});
}

// The site under which a resident's wounds are saved: this settlement for its own people, otherwise their
// home.
std::string SettlementRoster::site_of(std::string_view resident) const {
    // Everybody whom `gather` brings is on this settlement's list and ends here. The next line
    // serves people from elsewhere, about whom `worry_of` asks.
    if (lives_in(town_->settlement, resident)) return town_->site;
    return lives_in(watch, resident) ? std::string(watch_site) : HuntRefuge(world_).primary_site_id();
}

// --- talking ---

void SettlementRoster::offer_talk(const TownActor& actor) {
    if (silent || !stage().hunters.nearest(actor.place, hearing)) return;
    stage().offers.push_back(
        {this, "settlement_speak", actor.place, hearing, {Bilingual{actor.who.name, actor.who.name}}});
}

void SettlementRoster::accepted(const Offer& offer, Hunter& hunter) {
    // The offer carries a name and no id, so the resident is found again by name, and the first
    // match wins. Names within a settlement must therefore differ.
    const auto spoken = std::ranges::find_if(days_, [&](const auto& day) {
        const TownActor* actor = stage().find(day.second.actor);
        return actor && actor->who.name == offer.with.front().text.en;
    });
    if (spoken == days_.end()) return;
    TownActor& actor = *stage().find(spoken->second.actor);
    talk_.begin(hunter);
    speaker_ = spoken->second.actor;
    actor.face(hunter.place);
    TalkBegun talk{.who = hunter.id(),
                   .resident = actor.id_in_graph,
                   .place = actor.standing_at,
                   .town = town_->name,
                   .wounded = actor.injured(),
                   .worried_for = worry_of(actor.who)};
    if (actor.who.role == "tracker" && hunter.traits.has_career) {  // guests get no bounty here
        talk.receipt = settle_bounty();
        announce(town_->name, talk.receipt, talk.receipt == "town_paid");
    }
    if (!talk.wounded && talk.worried_for.empty()) deeds::learn_settlement_facts(session_, actor.id_in_graph);
    stage().tell(talk);
}

void SettlementRoster::follow_talk() {
    const TownActor* speaker = stage().find(speaker_);
    const bool willing = speaker && !speaker->leaving() && !silent;
    talk_.follow(stage(), willing ? speaker->place : Vec2(), hearing, willing);
    // `go_on` keeps the speaker standing as long as this is set, so it is cleared once the talk is
    // over.
    if (!talk_) speaker_ = {};
}

std::string SettlementRoster::worry_of(const Resident& who) const {
    const auto tie =
        std::ranges::find_if(who.relationships, [this](const auto& other) { return is_wounded(other.to); });
    return tie == who.relationships.end() ? "" : tie->to;
}

// Goes from the furthest state to the least: claimed before, claimed just now, a march delivered
// but the claim refused, nothing delivered. The second test is itself the claim, so this must not
// be called merely to ask.
std::string_view SettlementRoster::settle_bounty() {
    const auto& claims = session_.hunter().contracts.contract_claims;
    if (std::ranges::find(claims, contract_table().merchant_bounty.id) != claims.end()) return "town_closed";
    if (deeds::claim_merchant_bounty(session_)) return "town_paid";
    return session_.hunter().frontier.marches_delivered ? "town_mark" : "town_cargo";
}

}
