#include "view/world/standing.hpp"

namespace qf {

StandingProgram::StandingProgram(const LandMap& land) {
    land.bind_to(program_);
    keep_in_sight({});
    open_room({});
    set_wind(1);
}

void StandingProgram::keep_in_sight(std::span<const InSight> bodies) {
    std::array<Color, max_in_sight> rows{};
    const std::size_t count = std::min(bodies.size(), max_in_sight);
    for (std::size_t i = 0; i < count; ++i)
        rows[i] = Color(bodies[i].feet.x, bodies[i].feet.y, bodies[i].radius, bodies[i].clearness);
    program_.set("in_sight", rows);
    program_.set("in_sight_count", static_cast<int>(count));
}

void StandingProgram::open_room(const Rect& floor, float wall) {
    program_.set("open_room", Color(floor.pos.x, floor.pos.y, floor.end().x, floor.end().y));
    program_.set("room_wall", wall);
}

void StandingProgram::set_wind(float wind) { program_.set("wind", wind); }

void StandingProgram::press_grass(const GrassMotion::Pressed& pressed) {
    program_.set("footfalls", pressed.footfalls);
    program_.set("footfall_count", pressed.count);
}

Sprite standing(const Picture& picture, const Stance& stance, Vec2 scale) {
    Vec2 source = stance.source ? picture.root + *stance.source : Vec2(0);  // from the upper left corner
    return {.scale = scale,
            .custom = {stance.sway, stance.phase, stance.hides ? 1.0f : 0.0f, picture.root.y * scale.y,
                       picture.size.y * scale.y, stance.breath, source.x, source.y}};
}

// standing.frag and dye.glsl use the same numbers; the third is `custom.z` there.

static void show_in(Sprite& standing, float way, Color colour) {
    standing.custom[2] = way;
    standing.custom[5] = colour.r, standing.custom[6] = colour.g, standing.custom[7] = colour.b;
}

void give_rim(Sprite& standing, Color colour) { show_in(standing, -3, colour); }
void show_shape(Sprite& standing, Color colour) { show_in(standing, -4, colour); }

void dye_cloth(Sprite& standing, HunterDye dye, float hue_deg) {
    if (dye == HunterDye::original) return;
    standing.custom[2] = -static_cast<float>(dye);
    standing.custom[6] = glm::radians(hue_deg);
}

}
