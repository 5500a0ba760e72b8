#pragma once

#include "game/land/worldgen/rivers.hpp"

namespace qf::worldgen {

enum class Road : std::uint8_t { none, trail, highway };

// A border between two chunks: the eastern or southern one of `chunk`.
struct Border {
    Vec2i chunk{0, 0};
    bool south = false;
    Vec2i other() const { return chunk + (south ? Vec2i{0, 1} : Vec2i{1, 0}); }
    bool operator==(const Border& border) const { return chunk == border.chunk && south == border.south; }
};

// Which borders roads cross, and which are closed. Highways connect the settlements of neighbouring blocks,
// trails lead to lairs and arenas, and walls along mountain ranges leave only a few passes.
class Roads {
public:
    Roads(const Realm& realm, const Relief& relief, const Regions& regions, Seas& seas, Countries& countries,
          Rivers& rivers)
        : realm_(realm),
          relief_(relief),
          regions_(regions),
          seas_(seas),
          countries_(countries),
          rivers_(rivers) {}

    Road across(const Border& border);
    bool walled(const Border& border);
    bool bridge(Vec2i chunk);  // whether a road leaves this marches chunk over a bridge with parapets

    // The next chunk down a river if its ford serves this one too, otherwise `nowhere`. Rivers never run in
    // circles, so one of the chunks always has the ford.
    Vec2i shared_ford(Vec2i chunk);

private:
    struct Step {
        Border border;
        Road road;
    };
    const std::vector<Step>& roads_of(Vec2i block);
    void lead(Vec2i from, Vec2i to, Road road, std::vector<Step>& steps);
    Vec2i climb(Vec2i corner);

    const Realm& realm_;
    const Relief& relief_;
    const Regions& regions_;
    Seas& seas_;
    Countries& countries_;
    Rivers& rivers_;
    Cache<std::vector<Step>> roads_;
    Cache<Vec2i> climbs_;
};

}
