#pragma once

#include "engine/audio/audio.hpp"
#include "game/arena/guild_battle.hpp"

namespace qf {

// The noise of the guild's battle: it swells with the fight, and horns tell what becomes of it.
class BattleSound {
public:
    explicit BattleSound(Audio& audio);

    void step(const GuildBattle& battle);  // after each of its steps

private:
    void tell(const GuildBattle::Snapshot& now);

    Voice march_, clash_, roar_, horn_, their_horn_, strike_, news_;
    GuildBattle::Snapshot previous_;
};

}
