#include "view/effects/warnings_view.hpp"

#include "view/effects/effect.hpp"
#include "view/kit/depths.hpp"

namespace qf {

void WarningsView::draw(Canvas& canvas, const ProtoTelegraphs& telegraphs) const {
    std::vector<Quad> quads;
    for (const ProtoTelegraphs::Desc& warning : telegraphs.all())
        if (warning.active)
            quads.push_back(qf::warning(warning.ground, warning.color, warning.progress()).quad());
    auto scope = canvas.push();
    canvas.depth(depth::warnings);
    canvas.quads(program_, quads);
    canvas.depth(depth::warning_glow);  // bodies would hide a small one
    canvas.tint({1, 1, 1, 0.3f});
    canvas.quads(program_, quads);
}

}
