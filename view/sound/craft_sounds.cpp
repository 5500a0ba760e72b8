#include "view/sound/craft_sounds.hpp"

#include "view/sound/recipes.hpp"

namespace qf::sfx {

const Sound& anvil_struck() {
    static const Sound sound = Sound::from_wave(recipes::anvil(true));
    return sound;
}

const Sound& steel_refused() {
    static const Sound sound = Sound::from_wave(recipes::anvil(false));
    return sound;
}

const Sound& spirit_bound() {
    static const Sound sound = Sound::from_wave(recipes::spirit());
    return sound;
}

}
