#include "view/effects/terrain_art.hpp"

#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr float cell = surface_cell, half_cell = cell / 2, margin = 96;
constexpr Color hot(0xff7a2b), cool(0xa8e4ee);

// The same picture of a square on every machine.
int seed_of(Vec2 at) {
    const Vec2i key = surface_cell_at(at);
    return static_cast<int>(std::int64_t{key.x} * 73856093 ^ std::int64_t{key.y} * 19349663);
}

// One bit for each neighbour that holds the same: left, right, above, below, then the corners.
float neighbours_of(const std::map<GridKey, SurfaceKind>& kinds, Vec2i key, SurfaceKind kind) {
    constexpr std::array<Vec2i, 8> ways{
        {{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}};
    int mask = 0;
    for (std::size_t i = 0; i < ways.size(); ++i) {
        auto found = kinds.find(key + ways[i]);
        const bool joins =
            found != kinds.end() &&
            (found->second == kind || (kind == SurfaceKind::ash && found->second == SurfaceKind::flame));
        if (joins) mask |= 1 << i;
    }
    return static_cast<float>(mask);
}

Quad square_of(const Surface& surface, const std::map<GridKey, SurfaceKind>& kinds) {
    const SurfaceKind kind = surface.kind == SurfaceKind::flame ? SurfaceKind::ash : surface.kind;
    const Vec2 corner = surface.at - half_cell;
    return {.transform = Transform::move(surface.at) * Transform::scale(Vec2(cell)),
            .custom = {static_cast<float>(kind), kind == surface.kind ? surface.strength : 1, corner.x,
                       corner.y, neighbours_of(kinds, surface_cell_at(surface.at), kind)}};
}

void draw_rock(Canvas& canvas, Vec2 at) {
    canvas.rect({at - half_cell, Vec2(cell)}, Color(0.16f, 0.13f, 0.18f, 0.55f));
    canvas.polygon(
        std::array{at + Vec2(-4, 2), at + Vec2(-3, -3), at + Vec2(0, -7), at + Vec2(4, -3), at + Vec2(4, 2)},
        Color(0x9d8064));
    canvas.line(at + Vec2(-3, -3), at + Vec2(0, -6), Color(0xdac0a1));
}

void draw_ember(Canvas& canvas, const TerrainArt::Flame& flame, float clock) {
    constexpr float life = 1.4f, climb = 26;
    const float number = static_cast<float>(flame.seed & 1023) / 1024;
    const float age = std::fmod(clock / life + number, 1.0f);
    const Vec2 at = flame.at + Vec2(3 * std::sin(6 * age + tau * number), -climb * age);
    const Color colour = age < 0.3f ? Color(0xffcf6d) : age < 0.65f ? Color(0xf77b37) : Color(0xd44f30);
    canvas.rect({glm::floor(at), {1, 1}}, colour.with_alpha(std::min(3 * (1 - age), 1.0f)));
}

// Five coils that widen as they rise. All of it stays within its radius, which is where it hurts.
void draw_vortex(Canvas& canvas, const Vortex& vortex, float clock) {
    constexpr int coils = 5;
    const Color core = vortex.fire ? hot : cool;
    const float opacity = std::min(2.5f * vortex.strength, 1.0f), radius = vortex.radius;
    canvas.disk(vortex.at, radius, core.mixed(Color(0, 0, 0), 0.48f).with_alpha(0.4f * opacity));
    canvas.ring(vortex.at, radius - 0.75f, core.with_alpha(0.72f * opacity), {.width = 1.5f});
    for (int i = 0; i < coils; ++i) {
        const float height = static_cast<float>(i) / (coils - 1), phase = clock * 9 - height * 2.35f;
        canvas.arc(vortex.at - Vec2(0, height * radius * 0.5f), (radius - 2) * lerp(0.22f, 0.5f, height),
                   phase, phase + 2.85f,
                   core.mixed(Color(), 0.4f * height).with_alpha(opacity * (0.9f - 0.52f * height)),
                   {.width = lerp(3.5f, 1.5f, height)});
    }
}

}

TerrainArt::TerrainArt(const Stage& stage, WorldView& world) : stage_(stage), world_(world) {
    world.darkness().give_to(program_);
    for (std::size_t variant = 0; variant < ground_fire_.size(); ++variant)
        for (std::size_t frame = 0; frame < ground_fire_[variant].size(); ++frame)
            ground_fire_[variant][frame] = picture(fmt::format("effects/ground_fire/{}/{}", variant, frame));
    for (std::size_t frame = 0; frame < low_flames_.size(); ++frame) {
        low_flames_[frame] = picture(fmt::format("effects/low_flame/{}", frame));
        high_flames_[frame] = picture(fmt::format("effects/high_flame/{}", frame));
    }
}

