#pragma once

#include "game/land/chunk.hpp"

#include <map>
#include <set>
#include <string>

namespace qf {

// The gate of every keep. Its tiles count as floor while it is open.
constexpr std::string_view duduzivor_gate = "core.entrance.duduzivor_keep";

constexpr Vec2 keep_bridge{1912, 488};  // in front of the first keep, where a giant lies

// A keep's entrance in world pixels.
struct GuardedEntranceRecord {
    GuardedEntranceRecord(const KeepSite& site, Vec2i chunk);
    std::string id;
    Vec2 gate, guardian, boss, temple_boss;
    Rect guardian_territory, boss_territory, temple_territory;
};

// All keeps and temples that have ever been loaded, with the current state of their walls. They separate
// guardians from hunters even while the chunk isn't loaded.
class GuardedGrounds {
public:
    bool remember(Chunk& chunk);  // true if its landings are open: then it has changed its tiles

    bool is_open(std::string_view gate) const { return opened_.find(gate) != opened_.end(); }
    bool set_open(std::string_view gate, bool open);  // false: nothing changed
    const Tiles* tiles(Vec2i chunk) const;

    bool path_blocked(Vec2 from, Vec2 to, const Rect& barrier) const;

private:
    struct Key {
        bool operator()(Vec2i a, Vec2i b) const { return a.x != b.x ? a.x < b.x : a.y < b.y; }
    };
    struct Ground {
        Tiles now;
        std::optional<Tiles> closed;  // of a keep with landings: its generated tiles
    };
    void set_landings(Ground& ground) const;

    std::set<std::string, std::less<>> opened_;
    std::map<Vec2i, Ground, Key> grounds_;
};

// Stairs over a keep's wall, opened with its gate: 2 tiles deep, with wall behind them and floor in front.
constexpr std::array<TileRect, 5> keep_landings = {TileRect{11, 9, 3, 2}, TileRect{32, 9, 3, 2},
                                                   TileRect{50, 9, 3, 2}, TileRect{9, 25, 2, 3},
                                                   TileRect{9, 37, 2, 3}};
bool supports_keep_landings(const Tiles& tiles);

}
