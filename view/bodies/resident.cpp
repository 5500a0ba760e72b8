/*
 * Draws a standing person in two layers, a flattened shadow with an optional ring on the ground
 * and the sprite at the depth of their feet.
 */
#include "view/bodies/resident.hpp"

#include "game/content/haven_places.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

namespace qf {

void draw_resident(Canvas& canvas, const ResidentFigure& figure) {
    constexpr float radius = 14;
    auto scope = canvas.push();
    {
        auto ground = canvas.push();
        canvas.depth(depth::body_shadows);
        canvas.transform(Transform::move(figure.at) * Transform::scale({1, 0.34f}));
        canvas.disk({0, 0}, radius, Color(0x071014, 0.75f));
        if (figure.highlighted) canvas.ring({0, 0}, radius, figure.accent, {.width = 2});
    }
    canvas.depth(depth::bodies, figure.at.y);
    // The remainder keeps a beat of exactly 1 in range: with eight frames, 0.5 gives frame 4 and 1
    // gives frame 0 again.
    const int frame = static_cast<int>(figure.beat * haven::resident_frames) % haven::resident_frames;
    canvas.sprite(picture(fmt::format("haven/residents/{}/{}", figure.role, frame)), figure.at);
}

}
