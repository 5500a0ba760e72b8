/*
 * Opens either the default sound card or a loopback device, which plays nothing and renders only
 * when mix() asks for it.
 */
#include "engine/audio/sound_card.hpp"

#define AL_ALEXT_PROTOTYPES
#include <AL/alext.h>

namespace qf::sound_card {

ALCdevice* open(Audio::Output output) {
    return output == Audio::Output::offline ? alcLoopbackOpenDeviceSOFT(nullptr) : alcOpenDevice(nullptr);
}

bool is_lost(ALCdevice* device) {
    // Starts as true, so a query that writes nothing doesn't count as a loss.
    ALCint connected = ALC_TRUE;
    alcGetIntegerv(device, ALC_CONNECTED, 1, &connected);
    return !connected;
}

// The offline format must be the stereo floats that mix() expects, and the limiter is off because
// it would alter measured loudness.
ALCcontext* create_context(ALCdevice* device, Audio::Output output) {
    static constexpr ALCint plain[] = {ALC_HRTF_SOFT, ALC_FALSE, 0};
    // clang-format off
    static constexpr ALCint exact[] = {
        ALC_FORMAT_CHANNELS_SOFT, ALC_STEREO_SOFT, ALC_FORMAT_TYPE_SOFT, ALC_FLOAT_SOFT,
        ALC_FREQUENCY, Audio::mix_rate, ALC_OUTPUT_LIMITER_SOFT, ALC_FALSE, ALC_HRTF_SOFT, ALC_FALSE, 0};
    // clang-format on
    return alcCreateContext(device, output == Audio::Output::offline ? exact : plain);
}

void mix(ALCdevice* offline, std::vector<float>& into) {
    constexpr std::size_t channels = 2;
    // OpenAL counts frames: 960 floats are 480.
    alcRenderSamplesSOFT(offline, into.data(), static_cast<ALCsizei>(into.size() / channels));
}

}
