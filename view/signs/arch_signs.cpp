/*
 * Goes through the entrances in the world's chunks, queues a lamp for each one near the view and
 * draws its name and motes. Nothing is kept for a single arch: lamps and motes are worked out anew
 * from one clock, which step advances. queue_lights does not ask whether arches are open, so that
 * choice lies with its caller, while draw is told.
 */
#include "view/signs/arch_signs.hpp"

#include "engine/text/lang.hpp"
#include "game/lairs/lair_table.hpp"
#include "view/atmosphere/lamp.hpp"
#include "view/kit/depths.hpp"
#include "view/kit/world_names.hpp"

namespace qf {

namespace {

constexpr float tallest = 100;  // an arch with everything around it

std::string name_of(const LairEntrance& arch) {
    // An id without a definition gets the untitled name instead.
    const LairDef* lair = lair_def(arch.id);
    return lang::pick(lang::in_capitals(lair ? lair->name : lang::both("lair_untitled")));
}

}

void ArchSigns::queue_lights(Lighting& lighting, const Rect& seen) const {
    constexpr float radius = 100;
    for (const auto& chunk : world_.chunks())
        for (const LairEntrance& arch : chunk->entrances) {
            const Lamp door{
                chunk->place_of(arch) + Vec2(0, 16), radius, 1, 0.3f, 1.3f, Color(0.45f, 0.95f, 1.0f)};
            // The view is grown by the radius, since a lamp just outside it still lights its edge.
            if (seen.grown(radius).contains(door.place))
                lighting.queue_light(door.at(clock_s_, lighting.effects));
        }
}

void ArchSigns::draw(Canvas& canvas, const Rect& seen, bool open, const Rect& banner_area) const {
    constexpr Color bronze{0xd8b875};
    constexpr Vec2 below{0, 38};
    auto scope = canvas.push();
    canvas.depth(depth::world_texts);
    for (const auto& chunk : world_.chunks())
        for (const LairEntrance& arch : chunk->entrances) {
            const Vec2 at = chunk->place_of(arch);
            if (!seen.grown(tallest).contains(at)) continue;
            // Closed arches keep their name and lose just the motes.
            if (open) draw_motes(canvas, at);
            draw_world_name(canvas, name_of(arch), at + below, bronze, banner_area);
        }
}

// Motes sway as they rise, and start again above the door.
void ArchSigns::draw_motes(Canvas& canvas, Vec2 arch) const {
    constexpr int motes = 12;
    constexpr Color aqua{0x9debc4};
    constexpr float rises_px_per_s = 8, highest = 66, sways = 25, fades_over = 14;
    for (int i = 0; i < motes; ++i) {
        const auto nth = static_cast<float>(i);
        // Motes start 9 pixels apart and wrap at 66: number 8 starts at 72, which becomes 6. One
        // rise takes 66 / 8 = 8.25 seconds.
        const float up = std::fmod(clock_s_ * rises_px_per_s + 9 * nth, highest);
        const Vec2 at = arch + Vec2(std::sin(12.4f * nth + 0.4f * clock_s_) * sways, -up);
        // Fades in over the first 14 pixels and out over the last 14, which hides the jump back to
        // the door. At 7 pixels the alpha is 0.5.
        const float shown = std::min({up / fades_over, (highest - up) / fades_over, 1.0f});
        canvas.rect({glm::round(at), {1, 1}}, aqua.with_alpha(shown));
    }
}

}
