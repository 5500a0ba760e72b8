#pragma once

#include "engine/canvas/mesh.hpp"
#include "game/world/proto_world.hpp"
#include "view/world/camera.hpp"
#include "view/world/house_room.hpp"
#include "view/world/scenery_pictures.hpp"
#include "view/world/standing.hpp"

#include <map>

namespace qf {

// Draws all that stands on the ground: trees, rocks, grass, ruins, houses. What a chunk holds is looked up
// when it first comes into view; from then on a frame only walks sorted lists.
class SceneryView {
public:
    SceneryView(ProtoWorld& world, const LandMap& land);

    void draw(Canvas& canvas, const Camera& camera);
    StandingProgram& program() { return program_; }  // bodies are drawn with it, too
    void open(const HousePlan* house);               // shows its inside in place of its front; none closes it

private:
    struct Piece {
        Picture picture;
        Vec2 foot;
        Sprite how;
        Rect covers;
    };
    struct Scene {
        std::vector<Piece> pieces;  // the farthest first
        Rect covers;                // all of them
        Mesh grass, built;          // in pixels of the chunk; walls and pavements
        bool gate_open = false;
    };

    const Scene& scene_of(const Canvas& canvas, const Chunk& chunk);
    Scene build(const Canvas& canvas, const Chunk& chunk, bool gate_open) const;
    void add_pieces(Scene& scene, const Chunk& chunk) const;
    void add(Scene& scene, const Picture& picture, Vec2 foot, Vec2 scale, const Stance& stance,
             Color tint = {}) const;
    void draw_town_sign(Canvas& canvas, Vec2 at) const;

    ProtoWorld& world_;
    StandingProgram program_;
    SceneryPictures pictures_;
    std::map<std::pair<int, int>, Scene> scenes_;
    std::optional<HousePlan> open_;
    Connection unloaded_;
};

}
