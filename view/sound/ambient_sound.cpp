#include "view/sound/ambient_sound.hpp"

#include "view/sound/sfx.hpp"

namespace qf {

AmbientSound::AmbientSound(Audio& audio) : bed_(audio, Bus::music, 1.8), weather_(audio, Bus::sfx, 2.5) {
    bed_.set_volume(bed_volume);
    weather_.set_volume(0.5f);
    if (audio.has_output()) sfx::preload_biome_beds();
}

void AmbientSound::frame(float seconds, const LocalSky& sky) {
    if (!heard_ || heard_->biome != sky.biome) bed_.play(sfx::biome_bed(sky.biome));
    if (!heard_ || heard_->weather != sky.weather) weather_.play(sfx::weather(sky.weather));
    heard_ = sky;
    bed_.step(seconds);
    weather_.step(seconds);
}

}
