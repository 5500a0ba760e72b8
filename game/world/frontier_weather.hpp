#pragma once

#include "game/content/biome.hpp"
#include "game/settings/settings.hpp"

#include <span>

namespace qf {
struct CreatureEntry;
}

// Every six minutes a front passes over the frontier for a minute and a half, and brings out those who like
// it.
namespace qf::frontier_weather {

enum class Front : std::uint8_t { none, rain, ash, blizzard };

int phase(std::uint64_t steps);  // 0 to 3, of a hunt that has run so many steps of 1/60 s
Front sky(Biome biome, int phase);

// What a guest's stage shows of its host's sky; there is none on a stage that counts its own time.
struct HostSky {
    int phase = 0;
    Sky chosen = Sky::local;  // by the host's player
    static void fields(auto& field, auto& sky) {
        field("phase", sky.phase, between(0, 3));
        field("chosen", sky.chosen);
    }
};

// Who takes the place of an ordinary creature there while a front passes. `ground` are those who live there.
const CreatureEntry& resident(const CreatureEntry& entry, std::span<const CreatureEntry* const> ground,
                              Front front);

}
