#include "view/world/crater_art.hpp"

namespace qf {

void set_basin_parameters(Program& program, const CraterBasin& basin, Vec2 corner) {
    constexpr std::size_t most = 104;
    std::array<Color, most> disks{};
    const std::size_t count = std::min(basin.size(), most);
    for (std::size_t i = 0; i < count; ++i) {
        const Vec2 at = basin[i].at - corner;
        disks[i] = {at.x, at.y, basin[i].radius, 0};
    }
    program.set("basin_count", static_cast<int>(count));
    program.set("basin_disks", std::span<const Color>(disks));
}

void CraterArt::paint(Canvas& into, std::span<const CraterDisk> craters, std::span<const Piece> pieces) {
    if (craters.empty()) return;
    for (const CraterBasin& basin : connected_basins(craters)) {
        const CraterBasin surface = surface_disks(basin);
        const Vec2 corner = glm::floor(surface.front().at);
        std::vector<Quad> quads;
        for (const auto& [ground, kept_at] : pieces) {
            const bool reached = std::ranges::any_of(surface, [&](const CraterDisk& disk) {
                return disk.bounds().grown(0.5f * disk.radius + 6).overlaps(ground);
            });
            if (!reached) continue;
            const Vec2 place = LandMap::wrapped(ground).pos, from_corner = ground.pos - corner;
            quads.push_back({Transform::move(kept_at + ground.size * 0.5f) * Transform::scale(ground.size),
                             {},
                             {place.x, place.y, ground.size.x, ground.size.y, from_corner.x, from_corner.y}});
        }
        if (quads.empty()) continue;
        set_basin_parameters(program_, surface, corner);
        into.quads(program_, quads);
    }
}

void CraterArt::paint(Canvas& into, std::span<const SpellRift> rifts, std::span<const Piece> pieces) {
    std::vector<Quad> quads;
    for (const SpellRift& rift : rifts) {
        const Rect gap = spell_rift::bounds(rift);
        const float upright = gap.size.y > gap.size.x ? 1.0f : 0.0f,
                    half = std::max(gap.size.x, gap.size.y) / 2;
        for (const auto& [ground, kept_at] : pieces) {
            if (!gap.grown(spell_rift::cracks).overlaps(ground)) continue;
            const Vec2 place = LandMap::wrapped(ground).pos, from_middle = ground.pos - gap.center();
            quads.push_back({Transform::move(kept_at + ground.size * 0.5f) * Transform::scale(ground.size),
                             {},
                             {place.x, place.y, ground.size.x, ground.size.y, from_middle.x, from_middle.y,
                              half, upright}});
        }
    }
    if (!quads.empty()) into.quads(rift_, quads);
}

}
