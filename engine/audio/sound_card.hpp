#pragma once

#include "engine/audio/audio.hpp"

#include <AL/al.h>
#include <AL/alc.h>

// The output for the mixed sound.
namespace qf::sound_card {

ALCdevice* open(Audio::Output output);  // null if there is none
bool is_lost(ALCdevice* device);
ALCcontext* create_context(ALCdevice* device, Audio::Output output);
void mix(ALCdevice* offline, std::vector<float>& into);  // fills `into` with what would be played next

}
