#pragma once

#include "engine/canvas/canvas.hpp"
#include "view/kit/depths.hpp"

namespace qf {

// A name that is written in the world. It is hidden while larger letters cover its place.
inline void draw_world_name(Canvas& canvas, std::string_view name, Vec2 foot, Color colour,
                            const Rect& banner_area) {
    const TextStyle style{.size = 8, .color = colour, .outline = 1, .align = Align::center};
    const Vec2 size(text_width(name, style), style.size);
    if (banner_area.overlaps({foot - Vec2(size.x / 2, size.y), size})) return;
    auto scope = canvas.push();
    canvas.depth(depth::world_texts);
    canvas.text(name, foot, style);
}

}
