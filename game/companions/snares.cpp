#include "game/companions/snares.hpp"

#include "game/creatures/creature.hpp"
#include "game/stage/colours.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float reach = 3 * tile_size, confirm_s = 3, enraged_s = 5;
constexpr float chance_when_whole = 0.25f, chance_of_wounds = 0.6f;
constexpr Color refused(0.7f, 0.9f, 1, 0.9f), bonded = colours::cyan, resisted(0xff8a7a);

void say(Stage& stage, Vec2 at, BodyId hunter, std::string_view key, Color colour,
         std::vector<TextValue> with = {}) {
    stage.tell(FloatingText{at - Vec2(0, 24), std::string(key), colour, std::move(with), hunter});
}

}

SnareTargets snare_targets(const Stage& stage, Vec2 from) {
    SnareTargets targets;
    float nearest_weak = reach, nearest_strong = reach;
    for (Creature& creature : stage.creatures) {
        const float distance = glm::distance(creature.place, from);
        const bool weak = creature.hp <= creature.max_hp * creature.capture.hp_gate;
        float& nearest = weak ? nearest_weak : nearest_strong;
        if (!creature.capture.possible || distance > nearest) continue;
        nearest = distance;
        (weak ? targets.weak : targets.strong) = &creature;
    }
    return targets;
}

bool snare_holds(Creature& creature) {
    const float wounds = 1 - creature.hp / creature.max_hp;
    const float chance = (chance_when_whole + chance_of_wounds * wounds) * creature.capture.chance_scale;
    if (creature.stage().rng.chance(chance)) return true;
    creature.enrage(enraged_s);
    return false;
}

void refuse_snare(Stage& stage, Vec2 at, BodyId hunter, std::string_view why, std::vector<TextValue> with) {
    say(stage, at, hunter, why, refused, std::move(with));
}

void tell_resisted(Stage& stage, Vec2 at, BodyId hunter) {
    stage.tell(PlayUi{Sfx::snare_fail, -6, hunter});
    say(stage, at, hunter, "msg_resisted", resisted);
}

void tell_bonded(Stage& stage, Vec2 at, BodyId hunter, const Companions& carried) {
    stage.tell(PlayUi{Sfx::capture, -6, hunter});
    stage.tell(HitSpark{at, Tone::azure});
    stage.tell(Burst{.at = at, .amount = 14, .lifetime = 0.6f, .colour = bonded});
    say(stage, at, hunter, "msg_bonded", bonded,
        {companions::name_of(carried.pets.back()), static_cast<int>(carried.pets.size()),
         static_cast<int>(companions::max_pets)});
}

bool AsksToReplace::operator()(const Companions& carried) {
    if (companions::can_carry_more(carried) || std::exchange(open_s_, 0.0f) > 0) return false;
    open_s_ = confirm_s;
    return true;
}

void Snares::step() {
    asks_to_replace_.step();
    const std::uint32_t pressed = hunter_.intent.presses[static_cast<std::size_t>(Act::capture)];
    if (std::exchange(pressed_, pressed) != pressed && !hunter_.is_held()) try_capture();
}

int snare_gate_pct(const Creature& creature) {
    return static_cast<int>(std::lround(100 * creature.capture.hp_gate));
}

// A refused attempt costs nothing.
void Snares::try_capture() {
    if (!hunter_.can_act()) return;
    if (session_.hunter().snares <= 0)
        return refuse_snare(stage(), hunter_.place, hunter_.id(), "msg_no_snare");
    const SnareTargets chosen = snare_targets(stage(), hunter_.place);
    if (!chosen.weak) {
        if (!chosen.strong)
            return refuse_snare(stage(), hunter_.place, hunter_.id(), "msg_no_capture_target");
        return refuse_snare(stage(), chosen.strong->place, hunter_.id(), "msg_too_strong",
                            {snare_gate_pct(*chosen.strong)});
    }
    const Companions& carried = session_.hunter().companions;
    if (asks_to_replace_(carried))
        refuse_snare(stage(), hunter_.place, hunter_.id(), "msg_slots_full", {carried.pets.front().name});
    else
        throw_at(*chosen.weak);
}

// A capture isn't a kill: it earns no gold and no loot.
void Snares::throw_at(Creature& creature) {
    if (!snare_holds(creature)) {
        --session_.change().snares;
        return tell_resisted(stage(), creature.place, hunter_.id());
    }
    std::optional<PetRecord> pet = companions::roll_pet(creature.capture_profile(), stage().rng);
    if (!pet) return;  // content has no skills for it
    --session_.change().snares;
    retinue_.adopt(std::move(*pet), creature.place);
    tell_bonded(stage(), creature.place, hunter_.id(), session_.hunter().companions);
    if (creature.is_legendary()) stage().tell(FieldHint{hunter_.id(), "msg_bonded_leg"});
    if (Creature* mate = creature.mate()) {
        mate->avenge();
        stage().tell(FieldHint{hunter_.id(), "msg_duo_taken"});
    }
    creature.dead = true;
    creature.be_captured();
}

}
