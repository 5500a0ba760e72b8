#pragma once

#include "engine/audio/audio.hpp"

#include <AL/al.h>
#include <AL/alc.h>

// Where the mixed sound goes.
namespace qf::sound_card {

ALCdevice* open(Audio::Output output);  // null: there is none
ALCcontext* create_context(ALCdevice* device, Audio::Output output);
void mix(ALCdevice* offline, std::vector<float>& into);  // what it would play next

}
