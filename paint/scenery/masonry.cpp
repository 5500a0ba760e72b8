/*
 * Makes the surfaces and solids from which stone and wooden scenery is assembled. stone, courses
 * and timber return functions that turn a touched point into paint, mixing its light with noise
 * and with random shades fixed by solid, face or cell. The other builders describe solids as sets
 * of planes, each keeping the side its normal points away from; pier, arch and roof append to a
 * list, while boulder, drum and pole return one solid. finish_masonry works on the rendered
 * picture.
 */
#include "paint/scenery/masonry.hpp"

#include "paint/scenery/growing.hpp"

namespace qf::paint {

Surface stone(const StoneLook& look) {
    return [look](const Touch& touch) {
        const Ramp& ramp = look.stone;
        Vec3 at = touch.place;
        // The offset by solid gives each stone its own patch of noise, so neighbours don't repeat
        // one pattern.
        float u = at.x + touch.solid * 13, v = at.y + at.z * 0.9f;
        float level = 0.5f + touch.lit * (ramp.top() - 0.6f) + 0.5f * touch.normal.z;
        level += look.grain * noise(u * 0.19f, v * 0.23f, look.seed + touch.face) + touch.edge * 0.9f;
        level += (random3(touch.solid, look.mixed > 0.6f ? 0 : touch.face, look.seed) - 0.5f) * look.mixed;
        bool cracked = std::abs(noise(u * 0.085f, v * 0.11f, look.seed + 40 + touch.solid)) < 0.035f;
        if (cracked && touch.edge == 0) level -= 1.3f;
        bool looks_up = touch.normal.z > 0.35f;
        // On a level top with covered at 0.3, cover appears where the noise is above 0; steeper
        // faces need more.
        if (looks_up &&
            noise(at.x * 0.11f, at.y * 0.13f, look.seed + 9) + 0.45f * touch.normal.z > 0.75f - look.covered)
            return paint_of(look.cover, std::clamp(level * 0.85f, 1.0f, look.cover.top() - 0.5f));
        return paint_of(ramp, level);
    };
}

Surface courses(const Ramp& ramp, int high, int wide, float lighter) {
    return [=](const Touch& touch) {
        bool top = touch.normal.z > 0.6f;
        // A top has no height to count courses by, so its rows run along y. x likewise switches to
        // y on faces that look sideways, where place.x hardly changes.
        int z = whole(top ? touch.place.y : touch.place.z), row = whole(static_cast<float>(z) / high);
        int x = whole(std::abs(touch.normal.x) > 0.7f ? touch.place.y : touch.place.x) + row * 5 + 400,
            cell = x / wide;
        float level = 0.7f + lighter + touch.lit * (ramp.top() - 0.8f) +
                      (random3(cell, row, 3) - 0.5f) * 1.3f + touch.edge * 0.6f;
        int within = z - row * high;
        if (within == 0 || x % wide == 0)
            level -= 1.3f;
        else if (within == high - 1)
            level += 0.5f;
        return paint_of(ramp, level);
    };
}

Surface timber(const Ramp& wood, int seed) {
    return [=](const Touch& touch) {
        float level = 0.5f + touch.lit * (wood.top() + 0.3f) + touch.edge * 0.6f;
        level += 0.7f * noise(touch.place.x * 0.16f + touch.solid * 5,
                              touch.place.z * 0.7f + touch.place.y * 0.3f, seed);
        return paint_of(wood, level + (random3(touch.solid, 1, seed) - 0.5f) * 0.9f);
    };
}

// A box whose corners were knocked off.
PlaneSolid boulder(Vec2 at, Vec3 half, Rng& rng, int material) {
    PlaneSolid solid =
        box({at.x - half.x, at.y - half.y, -1}, {at.x + half.x, at.y + half.y, half.z}, material);
    Vec3 center(at, half.z * 0.42f);
    constexpr int sides = 7, cuts = 13;
    for (int i = 0; i < cuts; ++i) {
        // The first seven cuts go round the sides; the other six start round again with steeper
        // normals and take off the shoulders.
        float angle = tau * (i + rng.range(-0.35f, 0.35f)) / sides,
              rise = i < sides ? rng.range(0.1f, 0.5f) : rng.range(0.7f, 1.3f);
        Vec3 normal = unit(Vec3(direction_at(angle), rise));
        // Distance from the center to the plane touching an ellipsoid with these half axes.
        // Scaling it by 0.84 to 0.98 sets the cut slightly inside that.
        float reach = glm::length(normal * Vec3(half.x, half.y, half.z * 0.62f));
        solid.cut(normal, center + normal * (reach * rng.range(0.84f, 0.98f)));
    }
    return solid;
}

PlaneSolid drum(Vec3 foot, float radius, float high, int sides, int material, float taper) {
    constexpr float depth = 0.6f;
    PlaneSolid solid{{{{0, 0, 1}, foot.z + high}, {{0, 0, -1}, -foot.z}}, material};
    for (int i = 0; i < sides; ++i) {
        Vec2 out = direction_at(tau * i / sides);
        // Dividing by depth makes the normal square to the flattened ellipse. A taper leans the
        // sides in: radius 12 with taper 0.1 leaves 11 at a height of 10.
        solid.cut({out.x, out.y / depth, taper}, foot + Vec3(out.x * radius, out.y * radius * depth, 0));
    }
    return solid;
}

PlaneSolid pole(Vec3 center, Vec3 axis, float radius, float half_length, int material) {
    constexpr int sides = 8;
    // axis must have length 1 and must not be parallel to up, or the cross product has no
    // direction.
    const Vec3 side = unit(glm::cross(axis, up)), over = glm::cross(side, axis);
    PlaneSolid solid{
        {{axis, glm::dot(axis, center) + half_length}, {-axis, half_length - glm::dot(axis, center)}},
        material};
    for (int i = 0; i < sides; ++i) {
        Vec3 out = side * std::cos(tau * i / sides) + over * std::sin(tau * i / sides);
        solid.cut(out, center + out * radius);
    }
    return solid;
}

void pier(Solids& into, const Pier& pier, Rng& rng, int material) {
    // course must be above zero or the loop won't end. The last course takes what is left: high 20
    // with course 6 ends in a layer of 2.
    for (float z = 0; z < pier.high; z += pier.course) {
        float jut = rng.range(-0.8f, 0.8f), split = pier.at.x + rng.range(-0.3f, 0.3f) * pier.half_width;
        float high = std::min(pier.course, pier.high - z), front = pier.at.y + rng.range(-0.6f, 0.6f);
        float left = pier.at.x - pier.half_width + jut, right = pier.at.x + pier.half_width + jut,
              back = pier.at.y - pier.depth;
        into.push_back(box({left, back, z}, {split - 0.3f, front, z + high - 0.4f}, material)
                           .cut({-1, 0.3f, 0.8f}, {left + 1, pier.at.y, z + high - 0.6f}));
        into.push_back(box({split + 0.3f, back, z}, {right, front, z + high - 0.4f}, material)
                           .cut({1, 0.3f, 0.8f}, {right - 1, pier.at.y, z + high - 0.6f}));
    }
}

void arch(Solids& into, const Arch& arch, Rng& rng, int material) {
    for (int i = 0; i < arch.stones; ++i) {
        float from = qf::lerp(arch.from, arch.to, static_cast<float>(i) / arch.stones);
        // 0.975 leaves a gap between stones: nine stones over 180 degrees get 20 each and fill
        // 19.5.
        float to = qf::lerp(arch.from, arch.to, (i + 0.975f) / arch.stones),
              outer = arch.outer + rng.range(-0.8f, 0.8f);
        auto on_ring = [](float angle) { return Vec3(std::cos(angle), 0, std::sin(angle)); };
        Vec3 out = on_ring((from + to) / 2);
        PlaneSolid wedge{
            {{{0, 1, 0}, arch.center.y + rng.range(-0.4f, 0.6f)}, {{0, -1, 0}, arch.depth - arch.center.y}},
            material};
        wedge.cut(out, arch.center + out * outer).cut(-out, arch.center + out * arch.inner);
        // Both planes run through the center and keep the angles between from and to, so the
        // angles must rise along the arch.
        wedge.cut({std::sin(from), 0, -std::cos(from)}, arch.center)
            .cut({-std::sin(to), 0, std::cos(to)}, arch.center);
        into.push_back(wedge);
    }
}

void roof(Solids& into, const Roof& roof, int material) {
    float middle = (roof.back + roof.front) / 2, rise = roof.ridge - roof.eave;
    for (float edge : {roof.back, roof.front}) {
        // Square to the line from eave to ridge: a half span of 8 and a rise of 10 give (0, 10, 8)
        // in front. The same normal reversed, set lower by the thickness, forms the underside.
        Vec3 slope(0, (edge > middle ? 1 : -1) * rise, std::abs(edge - middle));
        PlaneSolid slab =
            box({roof.left, std::min(edge, middle), 0}, {roof.right, std::max(edge, middle), 999}, material);
        into.push_back(
            slab.cut(slope, {0, edge, roof.eave}).cut(-slope, {0, edge, roof.eave - roof.thickness}));
    }
}

void finish_masonry(Painting& painting) {
    // Holes are filled first so that the outline follows the finished shape.
    painting.fill_holes();
    painting.tidy();
    painting.outline(Painting::Line::inside);
}

}
