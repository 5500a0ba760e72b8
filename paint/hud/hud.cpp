#include "paint/toolbox/frame.hpp"
#include "paint/toolbox/subject.hpp"

#include <fmt/format.h>

// Parts of the HUD: recessed slots for skills, the gloss on gauges, and touch buttons. Each is painted in the
// sizes in which it is shown.
namespace qf::paint {

namespace {

constexpr Color night(0x1c1648), sun(0xfff4d6), ink(0x070e14), none(0, 0, 0, 0);

// The distance of a pixel from the nearest edge, and from the nearest corner, measured along the edges.
struct Edge {
    int near, corner;
    Edge(int x, int y, int side) {
        const int across = std::min(x, side - 1 - x), upright = std::min(y, side - 1 - y);
        near = std::min(across, upright);
        corner = across + upright;
    }
};

Image painted(Vec2i size, auto&& color) {
    Image image(size.x, size.y);
    for (int y = 0; y < size.y; ++y)
        for (int x = 0; x < size.x; ++x) image.set(x, y, color(x, y));
    return image;
}

// The recessed ground of a slot, lightest a little below the middle.
Image face(int side) {
    return painted(Vec2i(side), [=](int x, int y) {
        const Edge edge(x, y, side);
        if (edge.corner < 2) return none;
        if (edge.near == 0 || edge.corner == 2) return ink;
        const float size = static_cast<float>(side);
        const float out = glm::length(Vec2(x, y) + 0.5f - size * Vec2(0.5f, 0.58f)) / (size * 0.5f);
        const Color plain = Color(0x22384a).mixed(Color(0x0b121b), saturate(std::floor(out * 5) / 4.5f));
        if (y <= 3 || x == 2) return plain.mixed(ink, y <= 2 || x == 2 ? 0.75f : 0.4f);
        return y == side - 3 ? plain.mixed({}, 0.07f) : plain;
    });
}

// A rim with a stud at each corner. It is nearly white, since the game tints it with the state of the slot.
Image trim(int side) {
    return painted(Vec2i(side), [=](int x, int y) {
        const Edge edge(x, y, side);
        const bool lit = x + y < side - 1;
        float light = 0;
        if (edge.near == 1) light = lit ? 0.92f : 0.62f;
        if (edge.near >= 1 && edge.corner == 3) light = lit ? 1 : 0.7f;
        if (edge.near == 2 && edge.corner == 4) light = lit ? 0.8f : 0.5f;
        if (edge.near == 2 && edge.corner > 4 && edge.corner < 8) light = 0.42f;
        return light > 0 ? Color(light, light, light) : none;
    });
}

// Drawn over a plain colour, this looks like enamel: lit from above, violet at the bottom. It has no pattern,
// since numbers are drawn on it.
Image gloss(int height) {
    auto shade = [](float darker, float deeper) {  // darkened first, then mixed with the night
        const float covers = 1 - (1 - darker) * (1 - deeper), shows = deeper / covers;
        return (night * Color(shows, shows, shows)).with_alpha(covers);
    };
    return painted({1, height}, [=](int, int y) {
        const float depth = (static_cast<float>(y) + 0.5f) / static_cast<float>(height);
        if (y == 0) return sun.with_alpha(0.55f);
        if (y == height - 1 && height > 3) return shade(0.4f, 0.34f);
        if (depth < 0.34f) return sun.with_alpha(0.22f);
        return depth < 0.68f ? none : shade(0.2f, 0.16f);
    });
}

// An enamel disk in a metal band.
Image medallion() {
    constexpr int side = 96;
    return painted(Vec2i(side), [](int x, int y) {
        const Vec2 place = (Vec2(x, y) + 0.5f) / (side * 0.5f) - 1.0f;
        const float out = glm::length(place), low = place.y * 0.5f + 0.5f;
        if (out > 1) return none;
        const Color face = Color(0x34313a).mixed(Color(0x101116), saturate(low + 0.35f * out * out));
        const Color band =
            Color(0xa07950).mixed(Color(0x382a21), low).mixed(Color(0xeac78b), saturate(0.45f - low));
        Color color = face.mixed(band, between(0.82f, 0.86f, out));
        color = color.mixed(Color(0x101116), between(0.93f, 0.97f, out));
        return color.with_alpha(0.91f * (1 - between(0.97f, 1, out)));
    });
}

std::vector<Order> plan() {
    std::vector<Order> plan;
    auto add = [&](std::string name, float scale, std::function<Image()> paint) {
        plan.push_back({name, [=] { return framed(name, paint(), scale); }});
    };
    for (int side : {22, 26}) {
        add(fmt::format("face/{}", side), 1, [=] { return face(side); });
        add(fmt::format("trim/{}", side), 1, [=] { return trim(side); });
        add(fmt::format("trim/{}", side + 2), 1, [=] { return trim(side + 2); });
    }
    for (int height : {3, 4, 5, 7, 8, 10, 15})
        add(fmt::format("gloss/{}", height), 1, [=] { return gloss(height); });
    add("medallion", 2, medallion);
    return plan;
}

const Subject subject{"hud", plan};

}

}
