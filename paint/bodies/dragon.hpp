#pragma once

#include "paint/bodies/body.hpp"
#include "paint/bodies/skeleton.hpp"

// All great dragons share one skeleton with different skins: heavy on four feet, head high, wings half open.
namespace qf::paint {

enum class Crest { crystals, flames, fin, spikes };
enum class Horns { swept, crown, ram, frill };

struct DragonLook {
    const Clay *scales, *belly, *wing, *far_wing, *horn, *crest, *breath;
    Color eye, eye_light;
    Crest crest_kind = Crest::crystals;
    Horns horns = Horns::swept;
    float size = 1;  // 1: about 160 logical pixels from tail to snout
    float neck = 1, bulk = 1, wings = 1;
    float torn = 0.22f;             // how deep the edge of its wings is cut in between the fingers
    float wing_set = 0, stoop = 0;  // how it holds its wings at rest, -1 to 1; how low it stands
    bool saddled = false;
    bool wrecked = false;  // a wrecked ship lies across its back
};

struct DragonMove {
    float phase = 0, breath = 0, tail = 0;
    float gait = -1;             // 0 to 1 through a walk, else -1
    float rear = 0, thrust = 0;  // the neck drawn back and up; the head thrown forward and down
    float cry = 0;               // the head thrown up to the sky
    float jaw = 0, fire = 0;     // how much of its breath shows in the mouth
    float wings = 0, fold = 0;   // -1 beaten down, 1 raised high; 1: laid back along its body
    float tilt = 0;              // reared up on its hind legs, radians
    float crouch = 0, rise = 0;  // pressed to the ground; off it, logical pixels
    float fallen = 0;            // 1: dead on the ground
    bool flying = false;         // legs drawn up, tail stretched out, the origin on its back

    static constexpr std::array parts{&DragonMove::breath, &DragonMove::rear, &DragonMove::thrust,
                                      &DragonMove::cry,    &DragonMove::jaw,  &DragonMove::fire,
                                      &DragonMove::wings,  &DragonMove::fold, &DragonMove::tilt,
                                      &DragonMove::crouch, &DragonMove::rise, &DragonMove::fallen};
};

DragonMove dragon_move(const Moment& moment);
ClayModel dragon(const DragonMove& move, const DragonLook& look);
// Only its head, which looks along `way`; for bosses with a dragon's head on another body.
void dragon_head(ClayModel& model, const DragonMove& move, const DragonLook& look, Vec3 skull, Vec3 way);
ClayModel red_corona(const DragonMove& move);    // a dragon that lies around a sun
ClayModel ninth_shadow(const DragonMove& move);  // a dragon in a coat, with eight shadows behind it
constexpr float dragon_pitch = 0.30f;

}
