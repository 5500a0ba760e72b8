#pragma once

#include "paint/toolbox/clay.hpp"
#include "paint/toolbox/lanes.hpp"

#include <array>
#include <span>

// Traces several rays at once to the surface of a clay model. Only clay_paint.cpp uses this.
namespace qf::paint::rays {

constexpr float infinity = 1e9f;
constexpr float touching = 0.05f;  // a ray this near to a surface has hit it

// Precomputed values for measuring the distance to a plate.
struct Plate {
    struct Edge {
        Vec3 from{0}, along{0}, inwards{0};
        float length2 = 0;
    };
    std::array<Edge, 3> edges;
    Vec3 normal{0};
    float normal2 = 0;
};

// A solid with its bounding sphere. `pull` is how far merging with its neighbours can extend the surface.
struct PreparedSolid {
    const ClaySolid* solid;
    Vec3 middle;
    float reach, pull;
    Plate plate;
    Vec3 per_half = 1.0f / solid->b;  // of an egg

    Floats distance(const Points& points) const;
};

std::vector<PreparedSolid> prepared(std::span<const ClaySolid> all);  // by part, subtracted solids last

// A solid, and the rays that may hit it.
struct Candidate {
    const PreparedSolid* ready;
    LaneMask rays;
};
using Candidates = std::vector<Candidate>;

// Returns the distance to the surface for the `wanted` points. It is known to be at most `bound`, so solids
// farther away are skipped. Solids of one part merge smoothly. `owner` receives the index of the solid with
// the nearest surface.
Floats field(const Candidates& solids, const Points& points, Floats bound, LaneMask wanted,
             LaneMask* owner = nullptr);

// Some rays and the solids near them. `from` and `to` are where the rays start and end, measured towards the
// viewer.
struct Rays {
    Candidates solids;
    Floats from, to;
};

struct Hits {
    std::array<const ClaySolid*, lanes> solid{};
    Floats along{};
};

Hits follow(const Rays& rays, const Points& base, Vec3 to_start, Floats start = all(infinity));

// All solids as seen from one direction. Finds those that a ray may hit.
class Eye {
public:
    Eye(const std::vector<PreparedSolid>& solids, Vec3 across, Vec3 upwards, Vec3 towards)
        : across_(across), upwards_(upwards), towards_(towards) {
        for (const PreparedSolid& ready : solids)
            seen_.push_back({&ready, Vec2(glm::dot(ready.middle, across), glm::dot(ready.middle, upwards)),
                             glm::dot(ready.middle, towards), ready.reach + ready.pull});
    }

    // Until the next call, rays only check solids that may be visible in this rectangle.
    void look_into(Vec2 from, Vec2 to) {
        here_.clear();
        for (const Seen& seen : seen_)
            if (seen.may_show(from, to)) here_.push_back(&seen);
    }

    bool may_see(int layer, Vec2 from, Vec2 to) const {
        return std::ranges::any_of(seen_, [&](const Seen& seen) {
            return seen.ready->solid->layer == layer && seen.may_show(from, to);
        });
    }

    const Rays& rays(Floats x, Floats y) {
        rays_.solids.clear();
        rays_.from = all(-infinity);
        rays_.to = all(infinity);
        for (const Seen* seen : here_) {
            const Floats right = seen->place.x - x, above = seen->place.y - y;
            const LaneMask meet = right * right + above * above <= all(seen->radius * seen->radius);
            if (!any(meet)) continue;
            rays_.solids.push_back({seen->ready, meet});
            if (seen->ready->solid->carves) continue;
            rays_.from = meet ? max(rays_.from, all(seen->towards + seen->radius)) : rays_.from;
            rays_.to = meet ? min(rays_.to, all(seen->towards - seen->radius)) : rays_.to;
        }
        return rays_;
    }

