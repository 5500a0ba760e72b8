#pragma once

#include "game/stage/looks.hpp"
#include "view/sound/ensemble.hpp"

namespace qf::cast_layers {

struct Guised {
    Guise guise;
    Ensemble::Layer layer;
};
std::span<const Guised> by_guise();
std::span<const Ensemble::Layer> by_tone();  // in the order of Tone
std::span<const Ensemble::Layer> late();     // under skills that are learned late

// The sound under a cast: that of its guise, or else that of its tone.
std::span<const Ensemble::Layer> of(Guise guise, Tone tone);

}
