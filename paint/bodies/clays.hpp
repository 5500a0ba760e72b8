#pragma once

#include "paint/toolbox/clay.hpp"
#include "paint/toolbox/ramps.hpp"

// The materials of bodies.
namespace qf::paint::clays {

// cloth and leather
inline const Clay teal{.ramp = ramps::teal}, dark_teal{.ramp = ramps::dark_teal}, ember{.ramp = ramps::ember},
    crimson{.ramp = ramps::crimson}, dark_crimson{.ramp = ramps::dark_crimson}, fern{.ramp = ramps::fern},
    dark_fern{.ramp = ramps::dark_fern}, sky{.ramp = ramps::sky}, linen{.ramp = ramps::linen},
    trousers{.ramp = ramps::trousers}, braid{.ramp = ramps::braid}, shade{.ramp = ramps::shade};
inline const Clay trim{.ramp = ramps::trim, .lift = 0.06f};
inline const Clay leather{.ramp = ramps::leather, .grain = 0.06f, .grain_size = {0.6f, 0.6f, 0.6f}};

// skin, fur, horn
inline const Clay moss{.ramp = ramps::moss, .grain = 0.30f, .grain_size = {0.9f, 0.9f, 0.9f}};
inline const Clay skin{.ramp = ramps::skin, .lift = 0.15f};
inline const Clay auburn{.ramp = ramps::auburn};
inline const Clay pelt{.ramp = ramps::pelt, .grain = 0.3f, .grain_size = {0.9f, 0.9f, 0.4f}};
inline const Clay coat{.ramp = ramps::fur, .grain = 0.26f, .grain_size = {0.5f, 0.6f, 0.16f}};
inline const Clay mossy_coat{
    .ramp = ramps::fur, .grain = 0.26f, .grain_size = {0.5f, 0.6f, 0.16f}, .top = &moss, .top_from = 0.78f};
inline const Clay bristle{.ramp = ramps::bristle, .grain = 0.2f, .grain_size = {1, 1, 0.3f}};
inline const Clay snout{.ramp = ramps::snout}, hoof{.ramp = ramps::hoof};
inline const Clay hide{.ramp = ramps::hide, .grain = 0.14f, .grain_size = {0.5f, 0.5f, 0.5f}};
inline const Clay dark_hide{.ramp = ramps::dark_hide};
inline const Clay ivory{.ramp = ramps::ivory, .lift = 0.05f};
inline const Clay wood{.ramp = ramps::wood};

// stone and metal
inline const Clay stone{.ramp = ramps::stone,
                        .grain = 0.20f,
                        .grain_size = {0.45f, 0.45f, 0.45f},
                        .top = &moss,
                        .top_from = 0.74f,
                        .lift = 0.06f,
                        .plates = 9};
inline const Clay slate{.ramp = ramps::slate,
                        .grain = 0.20f,
                        .grain_size = {0.5f, 0.5f, 0.5f},
                        .top = &moss,
                        .top_from = 0.86f,
                        .lift = 0.05f,
                        .plates = 9};
inline const Clay steel{.ramp = ramps::steel, .gloss = 0.12f, .lift = 0.12f, .bevel = 0.24f};
inline const Clay iron{.ramp = ramps::iron, .gloss = 0.35f};
inline const Clay gold{.ramp = ramps::gold, .gloss = 0.4f};

// glowing things
inline const Clay glint{.ramp = ramps::glint, .glow = 1.1f}, rune{.ramp = ramps::rune, .glow = 1.1f},
    gloam{.ramp = ramps::gloam, .glow = 1.0f}, bolt{.ramp = ramps::bolt, .glow = 0.86f},
    flame{.ramp = ramps::flame, .glow = 0.95f}, spirit_core{.ramp = ramps::spirit_core, .glow = 0.92f};
inline const Clay spirit{
    .ramp = ramps::spirit, .grain = 0.10f, .grain_size = {0.5f, 0.5f, 0.3f}, .glow = 0.80f};
inline const Clay veil{.ramp = ramps::veil, .grain = 0.10f, .grain_size = {0.5f, 0.5f, 0.3f}, .glow = 0.70f};

}
