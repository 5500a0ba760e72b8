/*
 * Builds clay models and writes them out as bytes for the cache. The methods for the shapes fill
 * in a solid, let orient derive its axes and pass it to add, which sets its clay, melt, part and
 * layer. turn, move and resize change solids, stamps and marks together, so that eyes and attached
 * things stay on the body. description must cover whatever the painter reads, or models that look
 * different would share a key.
 */
#include "paint/toolbox/clay.hpp"

#include <cstring>

namespace qf::paint {

// The origin is the solid's point a: the centre of an egg or block, but the first end of a limb
// and the first corner of a plate. The axes must be perpendicular and of length 1.
Vec3 ClaySolid::local(Vec3 point) const {
    Vec3 at = point - a;
    return {glm::dot(at, side), glm::dot(at, depth), glm::dot(at, along)};
}

// --- modelling ---

// Sets the solid's own axes from its long axis and an approximate side.
static void orient(ClaySolid& solid, Vec3 along, Vec3 side) {
    solid.along = unit(along);
    Vec3 depth = glm::cross(solid.along, side);
    // If the long axis runs along the given side, as in a limb that points to the right, their
    // cross product vanishes and near takes the side's place.
    if (glm::length(depth) < 0.05f) depth = glm::cross(solid.along, near);
    solid.depth = unit(depth);
    // The given side is only approximate; this one is perpendicular to both other axes.
    solid.side = glm::cross(solid.depth, solid.along);
}

ClaySolid& ClayModel::add(ClaySolid solid, const Clay& clay, float melt) {
    // Only the address is kept, so the clay must outlive the model.
    solid.clay = &clay;
    solid.melt = melt;
    solid.part = part_;
    solid.layer = layer_;
    // The caller may still adjust the solid through this reference, but only until the next one is
    // added, which can move the vector's contents.
    return solids.emplace_back(solid);
}

ClaySolid& ClayModel::limb(Vec3 from, Vec3 to, float radius_from, float radius_to, const Clay& clay,
                           float melt) {
    ClaySolid solid{ClaySolid::Kind::limb, from, to, {}, radius_from, radius_to};
    orient(solid, to - from, right);
    return add(solid, clay, melt);
}

ClaySolid& ClayModel::egg(Vec3 center, Vec3 half, Vec3 along, Vec3 side, const Clay& clay, float melt) {
    ClaySolid solid{ClaySolid::Kind::egg, center, half};
    orient(solid, along, side);
    return add(solid, clay, melt);
}

ClaySolid& ClayModel::ball(Vec3 center, float radius, const Clay& clay, float melt) {
    return egg(center, Vec3(radius), up, right, clay, melt);
}

ClaySolid& ClayModel::block(Vec3 center, Vec3 half, Vec3 along, Vec3 side, float round, const Clay& clay,
                            float melt) {
    // The rounding is kept in radius_a, where a plate has its thickness.
    ClaySolid solid{ClaySolid::Kind::block, center, half, {}, round};
    orient(solid, along, side);
    return add(solid, clay, melt);
}

ClaySolid& ClayModel::plate(Vec3 a, Vec3 b, Vec3 c, float thickness, const Clay& clay, float melt) {
    ClaySolid solid{ClaySolid::Kind::plate, a, b, c, thickness};
    orient(solid, b - a, c - a);
    return add(solid, clay, melt);
}

void ClayModel::stamp(Vec3 place, std::vector<std::string> rows, std::vector<Color> colors, bool glows,
                      float slack) {
    stamps.push_back({place, std::move(rows), std::move(colors), glows, slack});
}

// In eggs and blocks, b holds half sizes rather than a point, so turn and move must leave it
// alone.
static bool has_ends(const ClaySolid& solid) {
    return solid.kind == ClaySolid::Kind::limb || solid.kind == ClaySolid::Kind::plate;
}

void ClayModel::turn(Vec3 pivot, Vec3 axis, float radians) {
    auto placed = [&](Vec3 point) { return pivot + turned(point - pivot, axis, radians); };
    for (ClaySolid& solid : solids) {
        solid.a = placed(solid.a);
        if (has_ends(solid)) solid.b = placed(solid.b), solid.c = placed(solid.c);
        // Axes are directions, so they turn without the pivot.
        for (Vec3* own : {&solid.side, &solid.depth, &solid.along}) *own = turned(*own, axis, radians);
    }
    for (Stamp& stamp : stamps) stamp.place = placed(stamp.place);
    for (auto& [name, place] : marks) place = placed(place);
}

void ClayModel::move(Vec3 by) {
    for (ClaySolid& solid : solids) {
        solid.a += by;
        if (has_ends(solid)) solid.b += by, solid.c += by;
    }
    for (Stamp& stamp : stamps) stamp.place += by;
    for (auto& [name, place] : marks) place += by;
}

void ClayModel::resize(float times) {
    for (ClaySolid& solid : solids) {
        // Half sizes grow like points, so here b and c need no distinction by kind.
        for (Vec3* part : {&solid.a, &solid.b, &solid.c}) *part *= times;
        for (float* part : {&solid.radius_a, &solid.radius_b, &solid.melt}) *part *= times;
    }
    for (Stamp& stamp : stamps) stamp.place *= times;
    for (auto& [name, place] : marks) place *= times;
}

void ClayModel::settle() {
    for (ClaySolid& solid : solids) {
        bool limb = solid.kind == ClaySolid::Kind::limb;
        // The ground is at height 0. A limb's end with radius 2 at height 0.5 is raised to 2, each
        // end by itself; of other solids only point a is raised, to at least 1.2.
        solid.a.z = std::max(solid.a.z, limb ? solid.radius_a : 1.2f);
        if (limb) solid.b.z = std::max(solid.b.z, solid.radius_b);
    }
}

// --- description ---

namespace {

class Bytes {
public:
    template <class T>
    void operator()(const T& value) {
        // Takes the raw bytes, so it suits plain values without padding. A pointer would give
        // another key in each run.
        text_.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    // The length comes first, so that the rows "ab", "c" differ from "a", "bc".
    void text(const std::string& text) { (*this)(text.size()), text_ += text; }
    std::string take() { return std::move(text_); }

private:
    std::string text_;
};

void describe(Bytes& out, const Clay& clay) {
    for (int i = 0; i <= clay.ramp.top(); ++i) out(clay.ramp[i]);
    for (float value : {clay.gloss, clay.grain, clay.glow, clay.top_from, clay.lift, clay.bevel, clay.plates})
        out(value);
    out(clay.grain_size);
    out(clay.top != nullptr);
    // The clay on top is described by its contents, not its address. A chain of such clays must
    // end, or this would recurse forever.
    if (clay.top) describe(out, *clay.top);
}

}

std::string description(const ClayModel& model, const ClayView& view) {
    Bytes out;
    out(view.pitch), out(view.density), out(view.only_layer);
    for (const ClaySolid& s : model.solids) {
        for (Vec3 point : {s.a, s.b, s.c, s.side, s.depth, s.along}) out(point);
        for (float value : {s.radius_a, s.radius_b, s.melt}) out(value);
        out(s.kind), out(s.part), out(s.layer), out(s.carves);
        describe(out, *s.clay);
    }
    for (const Stamp& stamp : model.stamps) {
        out(stamp.place), out(stamp.glows), out(stamp.slack);
        for (const std::string& row : stamp.rows) out.text(row);
        for (Color color : stamp.colors) out(color);
    }
    return out.take();
}

}
