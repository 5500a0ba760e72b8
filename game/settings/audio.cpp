/*
 * Carries the saved audio switches and volumes to two mixer buses, as mute flags and decibels.
 */
#include "game/settings/audio.hpp"

#include <algorithm>
#include <cmath>

namespace qf::ProtoAudio {

// The lower bound keeps log10 from minus infinity at 0: 0.0001 gives 20 * -4 = -80.
float decibels(float volume) { return 20 * std::log10(std::clamp(volume, 0.0001f, 1.0f)); }

static void apply_bus(Mixer& mixer, std::string_view name, bool on, float volume) {
    if (!mixer.has_bus(name)) mixer.add_bus(name, "Master");
    mixer.set_bus(name, !on, decibels(volume));
}

void apply_saved(Mixer& mixer) {
    const AudioSettings& audio = settings().audio;
    apply_bus(mixer, "Music", audio.music, audio.music_vol);
    apply_bus(mixer, "SFX", audio.sfx, audio.sfx_vol);
}

}
