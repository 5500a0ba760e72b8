#pragma once

#include "engine/canvas/canvas.hpp"
#include "game/world/world.hpp"
#include "view/world/camera.hpp"
#include "view/world/standing.hpp"

#include <array>
#include <map>

namespace qf {

// Three rooks that perch around a place. They fly up when something comes near, and are back three seconds
// later.
class RookFlock {
public:
    explicit RookFlock(Vec2 place) : place_(place) {}

    void startle(Vec2 by, double now_s);     // they fly away from it; ignored while they are in the air
    void watch(Vec2 visitor, double now_s);  // startles them once for each visit

    static constexpr int rooks = 3;
    struct Rook {
        Vec2 place;
        int pose = 0;  // 0 perches, 1 to 3 beat their wings
        bool left = false;
    };
    Rook rook(int which, double now_s) const;

    // Rooks are never visible outside of this.
    Rect reach() const { return {place_ - Vec2(135, 85), {270, 130}}; }

private:
    static constexpr double flight_s = 3;
    bool flies(double now_s) const { return now_s < rose_s_ + flight_s; }

    Vec2 place_;
    double rose_s_ = -flight_s;
    float away_ = 1;
    bool visitor_near_ = false;
};

// The rooks by the roadside houses of the marches. A house that falls startles all that hear it.
class MarchRooks {
public:
    explicit MarchRooks(World& world);

    void startle(Vec2 by);  // all that hear it
    void draw(Canvas& canvas, const Camera& camera, const StandingProgram& program, double clock_s);

private:
    RookFlock& flock_of(const Chunk& chunk);  // of one that has rooks

    World& world_;
    std::map<std::pair<int, int>, RookFlock> flocks_;  // by chunk
    std::array<Picture, 4> poses_;
    double now_s_ = 0;
    std::array<Connection, 2> connections_;
};

}
