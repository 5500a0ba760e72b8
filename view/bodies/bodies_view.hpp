#pragma once

#include "game/stage/stage.hpp"
#include "view/bodies/creature_plates.hpp"
#include "view/bodies/own_hunter.hpp"
#include "view/effects/impacts.hpp"
#include "view/effects/swings.hpp"
#include "view/kit/pool.hpp"
#include "view/world/world_view.hpp"

#include <map>

namespace qf {

// The hue of the cloth in a picture, in degrees from red, and its dye.
struct Cloth {
    float hue_deg = 0;
    HunterDye dye = HunterDye::original;
};

// Draws all bodies on a stage from their looks alone, and those that have just fallen.
class BodiesView {
public:
    // `light` is the program that lights them where they stand.
    BodiesView(Stage& stage, const Program* light, const Swings* swings = nullptr)
        : stage_(stage), light_(light), swings_(swings), impacts_(stage) {}

    void step(float seconds) { impacts_.step(seconds); }
    void set_quality(EffectsQuality quality) { quality_ = quality; }
    bool shows_plates = true;  // health, levels and names over their heads

    // Adds the lights and shadows of all bodies to a world, which needs them before it is drawn.
    void queue_lights(WorldView& world, float step_fraction) const;
    void draw(Canvas& canvas, const Rect& seen, float step_fraction) const;

    BodyId own_hunter = 0;  // the player's, who stands out more than others
    std::map<BodyId, own_hunter::Hidden> hidden_hunters;

    // Draws only the picture of a body, like the afterimage of a dodge.
    static void draw_sprite(Canvas& canvas, const SpriteLook& sprite, Vec2 at, Color tint = {},
                            Cloth cloth = {}, std::optional<Color> rim = {});
    // Draws only its silhouette.
    static void draw_shape(Canvas& canvas, const SpriteLook& sprite, Vec2 at, Color colour);

    static void preload(const Body& body);  // before it comes into view

private:
    HunterLook posed(HunterLook look, BodyId who) const;
    void draw(Canvas& canvas, const HunterLook& look, Vec2 at, BodyId who) const;
    void draw_dressed(Canvas& canvas, const HunterLook& look, Vec2 at, BodyId who) const;
    void draw_swimmer(Canvas& canvas, const HunterLook& look, Vec2 at, float sunk, BodyId who) const;
    float under_water(const HunterLook& look, Vec2 at) const;
    void draw_reaper(Canvas& canvas, const HunterLook& look, Vec2 at) const;
    void draw(Canvas& canvas, const CreatureLook& look, Vec2 at, BodyId who) const;
    void draw_fallen(Canvas& canvas) const;
    void draw(Canvas& canvas, const ShotLook& look, Vec2 at) const;

    const Stage& stage_;
    const Program* light_;
    const Swings* swings_;  // nullptr: poses come straight from the rules
    Impacts impacts_;
    EffectsQuality quality_{1};
    mutable CreaturePlates plates_;  // of this frame
};

}
