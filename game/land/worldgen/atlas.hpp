#pragma once

#include "game/land/worldgen/roads.hpp"

namespace qf::worldgen {

// Everything that is decided for whole chunks. It caches results, so each thread needs its own.
struct Atlas {
    Atlas(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes)
        : realm(seed, biome_pool, mountain_passes) {}
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;

    Realm realm;
    Regions regions{realm};
    Seas seas{realm, regions};
    Relief relief{realm, seas};
    Climate climate{realm, relief, regions, seas};
    Countries countries{realm, regions, seas, climate};
    Rivers rivers{realm, relief, regions, seas, countries};
    Roads roads{realm, relief, regions, seas, countries, rivers};
};

}
