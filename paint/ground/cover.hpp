#pragma once

#include "game/content/hunt_biomes.hpp"
#include "paint/ground/fields.hpp"
#include "paint/ground/flat.hpp"

#include <functional>

namespace qf::paint {

// What covers the grass of one country: snow, ash, salt, flowers. It repeats seamlessly. Every pixel has a
// height: where a country ends, only the high ones are still drawn, so that snow ends in drifts and not in a
// line.
class Cover {
public:
    static constexpr int size = 2 * ground_art::surface_size;

    struct Dot {
        Color color;
        float height = 0;  // 0 to 1; 0 leaves the ground bare
        bool glows = false;
    };

    Cover();
    void fill(const std::function<Dot(int x, int y)>& dot);
    void put(int x, int y, const Dot& dot);  // any place: it continues at the opposite edge
    void put(int x, int y, std::uint32_t color, float height, bool glows = false) {
        put(x, y, {Color(color), height, glows});
    }
    float height(int x, int y) const;

    const Image& colors() const { return colors_; }  // alpha is the height
    const Image& normals() const { return normals_; }

private:
    Image colors_, normals_;
};

}
