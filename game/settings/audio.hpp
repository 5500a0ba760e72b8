#pragma once

#include "game/settings/settings.hpp"

#include <string_view>

// How the audio settings reach whoever mixes the sound.
namespace qf::ProtoAudio {

// Music and ambient beds play on the bus "Music", everything else on "SFX"; both send to "Master".
class Mixer {
public:
    virtual ~Mixer() = default;
    virtual bool has_bus(std::string_view name) const = 0;
    virtual void add_bus(std::string_view name, std::string_view sends_to) = 0;
    virtual void set_bus(std::string_view name, bool muted, float decibels) = 0;
};

float decibels(float volume);  // of a volume from 0 to 1; -80 is silence
void apply_saved(Mixer& mixer);

}
