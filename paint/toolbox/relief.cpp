/*
 * Turns a stack of distance shapes into pixels. paint() lets vote() take a grid of samples in a
 * pixel; a sample belongs to the highest layer that covers it, and tone() works out its step on
 * that layer's ramp. Around is made once per pixel and spares evaluations of layers that are too
 * far away. Tidying, outline and halos follow in this order, because halos fill only what the
 * picture and its line left clear.
 */
#include "paint/toolbox/relief.hpp"

namespace qf::paint {

namespace {

constexpr int samples = 4;  // per pixel and axis
constexpr Vec2 to_shadow{0.8f, 1.1f};

// The distance of a pixel's middle from each layer. Shapes only return approximate distances, so a layer is
// skipped only if it is at least twice as far away as necessary.
class Around {
public:
    Around(const Relief& relief, Vec2 middle, float half_pixel) : half_pixel_(half_pixel) {
        for (const ReliefLayer& layer : relief.layers) distances_.push_back(layer.at(middle));
    }
    // `aside` widens the reach for a test at a shifted place. With a half pixel of 0.71, layers
    // are skipped from 1.41 on, but for the shadow, which is shifted by 1.36, from 4.13 on.
    bool may_reach(std::size_t layer, float aside = 0) const {
        return distances_[layer] < 2 * (half_pixel_ + aside);
    }

private:
    std::vector<float> distances_;
    float half_pixel_;
};

float tone(const Relief& relief, const Around& around, std::size_t index, Vec2 place) {
    const ReliefLayer& layer = relief.layers[index];
    float depth = saturate(-layer.at(place) / layer.bevel);
    float extra = layer.lift + (layer.tone ? layer.tone(layer.unturned(place)) : 0);
    if (layer.glows) return 0.6f + 4.6f * std::pow(depth, 0.8f) + extra;

    constexpr float step = 0.15f;
    // The distance grows outwards, so its differences point towards the edge. Their length doesn't
    // matter, because only the direction is used.
    Vec2 slope(layer.at(place + Vec2(step, 0)) - layer.at(place - Vec2(step, 0)),
               layer.at(place + Vec2(0, step)) - layer.at(place - Vec2(0, step)));
    // At the edge the normal lies flat, and from the bevel's width inwards it points at the
    // viewer. Halfway, `out` is 0.5 long and the normal's third part is 0.87.
    Vec2 out = direction_of(slope) * (1 - depth);
    Vec3 normal(out, std::sqrt(std::max(0.0f, 1 - glm::dot(out, out))));
    // Before `extra`, a flat top gets about 3.3 steps, an edge towards the light 4.4, and one
    // turned away -0.9.
    float steps = 1.75f + 3.1f * glm::dot(normal, flat_light) + extra;
    if (layer.gloss > 0)
        steps +=
            layer.gloss * 3 * std::pow(std::max(0.0f, glm::dot(normal, unit(flat_light + outwards))), 14.0f);
    // Upper layers cast a short shadow.
    for (std::size_t above = index + 1; above < relief.layers.size(); ++above)
        if (!relief.layers[above].glows && around.may_reach(above, glm::length(to_shadow)) &&
            relief.layers[above].at(place - to_shadow) < 0)
            return steps - 1.2f;
    return steps;
}

// Each sample votes for its layer. The pixel gets the layer with most votes, and the mean of its tones.
void vote(Painting& into, const Relief& relief, int x, int y, float unit_size) {
    std::vector<int> votes(relief.layers.size());
    std::vector<float> tones(relief.layers.size());
    int hits = 0;
    const Around around(relief, (Vec2(x, y) + 0.5f) * unit_size, unit_size * std::sqrt(0.5f));
    for (int i = 0; i < samples * samples; ++i) {
        Vec2 inside = (Vec2(i % samples, i / samples) + 0.5f) / static_cast<float>(samples);
        Vec2 place = (Vec2(x, y) + inside) * unit_size;
        for (std::size_t layer = relief.layers.size(); layer-- > 0;) {
            if (!around.may_reach(layer) || relief.layers[layer].at(place) >= 0) continue;
            ++votes[layer], ++hits;
            tones[layer] += tone(relief, around, layer, place);
            break;
        }
    }
    // At least 8 of the 16 samples must hit. This also ensures that the winner has a vote, so the
    // mean below doesn't divide by 0.
    if (hits < samples * samples * 0.45f) return;
    // In a tie the lower layer wins, as max_element returns the first maximum.
    auto winner = static_cast<std::size_t>(std::max_element(votes.begin(), votes.end()) - votes.begin());
    const ReliefLayer& layer = relief.layers[winner];
    float level = tones[winner] / static_cast<float>(votes[winner]);
    if (layer.glows)
        into.shine(x, y, layer.ramp, level);
    else
        into.put(x, y, layer.ramp, level);
}

}

Vec2 ReliefLayer::unturned(Vec2 place) const {
    if (turn == 0) return place;
    return Transform::turn(-turn * pi / 180)(place - relief_center) + relief_center;
}

// The reference is valid until another layer is added, which may move the vector's elements.
ReliefLayer& Relief::add(Shape shape, const Ramp& ramp, float bevel, float lift, float gloss) {
    return layers.emplace_back(ReliefLayer{std::move(shape), ramp, bevel, lift, gloss, false, {}, turn});
}

ReliefLayer& Relief::shine(Shape shape, const Ramp& ramp, float bevel, float lift) {
    return layers.emplace_back(ReliefLayer{std::move(shape), ramp, bevel, lift, 0, true, {}, turn});
}

void Relief::halo(Vec2 center, float radius, Color color) {
    // Keeps the halo from being cut off at the border: around (14, 10), a radius of 12 becomes 10.
    float room = std::min({center.x, center.y, relief_size - center.x, relief_size - center.y});
    halos.push_back({center, std::min(radius, room), color});
}

Painting paint(const Relief& relief, int pixels, bool outlined) {
    Painting painting(pixels, pixels);
    float unit_size = relief_size / static_cast<float>(pixels);
    for (int y = 0; y < pixels; ++y)
        for (int x = 0; x < pixels; ++x) vote(painting, relief, x, y, unit_size);
    painting.tidy(Painting::Tidy::within_materials);
    if (outlined) painting.outline(Painting::Line::outside);
    for (int y = 0; y < pixels; ++y)
        for (int x = 0; x < pixels; ++x)
            for (const Halo& halo : relief.halos) {
                float out = glm::length((Vec2(x, y) + 0.5f) * unit_size - halo.center) / halo.radius;
                if (out >= 1 || !painting.at(x, y).clear()) continue;
                // Halfway out, 0.5 * 0.75 = 0.375 of the colour's alpha is left.
                painting.put(x, y, halo.color.with_alpha(halo.color.a * (1 - out) * (1 - out * 0.5f)));
            }
    return painting;
}

}
