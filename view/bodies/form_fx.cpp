/*
 * Paints the light of a class form around a hunter, with all motion worked out from the time since
 * the form began. `draw_mantle` looks the form up in a table, finds one brightness for everything,
 * moves the canvas to the hunter and lets the helpers draw around the origin. The plates go last,
 * over the rest. A form without a row in the table draws nothing.
 */
#include "view/bodies/form_fx.hpp"

#include "game/hunter/buffs.hpp"
#include "view/bodies/dressed_hunter.hpp"

#include <fmt/format.h>

#include <algorithm>

namespace qf::form_fx {

namespace {

struct Plates {
    std::string_view form;
    float breath, pace;  // how far they swell, and how fast
    int count = 2;
};
constexpr std::array<Plates, 5> all_plates{{{"colossus", 0.045f, 1},
                                            {"pyre", 0.12f, 1.7f},
                                            {"rime", 0, 1},
                                            {"eclipse", 0.16f, 0.65f},
                                            {"double", 0.13f, 1, 1}}};

// A second image of the hunter, a step behind.
void draw_echo(Canvas& canvas, const HunterLook& look, float elapsed, Color colour) {
    // The echo sways between 15 and 23 units from the body, on the side given by `flip`.
    const float back = look.body.place.flip ? 1.0f : -1.0f;
    dressed_hunter::draw_figure(canvas, look, {back * (19 + 4 * std::sin(4 * elapsed)), -3}, colour);
}

// A dark sun behind the head, with light that turns around its edge.
void draw_eclipse(Canvas& canvas, float elapsed, Color bright) {
    constexpr Vec2 head{0, -29};
    // The arc covers 240 degrees and leaves a gap of 120. At 1.36 radians per second a turn takes
    // about 4.6 seconds.
    constexpr float radius = 10, open = -220 * pi / 180, shut = 20 * pi / 180;
    const float turned = 1.36f * elapsed;
    canvas.disk(head, radius, Color(0x1d163b).with_alpha(bright.a));
    canvas.arc(head, radius - 1, open + turned, shut + turned, bright, {.width = 1.5f});
}

void draw_ring(Canvas& canvas, float elapsed, Color colour) {
    constexpr float flat = 0.29f, begins = 0.29f, arc = 1.08f;
    auto scope = canvas.push();
    // Squashes the circle so that it seems to lie on the ground: the full radius of 27 becomes
    // less than 8 in height.
    canvas.transform(Transform::scale({1, flat}));
    const float radius = 14 + 13 * glm::smoothstep(0.0f, 0.44f, elapsed);
    for (float from : {begins, begins + pi})
        canvas.arc({0, 0}, radius, from, from + arc, colour, {.width = 2});
}

void draw_sparks(Canvas& canvas, int count, float elapsed, Color colour) {
    for (int i = 0; i < count; ++i) {
        // A spark rises for about 0.56 seconds, shrinks to nothing and starts again. Three of them
        // are a third of that time apart.
        const float order = static_cast<float>(i) / 3, progress = glm::fract(1.8f * elapsed + order);
        const Vec2 way = direction_at(order * tau + 0.7f * elapsed);
        const Vec2 at = glm::round(Vec2(way.x * (15 + 7 * progress), -12 - 18 * progress + 5 * way.y));
        canvas.line(at, at + Vec2(1, -2) * (1 - progress), colour);
    }
}

}

void draw_mantle(Canvas& canvas, const HunterLook& look, Vec2 at, bool detailed) {
    const auto form = std::ranges::find(all_plates, look.form, &Plates::form);
    if (form == all_plates.end() || look.form_left <= 0 || look.dead) return;
    // Stays at zero if more time is left than the duration says.
    const float elapsed = std::max(look.form_duration - look.form_left, 0.0f);
    const float opening = glm::smoothstep(0.0f, 0.22f, elapsed);
    // Starts at 0.24, is full after 0.22 seconds and fades over the last 0.65. In a long form,
    // 0.11 seconds in, `opening` is 0.5 and this is 0.62.
    const float reveal = (0.24f + 0.76f * opening) * glm::smoothstep(0.0f, 0.65f, look.form_left);
    const Color accent = form_accent(look.form), light = accent.mixed(Color(0xfff4cf), 0.62f);

    auto scope = canvas.push();
    canvas.transform(Transform::move(at));
    draw_ring(canvas, elapsed, accent.with_alpha(0.6f * reveal));
    draw_sparks(canvas, detailed ? 3 : 1, elapsed, light.with_alpha(reveal));
    if (look.form == "double") draw_echo(canvas, look, elapsed, light.with_alpha(0.62f * reveal));
    if (look.form == "eclipse") draw_eclipse(canvas, elapsed, light.with_alpha(reveal));
    float side = look.body.place.flip ? 1.0f : -1.0f;  // the first plate rises behind the back
    const Picture plate = picture(fmt::format("worn/form/{}", form->form));
    constexpr float shines = 1.3f;  // its edges burn out to white
    const Color tint(shines * accent.r, shines * accent.g, shines * accent.b, 0.92f * reveal);
    for (int i = 0; i < form->count; ++i, side = -side) {
        // The second plate narrows while the first widens. A `breath` of 0 keeps both still.
        const float swell = form->breath * std::sin(8 * elapsed * form->pace) * (i == 0 ? 1.0f : -1.0f);
        const Vec2 scale((0.5f + 0.5f * opening) * (1 + swell), 0.92f + 0.08f * opening);
        canvas.sprite(plate, {0, 0}, {.flip = side < 0, .tint = tint, .scale = scale});
    }
}

}
