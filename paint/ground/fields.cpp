#include "paint/ground/fields.hpp"

#include "paint/toolbox/noise.hpp"

#include <cmath>

namespace qf::paint {

Field::Field(int seed, float frequency, int size)
    : size_(size), values_(static_cast<std::size_t>(size * size)) {
    int cells = std::max(2, static_cast<int>(std::lround(frequency * static_cast<float>(size))));
    std::vector<float> heights;
    for (int i = 0; i < size * size; ++i) {
        float x = static_cast<float>(i % size * cells) / static_cast<float>(size);
        float y = static_cast<float>(i / size * cells) / static_cast<float>(size);
        // Both sizes of noise are distorted, and the small one is displaced: otherwise, both would be flat
        // along the lattice, in straight lines.
        Vec2 bent = Vec2(x, y) + 0.45f * Vec2(noise(x + 0.5f, y + 0.3f, seed + 2, cells),
                                              noise(x + 0.2f, y + 0.6f, seed + 3, cells));
        heights.push_back(noise(bent.x, bent.y, seed, cells) +
                          0.5f * noise(2 * bent.x + 0.4f, 2 * bent.y + 0.6f, seed + 1, 2 * cells));
    }
    auto [low, high] = std::ranges::minmax(heights);
    for (std::size_t i = 0; i < heights.size(); ++i)
        values_[i] = static_cast<int>(std::lround((heights[i] - low) / (high - low) * 255));
}

const Fields& fields() {
    static const Fields all(ground_art::surface_size);
    return all;
}

}
