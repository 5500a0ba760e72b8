/*
 * Turns blows against one body into a red glow along the four edges of the screen. The listener
 * only raises `wanted_`; `step` lets that fade and moves `shown_` after it, and `draw` reads
 * `shown_` alone. Both arrays, the listener's list and the table of edges in `draw` have to keep
 * the same order.
 */
#include "view/signs/hurt_edge.hpp"

#include "game/stage/happenings.hpp"
#include "view/kit/depths.hpp"

namespace qf {

// A blow's direction points away from where it came from.
HurtEdge::HurtEdge(Stage& stage, BodyId watched)
    : connection_(stage.hear<Struck>([this, watched](const Struck& told) {
          if (told.who != watched) return;
          // A share of 0 gives 0.3, a share of 0.25 gives 0.5, and from 0.5 on it stays at 0.7.
          const float strength = 0.3f + 0.4f * std::min(2 * told.share, 1.0f);
          const std::array from{told.direction.x, told.direction.y, -told.direction.x, -told.direction.y};
          const bool everywhere = told.direction == Vec2(0);
          for (std::size_t i = 0; i < from.size(); ++i)
              wanted_[i] = std::max(wanted_[i], strength * (everywhere ? 0.6f : std::max(from[i], 0.0f)));
      })) {}

void HurtEdge::step(float seconds) {
    constexpr float rises = 18, fades_per_s = 0.7f;
    for (std::size_t i = 0; i < wanted_.size(); ++i) {
        wanted_[i] = std::max(wanted_[i] - fades_per_s * seconds, 0.0f);
        // The exponential keeps the pace independent of the frame rate; a frame of 1/60 s closes
        // about 26% of the gap.
        shown_[i] = lerp(shown_[i], wanted_[i], 1 - std::exp(-rises * seconds));
    }
}

void HurtEdge::draw(Canvas& canvas, bool has_open_panel) const {
    constexpr Color red(0.78f, 0.07f, 0.1f);
    constexpr std::array<std::uint16_t, 9> triangles{0, 1, 4, 1, 3, 4, 1, 2, 3};
    const Vec2 size = canvas.size();
    const float deep = 0.2f * std::min(size.x, size.y), strongest = std::ranges::max(shown_);
    const std::array<std::array<Vec2, 4>, 4> edges{
        {{{{0, 0}, {0, size.y}, {deep, size.y - deep}, {deep, deep}}},
         {{{size.x, 0}, {0, 0}, {deep, deep}, {size.x - deep, deep}}},
         {{{size.x, size.y}, {size.x, 0}, {size.x - deep, deep}, size - deep}},
         {{{0, size.y}, size, size - deep, {deep, size.y - deep}}}}};
    auto scope = canvas.push();
    canvas.depth(depth::screen::post_processing);
    const auto strength = [&](std::size_t edge) { return has_open_panel ? strongest : shown_[edge % 4]; };
    for (std::size_t i = 0; i < edges.size(); ++i) {
        const float own = strength(i);
        if (own < 0.01f) continue;
        // It runs out towards the corners with edges that glow less.
        const auto& [next, previous, inner_previous, inner_next] = edges[i];
        // Two edges use the smaller of their strengths at the corner they share, so they meet
        // without a seam: with 0.6 on the left and 0.2 on top, both have 0.2 there. `i + 3`
        // reaches the previous edge without a negative index.
        const std::array<Vertex, 5> points{{{next, red.with_alpha(std::min(own, strength(i + 1)))},
                                            {(next + previous) / 2.0f, red.with_alpha(own)},
                                            {previous, red.with_alpha(std::min(own, strength(i + 3)))},
                                            {inner_previous, red.with_alpha(0)},
                                            {inner_next, red.with_alpha(0)}}};
        canvas.triangles(points, triangles);
    }
}

}
