#include "view/effects/storm_cast.hpp"

#include "engine/base/hash.hpp"

namespace qf {

std::uint32_t StormCast::key_of(const StormBreath& breath, Vec2 center) {
    const auto whole = [](float length) { return static_cast<std::int64_t>(std::lround(length)); };
    return hash32(whole(center.x), whole(center.y), static_cast<std::int64_t>(breath.by)) | 1;
}

Vec2 StormCast::sky() const {
    const auto lean = static_cast<float>(key % 57) - 28;
    return center + Vec2(lean, -glm::clamp(2.8f * radius, 165.0f, 360.0f));
}

float StormCast::bearing() const {
    return breath.red ? static_cast<float>(key % 97) * tau / 97 : angle_of(center - source);
}

float StormCast::return_beat() const {
    if (!breath.advanced || age < return_beats[0]) return 0;
    return return_beats[age >= return_beats[1] ? 1 : 0];
}

// The first strike flashes twice, the second time weaker. Each later one flashes once.
float StormCast::flash() const {
    const float beat = return_beat();
    if (beat > 0)
        return (beat == return_beats[0] ? 0.67f : 0.51f) *
               (1 - glm::smoothstep(0.025f, return_life, since_beat()));
    if (breath.red)
        return std::max(1 - glm::smoothstep(0.034f, 0.054f, age),
                        0.84f * (1 - glm::smoothstep(0.0f, 0.043f, std::abs(age - 0.067f))));
    const float back = (age - 0.106f) / 0.035f;
    return std::max(1 - glm::smoothstep(0.018f, 0.084f, age), 0.41f * std::exp(-back * back));
}

}
