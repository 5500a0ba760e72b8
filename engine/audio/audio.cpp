/*
 * Plays sounds through OpenAL and keeps time for them when there is no output. The Mixer owns the
 * device, the context and the uploaded samples; each voice's State owns one source and is listed
 * in the Mixer by a plain pointer. States share ownership of the Mixer, so it outlives the Audio
 * if voices remain. Volumes, places and end times are kept on our side as well, so that voices can
 * be rebuilt on a new sound card.
 */
#include "engine/audio/audio.hpp"

#include "engine/audio/sound_card.hpp"
#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <utility>

namespace qf {

namespace {

// At 240 pixels to the right, the side is 240 / hypot(240, 320) = 0.6.
constexpr float ear_distance = 320;  // pixels to one side at which a sound clearly comes from that side

}

// 0 gives 1, and every 20 decibels less divide the amplitude by 10: -20 gives 0.1.
float from_decibels(float decibels) { return std::pow(10.0f, decibels / 20); }

struct Voice::State {
    std::shared_ptr<Audio::Mixer> mixer;
    Bus bus;
    float range = 0;  // 0: equally loud everywhere
    float volume = 1;
    Vec2 place{0, 0};
    Sound sound;
    ALuint source = 0;
    double ends_at = 0;  // by the clock, for voices without an output

    // An `ends_at` of 0 means stopped. A looping sound goes on past `ends_at`, which then only
    // tells where in the loop it is.
    bool plays_by_clock() const { return ends_at > 0 && (sound.loops() || clock::seconds() < ends_at); }
    void connect();
    void disconnect();
    void start(double from_seconds);
};

struct Audio::Mixer {
    Output output;  // none if there was no sound card at the start
    ALCdevice* device = nullptr;
    ALCcontext* context = nullptr;
    std::array<float, 3> bus_volumes{1, 1, 1};
    Vec2 listener{0, 0};
    std::set<Voice::State*> voices;

    struct Buffer {
        Sound sound;
        ALuint id;
    };
    std::vector<Buffer> buffers;
    double next_attempt = 0;  // to open a sound card, after the last one was lost

    // A failure here is final: with the output set to none, reconnect_if_lost() never tries again.
    // Only a card that was open once is looked for later.
    explicit Mixer(Output wanted) : output(wanted) {
        connect();
        if (context || wanted == Output::none) return;
        log::warning("no sound: no sound card could be opened");
        output = Output::none;
    }

    ~Mixer() { disconnect(); }

    void connect() {
        if (output == Output::none) return;
        log::StderrMuted muted;
        device = sound_card::open(output);
        if (device) context = sound_card::create_context(device, output);
        if (context) alcMakeContextCurrent(context);
    }

    // The order matters: a buffer can't be deleted while a source uses it, both need the context,
    // and the context must go before its device. The pointers become null, so a second call finds
    // nothing left to destroy.
    void disconnect() {
        for (Voice::State* voice : voices) voice->disconnect();
        for (const Buffer& buffer : buffers) alDeleteBuffers(1, &buffer.id);
        buffers.clear();
        alcMakeContextCurrent(nullptr);
        if (context) alcDestroyContext(std::exchange(context, nullptr));
        if (device) alcCloseDevice(std::exchange(device, nullptr));
    }

    // Uploads a recording the first time it is played and reuses it until the next disconnect().
    // Sounds are equal if they share their data, and the copy kept in the list stops that address
    // from being reused for another recording.
    ALuint buffer_of(const Sound& sound) {
        auto known =
            std::find_if(buffers.begin(), buffers.end(), [&](const Buffer& b) { return b.sound == sound; });
        if (known != buffers.end()) return known->id;
        ALuint id = 0;
        alGenBuffers(1, &id);
        alBufferData(id, AL_FORMAT_MONO16, sound.samples().data(),
                     static_cast<ALsizei>(sound.samples().size_bytes()), sound.rate());
        buffers.push_back({sound, id});
        return id;
    }

    // With master at 0.5 and music at 0.5, music plays at 0.25. The master bus itself isn't
    // multiplied twice.
    float bus_volume(Bus bus) const {
        float master = bus_volumes[0];
        return bus == Bus::master ? master : master * bus_volumes[static_cast<std::size_t>(bus)];
    }

    // Sets the side that a voice comes from, and its loudness, which falls to silence at its range.
    void apply(const Voice::State& voice) const {
        // Without a context the values just stay in the State; start() applies them later.
        if (!context) return;
        float loudness = voice.volume * bus_volume(voice.bus), side = 0;
        if (voice.range > 0) {
            // With a range of 400, a voice 100 pixels away in any direction plays at 0.75 of its
            // volume. Height counts for loudness but not for the side.
            Vec2 away = voice.place - listener;
            loudness *= std::max(0.0f, 1 - glm::length(away) / voice.range);
            side = away.x / std::hypot(away.x, ear_distance);
        }
        alSourcef(voice.source, AL_GAIN, loudness);
        // The place is on a unit circle around the listener, so it only carries a direction; the
        // loudness is already in the gain.
        alSource3f(voice.source, AL_POSITION, side, 0, -std::sqrt(1 - side * side));
    }

