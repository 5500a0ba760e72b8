#pragma once

#include "game/stage/stage.hpp"
#include "view/bodies/creature_plates.hpp"
#include "view/world/world_view.hpp"

#include <map>

namespace qf {

// The cloth of a picture by its hue, counted from red, and what it is dyed.
struct Cloth {
    float hue_deg = 0;
    HunterDye dye = HunterDye::original;
};

// Draws everybody on a stage from their looks alone.
class BodiesView {
public:
    BodiesView(const Stage& stage, WorldView& world) : stage_(stage), world_(world) {}

    // What bodies do to the light, which the world must know before it is drawn.
    void cast(float share_of_step);
    void draw(Canvas& canvas, float share_of_step) const;

    // A body's picture alone, like the trace that a dodge leaves.
    static void draw_sprite(Canvas& canvas, const SpriteLook& sprite, Vec2 at, Color tint = {},
                            Cloth cloth = {}, std::optional<Color> rim = {});

private:
    void draw(Canvas& canvas, const HunterLook& look, Vec2 at) const;
    static void draw_figure(Canvas& canvas, const HunterLook& look, Vec2 at, Color tint = {});
    void draw(Canvas& canvas, const CreatureLook& look, Vec2 at) const;
    void draw(Canvas& canvas, const ShotLook& look, Vec2 at) const;

    const Stage& stage_;
    WorldView& world_;
    mutable CreaturePlates plates_;  // of this frame
};

}
