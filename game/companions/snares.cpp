#include "game/companions/snares.hpp"

#include "game/creatures/proto_creature.hpp"
#include "game/stage/countdown.hpp"
#include "game/stage/happenings.hpp"

namespace qf {

namespace {

constexpr float reach = 3 * tile_size, confirm_s = 3, enraged_s = 5;
constexpr float chance_when_whole = 0.25f, chance_of_wounds = 0.6f;
using namespace snare_colours;

}

SnareTargets snare_targets(const Stage& stage, Vec2 from) {
    SnareTargets targets;
    float nearest_weak = reach, nearest_strong = reach;
    for (ProtoCreature& creature : stage.creatures) {
        const float distance = glm::distance(creature.place, from);
        const bool weak = creature.hp <= creature.max_hp * creature.capture.hp_gate;
        float& nearest = weak ? nearest_weak : nearest_strong;
        if (!creature.capture.possible || distance > nearest) continue;
        nearest = distance;
        (weak ? targets.weak : targets.strong) = &creature;
    }
    return targets;
}

bool snare_holds(ProtoCreature& creature) {
    const float wounds = 1 - creature.hp / creature.max_hp;
    const float chance = (chance_when_whole + chance_of_wounds * wounds) * creature.capture.chance_scale;
    if (creature.stage().rng.chance(chance)) return true;
    creature.enrage(enraged_s);
    return false;
}

void Snares::step() {
    may_replace_s_ = counted_down(may_replace_s_, Body::step_s);
    const std::uint32_t pressed = hunter_.intent.presses[static_cast<std::size_t>(Act::capture)];
    if (std::exchange(pressed_, pressed) != pressed && !hunter_.is_held()) try_capture();
}

void Snares::say(Vec2 at, std::string_view key, Color colour, std::vector<TextValue> with) const {
    stage().tell(FloatingText{at - Vec2(0, 24), std::string(key), colour, std::move(with)});
}

// Whatever is refused costs nothing.
void Snares::try_capture() {
    if (hunter_.dead) return;
    if (session_.hunter().snares <= 0) return say(hunter_.place, "msg_no_snare", refused);
    const SnareTargets chosen = snare_targets(stage(), hunter_.place);
    if (!chosen.weak) {
        if (!chosen.strong) return say(hunter_.place, "msg_no_capture_target", refused);
        const auto gate_pct = static_cast<int>(std::lround(100 * chosen.strong->capture.hp_gate));
        return say(chosen.strong->place, "msg_too_strong", refused, {gate_pct});
    }
    if (!asks_to_replace()) throw_at(*chosen.weak);
}

bool Snares::asks_to_replace() {
    const Companions& carried = session_.hunter().companions;
    if (companions::can_carry_more(carried) || std::exchange(may_replace_s_, 0.0f) > 0) return false;
    may_replace_s_ = confirm_s;
    say(hunter_.place, "msg_slots_full", refused, {carried.pets.front().name});
    return true;
}

// Nobody dies of it: there is no kill, no gold and no loot.
void Snares::throw_at(ProtoCreature& creature) {
    if (!snare_holds(creature)) {
        --session_.change().snares;
        stage().tell(PlayUi{Sfx::snare_fail, -6, hunter_.id()});
        return say(creature.place, "msg_resisted", resisted);
    }
    std::optional<PetRecord> pet = companions::roll_pet(creature.capture_profile(), stage().rng);
    if (!pet) return;  // content knows nothing that it could do
    --session_.change().snares;
    const Bilingual name = companions::name_of(*pet);
    retinue_.adopt(std::move(*pet), creature.place);
    stage().tell(PlayUi{Sfx::capture, -6, hunter_.id()});
    stage().tell(HitSpark{creature.place, Tone::azure});
    stage().tell(Burst{.at = creature.place, .amount = 14, .lifetime = 0.6f, .colour = bonded});
    say(creature.place, "msg_bonded", bonded,
        {name, static_cast<int>(session_.hunter().companions.pets.size()),
         static_cast<int>(companions::max_pets)});
    if (creature.is_legendary()) stage().tell(FieldHint{hunter_.id(), "msg_bonded_leg"});
    if (ProtoCreature* mate = creature.mate()) {
        mate->avenge();
        stage().tell(FieldHint{hunter_.id(), "msg_duo_taken"});
    }
    creature.dead = true;
    creature.be_captured();
}

}
