#pragma once

#include "game/land/worldgen/countries.hpp"

namespace qf::worldgen {

// A stretch of river between two springs, in world tiles. Half its width is in sixteenths of a tile.
struct Reach {
    Vec2i from{0, 0}, to{0, 0};
    int half_from = 0, half_to = 0;
};

// Every chunk has a spring, and its water flows to the lowest neighbouring spring until none is lower. So
// rivers only run downhill, join, widen, never cross, and end in a lake or the sea.
class Rivers {
public:
    Rivers(const Realm& realm, const Relief& relief, const Regions& regions, Seas& seas, Countries& countries)
        : realm_(realm), relief_(relief), regions_(regions), seas_(seas), countries_(countries) {}

    // Adds everything that may reach into the 3 by 3 chunks around `chunk`.
    void collect(Vec2i chunk, std::vector<Reach>& reaches, std::vector<Lake>& lakes);
    bool runs_from(Vec2i chunk) { return flow(chunk) >= river; }
    Vec2i downstream(Vec2i chunk);  // the chunk itself if the water stays there
    bool floods(Vec2i tile);        // whether a lake covers the tile

private:
    static constexpr int river = 7;  // the number of springs that make one
    void fill_hollow(Vec2i chunk, std::vector<Lake>& lakes);
    Vec2i spring(Vec2i chunk) const;
    int height(Vec2i chunk);
    int kept_dry(Vec2i chunk);
    int flow(Vec2i chunk);  // the number of springs whose water passes through this chunk
    int gather(Vec2i chunk, int depth);
    bool fed(Vec2i chunk);

    const Realm& realm_;
    const Relief& relief_;
    const Regions& regions_;
    Seas& seas_;
    Countries& countries_;
    Cache<int> heights_, flows_;
    Cache<Vec2i> downs_;
};

}
