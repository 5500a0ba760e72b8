#pragma once

#include "engine/audio/sound.hpp"
#include "engine/base/geometry.hpp"

#include <memory>
#include <vector>

namespace qf {

enum class Bus { master, music, sfx };  // music and sfx are mixed into master

float from_decibels(float decibels);

// The sound output. Only one may exist at a time. Without a sound card, voices run just as long, but
// silently.
class Audio {
public:
    enum class Output { device, offline, none };
    explicit Audio(Output output = Output::device);
    bool has_output() const;  // if false, sounds needn't be prepared
    // Called each frame. If the sound card is lost, as when the sound server restarts, voices continue
    // silently until one can be opened again.
    void reconnect_if_lost();

    void set_bus(Bus bus, float volume, bool on = true);  // volume 0 to 1, as the amplitude
    void listen_from(Vec2 place);  // the centre of the camera's view, updated each frame
    Vec2 listener() const;

    // Returns what an offline output would have played in this time: left, right, left ... at `mix_rate`. For
    // tests and measurements.
    static constexpr int mix_rate = 48000;
    std::vector<float> mix(double seconds);

private:
    friend class Voice;
    struct Mixer;
    std::shared_ptr<Mixer> mixer_;
};

// Plays one sound at a time; a new one replaces it. Create voices once and reuse them.
class Voice {
public:
    // Without a range, a voice is equally loud everywhere. With one, it comes from a place and fades to
    // silence at `range` pixels.
    Voice(Audio& audio, Bus bus);
    Voice(Audio& audio, Bus bus, float range);
    ~Voice();
    Voice(Voice&&) noexcept;
    Voice& operator=(Voice&&) noexcept;

    void play(const Sound& sound, double from_seconds = 0);
    void stop();
    bool playing() const;
    const Sound& sound() const;  // the last one played

    void set_decibels(float decibels) { set_volume(from_decibels(decibels)); }
    void set_volume(float amplitude);
    void set_range(float range);
    void set_place(Vec2 place);

private:
    friend class Audio;
    struct State;
    std::unique_ptr<State> state_;
};

}
