/*
 * Keeps a few waves, oldest first because new ones are appended, and packs them for a program.
 */
#include "view/atmosphere/water_waves.hpp"

namespace qf {

void WaterWaves::start(Vec2 center, float radius) {
    if (waves_.size() == most) waves_.erase(waves_.begin());
    waves_.push_back({center, radius});
}

void WaterWaves::step(float seconds) {
    for (Wave& wave : waves_) wave.age_s += seconds;
    std::erase_if(waves_, [](const Wave& wave) { return wave.age_s >= lifetime_s; });
}

std::array<Color, WaterWaves::most> WaterWaves::rings() const {
    std::array<Color, most> rings;
    rings.fill({0, 0, 0, 0});
    // `start` never lets `waves_` outgrow `most`, so the index stays within the array.
    for (std::size_t i = 0; i < waves_.size(); ++i)
        rings[i] = {waves_[i].center.x, waves_[i].center.y, waves_[i].radius, waves_[i].age_s};
    return rings;
}

}
