#include "view/world/mason.hpp"

#include "view/world/scenery_pictures.hpp"

namespace qf {

void Mason::piece(const char* name, Vec2 at, Color tint, Vec2 most) {
    const Vec2 size = glm::min(landmark(name).size, most);
    canvas_.draw(landmark(name).part({{0, 0}, size}), {glm::round(at), size}, tint);
}

void Mason::centered(const char* name, Vec2 middle, Color tint) {
    piece(name, middle - landmark(name).size * 0.5f, tint);
}

void Mason::stretched(const char* name, Rect into, Color tint) { canvas_.draw(landmark(name), into, tint); }

void Mason::stretched_turned(const char* name, Rect into, Vec2 around) {
    auto scope = canvas_.push();
    canvas_.transform(Transform{{0, 1}, {1, 0}, around - Vec2(around.y, around.x)});
    canvas_.draw(landmark(name), into);
}

void Mason::lamp(Vec2 at, Color flame) {
    constexpr Lamp hung{{0, 6}, 62, 0.85f, 0.4f, 2.6f};
    lamps.push_back(hung);
    lamps.back().place += at;
    lamps.back().tint = flame;
    const char* kind = flame.g > flame.r ? "aqua_lantern" : flame.b > flame.r ? "violet_lantern" : "lantern";
    piece(kind, at - Vec2(9, 18));
}

void Mason::banner(Vec2 at, Color cloth) { piece("banner", at - Vec2(11, 4), Color().mixed(cloth, 0.16f)); }

void Mason::plinth(Vec2 at, Color stone) {
    piece(stone.b > stone.r ? "crypt_plinth" : "plinth", at - Vec2(13, 16), Color().mixed(stone, 0.15f));
}

void Mason::column(Vec2 at, Color stone, bool crypt) {
    piece(crypt ? "crypt_column" : "column", at - Vec2(14, 38), Color().mixed(stone, 0.13f));
}

void Mason::sarcophagus(Vec2 at, bool reliquary) { centered(reliquary ? "reliquary" : "coffin", at); }

void Mason::tower(Vec2 at) {
    piece("tower", at - Vec2(39, 40));
    piece("banner", at + Vec2(0, 12) - Vec2(11, 4));
}

void Mason::curtain(Rect wall, Color stone, bool crypt) {
    constexpr Color outer{0x7f7787};
    if (wall.size.x < wall.size.y) {
        const char* face = crypt ? "crypt_wall_v" : "keep_wall_v";
        for (float y = 0; y < wall.size.y; y += wall_piece) {
            Vec2 most(wall_thickness, std::min(wall_piece, wall.size.y - y));
            piece(face, wall.pos + Vec2(0, y), outer, most);
            piece(face, {wall.end().x - wall_thickness, wall.pos.y + y}, {}, most);
        }
        for (float y = 70; y < wall.size.y - 12; y += 112)
            column(wall.pos + Vec2(0.62f * wall.size.x, y), stone, crypt);
        return;
    }
    const char* face = crypt ? "crypt_wall_h" : "keep_wall_h";
    for (float x = 0; x < wall.size.x; x += wall_piece) {
        Vec2 most(std::min(wall_piece, wall.size.x - x), wall_thickness);
        piece(face, wall.pos + Vec2(x, 0), outer, most);
        piece(face, {wall.pos.x + x, wall.end().y - wall_thickness}, {}, most);
    }
    for (float x = 104; x < wall.size.x - 60; x += 115)
        column({wall.pos.x + x, wall.end().y + 5}, stone, crypt);
}

}