void TerrainArt::step(float seconds) {
    constexpr float day = 120;
    clock_ = std::fmod(clock_ + seconds, day);
    flash_s_ = std::max(flash_s_ - seconds, 0.0f);
    const auto* surfaces = stage_.shown<ElementalSurfaces>();
    if (!surfaces && revision_ == 0) return;
    static const ElementalSurfaces nothing;
    if (!surfaces || surfaces->revision != revision_) take(surfaces ? *surfaces : nothing);
    if (surfaces && surfaces->serial > serial_) {
        serial_ = surfaces->serial;
        flash(surfaces->meetings);
    }
    if (charged_.empty()) return;
    charge(flash_s_ / ElementalSurfaces::meeting_s);
    if (flash_s_ == 0) charged_.clear();
}

void TerrainArt::take(const ElementalSurfaces& surfaces) {
    constexpr float glow_side = 40;
    revision_ = surfaces.revision;
    vortices_ = surfaces.vortices;
    plain_.clear(), rocks_.clear(), flames_.clear(), glows_.clear();
    std::map<GridKey, SurfaceKind> kinds;
    std::map<GridKey, Glow> glows;
    for (const Surface& surface : surfaces.cells) kinds[surface_cell_at(surface.at)] = surface.kind;
    for (const Surface& surface : surfaces.cells) {
        if (surface.kind == SurfaceKind::rock) {
            rocks_.push_back(surface.at);
        } else if (surface.kind == SurfaceKind::flame) {
            flames_.push_back({surface.at, surface.strength, seed_of(surface.at)});
            Glow& glow = glows[Vec2i(glm::floor(surface.at / glow_side))];
            const float heat = std::max(std::min(2.2f * surface.strength, 1.0f), 0.01f);
            glow.at += heat * surface.at;
            glow.flames += heat;
        }
        if (surface.kind != SurfaceKind::rock) plain_.push_back(square_of(surface, kinds));
    }
    for (const auto& [key, glow] : glows) glows_.push_back({glow.at / glow.flames, glow.flames});
    color_flowers(surfaces);
}

void TerrainArt::color_flowers(const ElementalSurfaces& surfaces) {
    using Flowers = SceneryView::Surface;
    std::vector<Flowers> flowers;
    for (const Surface& surface : surfaces.cells)
        if (surface.kind == SurfaceKind::wet || surface.kind == SurfaceKind::flame)
            flowers.push_back({surface.at,
                               surface.kind == SurfaceKind::wet ? Flowers::Kind::wet : Flowers::Kind::flame,
                               surface.strength});
    world_.scenery().show_flower_surfaces(flowers);
}

void TerrainArt::flash(std::span<const Meeting> meetings) {
    constexpr std::size_t most = 96;
    std::vector<Meeting> seen;
    std::set<GridKey> charged;
    for (const Meeting& meeting : meetings) {
        if (meeting.kind == MeetingKind::conduction) charged.insert(surface_cell_at(meeting.at));
        const bool flies = meeting.kind == MeetingKind::rock_lift || meeting.kind == MeetingKind::steam;
        if (flies && seen.size() < most) seen.push_back(meeting);
    }
    if (seen.empty() && charged.empty()) return;
    flashes_ = std::move(seen);
    charged_ = std::move(charged);
    flash_s_ = ElementalSurfaces::meeting_s;
}

// Water through which lightning has just run glows with it.
void TerrainArt::charge(float current) {
    for (Quad& square : plain_)
        square.custom[5] =
            charged_.contains(surface_cell_at({square.custom[2] + 1, square.custom[3] + 1})) ? current : 0;
}

// --- drawing ---

void TerrainArt::shine(Rect seen) const {
    constexpr float least = 34, each = 7;
    const Rect near = seen.grown(margin);
    auto lamp = [&](Vec2 at, float radius, float strength) {
        if (!near.contains(at)) return;
        const Lamp flames{.place = at,
                          .radius = radius,
                          .strength = strength,
                          .flicker = 0.5f,
                          .rate = 9,
                          .tint = Color(1, 0.55f, 0.18f)};
        world_.darkness().queue_light(flames.at(clock_ + at.x, world_.darkness().effects));
    };
    for (const Glow& glow : glows_)
        lamp(glow.at, least + each * std::sqrt(glow.flames), std::min(0.35f + 0.05f * glow.flames, 1.0f));
    for (const Vortex& vortex : vortices_)
        if (vortex.fire) lamp(vortex.at, 2.4f * vortex.radius, std::min(2.5f * vortex.strength, 1.0f));
}

