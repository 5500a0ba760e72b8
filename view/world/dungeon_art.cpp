#include "view/world/dungeon_art.hpp"

#include "game/content/lair_rooms.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

// --- its light ---

static std::vector<Lamp> lamps_of(const DungeonLayout& layout) {
    constexpr std::array tints{Color(0xffa45c), Color(0x62e0cc), Color(0xb48cff)};
    constexpr Vec2 flame{0, -10};
    std::vector<Lamp> lamps;
    auto stand = [&](Vec2 foot, Color tint, float glow) {
        lamps.push_back({foot + flame, 120, glow, 0.25f, 2.1f, tint});
    };
    for (int stage = 0; stage < std::max(layout.count(), 1); ++stage) {
        const Vec2 floor = lair_room_corner(layout, stage);
        const LairRoomLights& lights = lair_room_lights(layout.site(), stage);
        lamps.push_back({floor + lights.shine, 170, 0.5f, 0, 1, lights.shining});
        for (const LairRoomLights::Lamp& lamp : lights.lamps)
            stand(floor + Vec2(lamp.foot), tints[static_cast<std::size_t>(lamp.light)], lights.glow);
        if (layout.is_hall()) continue;
        for (Vec2 foot : lamps_at_door(stage)) stand(foot, tints[0], lights.glow);
    }
    return lamps;
}

DungeonArt::DungeonArt(DungeonWorld& world)
    : world_(world),
      lamps_(lamps_of(world.layout())),
      door_opened_(world.chunk_map_changed.connect([this](Vec2i) { built_ = {}; })) {}

bool DungeonArt::is_shut(int stage) const {
    const TileRect& door = DungeonLayout::stage(stage).door;
    return world_.tile_at(tile_center({door.x, door.y})) == Tile::gate;
}

// --- what is seen ---

// As far as one can see from any room.
static void lay_earth(Canvas& into, const DungeonLayout& layout) {
    constexpr float sight = 640;
    const Picture earth = picture("lairs/" + lair_earth_picture(layout));
    const Rect around = pixels_of(layout.bounds()).grown(sight);
    for (float y = around.pos.y; y < around.end().y; y += lair_earth)
        for (float x = around.pos.x; x < around.end().x; x += lair_earth) into.sprite(earth, {x, y});
}

void DungeonArt::look_at(const Canvas& canvas) {
    if (built_) return;
    const DungeonLayout& layout = world_.layout();
    const std::vector<LairPart> parts = lair_parts(layout);
    built_ = canvas.mesh_of([&](Canvas& into) {
        lay_earth(into, layout);
        for (const LairPart& part : parts) into.sprite(picture("lairs/" + part.picture), part.area.pos);
        for (int stage = 0; stage < layout.count(); ++stage) {
            if (!is_shut(stage)) continue;
            const TileRect& door = DungeonLayout::stage(stage).door;
            const std::string gate = door.width == 1 ? fmt::format("lairs/gate_along_{}", door.height)
                                                     : fmt::format("lairs/gate_across_{}", door.width);
            const Rect ground = pixels_of(door);
            into.sprite(picture(gate), {ground.center().x, ground.end().y});
        }
        if (layout.is_hall()) return;
        const bool open = !is_shut(layout.count() - 1);
        into.sprite(picture(open ? "lairs/way_up" : "lairs/way_up_shut"), world_.dungeon_exit_point());
    });
    water_ = canvas.mesh_of([&](Canvas& into) {
        for (const LairPart& part : parts)
            if (part.room >= 0) into.sprite(picture("lairs/" + part.picture + "_water"), part.area.pos);
    });
}

void DungeonArt::draw(Canvas& canvas, const Camera& camera, const StandingProgram& program) const {
    auto scope = canvas.push();
    canvas.transform(camera.to_canvas());
    canvas.depth(depth::architecture);
    canvas.mesh(built_, program);
    canvas.mesh(water_, &water_program_);
}

}
