#pragma once

#include "game/world/surfaces.hpp"
#include "game/world/world.hpp"
#include "view/world/camera.hpp"
#include "view/world/chunk_scene.hpp"
#include "view/world/house_room.hpp"
#include "view/world/standing.hpp"

#include <map>

namespace qf {

// Draws everything that stands on the ground: trees, rocks, grass, ruins, houses. The contents of a chunk are
// looked up when it first comes into view; from then on a frame only iterates over sorted lists.
class SceneryView {
public:
    SceneryView(World& world, const LandMap& land);

    void update(const Canvas& canvas, const Camera& camera);  // first in each frame: finds what is in view
    void draw(Canvas& canvas, const Camera& camera) const;
    StandingProgram& program() { return program_; }  // bodies are drawn with it, too

    const std::vector<Lamp>& lamps() const { return lamps_; }         // in view
    void draw_shadows(Canvas& canvas, const Program& program) const;  // `program` draws shadows

    // Flowers that stand in water or fire show it; all others are plain again.
    void show_flower_surfaces(std::span<const Surface> surfaces);

    // Returns what stands or stood there, as it was drawn, or null if it was never in view.
    const ChunkScene::Piece* piece_at(Vec2 foot) const;

    // Returns whether a house or a tree in view hides a body whose feet are there.
    bool hides(Vec2 feet) const;
    bool covers_legs(Vec2 feet) const;  // by something low, like a fence

    void open_lairs(bool open);         // they are closed in company
    void open(const HousePlan* house);  // shows its inside instead of its front; null closes it

private:
    const ChunkScene& scene_on(const Canvas& canvas, const Chunk& chunk);
    void hide_gone(ChunkScene& scene, const Rect& area) const;
    const Picture& flowers_at(Vec2 foot) const;
    void draw_flat(Canvas& canvas, const Chunk& chunk, const ChunkScene& scene) const;
    void draw_standing(Canvas& canvas, const Chunk& chunk, const ChunkScene& scene, const Rect& seen) const;
    void draw_worksite(Canvas& canvas, const HousePlan& house, Biome country) const;
    bool reaches_into_room(const ChunkScene::Piece& piece) const;
    void name_town_sign(Canvas& canvas, Vec2 foot) const;
    // Whether anything near those feet, and not fallen or open, passes a test.
    template <class Test>
    bool any_near(Vec2 feet, float farthest, const Test& test) const;

    World& world_;
    StandingProgram program_;
    bool lairs_open_ = true;
    bool underground_;  // DungeonArt draws the walls then
    SceneryPictures pictures_;
    std::map<std::pair<int, int>, ChunkScene> scenes_;
    std::vector<std::pair<const Chunk*, const ChunkScene*>> in_view_;  // until the frame ends
    std::vector<Lamp> lamps_;
    bool is_open(Vec2 foot) const { return open_ && open_->front.place == foot; }

    std::optional<HousePlan> open_;
    std::map<GridKey, Picture> wet_or_burnt_;  // flowers by their square of 8 pixels
    std::vector<Rect> fallen_in_;              // where something has fallen, or is back, since the last frame
    std::array<Connection, 3> changes_;
};

}
