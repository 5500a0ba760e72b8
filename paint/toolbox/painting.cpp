/*
 * Keeps a picture as a grid of dabs until it is finished. Drawing goes through find, which turns
 * coordinates counted from the foot into a place in the grid and drops those outside, so shapes
 * may run over the border. Tidying, filling and outlining read a copy and write to the grid, so
 * that the order of the pixels doesn't matter. Shifts along a ramp belong before the outline:
 * shift takes the colour anew from the ramp, and outer outline pixels have no ramp.
 */
#include "paint/toolbox/painting.hpp"

#include <array>

namespace qf::paint {

namespace {

// The order matters: loops up to `sides` expect the edges first, and outline_outside expects index
// 1 to be right and 3 to be below.
constexpr std::array<Vec2i, 8> around{{{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};
constexpr std::size_t sides = 4;  // the first four neighbours share an edge with the pixel
constexpr int weight_of(std::size_t neighbour) { return neighbour < sides ? 2 : 1; }

Color normal_color(Vec3 normal, bool glows) {
    Vec3 n = unit(normal) * 0.5f + 0.5f;
    return {n.x, n.y, n.z, glows ? 1.0f : 0.0f};
}

}

Picture Picture::trimmed() const {
    // The box starts inside out, so the first visible pixel sets both corners, and without one
    // `to` stays at zero.
    Vec2i from{colors.width(), colors.height()}, to{0, 0};
    for (int y = 0; y < colors.height(); ++y)
        for (int x = 0; x < colors.width(); ++x)
            if (colors.packed(x, y) >> 24) {
                from = glm::min(from, Vec2i(x, y));
                to = glm::max(to, Vec2i(x + 1, y + 1));
            }
    if (to.x <= from.x) from = {0, 0}, to = {1, 1};  // an empty picture keeps one transparent pixel
    Vec2i size = to - from;
    // The foot moves with the corner: (8, 15) becomes (5, 13) if three columns and two rows are
    // cut off.
    return {name, colors.part(from.x, from.y, size.x, size.y), normals.part(from.x, from.y, size.x, size.y),
            foot - from, scale};
}

Painting::Painting(int width, int height, Vec2i foot)
    : width_(width),
      height_(height),
      foot_(foot),
      dabs_(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}

Dab* Painting::find(int x, int y) {
    x += foot_.x, y += foot_.y;
    if (x < 0 || y < 0 || x >= width_ || y >= height_) return nullptr;
    return &dabs_[static_cast<std::size_t>(y) * static_cast<std::size_t>(width_) +
                  static_cast<std::size_t>(x)];
}

const Dab& Painting::at(int x, int y) const {
    static const Dab nothing;
    const Dab* dab = const_cast<Painting*>(this)->find(x, y);
    return dab ? *dab : nothing;
}

// Replaces the whole dab: the old depth, glow and layer are lost unless the new dab carries them.
void Painting::put(int x, int y, const Dab& dab) {
    if (Dab* under = find(x, y)) *under = dab;
}

void Painting::put(int x, int y, const Ramp& ramp, float level, Vec3 normal) {
    // Level 2.9 gives step 2, and levels beyond the ramp give its ends. The ramp must not be
    // empty, as its top would be -1.
    int step = std::clamp(step_of(level), 0, ramp.top());
    put(x, y, Dab{ramp, step, ramp[step], normal});
}

void Painting::put(int x, int y, Color color, Vec3 normal) {
    put(x, y, Dab{.color = color, .normal = normal});
}

void Painting::shine(int x, int y, const Ramp& ramp, float level) {
    put(x, y, ramp, level);
    if (Dab* dab = find(x, y)) dab->glows = true;
}

void Painting::shine(int x, int y, Color color) { put(x, y, Dab{.color = color, .glows = true}); }

void Painting::shift(int x, int y, int steps) {
    Dab* dab = find(x, y);
    if (!dab || !dab->ramp) return;
    // The level stops at the ends, so shifts may not cancel out: with a top of 4, level 4 goes up
    // 2 and down 2 to end at 2.
    dab->level = std::clamp(dab->level + steps, 0, dab->ramp.top());
    dab->color = dab->ramp[dab->level];
}

void Painting::tidy(Tidy reach, int passes) {
    for (int pass = 0; pass < passes; ++pass) {
        const Painting was = *this;
        for (int y = from().y; y < to().y; ++y)
            for (int x = from().x; x < to().x; ++x) {
                const Dab& dab = was.at(x, y);
                if (dab.clear() || (dab.glows && reach == Tidy::everything)) continue;
                std::array<const Dab*, around.size()> next;
                int agree = 0;
                for (std::size_t i = 0; i < around.size(); ++i) {
                    next[i] = &was.at(x + around[i].x, y + around[i].y);
                    if (next[i]->color == dab.color) agree += weight_of(i);
                }
                // One equal neighbour on an edge, or two at corners, keeps a pixel under
                // `everything`. `within_materials` asks for 3, so two equal pixels side by side
                // don't keep each other.
                if (agree >= (reach == Tidy::everything ? 2 : 3)) continue;
                int most = 0;
                const Dab* join = nullptr;
                for (const Dab* one : next) {
                    if (one->clear() || (reach == Tidy::within_materials && one->ramp != dab.ramp)) continue;
                    int votes = 0;
                    for (std::size_t i = 0; i < around.size(); ++i)
                        if (next[i]->color == one->color) votes += weight_of(i);
                    if (votes > most) most = votes, join = one;
                }
                // The new colour needs 4 votes, such as two edges, or the pixel stays.
                if (most < 4) continue;
                Dab& here = *find(x, y);
                here.ramp = join->ramp, here.level = join->level, here.color = join->color;
            }
    }
}

void Painting::fill_holes() {
    auto brightness = [](Color c) { return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b; };
    // The second pass closes pixels whose third side was filled by the first, so a slot one pixel
    // wide is filled two pixels deep.
    for (int pass = 0; pass < 2; ++pass) {
        const Painting was = *this;
        for (int y = from().y; y < to().y; ++y)
            for (int x = from().x; x < to().x; ++x) {
                if (was.solid(x, y)) continue;
                int closed = 0;
                const Dab* darkest = nullptr;
                for (std::size_t i = 0; i < sides; ++i) {
                    const Dab& next = was.at(x + around[i].x, y + around[i].y);
                    if (next.color.a <= 0.5f) continue;
                    ++closed;
                    if (!darkest || brightness(next.color) < brightness(darkest->color)) darkest = &next;
                }
                if (closed >= 3) put(x, y, *darkest);
            }
    }
}

void Painting::outline(Line where) { where == Line::outside ? outline_outside() : outline_inside(); }

void Painting::outline_outside() {
    const Painting was = *this;
    for (int y = from().y; y < to().y; ++y)
        for (int x = from().x; x < to().x; ++x) {
            if (!was.at(x, y).clear()) continue;
            const Dab* beside = nullptr;
            bool lit = false;
            for (std::size_t i = 0; i < sides; ++i) {
                const Dab& next = was.at(x + around[i].x, y + around[i].y);
                // The neighbour nearest to the viewer decides the line; at equal depth the first
                // one stays.
                if (next.clear() || (beside && next.depth <= beside->depth)) continue;
                beside = &next;
                // The neighbour is to the right or below.
                lit = (i == 1 || i == 3) && next.level > next.ramp.top() / 2;
            }
            if (!beside) continue;
            Color color = beside->ramp ? beside->ramp[lit ? 1 : 0] : beside->color;
            float firmness = beside->glows ? 0 : !beside->ramp ? 0.8f : lit ? 0.35f : 0.55f;
            // Depth and layer come from the neighbour, so that keep_layer treats the line as part
            // of what it surrounds.
            put(x, y,
                Dab{.color = color.mixed(ink, firmness).with_alpha(1),
                    .depth = beside->depth,
                    .layer = beside->layer});
        }
}

void Painting::outline_inside() {
    const Painting was = *this;
    for (int y = from().y; y < to().y; ++y)
        for (int x = from().x; x < to().x; ++x) {
            if (!was.solid(x, y) || was.at(x, y).glows) continue;
            float firmness = 0;
            // Right and below are tested first, so a pixel open on both sides gets the darker rim.
            // Beyond the picture nothing is solid, so its border counts as open.
            if (!was.solid(x + 1, y) || !was.solid(x, y + 1))
                firmness = 0.62f;
            else if (!was.solid(x - 1, y) || !was.solid(x, y - 1))
                firmness = 0.18f;
            Color& color = find(x, y)->color;
            color = color.mixed(ink.with_alpha(color.a), firmness);
        }
}

// A pixel holds a single dab, so erasing a worn thing doesn't bring back what it covered.
void Painting::keep_layer(int layer) {
    for (Dab& dab : dabs_)
        if (dab.layer != layer) dab = {};
}

Picture Painting::finish(std::string name, float scale) const {
    Picture picture{std::move(name), Image(width_, height_), Image(width_, height_), foot_, scale};
    for (int y = 0; y < height_; ++y)
        for (int x = 0; x < width_; ++x) {
            const Dab& dab = at(x - foot_.x, y - foot_.y);
            if (dab.clear()) continue;
            picture.colors.set(x, y, dab.color);
            picture.normals.set(x, y, normal_color(dab.normal, dab.glows));
        }
    return picture;
}

}
