#include "engine/canvas/scene.hpp"
#include "view/effects/spell_rift_view.hpp"
#include "view/kit/depths.hpp"

// The shortest and the longest rift, each way.
static const qf::bench::Scene rifts{
    "rifts", [](qf::Canvas& canvas, const qf::bench::Arguments&) {
        using namespace qf;
        {
            auto scope = canvas.push();
            canvas.depth(depth::ground);
            canvas.rect({{0, 0}, canvas.size()}, Color(0x6a6b46));
        }
        for (const SpellRift& rift : {SpellRift{120, 90, 44, 0}, SpellRift{120, 200, 100, 0},
                                      SpellRift{300, 90, 44, 1}, SpellRift{400, 150, 100, 1}})
            draw_spell_rift(canvas, rift);
    }};
