#include "view/world/house_room.hpp"

#include "view/world/scenery_pictures.hpp"

#include <array>

namespace qf {

namespace {

constexpr Vec2 bay_size{32, 32}, lantern_hook{10, 15};

Picture room(const std::string& name) { return picture("scenery/rooms/" + name); }

void lamp(Canvas& canvas, Vec2 at) {
    constexpr Color warm{1.0f, 0.53f, 0.2f, 0.35f};
    canvas.draw(room("glow"), {at - Vec2(32, 26), {64, 52}}, warm);
    Picture lantern = landmark("lantern");
    canvas.draw(lantern, {at - lantern_hook, lantern.size});
}

int rug_of(HouseKind kind) {
    switch (kind) {
        case HouseKind::watch_hall:
        case HouseKind::wayhouse: return 0;
        case HouseKind::dyer: return 2;
        case HouseKind::annex:
        case HouseKind::trail_lodge: return 3;
        default: return 1;
    }
}

// The furniture along the back wall, and the rug.
void dress(Canvas& canvas, HouseKind kind, Vec2 size) {
    float middle = std::floor(size.x / 2);
    Vec2 rug(std::min(64.0f, size.x - 22), std::min(32.0f, size.y - 23));
    Rect lies{{middle - std::floor(rug.x / 2), size.y - 11 - rug.y}, rug};
    canvas.rect({{8, -room_wall}, {size.x - 16, size.y + 20}}, Color(0x181124, 0x58 / 255.0f));
    canvas.rect({lies.pos + Vec2(0, 1), lies.size}, Color(0x0b0816, 0x78 / 255.0f));
    canvas.draw(room("rug/" + std::to_string(rug_of(kind))), lies, Color(0xc8b9b3));

    auto bay = [&](int index, float x) {
        canvas.draw(room("bay/" + std::to_string(index)), {{x, -27}, bay_size});
    };
    switch (kind) {
        case HouseKind::shelter: bay(4, 10), bay(2, size.x - 42); break;
        case HouseKind::watch_hall: bay(6, middle - 16); break;
        case HouseKind::wayhouse: bay(1, 9), bay(3, size.x - 41); break;
        case HouseKind::annex: bay(2, middle - 16); break;
        case HouseKind::trail_lodge: bay(7, middle - 16); break;
        case HouseKind::trail_cottage: bay(0, middle - 16); break;
        case HouseKind::dyer: {
            int count = static_cast<int>((size.x - 16) / bay_size.x);
            for (int i = 0; i < count; ++i) bay(8 + i, middle - count * 16.0f + i * bay_size.x);
        }
    }
    constexpr Color watch_fire{0.42f, 0.74f, 1.0f, 0.38f};
    if (kind == HouseKind::watch_hall) canvas.draw(room("glow"), {{middle - 36, -32}, {72, 82}}, watch_fire);
}

void furnish(Canvas& canvas, HouseKind kind, Vec2 size) {
    float right = size.x - 8;
    auto put = [&](const Picture& picture, Vec2 at) { canvas.draw(picture, {at, picture.size}); };
    auto cupboard = [&] { put(room("cupboard"), {10, 7}); };
    auto bench = [&](float y) { put(room("bench"), {right - 39, y}); };
    switch (kind) {
        case HouseKind::watch_hall:
            for (float x : {23.0f, size.x - 45}) {
                put(landmark("banner"), {x, -28});
                put(landmark("column"), {x < 50 ? x + 18 : x - 26, -32});
            }
            put(landmark("lantern"), {right - 36, -12});
            return cupboard();
        case HouseKind::dyer: return cupboard();
        case HouseKind::wayhouse:
        case HouseKind::trail_lodge:
            bench(6);
            if (right >= 92) cupboard();
            return;
        case HouseKind::annex:
        case HouseKind::trail_cottage:
            for (Vec2 at : {Vec2{9, 3}, Vec2{21, 4}, Vec2{15, -5}})
                put(picture("scenery/market/crate/0"), at);
            if (right > 59) bench(7);
            return;
        case HouseKind::shelter: bench(6); return cupboard();
    }
}

void build_room(Canvas& canvas, const HousePlan& house) {
    Vec2 size = house.bounds.size;
    float right = size.x - 8, door = house.door.pos.x - house.bounds.pos.x,
          door_end = door + house.door.size.x;
    canvas.rect({{0, -room_wall}, {size.x, size.y + room_wall}}, Color(0x3a2d28));
    canvas.tile(room("boards"), {{7, 9}, {right - 6, size.y - 9}});
    canvas.tile(room(house.front.kind == HouseKind::watch_hall ? "stone_wall" : "planks"),
                {{0, -room_wall}, {size.x, 40}});
    for (float x : {0.0f, right}) canvas.tile(room("posts"), {{x, -room_wall}, {8, size.y + room_wall}});
    dress(canvas, house.front.kind, size);
    furnish(canvas, house.front.kind, size);
    canvas.tile(room("front_wall"), {{0, size.y - 10}, {door, 10}});
    canvas.tile(room("front_wall"), {{door_end, size.y - 10}, {size.x - door_end, 10}});
    canvas.draw(room("threshold"), {{door, size.y - 6}, {door_end - door, 6}});
}

}

void draw_room(Canvas& canvas, const HousePlan& house) {
    auto scope = canvas.push();
    canvas.transform(Transform::move(house.bounds.pos));
    build_room(canvas, house);
    lamp(canvas, house.lamp - house.bounds.pos);
}

}