    void apply_all() const {
        for (const Voice::State* voice : voices) apply(*voice);
    }
};

void Voice::State::connect() {
    if (!mixer->context) return;
    alGenSources(1, &source);
    // Relative to a listener at the origin, and without OpenAL's own fading by distance, as
    // apply() works out both.
    alSourcei(source, AL_SOURCE_RELATIVE, AL_TRUE);
    alSourcef(source, AL_ROLLOFF_FACTOR, 0);
}

void Voice::State::disconnect() {
    if (source) alDeleteSources(1, &source);
    source = 0;
}

// The source must be stopped, as a playing one refuses a new buffer. Loudness and side are set
// before playing, so that the sound doesn't begin with old values.
void Voice::State::start(double from_seconds) {
    if (!source) return;
    alSourcei(source, AL_BUFFER, static_cast<ALint>(mixer->buffer_of(sound)));
    alSourcei(source, AL_LOOPING, sound.loops());
    alSourcef(source, AL_SEC_OFFSET, static_cast<float>(from_seconds));
    mixer->apply(*this);
    alSourcePlay(source);
}

Audio::Audio(Output output) : mixer_(std::make_shared<Mixer>(output)) {}

bool Audio::has_output() const { return mixer_->output != Output::none; }

void Audio::reconnect_if_lost() {
    constexpr double pause = 2;  // failing takes a millisecond or two
    Mixer& mixer = *mixer_;
    // A missing context means that an earlier attempt failed, so attempts go on.
    if (mixer.output != Output::device || (mixer.context && !sound_card::is_lost(mixer.device))) return;
    if (clock::seconds() < mixer.next_attempt) return;
    mixer.next_attempt = clock::seconds() + pause;
    mixer.disconnect();
    mixer.connect();
    for (Voice::State* voice : mixer.voices) {
        voice->connect();
        if (!voice->plays_by_clock()) continue;
        const double length = voice->sound.seconds();
        // The time played so far, wrapped for loops. A sound of 10 seconds started at 100 has
        // `ends_at` 110: at 103 it resumes at 3, and if it loops, at 125 it resumes at 25 mod 10 =
        // 5.
        voice->start(std::fmod(clock::seconds() - voice->ends_at + length, length));
    }
}

void Audio::set_bus(Bus bus, float volume, bool on) {
    mixer_->bus_volumes[static_cast<std::size_t>(bus)] = on ? std::clamp(volume, 0.0f, 1.0f) : 0;
    mixer_->apply_all();
}

Vec2 Audio::listener() const { return mixer_->listener; }

void Audio::listen_from(Vec2 place) {
    mixer_->listener = place;
    mixer_->apply_all();
}

std::vector<float> Audio::mix(double seconds) {
    auto frames = static_cast<std::size_t>(std::lround(seconds * mix_rate));
    std::vector<float> mixed(2 * frames);
    if (mixer_->context) sound_card::mix(mixer_->device, mixed);
    return mixed;
}

Voice::Voice(Audio& audio, Bus bus) : Voice(audio, bus, 0) {}

Voice::Voice(Audio& audio, Bus bus, float range)
    : state_(std::make_unique<State>(State{.mixer = audio.mixer_, .bus = bus, .range = range})) {
    state_->mixer->voices.insert(state_.get());
    state_->connect();
}

Voice::Voice(Voice&&) noexcept = default;

// The old state goes to `other`, whose destructor takes it off the Mixer's list. Destroying it
// right here would leave a dangling pointer there.
Voice& Voice::operator=(Voice&& other) noexcept {
    std::swap(state_, other.state_);
    return *this;
}

Voice::~Voice() {
    // A voice that was moved from has no state.
    if (!state_) return;
    state_->mixer->voices.erase(state_.get());
    state_->disconnect();
}

// The sound is remembered even if nothing of it is left to play. Starting at or past the end stays
// silent, for looping sounds too; a negative start counts as 0.
void Voice::play(const Sound& sound, double from_seconds) {
    stop();
    state_->sound = sound;
    double left = sound.seconds() - std::max(0.0, from_seconds);
    if (left <= 0) return;
    state_->ends_at = clock::seconds() + left;
    state_->start(std::max(0.0, from_seconds));
}

void Voice::stop() {
    state_->ends_at = 0;
    if (state_->source) alSourceStop(state_->source);
}

bool Voice::playing() const {
    // Without a source, the end time decides, so that code waiting for a sound to end goes on as
    // usual.
    if (!state_->source) return state_->plays_by_clock();
    ALint now = 0;
    alGetSourcei(state_->source, AL_SOURCE_STATE, &now);
    return now == AL_PLAYING;
}

const Sound& Voice::sound() const { return state_->sound; }

void Voice::set_volume(float amplitude) {
    state_->volume = amplitude;
    state_->mixer->apply(*state_);
}

void Voice::set_range(float range) {
    state_->range = range;
    state_->mixer->apply(*state_);
}

void Voice::set_place(Vec2 place) {
    state_->place = place;
    state_->mixer->apply(*state_);
}

}