    Points base(Floats x, Floats y) const { return Points(across_) * x + Points(upwards_) * y; }
    Vec3 towards() const { return towards_; }
    Vec2 from() const {
        return bound([](Vec2 a, Vec2 b) { return glm::min(a, b); }, -1);
    }
    Vec2 to() const {
        return bound([](Vec2 a, Vec2 b) { return glm::max(a, b); }, 1);
    }

private:
    struct Seen {
        const PreparedSolid* ready;
        Vec2 place;
        float towards, radius;

        bool may_show(Vec2 from, Vec2 to) const {
            Vec2 out = place - glm::clamp(place, from, to);
            return glm::dot(out, out) <= radius * radius;
        }
    };

    template <class Choose>
    Vec2 bound(Choose choose, float side) const {
        Vec2 edge = seen_.empty() ? Vec2(0) : seen_[0].place;
        for (const Seen& seen : seen_) edge = choose(edge, seen.place + side * seen.radius);
        return edge;
    }

    Vec3 across_, upwards_, towards_;
    std::vector<Seen> seen_;
    std::vector<const Seen*> here_;
    Rays rays_;
};

// A shadow map: a grid of the first surfaces that the light hits. Everything behind them is in shadow.
class Shadows {
public:
    Shadows(const std::vector<PreparedSolid>& solids, float cell) : cell_(cell) {
        std::vector<PreparedSolid> throwing;  // solids that emit light cast no shadow
        for (const PreparedSolid& ready : solids)
            if (ready.solid->clay->glow <= 0) throwing.push_back(ready);
        Eye eye(throwing, across_, upwards_, light);
        from_ = eye.from();
        size_ = Vec2i((eye.to() - from_) / cell) + 2;
        reached_.assign(static_cast<std::size_t>(size_.x) * static_cast<std::size_t>(size_.y), -infinity);
        constexpr int block = 16;
        for (int top = 0; top < size_.y; top += block)
            for (int left = 0; left < size_.x; left += block) {
                Vec2i end = glm::min(Vec2i(left, top) + block, size_);
                eye.look_into(place(left, top), place(end.x, end.y));
                for (int y = top; y < end.y; ++y)
                    for (int x = left; x < end.x; x += static_cast<int>(lanes)) {
                        Floats across{}, upwards{};
                        for (int i = 0; i < static_cast<int>(lanes); ++i)
                            across[i] = place(x + i, y).x, upwards[i] = place(x + i, y).y;
                        const Hits hits = follow(eye.rays(across, upwards), eye.base(across, upwards), light);
                        for (std::size_t i = 0; i < lanes && x + static_cast<int>(i) < end.x; ++i)
                            if (hits.solid[i]) reached_[index(x, y) + i] = hits.along[i];
                    }
            }
    }

    // 0 in shadow, 1 in light.
    float lit(Vec3 point) const {
        Vec2 at = (Vec2(glm::dot(point, across_), glm::dot(point, upwards_)) - from_) / cell_;
        Vec2i cell(at);
        Vec2 part = at - Vec2(cell);
        if (cell.x < 0 || cell.y < 0 || cell.x + 1 >= size_.x || cell.y + 1 >= size_.y) return 1;
        float height = glm::dot(point, light);
        auto free = [&](int dx, int dy) {
            return saturate(1 + (height - reached_[index(cell.x + dx, cell.y + dy)]) / 0.8f);
        };
        return qf::lerp(qf::lerp(free(0, 0), free(1, 0), part.x), qf::lerp(free(0, 1), free(1, 1), part.x),
                        part.y);
    }

private:
    Vec2 place(int x, int y) const { return from_ + Vec2(x, y) * cell_; }
    std::size_t index(int x, int y) const {
        return static_cast<std::size_t>(y) * static_cast<std::size_t>(size_.x) + static_cast<std::size_t>(x);
    }

    const Vec3 across_ = glm::normalize(glm::cross(light, up)), upwards_ = glm::cross(across_, light);
    float cell_;
    Vec2 from_{0, 0};
    Vec2i size_{0, 0};
    std::vector<float> reached_;
};

}
