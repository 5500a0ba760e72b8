#pragma once

#include "game/content/biome.hpp"
#include "game/settings/settings.hpp"

#include <span>

namespace qf {
struct CreatureEntry;
}

// Every six minutes, a front passes over the frontier for a minute and a half, and brings out creatures that
// like such weather.
namespace qf::frontier_weather {

enum class Front : std::uint8_t { none, rain, ash, blizzard };

int phase(std::uint64_t steps);  // 0 to 3, for a hunt that has run this many steps of 1/60 s
Front sky(Biome biome, int phase);

// The host's sky, on a guest's stage. A stage that counts its own time has none.
struct HostSky {
    int phase = 0;
    Sky chosen = Sky::local;  // by the host's player
    static void fields(auto& field, auto& sky) {
        field("phase", sky.phase, between(0, 3));
        field("chosen", sky.chosen);
    }
};

// Returns the creature that replaces an ordinary one while a front passes. `ground` are the species that live
// there.
const CreatureEntry& resident(const CreatureEntry& entry, std::span<const CreatureEntry* const> ground,
                              Front front);

}
