#include "game/stage/stage.hpp"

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

    host.step();
    step_all(hunters);
    step_all(creatures);
    step_all(companions);
    step_all(pickups);
    step_all(hostile_shots);
    step_all(friendly_shots);  // last: they meet bodies where those have gone
    telegraphs.step(Body::step_s);

    for (std::size_t i = 0; i < bodies.all().size(); ++i) bodies.all()[i]->finish_step();
    remove_those_leaving();
}

// Whoever arrives during a step takes a first one in the next.
void Stage::step_all(const Bodies& list) {
    for (std::size_t i = 0; i < list.all().size(); ++i) {
        Body& body = *list.all()[i];
        if (body.entered_at_step_ != step_count && !body.leaving()) body.step();
    }
}

void Stage::take_in(std::unique_ptr<Body> body, BodyId id) {
    if (free_slots_.empty()) {
        free_slots_.push_back(static_cast<std::uint32_t>(slots_.size()));
        slots_.emplace_back();
    }
    Body& added = *body;
    added.stage_ = this;
    added.id_ = id ? id : last_id_ + 1;
    added.slot_ = free_slots_.back();
    added.entered_at_step_ = step_count;
    added.place_before = added.place;
    last_id_ = std::max(last_id_, added.id_);
    slots_[added.slot_] = std::move(body);
    free_slots_.pop_back();
    bodies.add(added);
    added.enter();
}

Body* Stage::find_body(std::uint32_t slot, BodyId id) const {
    if (id == 0 || slot >= slots_.size() || !slots_[slot]) return nullptr;
    return slots_[slot]->id() == id ? slots_[slot].get() : nullptr;
}

void Stage::remove_those_leaving() {
    auto leaving = [](const Body* body) { return body->leaving(); };
    if (std::ranges::none_of(bodies.all(), leaving)) return;
    std::vector<std::uint32_t> slots;
    for (const Body* body : bodies.all())
        if (body->leaving()) slots.push_back(body->slot_);
    for (Bodies* list : std::initializer_list<Bodies*>{&hunters, &creatures, &companions, &pickups,
                                                       &hostile_shots, &friendly_shots, &foes, &bodies})
        std::erase_if(list->bodies_, leaving);
    for (std::uint32_t slot : slots) {
        slots_[slot].reset();
        free_slots_.push_back(slot);
    }
}

}
