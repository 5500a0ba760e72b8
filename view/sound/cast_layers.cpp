#include "view/sound/cast_layers.hpp"

#include <algorithm>
#include <array>

namespace qf::cast_layers {

namespace {

using Layer = Ensemble::Layer;

// All sound equally loud, some ten decibels below the blow itself: `workbench sounds` measures it.
constexpr std::array guises{Guised{Guise::arrows, {Sfx::wings_rise, 1, -12, 0}},
                            Guised{Guise::bell, {Sfx::orun_toll_echo, 1.5, -14, 0}},
                            Guised{Guise::jaws, {Sfx::jaws_part, 1, -16, 0}},
                            Guised{Guise::rod, {Sfx::nails_spread, 1, -7, 0}},
                            Guised{Guise::thorns, {Sfx::nails_spread, 1.3, -7, 0}},
                            Guised{Guise::copper, {Sfx::sky_called, 1, -14.5f, 0}},
                            Guised{Guise::pitch, {Sfx::fire_drawn, 1, -10.5f, 0}},
                            Guised{Guise::fountain, {Sfx::quake_rises, 1, -12, 0}},
                            Guised{Guise::icicles, {Sfx::earth_cracks, 1, -6.5f, 0}},
                            Guised{Guise::night, {Sfx::night_gathers, 0.8, -13, 0}},
                            Guised{Guise::sun, {Sfx::fire_drawn, 0.7, -10.5f, 0}},
                            Guised{Guise::moths, {Sfx::wings_rise, 1.6, -12, 0}},
                            Guised{Guise::smoke, {Sfx::steam_hisses, 0.7, -9, 0}},
                            Guised{Guise::drum, {Sfx::orun_toll_deep, 1, -14, 0}},
                            Guised{Guise::comet, {Sfx::meteors_fall, 1, -13.5f, 0}},
                            Guised{Guise::moon, {Sfx::earth_swells, 0.8, -15, 0}},
                            Guised{Guise::tide, {Sfx::current_runs, 0.7, -11, 0}},
                            Guised{Guise::stone, {Sfx::stone_dragged, 1, -13, 0}},
                            Guised{Guise::anvil, {Sfx::nails_spread, 0.6, -7, 0}},
                            Guised{Guise::sickle, {Sfx::blade_drawn, 0.7, -11.5f, 0}}};

constexpr std::array<Layer, words<Tone>.size()> tones{{
    {Sfx::fire_drawn, 1.2, -10.5f, 0},   // ember
    {Sfx::steam_hisses, 1.2, -9, 0},     // frost
    {Sfx::sky_called, 1.2, -14.5f, 0},   // storm
    {Sfx::spell_drawn, 1, -16, 0},       // arcane
    {Sfx::night_gathers, 1.4, -13, 0},   // umbral
    {Sfx::blade_drawn, 1.2, -11.5f, 0},  // steel
    {Sfx::mire_bubbles, 1, -10.5f, 0},   // venom
    {Sfx::hex_muttered, 1, -8, 0},       // blood
    {Sfx::stone_dragged, 1.2, -13, 0},   // stone
    {Sfx::current_runs, 1.3, -11, 0},    // azure
    {Sfx::hex_muttered, 0.8, -8, 0},     // danger
    {Sfx::steam_hisses, 0.9, -9, 0},     // smoke
    {Sfx::blade_drawn, 1.5, -11.5f, 0},  // gold
    {Sfx::blade_drawn, 1, -11.5f, 0},    // blade
    {Sfx::lights_called, 1, -10.5f, 0},  // mending
}};

constexpr std::array deep{Layer{Sfx::colossus_sweep, 0.5, -10, 2}};

}

std::span<const Guised> by_guise() { return guises; }
std::span<const Layer> by_tone() { return tones; }
std::span<const Layer> late() { return deep; }

std::span<const Layer> of(Guise guise, Tone tone) {
    const auto own = std::ranges::find(guises, guise, &Guised::guise);
    return {own != guises.end() ? &own->layer : &tones[static_cast<std::size_t>(tone)], 1};
}

}
