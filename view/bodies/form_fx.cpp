#include "view/bodies/form_fx.hpp"

#include "game/hunter/buffs.hpp"
#include "view/bodies/dressed_hunter.hpp"

#include <algorithm>

namespace qf::FormFx {

namespace {

// One plate, from the feet, to one side; y goes down.
struct Silhouette {
    std::string_view form;
    std::vector<Vec2> plate;
    float breath, pace;  // how far it swells, and how fast
    int plates = 2;
};

const Silhouette* silhouette_of(std::string_view form) {
    static const std::vector<Silhouette> all{
        {"colossus",
         {{5, -12}, {8, -22}, {18, -27}, {29, -31}, {26, -16}, {24, -12}, {12, -7}, {8, -5}},
         0.045f,
         1},
        {"pyre",
         {{6, -6},
          {7, -19},
          {12, -25},
          {15, -40},
          {19, -31},
          {26, -44},
          {25, -27},
          {31, -29},
          {24, -13},
          {13, -4}},
         0.12f,
         1.7f},
        {"rime", {{7, -12}, {9, -23}, {16, -28}, {22, -42}, {28, -22}, {25, -13}, {17, -5}, {11, -8}}, 0, 1},
        {"eclipse",
         {{2, -34}, {7, -33}, {15, -40}, {18, -37}, {14, -29}, {19, -27}, {11, -20}, {5, -26}},
         0.16f,
         0.65f},
        {"double",
         {{6, -25}, {14, -21}, {23, -20}, {33, -24}, {28, -17}, {21, -14}, {32, -12}, {21, -8}, {10, -10}},
         0.13f,
         1,
         1}};
    const auto found = std::ranges::find(all, form, &Silhouette::form);
    return found == all.end() ? nullptr : &*found;
}

struct Tones {
    Color shade, accent, bright;
};

// Row by row in whole pixels, like all that is painted: dark at the body, with a bright outer edge.
void draw_plate(Canvas& canvas, std::span<const Vec2> plate, Vec2 scale, const Tones& tones) {
    constexpr int highest = -48;
    constexpr float dark_share = 0.45f;
    for (int row = highest; row < 0; ++row) {
        const float y = static_cast<float>(row);
        std::vector<float> edges;  // where this row enters and leaves the plate
        for (std::size_t i = 0; i < plate.size(); ++i) {
            const Vec2 from = plate[i] * scale, to = plate[(i + 1) % plate.size()] * scale;
            if ((from.y <= y + 0.5f) == (to.y <= y + 0.5f)) continue;
            edges.push_back(std::round(lerp(from.x, to.x, (y + 0.5f - from.y) / (to.y - from.y))));
        }
        std::ranges::sort(edges, {}, [](float x) { return std::abs(x); });
        for (std::size_t i = 0; i + 1 < edges.size(); i += 2) {
            const float inner = edges[i], outer = edges[i + 1], side = outer < inner ? -1.0f : 1.0f;
            const float lit = std::round(lerp(inner, outer, dark_share));
            auto run = [&](float from, float to, Color colour) {
                if (from != to) canvas.rect({{std::min(from, to), y}, {std::abs(to - from), 1}}, colour);
            };
            if (inner == outer) continue;
            run(inner, lit, tones.shade);
            run(lit, outer - side, tones.accent);
            run(outer - side, outer, tones.bright);
        }
    }
}

// The hunter again, a step behind themselves.
void draw_echo(Canvas& canvas, const HunterLook& look, float elapsed, Color colour) {
    const float back = look.body.place.flip ? 1.0f : -1.0f;
    DressedHunter::draw_figure(canvas, look, {back * (19 + 4 * std::sin(4 * elapsed)), -3}, colour);
}

// A dark sun behind the head, with light that turns around its edge.
void draw_eclipse(Canvas& canvas, float elapsed, Color bright) {
    constexpr Vec2 head{0, -29};
    constexpr float radius = 10, open = -220 * pi / 180, shut = 20 * pi / 180;
    const float turned = 1.36f * elapsed;
    canvas.disk(head, radius, Color(0x1d163b).with_alpha(bright.a));
    canvas.arc(head, radius - 1, open + turned, shut + turned, bright, {.width = 1.5f});
}

void draw_ring(Canvas& canvas, float elapsed, Color colour) {
    constexpr float flat = 0.29f, arc = 1.08f;
    auto scope = canvas.push();
    canvas.transform(Transform::scale({1, flat}));
    const float radius = 14 + 13 * glm::smoothstep(0.0f, 0.44f, elapsed);
    for (float from : {flat, flat + pi}) canvas.arc({0, 0}, radius, from, from + arc, colour, {.width = 2});
}

void draw_sparks(Canvas& canvas, float elapsed, Color colour) {
    constexpr int count = 3;
    for (int i = 0; i < count; ++i) {
        const float order = static_cast<float>(i) / count, progress = glm::fract(1.8f * elapsed + order);
        const Vec2 way = direction_at(order * tau + 0.7f * elapsed);
        const Vec2 at = glm::round(Vec2(way.x * (15 + 7 * progress), -12 - 18 * progress + 5 * way.y));
        canvas.line(at, at + Vec2(1, -2) * (1 - progress), colour);
    }
}

}

void draw_mantle(Canvas& canvas, const HunterLook& look, Vec2 at) {
    const Silhouette* form = silhouette_of(look.form);
    if (!form || look.form_left <= 0 || look.dead) return;
    const float elapsed = std::max(look.form_duration - look.form_left, 0.0f);
    const float opening = glm::smoothstep(0.0f, 0.22f, elapsed);
    const float reveal = (0.24f + 0.76f * opening) * glm::smoothstep(0.0f, 0.65f, look.form_left);
    const Color accent = form_accent(look.form), light = accent.mixed(Color(0xfff4cf), 0.62f);
    const Tones tones{accent.mixed(Color(0x3a1c4a), 0.55f).with_alpha(0.8f * reveal),
                      accent.with_alpha(0.85f * reveal), light.with_alpha(reveal)};

    auto scope = canvas.push();
    canvas.transform(Transform::move(at));
    draw_ring(canvas, elapsed, accent.with_alpha(0.6f * reveal));
    draw_sparks(canvas, elapsed, tones.bright);
    if (look.form == "double") draw_echo(canvas, look, elapsed, light.with_alpha(0.62f * reveal));
    if (look.form == "eclipse") draw_eclipse(canvas, elapsed, tones.bright);
    float side = look.body.place.flip ? 1.0f : -1.0f;  // the first plate rises behind the back
    for (int i = 0; i < form->plates; ++i, side = -side) {
        const float swell = form->breath * std::sin(8 * elapsed * form->pace) * (i == 0 ? 1.0f : -1.0f);
        const Vec2 scale(side * (0.5f + 0.5f * opening) * (1 + swell), 0.92f + 0.08f * opening);
        draw_plate(canvas, form->plate, scale, tones);
    }
}

}
