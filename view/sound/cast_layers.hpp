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

// What is heard under a cast: what it comes as, or else what it is made of.
std::span<const Ensemble::Layer> of(Guise guise, Tone tone);

}
