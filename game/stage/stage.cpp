#include "game/stage/stage.hpp"

#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

namespace {

class OpenGround : public WorldQueries {
public:
    bool is_walkable(Vec2) const override { return true; }
    Vec2 random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng, bool) const override {
        Vec2 direction = rng.direction();
        return center + direction * rng.range(nearest, farthest);
    }
    Vec2 spawn_point() const override { return {0, 0}; }
};

}

const WorldQueries& open_ground() {
    static const OpenGround ground;
    return ground;
}

HuntHost& HuntHost::none() {
    static HuntHost host;
    return host;
}

Stage::Stage(const WorldQueries& world, HuntHost& host, std::uint64_t seed)
    : world(world), host(host), rng(seed) {}

Stage::~Stage() = default;

void Stage::step(double real_seconds) {
    ++step_count;
    real_time += real_seconds;
    for (Body* body : bodies.all()) body->place_before = body->place;

    offers.clear();
    tasks.clear();
    std::erase_if(withdrawals_, [](const auto& withdraw) { return withdraw(); });
    // First: hunters accept current offers, and new bodies are on the stage before any other moves.
    for (std::size_t i = 0; i < encounters_.size(); ++i) encounters_[i]->step();
    fields.step(*this);   // burns bodies where the last step left them
    step_all(hunters);    // before creatures: a dodge in the step of a blow still counts
    step_all(creatures);  // before companions, which follow hunters and attack creatures
    step_all(companions);
    step_all(hostile_shots);
    step_all(friendly_shots);  // after all walking bodies, so that shots hit them at their new places
    step_all(bodies);          // the kinds that have no list of their own
    telegraphs.step(*this, Body::step_s);  // after the blows: a warning lasts until its blow has struck

    // Last: looks show the results of the step, also those of bodies that leave.
    for (std::size_t i = 0; i < bodies.all().size(); ++i) bodies.all()[i]->finish_step();
    remove_those_leaving();
}

// Steps each body once. A body that is added during a step has its first one in the next.
void Stage::step_all(const Bodies& list) {
    for (std::size_t i = 0; i < list.all().size(); ++i) {
        Body& body = *list.all()[i];
        if (body.stepped_at_ == step_count || body.leaving()) continue;
        body.stepped_at_ = step_count;
        body.step();
    }
}

bool Stage::foes_near(Vec2 at, float within) const {
    return std::ranges::any_of(side(Side::creatures).all(), [&](const Body* body) {
        return body->present() && !body->bystander && glm::distance(body->place, at) < within;
    });
}

// --- adding and removing bodies ---

void Stage::add_body(std::unique_ptr<Body> body, BodyId id) {
    // Far above all ids that a host will ever reach, so that a guest's own bodies never get the id of one of
    // the host's.
    constexpr BodyId first_of_a_guest = BodyId(1) << 48;
    if (id) last_id_ = std::max(last_id_, first_of_a_guest);
    if (free_slots_.empty()) {
        free_slots_.push_back(static_cast<std::uint32_t>(slots_.size()));
        slots_.emplace_back();
    }
    Body& added = *body;
    added.stage_ = this;
    added.id_ = id ? id : ++last_id_;
    added.slot_ = free_slots_.back();
    slots_[added.slot_] = std::move(body);
    free_slots_.pop_back();
    enter_body(added);
}

void Stage::enter_body(Body& body) {
    body.stepped_at_ = step_count;
    body.place_before = body.place;
    by_id_[body.id()] = &body;
    bodies.add(body);
    if (body.side != Side::nobody) sides_[static_cast<std::size_t>(body.side)].add(body);
    body.enter();
}

void Stage::change_side(Body& body, Side side) {
    if (body.side == side) return;
    if (body.side != Side::nobody) std::erase(sides_[static_cast<std::size_t>(body.side)].bodies_, &body);
    if (side != Side::nobody) sides_[static_cast<std::size_t>(side)].add(body);
    body.side = side;
}

void Stage::wake(Body& sleeper) {
    if (std::erase(sleepers_, &sleeper) == 0) return;
    sleeper.asleep_ = false;
    enter_body(sleeper);
}

