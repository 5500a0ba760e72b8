#include "view/sound/storm_sound.hpp"

#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

StormSound::StormSound(Audio& audio, Stage& stage, sfx::PositionalPool& impacts)
    : stage_(stage), struck_(stage.hear<StormStrike>([&impacts](const StormStrike& told) {
          impacts.play_storm(told.at, told.breath.red, told.breath.advanced);
      })) {
    constexpr int most = 4;
    for (int i = 0; i < most; ++i) {
        charges_.push_back({sfx::make_voice(audio, sfx::storm_distance)});
        charges_.back().voice.set_decibels(-11);
    }
}

void StormSound::step() {
    for (Charge& charge : charges_) charge.warned = false;
    for (const Telegraphs::Desc& warning : stage_.telegraphs.all())
        if (warning.active && warning.storm && warning.storm->by) swell(warning);
    for (Charge& charge : charges_) {
        if (charge.warned || charge.by == 0) continue;
        charge.voice.stop();
        charge.by = 0;
    }
}

// If the warning is told late, the sound starts in its middle.
void StormSound::swell(const Telegraphs::Desc& warning) {
    constexpr double too_late_s = 0.06;
    auto charge = std::ranges::find(charges_, warning.storm->by, &Charge::by);
    if (charge == charges_.end()) charge = std::ranges::find(charges_, 0u, &Charge::by);
    if (charge == charges_.end()) return;
    if (std::exchange(charge->by, warning.storm->by) == 0) charge->begun = false;
    charge->warned = true;
    if (const Body* dragon = stage_.find(charge->by)) charge->voice.set_place(dragon->place);
    const Sound& cue = sfx::storm_charges()[warning.storm->red ? 1 : 0];
    const double left = static_cast<double>(warning.left()), from = cue.seconds() - left;
    if (charge->begun || left <= too_late_s || from < 0) return;
    charge->begun = true;
    charge->voice.play(cue, from);
}

}
