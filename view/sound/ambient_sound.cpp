#include "view/sound/ambient_sound.hpp"

#include "view/sound/sfx.hpp"

#include <algorithm>

namespace qf {

void CrossFade::turn_to(const Sound& sound) {
    current_ = 1 - current_;
    mix_ = 0;
    Voice& voice = voices_[current_];
    voice.set_volume(0);
    if (sound.samples().empty())
        voice.stop();
    else
        voice.play(sound);
}

void CrossFade::step(float seconds) {
    if (mix_ >= 1) return;
    mix_ = std::min(mix_ + seconds / seconds_, 1.0f);
    voices_[current_].set_volume(volume_ * mix_);
    voices_[1 - current_].set_volume(volume_ * (1 - mix_));
    if (mix_ >= 1) voices_[1 - current_].stop();
}

AmbientSound::AmbientSound(Audio& audio)
    : bed_(audio, Bus::music, 0.26f, 1.8f), weather_(audio, Bus::sfx, 0.5f, 2.5f) {
    ProtoSfx::warm_biome_beds();
}

void AmbientSound::frame(float seconds, const LocalSky& sky) {
    if (!heard_ || heard_->biome != sky.biome) bed_.turn_to(ProtoSfx::biome_bed(sky.biome));
    if (!heard_ || heard_->weather != sky.weather) weather_.turn_to(ProtoSfx::weather(sky.weather));
    heard_ = sky;
    bed_.step(seconds);
    weather_.step(seconds);
}

}
