#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"
#include "game/frames/trail_look.hpp"
#include "view/atmosphere/grass_motion.hpp"
#include "view/world/land_map.hpp"

#include <optional>

namespace qf {

// The one program for everything that stands in the world, scenery and bodies alike: sorting them by their
// feet breaks no batch as long as all use this same object.
class StandingProgram {
public:
    explicit StandingProgram(const LandMap& land);

    // A body that must be visible through whatever stands before it. Without any, nothing becomes
    // transparent.
    struct InSight {
        Vec2 feet{0, 0};
        float radius = 31, clearness = 1;
    };
    static constexpr std::size_t max_in_sight = 8;
    void keep_in_sight(std::span<const InSight> bodies);
    void open_room(const Rect& floor, float wall = 0);  // an empty one closes it
    void set_wind(float wind);                          // 1 on a quiet day
    void press_grass(const GrassMotion::Pressed& pressed);

    operator const Program*() const { return &program_; }
    Program& program() { return program_; }

private:
    Program program_{"standing"};
};

// How a standing picture reacts to wind and hunters.
struct Stance {
    float sway = 0;              // world pixels that its top moves; below 0 to the left
    float phase = 0;             // 0 to 1, so that neighbours don't sway together
    bool hides = false;          // becomes transparent around `InSight` bodies behind it
    float breath = 0;            // how far its own light swells and fades
    std::optional<Vec2> source;  // from its foot: the light breathes around this point alone
};
Sprite standing(const Picture& picture, const Stance& stance, Vec2 scale = {1, 1});
inline bool hides(const Sprite& standing) { return standing.custom[2] > 0; }
// Whether a hunter behind it could vanish: behind hay or a tent, but not behind a fence or a lamp post.
inline bool is_large(const Picture& picture) { return picture.size.x >= 36 && picture.size.y >= 36; }
// Whether something that isn't large stands in front of a hunter's legs. Grass and ferns are too low to
// matter.
inline bool covers_legs(const Rect& seen, float foot_y, Vec2 feet) {
    constexpr float lowest = 18, ankle = 3;
    return foot_y > feet.y && seen.size.y >= lowest && seen.contains(feet - Vec2(0, ankle));
}

// A picture can have only one of these, and only if `Stance::hides` is false.
void dye_cloth(Sprite& standing, HunterDye dye, float hue_deg);  // what was painted in that hue
void give_rim(Sprite& standing, Color colour);                   // a bright edge
void show_shape(Sprite& standing, Color colour);                 // only its silhouette, whatever the light

}
