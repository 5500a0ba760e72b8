#include "screens/hud/party_lines.hpp"

#include "view/kit/canvas_geometry.hpp"

namespace qf {

using namespace theme;

std::vector<Ally> allies_in(const HudContext& context) {
    std::vector<Ally> allies;
    for (const Body* body : context.stage.side(Side::hunters).all())  // including those who have fallen
        if (const HunterLook* hunter = hunter_look(*body); hunter && body->id() != context.hunter.who)
            allies.push_back({body, hunter});
    return allies;
}

// An arrow towards a distant hunter, a diamond for a near one.
static void draw_direction(Canvas& canvas, Vec2 middle, Vec2 way, Color color) {
    constexpr float near = 170;
    const Vec2 ahead = direction_of(way), side(-ahead.y, ahead.x);
    auto shape = [&](float size) {
        if (glm::length(way) < near) return diamond(middle, Vec2(size * 0.8f));
        return std::array<Vec2, 4>{middle + ahead * size, middle - ahead * size + side * size * 0.8f,
                                   middle - ahead * size * 0.4f, middle - ahead * size - side * size * 0.8f};
    };
    canvas.polygon(shape(6), shadow_edge);
    canvas.polygon(shape(4), color);
}

void PartyLines::step() {
    const std::size_t allies = allies_in(context).size();
    show(allies > 0);
    exactly(120, pitch * static_cast<float>(allies));
}

void PartyLines::draw(Canvas& canvas, Rect at) const {
    Vec2 line = at.pos;
    for (const Ally& ally : allies_in(context)) {
        draw_line(canvas, line, ally);
        line.y += pitch;
    }
}

void PartyLines::draw_line(Canvas& canvas, Vec2 at, const Ally& ally) const {
    constexpr float low = 0.3f;
    const HunterLook& look = *ally.look;
    const Vec2 way = ally.body->place - context.hunter.place;
    const bool touch = context.touch();
    const Color color = look.dead ? dim : look.health <= low ? bad : combat_hud::ally;
    draw_direction(canvas, at + Vec2(4, 6), way, color);
    canvas.text(look.worn->name, at + Vec2(12, 9), combat_hud::text_style(look.dead ? dim : pale, touch));
    const Rect bar{at + Vec2(12, 12), {64, 2}};
    canvas.rect(bar.grown(1), recess);
    canvas.rect({bar.pos, {std::round(bar.size.x * glm::clamp(look.health, 0.0f, 1.0f)), bar.size.y}},
                look.health <= low ? combat_hud::danger : combat_hud::health);
}

}
