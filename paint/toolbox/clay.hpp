#pragma once

#include "paint/toolbox/painting.hpp"

#include <map>

// What lives: bodies kneaded from limbs, eggs, blocks and plates. Solids of one part melt together, parts
// meet in a crease. The model is looked at from above and in front; each pixel takes the material that fills
// most of it and one step of that material's ramp.
namespace qf::paint {

struct Clay {
    Ramp ramp;                  // six colours: crease, shadow, dusk, its own colour, light, highlight
    float gloss = 0;            // a small hard highlight: metal, wet hide
    float grain = 0;            // how strongly the grain moves the tone
    Vec3 grain_size{1, 1, 1};   // in the solid's own frame: across, across, along
    float glow = 0;             // above 0 it shines by itself, brightest where it faces the viewer
    const Clay* top = nullptr;  // what grows on faces that look upwards: moss, frost
    float top_from = 0.55f;     // how far up a face must look for it
    float lift = 0;             // tone added everywhere
    float bevel = 0;            // tone lost on one half: blades
    float plates = 0;           // above 0: broken into plates of this size
};

struct ClaySolid {
    enum class Kind { limb, egg, block, plate } kind = Kind::limb;
    Vec3 a{0}, b{0}, c{0};  // limb: ends; egg and block: centre and half sizes; plate: corners
    float radius_a = 1, radius_b = 1;
    float melt = 0;  // how softly it runs into the other solids of its part
    Vec3 side{1, 0, 0}, depth{0, 1, 0},
        along{0, 0, 1};  // its own frame: grain and moss stay on it when it moves
    const Clay* clay = nullptr;
    int part = 0, layer = 0;
    bool carves = false;  // takes away from its part

    Vec3 local(Vec3 point) const;
};

// A few pixels set by hand at a point of the model: eyes,
// runes, buckles. Digits are colours, all else is left alone.
struct Stamp {
    Vec3 place;
    std::vector<std::string> rows;
    std::vector<Color> colors;
    bool glows = false;
    float slack = 1.5f;  // how deep below the surface the point may lie
};

class ClayModel {
public:
    void part() { ++part_; }  // what is added from now on meets the rest in a crease
    int current_part() const { return part_; }
    void go_on_with(int part) { part_ = part; }
    void layer(int layer) { layer_ = layer; }  // 0: the body, above: something worn, painted apart when asked

    ClaySolid& limb(Vec3 from, Vec3 to, float radius_from, float radius_to, const Clay& clay, float melt = 0);
    ClaySolid& egg(Vec3 center, Vec3 half, Vec3 along, Vec3 side, const Clay& clay, float melt = 0);
    ClaySolid& ball(Vec3 center, float radius, const Clay& clay, float melt = 0);
    ClaySolid& block(Vec3 center, Vec3 half, Vec3 along, Vec3 side, float round, const Clay& clay,
                     float melt = 0);
    ClaySolid& plate(Vec3 a, Vec3 b, Vec3 c, float thickness, const Clay& clay, float melt = 0);
    void stamp(Vec3 place, std::vector<std::string> rows, std::vector<Color> colors, bool glows = false,
               float slack = 1.5f);
    void mark(std::string name, Vec3 place) { marks[std::move(name)] = place; }

    void turn(Vec3 pivot, Vec3 axis, float radians);
    void move(Vec3 by);
    void resize(float times);  // about the origin
    void settle();             // presses into shape what would lie below the ground

    std::vector<ClaySolid> solids;
    std::vector<Stamp> stamps;
    std::map<std::string, Vec3> marks;  // points that other things hang on: hand, back, paws

private:
    ClaySolid& add(ClaySolid solid, const Clay& clay, float melt);
    int part_ = 0, layer_ = 0;
};

struct ClayView {
    float pitch = 0.52f;  // how far the viewer looks down; large bodies need their chest: 0.30
    float density = 2;    // pixels to one logical pixel
    int only_layer = -1;  // paints what is worn alone, cut out where the rest stands in front

    Vec3 screen_up() const { return {0, -std::sin(pitch), std::cos(pitch)}; }
    Vec3 to_viewer() const { return {0, std::cos(pitch), std::sin(pitch)}; }
    Vec2 project(Vec3 point) const {
        return {point.x, -glm::dot(point, screen_up())};
    }  // logical, from the foot
};

// The picture is as large as the model needs, and stands on the model's origin.
Painting paint(const ClayModel& model, const ClayView& view);

// Everything that decides how the model looks, for the cache.
std::string description(const ClayModel& model, const ClayView& view);

}
