#include "view/effects/effect.hpp"

#include <algorithm>

namespace qf {

namespace {

// What each ramp looks like from afar.
constexpr std::array<Color, 15> middles{Color(0xff853d), Color(0x83d7ee), Color(0x859cff), Color(0xb18aff),
                                        Color(0xae66c6), Color(0xa4b0bc), Color(0xa2bb52), Color(0xea5071),
                                        Color(0xad8761), Color(0x66ddff), Color(0xe8502c), Color(0x63546a),
                                        Color(0xffa826), Color(0x8fd0d8), Color(0x7ce7a2)};

// As bright as it can be, so that a deep and a pale shade of one colour count as the same.
Color full(Color color) {
    const float most = std::max({color.r, color.g, color.b, 0.01f});
    return {color.r / most, color.g / most, color.b / most};
}

float difference(Color a, Color b) {
    const Color one = full(a), other = full(b);
    const float red = one.r - other.r, green = one.g - other.g, blue = one.b - other.b;
    return red * red + green * green + blue * blue;
}

}

EffectRamp ramp_of(Color colour) {
    auto nearer = [&](Color a, Color b) { return difference(a, colour) < difference(b, colour); };
    return static_cast<EffectRamp>(std::ranges::min_element(middles, nearer) - middles.begin());
}

Color glow_of(EffectRamp ramp) { return middles[static_cast<std::size_t>(ramp)]; }

Quad Effect::quad() const {
    const float length = shape == EffectShape::lightning || shape == EffectShape::thrust ? extent
                         : shape == EffectShape::warning                                 ? style
                                                                                         : 0;
    const float box = 2 * (length + radius + 1);
    const float seed = std::floor(std::abs(at.x * 7 + at.y * 13));
    const int what = static_cast<int>(shape) * 16 + static_cast<int>(ramp);
    const Vec2 place = at - direction_at(heading) * (falls_px * (1 - std::min(age / life, 1.0f)));
    return {Transform::move(place) * Transform::scale(Vec2(box)),
            Color(1, 1, 1, alpha),
            {static_cast<float>(what), std::min(age / life, 1.0f), radius, heading, extent,
             std::fmod(seed, 1024.0f), style, box}};
}

}
