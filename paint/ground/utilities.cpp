#include "paint/ground/utilities.hpp"

#include "paint/toolbox/noise.hpp"

#include <cmath>
#include <string_view>

namespace qf::paint {

Image weather_noise() {
    constexpr int size = 128, seed = 142, octaves = 3;
    constexpr float frequency = 0.051f;
    const int cells = static_cast<int>(std::lround(frequency * size));
    Image image(size, size);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            float sum = 0, whole = 0;
            for (int octave = 0; octave < octaves; ++octave) {
                int across = cells << octave;
                float weight = 1 / static_cast<float>(1 << octave), scale = static_cast<float>(across) / size;
                sum += weight * noise(static_cast<float>(x) * scale, static_cast<float>(y) * scale,
                                      seed + octave, across);
                whole += weight;
            }
            float grey = 0.5f + 0.72f * sum / whole;
            image.set(x, y, {grey, grey, grey});
        }
    return image;
}

Image grass_blades() {
    constexpr std::string_view rows[] = {"......h.......", "......hm......", "......hm..l...",
                                         ".l....mh..l...", ".ll...mh.lm...", "..lm..mh.lm...",
                                         "..lm.lmm.lm.l.", "..lmmlmmmlm.l.", "...mmmmmmmmlm.",
                                         "...smssmmsmms.", "....sssssssss.", "....ssssss...."};
    Image image(14, 12);
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) switch (rows[y][static_cast<std::size_t>(x)]) {
                case 's': image.set(x, y, Color(0x465e42)); break;
                case 'm': image.set(x, y, Color(0x7e985e)); break;
                case 'l': image.set(x, y, Color(0xa8b579)); break;
                case 'h': image.set(x, y, Color(0xc5c68a)); break;
                default: break;
            }
    return image;
}

}
