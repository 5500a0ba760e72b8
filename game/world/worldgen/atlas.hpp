#pragma once

#include "game/world/worldgen/roads.hpp"

namespace qf::worldgen {

// Everything that is decided for whole chunks. It remembers answers, so each thread needs one of its own.
struct Atlas {
    Atlas(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes)
        : realm(seed, biome_pool, mountain_passes) {}
    Atlas(const Atlas&) = delete;
    Atlas& operator=(const Atlas&) = delete;

    Realm realm;
    Provinces provinces{realm};
    Seas seas{realm, provinces};
    Countries countries{realm, provinces, seas};
    Rivers rivers{realm, provinces, seas, countries};
    Roads roads{realm, provinces, seas, countries, rivers};
};

}
