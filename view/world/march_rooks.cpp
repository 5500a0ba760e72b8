#include "view/world/march_rooks.hpp"

#include "view/kit/depths.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

// --- a flock ---

void RookFlock::startle(Vec2 by, double now_s) {
    if (flies(now_s)) return;
    away_ = by.x >= place_.x ? -1.0f : 1.0f;
    rose_s_ = now_s;
}

void RookFlock::watch(Vec2 visitor, double now_s) {
    constexpr float shy = 74;
    bool near = glm::distance(visitor, place_) < shy;
    if (near && !visitor_near_) startle(visitor, now_s);
    visitor_near_ = near;
}

// Rooks fly out to the side and up, back across and down, one shortly after the other.
RookFlock::Rook RookFlock::rook(int which, double now_s) const {
    constexpr std::array<Vec2, rooks> perches{Vec2(-31, 6), {-15, 10}, {9, -7}};
    constexpr float behind_s = 0.1f, loop_s = 2.8f, wing_beats = 7;
    auto i = static_cast<float>(which);
    Rook rook{.place = place_ + perches[static_cast<std::size_t>(which)], .left = which == 1};
    if (!flies(now_s)) return rook;
    float way = std::clamp((static_cast<float>(now_s - rose_s_) - behind_s * i) / loop_s, 0.0f, 1.0f);
    float lift = std::sin(pi * way);
    if (lift <= 0.01f) return rook;
    rook.place += Vec2(away_ * std::sin(tau * way) * (31 + 4 * i), -lift * (48 + 5 * i));
    float wings = std::sin(tau * wing_beats * way);
    rook.pose = wings < -0.28f ? 1 : wings > 0.28f ? 3 : 2;
    rook.left = (std::cos(tau * way) >= 0) == (away_ < 0);
    return rook;
}

// --- all flocks ---

MarchRooks::MarchRooks(World& world)
    : world_(world),
      connections_{world.chunk_unloaded.connect([this](Vec2i key) { flocks_.erase({key.x, key.y}); }),
                   world.house_changed.connect([this](const HousePlan& house) {
                       if (world_.is_ruined(house)) startle(house.front.place);
                   })} {
    for (std::size_t i = 0; i < poses_.size(); ++i) poses_[i] = picture("scenery/rooks/" + std::to_string(i));
}

void MarchRooks::startle(Vec2 by) {
    constexpr float earshot = 95;
    for (const auto& chunk : world_.chunks())
        if (const auto& rooks = chunk->dressing.rooks; rooks && glm::distance(*rooks, by) < earshot)
            flock_of(*chunk).startle(by, now_s_);
}

RookFlock& MarchRooks::flock_of(const Chunk& chunk) {
    return flocks_.try_emplace({chunk.key.x, chunk.key.y}, *chunk.dressing.rooks).first->second;
}

void MarchRooks::draw(Canvas& canvas, const Camera& camera, const StandingProgram& program, double clock_s) {
    constexpr double frames_per_s = 14;
    now_s_ = std::floor(clock_s * frames_per_s) / frames_per_s;
    auto scope = canvas.push();
    canvas.transform(camera.to_canvas());
    canvas.program(program);
    for (const auto& chunk : world_.chunks()) {
        if (!chunk->dressing.rooks) continue;
        RookFlock& flock = flock_of(*chunk);
        if (!flock.reach().overlaps(camera.seen())) continue;
        flock.watch(camera.center, now_s_);
        for (int i = 0; i < RookFlock::rooks; ++i) {
            RookFlock::Rook rook = flock.rook(i, now_s_);
            const Picture& pose = poses_[static_cast<std::size_t>(rook.pose)];
            Sprite how = standing(pose, {});
            how.flip = rook.left;
            canvas.depth(depth::rooks, rook.place.y);
            canvas.sprite(pose, glm::round(rook.place), how);
        }
    }
}

}
