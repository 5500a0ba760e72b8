#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/atmosphere/lamp.hpp"

#include <vector>

namespace qf {

// Lays the pieces from which keeps, temples and dungeons are built. Lamps, banners and the like stand on the
// given point.
class Mason {
public:
    static constexpr float wall_piece = 24, wall_thickness = 32;

    explicit Mason(Canvas& canvas) : canvas_(canvas) {}

    // `at` is the upper left corner. Where less than the piece fits, it is cut off, not squeezed.
    void piece(const char* name, Vec2 at, Color tint = {}, Vec2 most = Vec2(1e6f));
    void centered(const char* name, Vec2 middle, Color tint = {});
    void stretched(const char* name, Rect into, Color tint = {});
    // Turned around a point, so that it runs from north to south instead of west to east.
    void stretched_turned(const char* name, Rect into, Vec2 around);

    void lamp(Vec2 at, Color flame);
    void banner(Vec2 at, Color cloth);
    void plinth(Vec2 at, Color stone);
    void column(Vec2 at, Color stone, bool crypt = false);
    void sarcophagus(Vec2 at, bool reliquary = false);
    void tower(Vec2 at);
    void curtain(Rect wall, Color stone, bool crypt = false);  // its outer face lies in shade

    std::vector<Lamp> lamps;  // that were hung

private:
    Canvas& canvas_;
};

}
