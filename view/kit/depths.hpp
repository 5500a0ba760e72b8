#pragma once

#include "engine/canvas/canvas.hpp"

// The order of drawing: lower depths are drawn first.
namespace qf::depth {

// --- in the world ---
constexpr int ground = -10;
constexpr int relief = -8;  // mountains, their trail, the wash of biome colours
constexpr int grass = -7;
constexpr int architecture = -6;  // keep, temple, dungeon; porches
constexpr int bridge = -5;
constexpr int open_rooms = -5;
constexpr int storm_ground = -4;
constexpr int burning_ground = -4;
constexpr int storm_cloud = -3;  // its shadow
constexpr int stone_impacts = -3;
constexpr int stains = -3;            // blood
constexpr StandingDepth remains{-3};  // of the dead
constexpr int warnings = -2;
constexpr int body_shadows = -2;
constexpr int vents = -1;
constexpr int pickups = -1;
constexpr StandingDepth bodies{0};  // hunters, creatures, trees, houses
constexpr int swarm_health = 1;
constexpr StandingDepth rooks{2};
constexpr StandingDepth riders_on_wings{3};  // over roofs and trees
constexpr int hunter_names = 4;              // over their own wings
constexpr int droplets = 8;
constexpr int ground_glow = 11;
constexpr int fog = 12;
constexpr int shards = 12;
constexpr int motes = 13;
constexpr int weather = 14;
constexpr int world_texts = 15;
constexpr int bolt_halo = 16;
constexpr int storm_bolts = 17;
constexpr int footprint_rings = 18;  // where hunters' stars fall
constexpr int effects = 18;
constexpr int bursts = 19;
constexpr int sparks = 20;
constexpr int ribbons = 20;
constexpr StandingDepth hunters_in_a_crowd{22};  // visible through bodies and all effects
constexpr int ready_cue = 28;
constexpr int bolts = 48;
constexpr int warning_glow = 54;  // the edge of the ground that will be struck
constexpr int own_hunter = 56;    // only what they aim and cast is above them
constexpr int cast_signatures = 57;
constexpr int aim_marker = 58;

// --- on the screen, above the whole world ---
namespace screen {
constexpr int post_processing = 105;
constexpr int damage_numbers = 106;
constexpr int hud = 110;
constexpr int panels = 114;
constexpr int flash = 116;
}

}
