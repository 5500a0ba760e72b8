#pragma once

#include "engine/audio/cross_fade.hpp"
#include "view/atmosphere/local_sky.hpp"

namespace qf {

// The sounds of a country and its weather, the same in every direction.
class AmbientSound {
public:
    static constexpr float bed_volume = 0.26f;

    explicit AmbientSound(Audio& audio);

    void frame(float seconds, const LocalSky& sky);

private:
    CrossFade bed_, weather_;
    std::optional<LocalSky> heard_;
};

}
