#pragma once

#include "engine/audio/audio.hpp"
#include "game/arena/guild_battle.hpp"

namespace qf {

// The sounds of the guild's battle: noise that swells with the fight, and horns that announce what happens.
class BattleSound {
public:
    explicit BattleSound(Audio& audio);

    void step(const GuildBattle& battle);  // call after each step of the battle

private:
    void tell(const GuildBattle::Snapshot& now);

    Voice march_, clash_, roar_, horn_, their_horn_, strike_, news_;
    GuildBattle::Snapshot previous_;
};

}
