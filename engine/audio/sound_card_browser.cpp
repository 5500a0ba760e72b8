/*
 * In browsers only the device output exists: asking for an offline one gives null, and mix()
 * leaves its buffer as it was.
 */
#include "engine/audio/sound_card.hpp"

namespace qf::sound_card {

ALCdevice* open(Audio::Output output) {
    return output == Audio::Output::device ? alcOpenDevice(nullptr) : nullptr;
}

bool is_lost(ALCdevice*) { return false; }  // the browser finds another by itself

ALCcontext* create_context(ALCdevice* device, Audio::Output) { return alcCreateContext(device, nullptr); }

void mix(ALCdevice*, std::vector<float>&) {}

}
