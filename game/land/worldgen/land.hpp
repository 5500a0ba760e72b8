#pragma once

#include "game/land/worldgen/scenery.hpp"
#include "game/land/worldgen/waters.hpp"

namespace qf::worldgen {

// What nature, and the oldest builders, put on every tile, before roads and paths.
class Land {
public:
    explicit Land(Atlas& atlas);

    // Row by row, for at most 2 by 2 chunks. A tile does not depend on the rectangle that is asked for.
    void lay(const TileRect& area, Tile* out);

private:
    struct Glade {  // ground kept open
        Vec2i at;
        int radius;
    };
    struct Surveyed {
        Biome biome, land;
        bool bridge;
    };
    static constexpr int reach = 5;  // chunks along the surveyed square

    void survey(const TileRect& area);
    void survey_relief(const TileRect& area);
    void keep_open(Vec2i chunk);
    const Surveyed& surveyed(Vec2i chunk) const {
        return surveyed_[static_cast<std::size_t>((chunk.y - low_.y) * reach + chunk.x - low_.x)];
    }

    Tile tile(Vec2i at);
    bool on_spine(Vec2i at, int bend) const;
    struct Character {
        Biome biome;
        int strength;
    };
    Character character(Vec2i warped) const;
    int crag(Vec2i chunk, Vec2i local) const;
    Tile beside_bridge(Vec2i chunk, Vec2i local, int bend, Tile natural) const;
    Tile first_bridge(Vec2i local, Tile natural) const;

    Atlas& atlas_;
    Scenery scenery_;
    Waters waters_;
    Vec2i pass_chunk_ = Countries::nowhere;
    Vec2i low_{0, 0};
    std::array<Surveyed, reach * reach> surveyed_{};
    std::vector<Glade> glades_;

    // The relief changes slowly: it is asked for at every eighth tile.
    static constexpr int crest_step = 8, crest_span = 3 * chunk_side / crest_step;
    Vec2i crest_low_{0, 0};
    std::array<int, crest_span * crest_span> crests_{};
    std::size_t crest_index(Vec2i step) const {
        return static_cast<std::size_t>((step.y - crest_low_.y) * crest_span + step.x - crest_low_.x);
    }
};

}