Body* Stage::find_body(std::uint32_t slot, BodyId id) const {
    if (id == 0 || slot >= slots_.size() || !slots_[slot]) return nullptr;
    Body* body = slots_[slot].get();
    return body->id() == id && !body->asleep_ ? body : nullptr;
}

void Stage::remove_those_leaving() {
    auto leaves = [](const Body* body) { return body->leaving(); };
    if (std::ranges::none_of(bodies.all(), leaves)) return;
    std::vector<Body*> leaving;
    std::ranges::copy_if(bodies.all(), std::back_inserter(leaving), leaves);
    for (Bodies* list : std::initializer_list<Bodies*>{&hunters, &creatures, &companions, &hostile_shots,
                                                       &friendly_shots, &sides_[0], &sides_[1], &bodies})
        std::erase_if(list->bodies_, leaves);
    for (Body* body : leaving) {
        by_id_.erase(body->id());
        if (body->falls_asleep_) {
            body->leaving_ = body->falls_asleep_ = false;
            body->asleep_ = true;
            sleepers_.push_back(body);
            continue;
        }
        free_slots_.push_back(body->slot_);
        slots_[body->slot_].reset();
    }
}

// --- encounters ---

// Offers don't reach through the walls of a house.
std::vector<const Offer*> Stage::offers_to(const Body& hunter) const {
    const auto distance = [&](const Offer* offer) { return glm::distance(offer->at, hunter.place); };
    std::vector<const Offer*> near;
    for (const Offer& offer : offers)
        if ((!offer.whom || offer.whom == &hunter) && distance(&offer) <= offer.reach &&
            !world.leads_out_of_house(hunter.place, offer.at))
            near.push_back(&offer);
    std::ranges::stable_sort(near, {}, distance);
    return near;
}

const Task* Stage::task_of(const Body& hunter) const {
    const Task* closest = nullptr;
    for (const Task& task : tasks)
        if (glm::distance(task.at, hunter.place) <= task.reach && (!closest || task.reach < closest->reach))
            closest = &task;
    return closest;
}

void Encounter::announce(std::string_view title, std::string_view hint, bool good) const {
    stage().tell(PlaceNotice{std::string(title), std::string(hint)});
    if (good) stage().tell(PlayUi{Sfx::victory, -8});
}

bool Stage::prevents_travel() const {
    return std::ranges::any_of(encounters_,
                               [](const auto& encounter) { return encounter->prevents_travel(); });
}

bool Stage::prevents_rest() const {
    return std::ranges::any_of(encounters_, [](const auto& encounter) { return encounter->prevents_rest(); });
}

template <class Hook, class... What>
void Stage::tell_encounters(Hook hook, What&&... what) {
    for (std::size_t i = 0; i < encounters_.size(); ++i) ((*encounters_[i]).*hook)(what...);
}

void Stage::creature_died(Creature& creature, const Hit& last) {
    tell_encounters(&Encounter::creature_died, creature, last);
}
void Stage::creature_captured(Creature& creature) {
    tell_encounters(&Encounter::creature_captured, creature);
}
void Stage::hunter_died(Hunter& hunter) { tell_encounters(&Encounter::hunter_died, hunter); }
void Stage::terrain_touched(const TerrainTouch& touch) {
    tell_encounters(&Encounter::terrain_touched, touch);
}
void Stage::ground_struck(const GroundBlow& blow) { tell_encounters(&Encounter::ground_struck, blow); }
void Stage::ground_trodden(const Tread& tread) { tell_encounters(&Encounter::ground_trodden, tread); }
void Stage::field_laid(HazardField& field) { tell_encounters(&Encounter::field_laid, field); }

// --- what happens once ---

void Stage::tell_while(PlaceNotice notice, std::function<bool()> is_true) {
    tell(notice);
    notice.seconds = 0;
    withdrawals_.push_back([this, notice = std::move(notice), is_true = std::move(is_true)] {
        if (is_true()) return false;
        tell(notice);
        return true;
    });
}

// Untyped, otherwise each source that tells or hears would instantiate a signal for each kind of happening.
void Stage::tell_listeners(std::type_index happening, const void* told) {
    auto heard = listeners_.find(happening);
    if (heard != listeners_.end()) heard->second.emit(told);
}

Connection Stage::add_listener(std::type_index happening, std::function<void(const void*)> listener) {
    return listeners_[happening].connect(std::move(listener));
}

}
