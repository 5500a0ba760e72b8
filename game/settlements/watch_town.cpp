/*
 * Runs the law and the defence of the watch town with one set of guards. Each step deals with the
 * raid first, then the invader, then the wanted hunter, so that guards freed from one task can
 * take up the next in the same step. While `invader_` is set, the law gives the guards no orders.
 * Hits and arrests arrive through the signals of residents and guards, and the outcome goes back
 * to the residents as `silent` and `danger`. The guards' wounds in `posts_` outlast the unloading
 * of the ground.
 */
#include "game/settlements/watch_town.hpp"

#include "game/hunter/hunter.hpp"
#include "game/session/deeds/frontier.hpp"
#include "game/settlements/shielding_walls.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

WatchTown::WatchTown(Session& session, Hunter& hunter, const World& world, SettlementRoster& people)
    : session_(session),
      hunter_(hunter),
      world_(world),
      people_(people),
      people_assaulted_(people.assaulted.connect([this] { assaulted(); })) {}

void WatchTown::step() {
    if (!people_.town()) return leave_town();
    // An earlier arrest or an unhealed guard is enough to have the guards posted again when the
    // ground is loaded anew.
    const bool known_here = is_wanted() || record().arrests > 0;
    if (known_here ||
        std::ranges::any_of(posts_, [](const Post& post) { return post.wounded_to.has_value(); }))
        post_guards();
    update_raid();
    update_defence();
    if (session_.plays_alone()) keep_law();
    people_.silent = is_wanted() || in_custody();
    // Set after `update_defence`, so that nobody runs from an invader who has just gone.
    people_.danger = {invader_.slot, invader_.id};
}

WatchTownLaw WatchTown::record() const {
    if (!session_.plays_alone()) return {};
    return frontier::watch_town_record(session_.hunter().frontier, world_.hunt_seed());
}

Vec2 WatchTown::ground_at(Vec2 beside) const { return world_.resume_point(people_.town()->middle + beside); }

bool WatchTown::is_near(const Body& body) const {
    return body.present() && glm::distance(body.place, people_.town()->middle) < leash;
}

// --- the guards ---

// Once they have been needed, they stay.
void WatchTown::post_guards() {
    if (std::exchange(guarded_, true)) return;
    for (Post& post : posts_) {
        auto made = std::make_unique<TownGuard>();
        made->teleport(ground_at(post.beside * Vec2(people_.town()->mirror, 1)));
        made->pack_anchor = made->place;
        made->spawn_level_override = session_.level();
        TownGuard& guard = stage().add(std::move(made));
        guard.hp = post.wounded_to.value_or(guard.max_hp);
        post.guard = stage().ref(guard);
        // The callbacks hold references into `posts_`, so its elements must not move. Only wounds
        // that aren't assaults are kept for the guard's return.
        post.hurt = guard.hurt.connect([this, &post, &guard](const Hit& hit) {
            if (people_.is_assault(hit)) return assaulted();
            post.wounded_to = guard.hp;
        });
        post.apprehended = guard.apprehended.connect([this](Hunter& hunter) { arrest(hunter); });
    }
}

// Defeated guards don't fight, but can still seize a hunter.
void WatchTown::send_guards_after(const Body& whom) {
    post_guards();
    for (const Post& post : posts_)
        if (TownGuard* guard = stage().find(post.guard);
            guard && (&whom == &hunter_ || !guard->is_defeated()))
            guard->pursue(whom);
}

// They walk back to their posts, or appear there if houses are in the way.
void WatchTown::call_guards_off(bool rested) {
    // With the flag cleared after an invader, `keep_law` can send the guards out again in the same
    // step if the hunter is still wanted and near. `rested` also heals them, which happens after
    // the pursuit of a hunter but not after an invader.
    pursues_ = false;
    for (Post& post : posts_) {
        TownGuard* guard = stage().find(post.guard);
        if (!guard) continue;
        guard->stand_down();
        if (!world_.path_walkable(guard->place, guard->pack_anchor)) guard->teleport(guard->pack_anchor);
        if (!rested) continue;
        guard->hp = guard->max_hp;
        post.wounded_to.reset();
    }
}

// The town's ground has been unloaded, so everybody on it leaves.
void WatchTown::leave_town() {
    if (Raider* raider = stage().find(raider_)) raider->leave();
    for (Post& post : posts_) {
        if (TownGuard* guard = stage().find(post.guard)) guard->leave();
        post.hurt = post.apprehended = {};
    }
    guarded_ = pursues_ = false;
    custody_left_ = 0;
    invader_ = {};
    raider_ = {};
}

// --- the law ---

