#include "screens/guild/battle_sound.hpp"

#include "view/sound/battle_sounds.hpp"
#include "view/sound/sfx.hpp"

namespace qf {

BattleSound::BattleSound(Audio& audio)
    : march_(audio, Bus::sfx),
      clash_(audio, Bus::sfx),
      roar_(audio, Bus::sfx),
      horn_(audio, Bus::sfx),
      their_horn_(audio, Bus::sfx),
      strike_(audio, Bus::sfx),
      news_(audio, Bus::sfx) {
    for (Voice* voice : {&march_, &clash_, &roar_}) voice->set_volume(0);
    march_.play(sfx::army_marches());
    clash_.play(sfx::armies_clash());
    roar_.play(sfx::army_roars());
    horn_.set_decibels(-15);
    their_horn_.set_decibels(-16);
    strike_.set_decibels(-17);
    news_.set_decibels(-8);
}

void BattleSound::step(const GuildBattle& battle) {
    const GuildBattle::Snapshot now = battle.snapshot();
    const bool cheers = now.result != GuildBattle::Result::open;
    march_.set_volume(0.05f + 0.40f * now.marching);
    clash_.set_volume(1.1f * now.fury * now.fury);
    roar_.set_volume(cheers ? 1.2f : 0.05f + 1.0f * now.fury);
    tell(now);
    previous_ = now;
}

void BattleSound::tell(const GuildBattle::Snapshot& now) {
    using Result = GuildBattle::Result;
    constexpr int they_set_out = 20;
    if (now.ticks == they_set_out) their_horn_.play(sfx::horn(false));
    if (now.order != previous_.order && now.order != GuildBattle::Order::none) horn_.play(sfx::horn(true));
    if (now.strikes > previous_.strikes) strike_.play(sfx::sound_of(now.strikes % 2 ? Sfx::hit : Sfx::swing));
    if (now.result == previous_.result) return;
    if (now.result == Result::won) news_.play(sfx::sound_of(Sfx::victory));
    if (now.result == Result::lost) their_horn_.play(sfx::horn(false));
}

}
