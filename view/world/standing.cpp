#include "view/world/standing.hpp"

namespace qf {

StandingProgram::StandingProgram(const LandMap& land) {
    land.give_to(program_);
    show_hunter(std::nullopt);
    open_room({});
    let_sway(1);
}

void StandingProgram::show_hunter(std::optional<Vec2> feet) {
    constexpr Vec2 far_away{1e6f, 1e6f};
    program_.set("hunter", feet.value_or(far_away));
}

void StandingProgram::open_room(const Rect& room) {
    program_.set("open_room", Color(room.pos.x, room.pos.y, room.end().x, room.end().y));
}

void StandingProgram::let_sway(float wind) { program_.set("wind", wind); }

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

}
