#pragma once

#include "engine/canvas/canvas.hpp"
#include "engine/canvas/program.hpp"

#include <functional>
#include <optional>
#include <vector>

namespace qf {

// The shadows that the sun casts: a picture over the view, into which everything that stands draws its
// outline, away from the sun. Overlapping shadows are no darker than one.
class SunShadows {
public:
    SunShadows() : shade_(std::in_place, Vec2(1)) {}

    // Adds the shadow of a body for one frame. `how` is what the body itself is drawn with.
    void add(const Picture& picture, Vec2 foot, const Sprite& how) {
        bodies_.push_back({picture, foot, how});
    }

    // `scenery` draws everything else that stands there, with the program that it is given.
    void paint(Canvas& canvas, const View& view, const std::function<void(Canvas&, const Program&)>& scenery);
    void bind_to(Program& program) const { program.set("shadows", *shade_); }

private:
    struct Body {
        Picture picture;
        Vec2 foot;
        Sprite how;
    };
    std::vector<Body> bodies_;
    Program program_{"sun_shadow"};
    std::optional<RenderTarget> shade_;
};

}
