#include "game/companions/retinue.hpp"

#include "game/creatures/creature.hpp"
#include "game/session/deeds/companions.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float fight_is_near = 18 * tile_size, field_margin = 2.5f * tile_size;

}

void Retinue::step() {
    if (followed_ != session_.revision()) follow_roster();
    if (std::exchange(hunter_fell_, hunter_.dead) && !hunter_.dead) gather();
    rest();
    record_health();
}

// --- bodies on the stage ---

Pet* Retinue::body_of(std::int64_t uid) const {
    for (Ref<Pet> ref : bodies_)
        if (Pet* pet = stage().find(ref); pet && pet->uid() == uid) return pet;
    return nullptr;
}

Pet& Retinue::bring(const PetRecord& pet, Vec2 at) {
    auto body = std::make_unique<Pet>(pet, session_.hunter().level);
    body->place = at;
    body->fetches_loot = true;
    Pet& brought = stage().add(std::move(body));
    bodies_.push_back(stage().ref(brought));
    return brought;
}

// Companions that are already here keep their bodies and wounds.
void Retinue::follow_roster() {
    followed_ = session_.revision();
    const std::vector<PetRecord>& roster = session_.hunter().companions.pets;
    for (Ref<Pet> ref : bodies_) {
        Pet* pet = stage().find(ref);
        if (!pet || std::ranges::find(roster, pet->uid(), &PetRecord::uid) != roster.end()) continue;
        if (pet->veiled) hunter_.mounting.dismount(true);  // the hunter rides it
        pet->dismiss();
    }
    std::erase_if(bodies_, [this](Ref<Pet> ref) {
        const Pet* pet = stage().find(ref);
        return !pet || pet->leaving();
    });
    for (const PetRecord& record : roster) {
        if (Pet* pet = body_of(record.uid))
            pet->follow_record(record, session_.hunter().level);
        else
            bring(record, beside_hunter());
    }
}

Vec2 Retinue::beside_hunter() {
    return stage().world.ground_beside(hunter_.place, tile_size, Pet::follows_beyond, stage().rng);
}

// After a revival or an arrival elsewhere, the companions are at the hunter's side again.
void Retinue::gather() {
    for (Ref<Pet> ref : bodies_)
        if (Pet* pet = stage().find(ref)) pet->relocate_at(beside_hunter());
}

void Retinue::adopt(PetRecord pet, Vec2 at) {
    const std::optional<PetRecord> sent_home =
        companions::adopt(session_.change().companions, std::move(pet));
    if (sent_home)
        stage().tell(FloatingText{hunter_.place - Vec2(0, 36),
                                  "msg_sent_stables",
                                  {0.7f, 0.9f, 1, 0.8f},
                                  {companions::name_of(*sent_home)},
                                  hunter_.id()});
    bring(session_.hunter().companions.pets.back(), at);
    follow_roster();
}

void Retinue::continue_from(const Retinue& origin) {
    follow_roster();
    for (Ref<Pet> ref : bodies_)
        if (Pet* pet = stage().find(ref))
            if (const Pet* other = origin.body_of(pet->uid())) pet->inherit_travel_state(*other);
    gather();
}

// --- rest ---

bool Retinue::companion_combat_active() const {
    if (hunter_.dead || stage().prevents_rest()) return true;
    const Vec2 here = hunter_.place;
    auto is_near = [&](const Body& body) { return glm::distance(body.place, here) <= fight_is_near; };
    for (const Creature& creature : stage().creatures) {
        const CreaturePhase phase = creature.phase();
        const bool fights = phase == CreaturePhase::chase || phase == CreaturePhase::windup ||
                            phase == CreaturePhase::recover;
        const bool lurks =
            creature.is_threat() && glm::distance(creature.place, here) <= creature.numbers.aggro_range;
        if (is_near(creature) && (fights || lurks)) return true;
    }
    if (std::ranges::any_of(stage().hostile_shots.all(), [&](const Body* shot) { return is_near(*shot); }))
        return true;
    return std::ranges::any_of(stage().fields.all(), [&](const HazardField& field) {
        return field.side == Side::creatures && glm::distance(field.at, here) <= field.radius + field_margin;
    });
}

void Retinue::rest() {
    std::optional<bool> fighting;  // computed once, and only if one is resting
    for (Ref<Pet> ref : bodies_) {
        Pet* pet = stage().find(ref);
        if (!pet || !pet->resting()) continue;
        if (!fighting) fighting = companion_combat_active();
        if (!*fighting) pet->recover(Body::step_s);
    }
}

// The progress of a rest alone doesn't trigger a save.
void Retinue::record_health() {
    for (PetRecord& record : session_.edit().companions.pets) {
        const Pet* pet = body_of(record.uid);
        if (!pet) continue;
        const std::optional<float> rest = pet->resting() ? std::optional(pet->rest_left()) : std::nullopt;
        const std::optional<float> health =
            pet->hp < pet->max_hp ? std::optional(pet->hp / pet->max_hp) : std::nullopt;
        const bool is_news =
            health != record.health_fraction || rest.has_value() != record.recovery_left.has_value();
        record.recovery_left = rest;
        record.health_fraction = health;
        session_.mark_unsaved(is_news);
    }
}

// --- bonds ---

void Retinue::creature_died(Creature& creature, const Hit&) {
    for (Ref<Pet> ref : bodies_) {
        Pet* pet = stage().find(ref);
        if (!pet || pet->resting() || glm::distance(pet->place, creature.place) > Pet::leash) continue;
        if (!deeds::credit_bond_kill(session_, pet->uid())) continue;
        const PetRecord& record = *companions::find(session_.edit().companions, pet->uid());
        pet->follow_record(record, session_.hunter().level);  // unlocks skills at once
        stage().tell(FloatingText{pet->place - Vec2(0, 30),
                                  "msg_bond_level",
                                  colours::gold,
                                  {companions::name_of(record), bonds::bond_level(record)},
                                  hunter_.id()});
        stage().tell(
            Aura{.who = pet->id(), .tone = Tone::gold, .radius = 20, .life = 1.2f, .orbit_ribbons = 3});
        stage().tell(PlayUi{Sfx::capture, -12, hunter_.id()});
    }
}

}
