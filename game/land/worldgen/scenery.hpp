#pragma once

#include "game/land/worldgen/realm.hpp"

namespace qf::worldgen {

// The land without buildings: each biome has a shape of its own, which players recognise from afar.
class Scenery {
public:
    explicit Scenery(const Realm& realm) : realm_(realm) {}

    // `strength`, up to 256, says how far inside its country a tile is; obstacles get smaller towards the
    // borders.
    Tile tile(Biome biome, Vec2i at, int strength) const;

private:
    Tile everbloom_wilds(Vec2i at, int strength) const;
    Tile gloamfen(Vec2i at, int strength) const;
    Tile vesper_marches(Vec2i at, int strength) const;
    Tile cinderwastes(Vec2i at, int strength) const;
    Tile palecrown_peaks(Vec2i at, int strength) const;
    Tile umbral_depths(Vec2i at, int strength) const;
    Tile eclipse_cliffs(Vec2i at, int strength) const;
    Tile saltglass_basin(Vec2i at, int strength) const;
    Tile thunderbreak_ridge(Vec2i at, int strength) const;
    Tile hollow_star_expanse(Vec2i at, int strength) const;
    Tile litter(Vec2i at, int strength) const;

    // A country's own noises and scatters, distinguished by a number.
    int noise_of(int nth, Vec2i at, int scale) const {
        return turned_noise(realm_.salt(Chance::scenery, nth), at, scale);
    }
    Cell cell_of(int nth, Vec2i at, int size) const {
        return cell_at(realm_.salt(Chance::scenery, nth), at, size);
    }

    const Realm& realm_;
};

}
