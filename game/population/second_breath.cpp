#include "game/population/second_breath.hpp"

#include "game/stage/countdown.hpp"

namespace qf {

void SecondBreath::step() {
    constexpr int since = 60;  // level
    constexpr float deeper = 1.4f;
    if (!timer_fired(next_look_s_, cadence_s, Body::step_s)) return;
    for (Creature& creature : stage().creatures) {
        const bool is_struck = !creature.dead && creature.hp < creature.max_hp;
        if (!creature.is_boss() || creature.spawn_level() < since || !is_struck) continue;
        const float soon_s = 0.18f * static_cast<float>(creature.spawn_level());
        float& fought_s = fought_s_[creature.id()];
        fought_s += cadence_s;
        if (fought_s > soon_s || creature.hp > creature.max_hp / 2) continue;
        fought_s = soon_s;
        creature.multiply_strength(deeper);
        creature.hp = creature.max_hp;
        creature.avenge("msg_second_breath");
    }
}

}
