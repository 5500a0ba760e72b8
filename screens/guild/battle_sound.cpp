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
    march_.play(ProtoSfx::army_marches());
    clash_.play(ProtoSfx::armies_clash());
    roar_.play(ProtoSfx::army_roars());
    horn_.set_decibels(-15);
    their_horn_.set_decibels(-16);
    strike_.set_decibels(-17);
    news_.set_decibels(-8);
}

void BattleSound::step(const QfGuildBattle& battle) {
    const QfGuildBattle::Snapshot now = battle.snapshot();
    const bool cheers = now.result != QfGuildBattle::Result::open;
    march_.set_volume(0.05f + 0.40f * now.marching);
    clash_.set_volume(1.1f * now.fury * now.fury);
    roar_.set_volume(cheers ? 1.2f : 0.05f + 1.0f * now.fury);
    tell(now);
    heard_ = now;
}

void BattleSound::tell(const QfGuildBattle::Snapshot& now) {
    using Result = QfGuildBattle::Result;
    constexpr int they_set_out = 20;
    if (now.ticks == they_set_out) their_horn_.play(ProtoSfx::horn(false));
    if (now.order != heard_.order && now.order != QfGuildBattle::Order::none)
        horn_.play(ProtoSfx::horn(true));
    if (now.strikes > heard_.strikes) strike_.play(ProtoSfx::stream(now.strikes % 2 ? Sfx::hit : Sfx::swing));
    if (now.result == heard_.result) return;
    if (now.result == Result::won) news_.play(ProtoSfx::stream(Sfx::victory));
    if (now.result == Result::lost) their_horn_.play(ProtoSfx::horn(false));
}

}
