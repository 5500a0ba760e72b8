#include "view/effects/warnings_view.hpp"

#include "view/effects/effect.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void WarningsView::draw(Canvas& canvas, const ProtoTelegraphs& telegraphs) const {
    std::vector<Quad> quads;
    for (const ProtoTelegraphs::Desc& warning : telegraphs.all())
        if (warning.active)
            quads.push_back(Effect{
                .shape = EffectShape::warning,
                .ramp = EffectRamp::danger,
                .at = warning.ground.at,
                .radius = warning.ground.radius,
                .heading = angle_of(warning.ground.direction),
                .extent = warning.ground.shape == Footprint::Shape::sector ? warning.ground.arc / 2 : 0,
                .life = 1,
                .age = warning.progress()}
                                .quad());
    auto scope = canvas.push();
    canvas.depth(depth::warnings);
    canvas.quads(program_, quads);
    canvas.depth(depth::warning_glow);  // bodies would hide a small one
    canvas.tint({1, 1, 1, 0.3f});
    canvas.quads(program_, quads);
}

}
