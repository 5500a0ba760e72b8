#pragma once

#include "paint/toolbox/painting.hpp"

#include <map>

// Models of living things, made of limbs, eggs, blocks and plates. Solids of one part merge smoothly;
// different parts meet in a crease. The model is seen from above and in front. Each pixel gets the material
// that fills most of it, in one of the colours of that material's ramp.
namespace qf::paint {

struct Clay {
    Ramp ramp;                  // six colours: crease, shadow, dusk, its own colour, light, highlight
    float gloss = 0;            // a small hard highlight: metal, wet hide
    float grain = 0;            // how strongly the grain moves the tone
    Vec3 grain_size{1, 1, 1};   // in the solid's own frame: across, across, along
    float glow = 0;             // above 0: it emits light, most where it faces the viewer
    const Clay* top = nullptr;  // what grows on faces that point upwards: moss, frost
    float top_from = 0.55f;     // how far upwards a face must point for it
    float lift = 0;             // added to the tone everywhere
    float bevel = 0;            // subtracted from the tone on one half: blades
    float plates = 0;           // above 0: broken into plates of this size
};

struct ClaySolid {
    enum class Kind { limb, egg, block, plate } kind = Kind::limb;
    Vec3 a{0}, b{0}, c{0};  // limb: ends; egg and block: centre and half sizes; plate: corners
    float radius_a = 1, radius_b = 1;
    float melt = 0;  // how smoothly it merges with the other solids of its part
    // Its own axes, so that grain and moss stay in place when it moves.
    Vec3 side{1, 0, 0}, depth{0, 1, 0}, along{0, 0, 1};
    const Clay* clay = nullptr;
    int part = 0, layer = 0;
    bool carves = false;  // is subtracted from its part

    Vec3 local(Vec3 point) const;
};

// A few pixels set by hand at a point of the model: eyes, runes, buckles. Digits are indices of `colors`;
// other characters leave the pixel as it is.
struct Stamp {
    Vec3 place;
    std::vector<std::string> rows;
    std::vector<Color> colors;
    bool glows = false;
    float slack = 1.5f;  // how deep below the surface the point may lie
};

class ClayModel {
public:
    void part() { ++part_; }  // solids added from now on meet the others in a crease
    int current_part() const { return part_; }
    void go_on_with(int part) { part_ = part; }
    void layer(int layer) { layer_ = layer; }  // 0: the body; above 0: something worn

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
    void settle();             // raises solids that would sink into the ground

    std::vector<ClaySolid> solids;
    std::vector<Stamp> stamps;
    std::map<std::string, Vec3> marks;  // points to which other things are attached: hand, back, paws

private:
    ClaySolid& add(ClaySolid solid, const Clay& clay, float melt);
    int part_ = 0, layer_ = 0;
};

struct ClayView {
    float pitch = 0.52f;  // how far the viewer looks down; 0.30 shows the chest of large bodies
    float density = 2;    // pixels per logical pixel
    int only_layer = -1;  // paints only this layer, without the parts that others hide

    Vec3 screen_up() const { return {0, -std::sin(pitch), std::cos(pitch)}; }
    Vec3 to_viewer() const { return {0, std::cos(pitch), std::sin(pitch)}; }
    // Returns logical pixels from the foot.
    Vec2 project(Vec3 point) const { return {point.x, -glm::dot(point, screen_up())}; }
};

// The picture is as large as the model needs, and its foot is the model's origin.
Painting paint(const ClayModel& model, const ClayView& view);

// Returns everything that decides how the model looks, as a key for the cache.
std::string description(const ClayModel& model, const ClayView& view);

}
