#include "game/land/worldgen/scenery.hpp"

namespace qf::worldgen {

// A number between 0 and `mask`, taken from the hash of a scattered point.
static int trait(std::uint32_t id, int shift, std::uint32_t mask) {
    return static_cast<int>(id >> shift & mask);
}

Tile Scenery::tile(Biome biome, Vec2i at, int strength) const {
    Tile tile = [&] {
        switch (biome) {
            case Biome::everbloom_wilds: return everbloom_wilds(at, strength);
            case Biome::gloamfen: return gloamfen(at, strength);
            case Biome::vesper_marches: return vesper_marches(at, strength);
            case Biome::cinderwastes: return cinderwastes(at, strength);
            case Biome::palecrown_peaks: return palecrown_peaks(at, strength);
            case Biome::umbral_depths: return umbral_depths(at, strength);
            case Biome::eclipse_cliffs: return eclipse_cliffs(at, strength);
            case Biome::saltglass_basin: return saltglass_basin(at, strength);
            case Biome::thunderbreak_ridge: return thunderbreak_ridge(at, strength);
            default: return hollow_star_expanse(at, strength);
        }
    }();
    return tile == Tile::grass ? litter(at, strength) : tile;
}

// No plain is empty: there is a boulder or a clump of trees on every screen or so.
Tile Scenery::litter(Vec2i at, int strength) const {
    Cell spot = cell_at(realm_.salt(Chance::litter), at, 15);
    int size = 13 + trait(spot.id, 8, 15);
    if (spot.id % 8 < 2 && spot.near() < size + 16) return Tile::forest;
    return spot.id % 8 == 2 && spot.near() < size && strength > 60 ? Tile::rock : Tile::grass;
}

// Great woods with round glades, wide meadows with copses, here and there a crag or a pond.
Tile Scenery::everbloom_wilds(Vec2i at, int strength) const {
    bool wood = noise_of(0, at, 6) + noise_of(1, at, 4) / 3 + noise_of(12, at, 9) * 5 / 4 > 20;
    Vec2i bent = at + Vec2i{noise_of(6, at, 4), noise_of(7, at, 4)} * 6 / 1024;

    Cell glade = cell_of(2, bent, 26);
    int reach = 50 + trait(glade.id, 0, 63) + noise_of(3, at, 3) / 24;
    bool trees = glade.near() < reach && (wood || glade.id & 64) ? !wood : wood;

    auto level = [&](int dy) {
        Vec2i below{at.x, at.y + dy};
        return (noise_of(8, below, 7) * 2 + noise_of(9, below, 5) / 2 + 8192) / 420;
    };
    bool ledges = noise_of(10, at, 6) + noise_of(11, at, 4) / 4 > 170 && strength > 120;
    if (ledges && level(0) != level(3)) return Tile::rock;

    Cell crag = cell_of(4, bent, 36);
    int size = trait(crag.id, 8, 31);
    if (crag.id % 5 < 2 && crag.near() < (24 + size + noise_of(5, at, 3) / 16) * strength / 256)
        return Tile::rock;
    if (crag.id % 5 == 3 && crag.near() < (52 + size + noise_of(5, at, 4) / 12) * strength / 256)
        return Tile::water;
    return trees ? Tile::forest : Tile::grass;
}

// Black pools between hummocks, connected by still arms of water; alder carrs on the wet side.
Tile Scenery::gloamfen(Vec2i at, int strength) const {
    int lakeland = noise_of(6, at, 9);  // from dry carrs to a maze of pools
    int wet = noise_of(0, at, 5) + noise_of(1, at, 4) / 2 + noise_of(2, at, 7) / 3 + lakeland * 2 / 3;
    if (wet > 600 - strength) return Tile::water;
    int creek = std::abs(noise_of(4, at, 6) + noise_of(1, at, 4) / 6);
    if (creek < 34 * strength / 256 && wet > -120 && lakeland > 0) return Tile::water;
    if (wet < strength - 816) return Tile::rock;
    return noise_of(5, at, 5) + wet / 2 - lakeland / 2 + noise_of(3, at, 3) / 4 > 40 ? Tile::forest
                                                                                     : Tile::grass;
}

// Old fields between hedges; tors on the heath, where the farms end.
Tile Scenery::vesper_marches(Vec2i at, int strength) const {
    Vec2i bent = at + Vec2i{noise_of(3, at, 5), noise_of(4, at, 5)} * 12 / 1024 +
                 Vec2i{noise_of(5, at, 3), noise_of(6, at, 3)} * 3 / 1024;
    Cell field = cell_of(0, bent, 30);
    int heath = noise_of(2, at, 9);
    bool tor = field.id % 3 == 0 || heath > 200;
    if (tor && field.near() < (10 + trait(field.id, 0, 31) + noise_of(1, at, 3) / 20) * strength / 256)
        return Tile::rock;
    bool hedge = field.edge() < 22 && (field.border() & 3) != 0 && field.along() > 36 && heath < 160;
    bool copse = field.edge() > 24 + std::abs(noise_of(7, at, 5)) / 6 &&
                 (field.id % 7 == 1 || (heath < -180 && field.id % 3 == 1));
    return hedge || copse ? Tile::forest : Tile::grass;
}

// Basalt that solidified in ribs, with vents between them; whole fields of fire in some places, old ash in
// others.
Tile Scenery::cinderwastes(Vec2i at, int strength) const {
    Vec2i flow{(at.x + at.y) / 2, at.y - at.x};
    int rib = std::abs(noise_of(0, flow, 5) + noise_of(1, at, 4) / 4);
    if (rib < 70 * strength / 256 && noise_of(2, at, 5) < 130) return Tile::rock;
    int vent = noise_of(3, at, 5) + noise_of(4, at, 3) / 6 + noise_of(7, at, 9) / 2;
    if (vent > 900 - strength * 2 && rib > 120) return Tile::water;
    return noise_of(5, at, 5) + noise_of(6, at, 3) / 3 > 260 ? Tile::forest : Tile::grass;
}

// Massifs with valleys between them; neighbours often join into a range.
Tile Scenery::palecrown_peaks(Vec2i at, int strength) const {
    Vec2i bent = at + Vec2i{noise_of(0, at, 5), noise_of(1, at, 5)} * 14 / 1024 +
                 Vec2i{noise_of(7, at, 3), noise_of(8, at, 3)} * 3 / 1024;
    Cell peak = cell_of(2, bent, 50);
    int crest = 330 - std::abs(noise_of(6, at, 8)) * 2;  // positive along the range, negative off it
    bool joined = trait(peak.border(), 0, 255) < crest + 40 && peak.along() < 190;
    int valley = joined ? -1 : 60 + trait(peak.border(), 8, 63) - std::min(0, crest) / 10;
    bool meadow = peak.id % 8 == 0 || (crest < -250 && peak.id % 3 == 0);
    if (!meadow && peak.edge() * strength / 256 > valley && peak.near() < 420 * strength / 256)
        return Tile::rock;
    if (meadow && peak.near() < 70 + noise_of(3, at, 4) / 12) return Tile::water;
    return noise_of(4, at, 5) + noise_of(5, at, 3) / 3 > 90 ? Tile::forest : Tile::grass;
}

// Halls and passages under a roof of stone.
Tile Scenery::umbral_depths(Vec2i at, int strength) const {
    Vec2i bent = at + Vec2i{noise_of(0, at, 4), noise_of(1, at, 4)} * 4 / 1024;
    Cell hall = cell_of(2, bent, 23);
    int mood = noise_of(4, at, 8);  // from tight passages to wide caverns
    bool door = hall.border() % 8 < 5 && hall.along() < 40 + trait(hall.border(), 8, 31);
    bool open = static_cast<int>(hall.border() % 8) > (mood > 130 ? 4 : mood > -130 ? 6 : 7);
    if (hall.edge() < 44 * strength / 256 && !door && !open) return Tile::rock;
    if (hall.id % 9 == 0 && hall.near() < 56 + noise_of(3, at, 3) / 20) return Tile::water;
    return hall.id % 3 == 1 && hall.near() > 40 ? Tile::forest : Tile::grass;
}

// Long terraces, one above the other, with stairs where the cliff has fallen.
Tile Scenery::eclipse_cliffs(Vec2i at, int strength) const {
    auto level = [&](int dx, int dy) {
        Vec2i beside = at + Vec2i{dx, dy};
        return (noise_of(0, beside, 7) * 2 + noise_of(1, beside, 6) + 8192) / 330;
    };
    int here = level(0, 0);
    bool cliff = here != level(0, 3) || here != level(3, 0);
    if (cliff && noise_of(2, at, 5) < 60 && strength > 90) return Tile::rock;
    Cell grove = cell_of(3, at, 27);
    bool wooded = grove.id % 2 && grove.near() < 90 + trait(grove.id, 4, 63) + noise_of(4, at, 3) / 16;
    return wooded ? Tile::forest : Tile::grass;
}

// White pans, each framed by a low rim of crystal; some hold brine.
Tile Scenery::saltglass_basin(Vec2i at, int strength) const {
    Cell pan = cell_of(0, at, 42);
    int mood = noise_of(6, at, 8);  // from open flats to a maze of rims
    int rims = mood > 160 ? 5 : mood > -160 ? 3 : 1;
    bool rim = pan.edge() < 15 && static_cast<int>(pan.border() % 5) < rims && pan.along() > 44;
    if (rim && strength > 60) return Tile::rock;
    if (pan.id % 4 == 0 && pan.near() < 100 + trait(pan.id, 8, 63) + noise_of(1, at, 4) / 16)
        return Tile::water;
    Cell shard = cell_of(2, at, 9);
    if (noise_of(3, at, 6) > 110 && shard.id % 3 == 0 && shard.near() < 19 && strength > 60)
        return Tile::rock;
    return noise_of(4, at, 5) + noise_of(5, at, 3) / 3 > 330 ? Tile::forest : Tile::grass;
}

// Parallel ridges, all leaning the same way, broken by passes.
Tile Scenery::thunderbreak_ridge(Vec2i at, int strength) const {
    constexpr int spacing = 46 * 16;
    int across = (at.x * 3 + at.y * 5) * 16 / 6 + noise_of(0, at, 6) / 4 + noise_of(1, at, 4) / 14;
    int width = realm_.mountain_passes() ? 300 : 110, row = floor_div(across, spacing);
    int saddle = noise(realm_.salt(Chance::scenery, 2) + static_cast<std::uint32_t>(row), at.x - at.y, 0, 6);
    bool ridge = floor_mod(across, spacing) < width * strength / 256 - std::max(0, saddle - 150);
    if (ridge && saddle < 330) return Tile::rock;
    return noise_of(3, at, 5) + noise_of(4, at, 3) / 3 > 170 ? Tile::forest : Tile::grass;
}

// Where stars fell: craters whose rims are open on a few sides, with shards around and between them.
Tile Scenery::hollow_star_expanse(Vec2i at, int strength) const {
    Cell fall = cell_of(0, at, 46);
    int mood = noise_of(4, at, 8);  // craters are larger in some areas than in others
    int radius = 120 + trait(fall.id, 0, 127) + mood / 10 + noise_of(1, at, 4) / 24;
    if (radius > 110 && fall.near() < radius) {
        int rim = 28 + trait(fall.id, 8, 15) + std::max(0, mood / 20);
        if (fall.near() <= radius - rim)
            return fall.near() < radius / 3 && fall.id % 3 == 0 ? Tile::water : Tile::grass;
        Vec2i off = fall.offset(), far = glm::abs(off);
        int octant = (off.x > 0) | (off.y > 0) << 1 | (far.x > far.y) << 2;
        bool breach = (fall.id >> 16 >> octant & 1) && std::abs(far.x - far.y) > 4;
        return !breach && strength > 100 ? Tile::rock : Tile::grass;
    }
    Cell shard = cell_of(2, at, 11);
    bool strewn = fall.near() < radius + 90 || noise_of(5, at, 6) > 80;
    if (strewn && shard.id % 3 == 0 && shard.near() < 18 && strength > 100) return Tile::rock;
    return noise_of(3, at, 5) + noise_of(6, at, 3) / 3 > 150 ? Tile::forest : Tile::grass;
}

}
