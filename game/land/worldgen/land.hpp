#pragma once

#include "game/land/worldgen/scenery.hpp"
#include "game/land/worldgen/waters.hpp"

#include <memory>
#include <mutex>

namespace qf::worldgen {

// A cache of ground that was generated recently, in squares. Chunks read a strip of their neighbours, so all
// generators of a world share it.
class GroundCache {
public:
    static constexpr int side = 16;  // tiles
    using Square = std::array<Tile, side * side>;

    template <class Work>
    Square operator()(Vec2i corner, Work&& lay) {
        {
            std::lock_guard lock(guard_);
            if (auto known = squares_.find(packed(corner)); known != squares_.end()) return known->second;
        }
        const Square square = lay();
        std::lock_guard lock(guard_);
        if (squares_.size() > 6000) squares_.clear();
        squares_.emplace(packed(corner), square);
        return square;
    }

private:
    std::mutex guard_;
    std::unordered_map<std::uint64_t, Square> squares_;
};

// The ground of every tile before roads and paths: nature, and the oldest buildings.
class Land {
public:
    Land(Atlas& atlas, std::shared_ptr<GroundCache> ground_cache);

    // A chunk with a strip of its neighbours on all sides, row by row.
    static constexpr int apron = GroundCache::side, span = chunk_side + 2 * apron;
    using Ground = std::array<Tile, span * span>;
    Ground lay(Vec2i chunk);

private:
    struct Glade {  // ground kept open
        Vec2i at;
        int radius;
    };
    struct Surveyed {
        Biome biome, land;
        bool bridge;
    };
    static constexpr int reach = 5;  // width of the surveyed square, in chunks

    void survey(Vec2i chunk);
    void keep_open(Vec2i chunk);
    const Surveyed& surveyed(Vec2i chunk) const {
        return surveyed_[static_cast<std::size_t>((chunk.y - low_.y) * reach + chunk.x - low_.x)];
    }

    Tile tile(Vec2i at);
    Tile dry_land(Vec2i at, Vec2i warped, int bend, int sway, int depth) const;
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
    std::shared_ptr<GroundCache> ground_cache_;
    Scenery scenery_;
    Waters waters_;
    Vec2i pass_chunk_ = Countries::nowhere;
    Vec2i low_{0, 0};
    std::array<Surveyed, reach * reach> surveyed_{};
    std::vector<Glade> glades_;

    // The relief changes slowly, so it is only computed at every eighth tile.
    static constexpr int crest_step = 8, crest_span = span / crest_step + 1;
    Vec2i crest_low_{0, 0};
    std::array<int, crest_span * crest_span> crests_{};
    std::size_t crest_index(Vec2i step) const {
        return static_cast<std::size_t>((step.y - crest_low_.y) * crest_span + step.x - crest_low_.x);
    }
};

}
