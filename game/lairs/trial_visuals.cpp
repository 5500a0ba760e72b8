#include "game/lairs/trial_visuals.hpp"

#include <algorithm>
#include <array>

namespace qf {

namespace {

struct Named {
    TrialVisual visual;
    CastShape shape;
};
constexpr std::array<Named, 20> names{{{TrialVisual::circle, CastShape::circle},
                                       {TrialVisual::echo, CastShape::echo},
                                       {TrialVisual::leap_landing, CastShape::leap},
                                       {TrialVisual::ember_relay, CastShape::fire_relay},
                                       {TrialVisual::frost_corridor, CastShape::corridor},
                                       {TrialVisual::veil_cut, CastShape::crosscut},
                                       {TrialVisual::veil_relay, CastShape::veil_relay},
                                       {TrialVisual::sector, CastShape::cone},
                                       {TrialVisual::sector, CastShape::arc_slash},
                                       {TrialVisual::dash_corridor, CastShape::dash},
                                       {TrialVisual::dash_corridor, CastShape::mount_charge},
                                       {TrialVisual::omnislash, CastShape::omnislash},
                                       {TrialVisual::rune_sweep, CastShape::rune_sweep},
                                       {TrialVisual::rune_charge, CastShape::rune_charge},
                                       {TrialVisual::rune_storm, CastShape::rune_storm},
                                       {TrialVisual::rune_fire, CastShape::rune_fire},
                                       {TrialVisual::reaper_sweep, CastShape::reaper_sweep},
                                       {TrialVisual::reaper_charge, CastShape::reaper_charge},
                                       {TrialVisual::reaper_bolt, CastShape::reaper_bolt},
                                       {TrialVisual::reaper_chain, CastShape::arc_link}}};

}

TrialVisual visual_of(CastShape shape) {
    const auto named = std::ranges::find(names, shape, &Named::shape);
    return named == names.end() ? TrialVisual::circle : named->visual;
}

CastShape shape_of(TrialVisual visual) {
    const auto named = std::ranges::find(names, visual, &Named::visual);
    return named == names.end() ? CastShape::circle : named->shape;
}

}