void WatchTown::keep_law() {
    for (const Post& post : posts_)
        if (TownGuard* guard = stage().find(post.guard)) shield_from_indoor_hunters(*guard);
    if (in_custody()) {
        custody_left_ = counted_down(custody_left_, Body::step_s);
        if (!in_custody()) announce(people_.town()->name, "town_law_released");
    }
    if (invader_) return;
    const bool seeks = is_wanted() && is_near(hunter_);
    // Orders go out only when this changes. A hunter who gets beyond `leash` ends the pursuit too,
    // and the guards heal.
    if (seeks == pursues_) return;
    if (!seeks) return call_guards_off(true);
    send_guards_after(hunter_);
    pursues_ = true;
}

void WatchTown::assaulted() {
    if (in_custody()) return;
    if (!deeds::record_watch_town_assault(session_, world_.hunt_seed())) return;
    announce(people_.town()->name, "town_law_alarm");
}

void WatchTown::arrest(Hunter& hunter) {
    constexpr Vec2 bench{110, 28};
    if (&hunter != &hunter_ || !is_near(hunter)) return;
    if (!deeds::record_watch_town_arrest(session_, world_.hunt_seed())) return;
    // The hunter is held below for the same time, so both run out together.
    custody_left_ = custody_s;
    hunter.mounting.dismount(true);
    hunter.teleport(ground_at(bench * Vec2(people_.town()->mirror, 1)));
    hunter.hold(custody_s);
    stage().tell(ScreenFlash{{}, 0.7f, hunter.id()});  // hides the way there
    announce(people_.town()->name, "town_law_custody");
}

// --- attacks on the town ---

// Only one invader at a time.
void WatchTown::defend_against(Creature& invader) {
    // `update_raid` calls this in each step of a raid, so a repeated call has to do nothing.
    if (invader_ || !is_near(invader)) return;
    invader_ = stage().ref(invader);
    send_guards_after(invader);
}

void WatchTown::update_defence() {
    if (!invader_) return;
    const Creature* invader = stage().find(invader_);
    if (invader && is_near(*invader)) return;
    invader_ = {};
    call_guards_off(false);
}

void WatchTown::ground_struck(const GroundBlow& blow) {
    constexpr float outskirts = 155;
    if (!people_.town()) return;
    // Comes before the loop because it may post the guards, who then feel this same blow.
    if (blow.ground.touches(people_.town()->middle, outskirts)) defend_against(blow.by);
    for (Post& post : posts_) {
        TownGuard* guard = stage().find(post.guard);
        if (!guard || !blow.ground.touches(guard->place, guard->body_radius)) continue;
        guard->take_damage({.amount = blow.damage, .source = stage().ref<Body>(blow.by)});
        if (guard->is_defeated()) guard->stand_down();
    }
}

// No raid begins while the hunter can't defend themselves: during a conversation, or on the bench.
void WatchTown::update_raid() {
    const TownActor* tracker = people_.actor(SettlementRoster::tracker);
    if (Raider* raider = stage().find_living(raider_)) {
        defend_against(*raider);
        raider->target_override = tracker ? stage().ref<Body>(*tracker) : Ref<Body>();
        raid_left_s_ = counted_down(raid_left_s_, Body::step_s);
        if (raid_left_s_ <= 0) raider->fly_off();
        return;
    }
    // A raider that flew off had no time left, so time left means that it was beaten. Emptying
    // `raider_` makes this true only once.
    const bool beaten = std::exchange(raider_, {}) && raid_left_s_ > 0;
    if (beaten && is_near(hunter_)) announce(people_.town()->name, "town_raid_beaten", true);
    const bool somebody_near = stage().hunters.nearest(people_.town()->middle, leash) != nullptr;
    // The time to the next raid stands still under these conditions and later goes on from where
    // it was.
    if (!tracker || invader_ || !somebody_near || hunter_.is_held()) return;
    raid_in_s_ = counted_down(raid_in_s_, Body::step_s);
    if (raid_in_s_ <= 0) begin_raid(*tracker);
}

void WatchTown::begin_raid(const TownActor& prey) {
    constexpr Vec2 south{0, 150};
    constexpr float nearest = 80;
    const Vec2 from = ground_at(south);
    // `ground_at` may have moved the point, for example to 60 pixels from the middle. Then no
    // timer is reset, so `update_raid` tries again in the next step that allows it.
    if (!world_.is_ready_at(from) || glm::distance(from, people_.town()->middle) < nearest) return;
    auto made = std::make_unique<Raider>();
    made->teleport(from);
    made->pack_anchor = from;
    made->spawn_level_override = session_.level();
    made->target_override = stage().ref<Body>(prey);
    raider_ = stage().ref(stage().add(std::move(made)));
    raid_left_s_ = raid_lasts_s;
    raid_in_s_ = next_raid_s;
    announce(people_.town()->name, "town_raid_comes");
}

}