void TerrainArt::draw(Canvas& canvas, Rect seen) const {
    const Rect near = seen.grown(margin);
    auto scope = canvas.push();
    canvas.depth(depth::burning_ground);
    canvas.quads(program_, plain_);
    draw_flames(canvas, near);
    for (Vec2 rock : rocks_)
        if (near.contains(rock)) draw_rock(canvas, rock);
    for (const Vortex& vortex : vortices_)
        if (near.contains(vortex.at)) draw_vortex(canvas, vortex, clock_);
    const float fade = flash_s_ / ElementalSurfaces::meeting_s;
    for (const Meeting& meeting : flashes_) {
        if (fade <= 0 || !near.contains(meeting.at)) continue;
        if (meeting.kind == MeetingKind::rock_lift) draw_rock_lift(canvas, meeting.at, meeting.reach, fade);
        if (meeting.kind == MeetingKind::steam) draw_steam(canvas, meeting.at, meeting.reach, fade);
    }
}

// Embers on the ground, and tongues that stand among the bodies: high ones while the fire is young.
void TerrainArt::draw_flames(Canvas& canvas, const Rect& near) const {
    const int frame = static_cast<int>(clock_ * 12);
    for (const Flame& flame : flames_) {
        if (!near.contains(flame.at)) continue;
        const auto& cels = ground_fire_[static_cast<std::size_t>(flame.seed >> 5 & 3)];
        canvas.draw(cels[static_cast<std::size_t>((frame + flame.seed) & 7)],
                    Rect{flame.at - half_cell, Vec2(cell)},
                    Color().with_alpha(std::min(2.2f * flame.strength, 1.0f)));
    }
    auto scope = canvas.push();
    canvas.depth(depth::bodies);
    canvas.program(world_.scenery().program());
    for (const Flame& flame : flames_) {
        const int kind = flame.seed >> 7 & 7;
        if (kind > 4 || flame.strength < 0.2f || !near.contains(flame.at)) continue;
        const bool high = kind < 2 && flame.strength > 0.45f;
        const auto& tongues = high ? high_flames_ : low_flames_;
        const Vec2 foot = flame.at + Vec2(flame.seed >> 10 & 3, flame.seed >> 12 & 3) - 1.0f;
        canvas.sort_by(foot.y);
        canvas.sprite(tongues[static_cast<std::size_t>(frame + (flame.seed >> 3 & 7)) % tongues.size()], foot,
                      {.flip = (flame.seed >> 9 & 1) == 1});
    }
    canvas.program(nullptr);
    canvas.depth(depth::effects);
    for (const Flame& flame : flames_)
        if ((flame.seed >> 4 & 3) == 0 && near.contains(flame.at)) draw_ember(canvas, flame, clock_);
}

// Four chips fly out and fall.
void TerrainArt::draw_rock_lift(Canvas& canvas, Vec2 at, float radius, float fade) {
    constexpr Vec2 chip{3, 2};
    const float travel = std::max(0.0f, radius - glm::length(chip / 2.0f));
    for (int i = 0; i < 4; ++i) {
        Vec2 way = direction_at(0.25f * tau * static_cast<float>(i) + 0.6f) * (1 - fade) -
                   Vec2(0, 0.75f * std::sin(fade * pi));
        way /= std::max(glm::length(way), 1.0f);
        canvas.rect({at + way * travel - chip / 2.0f, chip}, Color(0.87f, 0.7f, 0.49f, fade));
    }
}

void TerrainArt::draw_steam(Canvas& canvas, Vec2 at, float radius, float fade) {
    const float age = 1 - fade, bend = std::sin(at.x * 0.17f + at.y * 0.23f);
    const Vec2 plume = at + radius * Vec2(bend * age, -0.45f - 1.8f * age);
    canvas.disk(at, 0.68f * radius, Color(0.71f, 0.87f, 0.9f, 0.34f * fade));
    canvas.disk(plume, (0.8f + 0.45f * age) * radius, Color(0.73f, 0.82f, 0.84f, 0.58f * fade));
    canvas.disk(plume + Vec2(0.9f, -2.1f), 0.53f * radius, Color(0.94f, 0.96f, 0.9f, 0.85f * fade));
}

}
