/*
 * Stores each dot in two images: colour with the height as alpha, and a level normal whose alpha
 * is 1 where the dot glows.
 */
#include "paint/ground/cover.hpp"

namespace qf::paint {

Cover::Cover() : colors_(size, size), normals_(size, size, level_ground) {}

void Cover::fill(const std::function<Dot(int, int)>& dot) {
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) put(x, y, dot(x, y));
}

// Wrapping lets callers draw across an edge without a check of their own.
void Cover::put(int x, int y, const Dot& dot) {
    x = floor_mod(x, size), y = floor_mod(y, size);
    colors_.set(x, y, dot.color.with_alpha(dot.height));
    normals_.set(x, y, level_ground.with_alpha(dot.glows ? 1.0f : 0.0f));
}

float Cover::height(int x, int y) const { return colors_.get(floor_mod(x, size), floor_mod(y, size)).a; }

}
