#include "game/land/worldgen/draft.hpp"

// Connects every open tile to the rest of the world.
//
// Inside a chunk, all gates are connected to one hub. Gates connect neighbouring chunks, except at sea and
// along mountain ranges. Ground without a gate that continues across a border is connected by one of the two
// neighbours, and both know by which. Where a river's ford is farther downstream, the chunk there connects
// the far bank in the same way.
namespace qf::worldgen {

namespace {

class Joining {
public:
    Joining(const Atlas& atlas, Draft& draft) : atlas_(atlas), draft_(draft), map_(draft.map) {}

    void join_all() {
        if (std::none_of(sides.begin(), sides.end(), [&](Side side) { return edge(side).gate >= 0; })) {
            wash_islets();
            return;
        }
        std::optional<Vec2i> hub = draft_.hub && map_.open(*draft_.hub) ? draft_.hub : largest_region();
        if (!hub) return;  // open sea
        reach(*hub);
        for (Side side : sides)
            if (edge(side).gate >= 0 && edge(side).downstream) join(doorstep(side, edge(side).gate));
        shared_ford_ = std::any_of(sides.begin(), sides.end(),
                                   [&](Side side) { return edge(side).gate >= 0 && edge(side).downstream; });
        for (Side side : sides)
            if (edge(side).gate >= 0) need(doorstep(side, edge(side).gate));
        for (Side side : sides)
            for (int i = 0; i < chunk_side; ++i)
                if (edge(side).ours >> i & 1) need(doorstep(side, i));
        for (const SightRecord& sight : draft_.sights) open_sight(sight);
        while (fill_hollows()) {
        }
    }

private:
    using Region = ChunkMap::Region;
    const Edge& edge(Side side) const { return draft_.edges[side]; }

    // Whether a region touches a border where `duty` says who must connect it: this chunk (`ours`) or the
    // neighbour (`theirs`).
    bool leans(const Region& region, std::uint64_t Edge::* duty, bool only_downstream = false) const {
        auto open = [&](Side side, int along) {
            return (!only_downstream || edge(side).downstream) && (edge(side).*duty >> along & 1) != 0;
        };
        return std::any_of(region.begin(), region.end(), [&](std::uint16_t index) {
            Vec2i at = ChunkMap::at(index);
            return (at.x == 0 && open(west, at.y)) || (at.x == chunk_side - 1 && open(east, at.y)) ||
                   (at.y == 0 && open(north, at.x)) || (at.y == chunk_side - 1 && open(south, at.x));
        });
    }

    // A chunk at sea has no gates. Its capes are connected by the neighbour farther inland. Other land is
    // connected to the capes if a neighbour relies on it, and otherwise becomes water.
    void wash_islets() {
        ChunkMap::Marks seen{};
        std::vector<Region> loose;
        bool cape = false;
        for (std::size_t i = 0; i < chunk_area; ++i) {
            if (seen[i] || !walkable_tile(map_.tiles[i])) continue;
            Region region = map_.flood_fill(i, seen);
            if (leans(region, &Edge::theirs))
                cape = true, reach(ChunkMap::at(i));
            else
                loose.push_back(std::move(region));
        }
        for (const Region& region : loose) {
            if (cape && leans(region, &Edge::ours))
                join(ChunkMap::at(region[0]));
            else
                fill(region, Tile::water);
        }
    }

    std::optional<Vec2i> largest_region() const {
        ChunkMap::Marks seen{};
        std::optional<Vec2i> best;
        std::size_t most = 0;
        for (std::size_t i = 0; i < chunk_area; ++i) {
            if (seen[i] || !walkable_tile(map_.tiles[i])) continue;
            std::size_t size = map_.flood_fill(i, seen).size();
            if (size > most) most = size, best = ChunkMap::at(i);
        }
        return best;
    }

    void fill(const Region& region, Tile with) {
        for (std::uint16_t index : region) map_.tiles[index] = with;
    }

    void reach(Vec2i from) {
        if (!reached_[ChunkMap::index(from)]) map_.flood_fill(ChunkMap::index(from), reached_);
    }

    // Connects a tile, unless it is on a bank that the chunk downstream connects.
    void need(Vec2i from) {
        if (shared_ford_ && map_.open(from) && !reached_[ChunkMap::index(from)]) {
            ChunkMap::Marks seen{};
            Region region = map_.flood_fill(ChunkMap::index(from), seen);
            if (leans(region, &Edge::theirs, true)) {
                for (std::uint16_t index : region) reached_[index] = true;
                return;
            }
        }
        join(from);
    }

    // Makes sure that a sight can be reached.
    void open_sight(const SightRecord& sight) {
        const int reach = sight.size / 2;
        std::optional<Vec2i> inside;
        for (int y = sight.y - reach; y <= sight.y + reach; ++y)
            for (int x = sight.x - reach; x <= sight.x + reach; ++x) {
                if (!map_.open({x, y})) continue;
                if (reached_[ChunkMap::index({x, y})]) return;
                inside = Vec2i{x, y};
            }
        if (inside) need(*inside);
    }

    // Clears the cheapest path through rock, or builds a ford, from a tile to ground that is already
    // connected.
    void join(Vec2i from) {
        if (reached_[ChunkMap::index(from)]) return;
        auto cost = [&](Vec2i at) {
            Tile tile = map_[at];
            if (walkable_tile(tile)) return 3;
            if (tile == Tile::rock) return 12 + std::max(0, grain(Chance::hardness, at, 3) / 8);
            return tile == Tile::water ? 22 : 150;
        };
        std::vector<Vec2i> steps = map_.way(from, 4, reached_, cost);
        clear(steps, true);
        ChunkMap::Marks seen{};
        map_.flood_fill(ChunkMap::index(from), seen);
        if (!steps.empty() && !seen[ChunkMap::index(steps.back())])
            clear(steps, false);  // the curve led elsewhere: clear the straight path
        reach(from);
    }

    // Opens the blocked tiles of a path: an uneven passage through rock, or planks across water.
    void clear(const std::vector<Vec2i>& steps, bool crooked) {
        std::vector<Vec2i> blocked;
        for (std::size_t i = 0; i < steps.size(); ++i) {
            Vec2i at = steps[i];
            if (walkable_tile(map_[at])) continue;
            int from_end = static_cast<int>(std::min(i, steps.size() - 1 - i));
            int bend = crooked && map_[at] == Tile::rock ? std::min(5, from_end) : 0;
            Vec2i off{grain(Chance::pass_x, at, 4) * bend / 600, grain(Chance::pass_y, at, 4) * bend / 600};
            blocked.push_back(glm::clamp(at + off, Vec2i(0), Vec2i(chunk_side - 1)));
        }
        for (Vec2i at : blocked) open_around(at);
    }

    void open_around(Vec2i at) {
        if (map_[at] >= Tile::keep_wall)
            map_[at] = map_[at] == Tile::temple_wall ? Tile::temple_floor : Tile::keep_floor;
        for (int j = -2; j <= 2; ++j)
            for (int i = -2; i <= 2; ++i) {
                Vec2i beside = at + Vec2i{i, j};
                if (!ChunkMap::inside(beside) || std::abs(i * j) == 4) continue;
                bool core = std::abs(i) < 2 && std::abs(j) < 2;
                Tile& tile = map_[beside];
                if (tile == Tile::water && core)
                    tile = Tile::road;
                else if (tile == Tile::rock && (core || grain(Chance::rubble, beside, 3) > 60))
                    tile = Tile::grass;
            }
    }

    // Connects what is still separate, and fills what is too small to matter. Returns true if it had to open
    // a path, which may leave small hollows.
    bool fill_hollows() {
        bool opened = false;
        ChunkMap::Marks seen = reached_;
        for (std::size_t i = 0; i < chunk_area; ++i) {
            if (seen[i] || !walkable_tile(map_.tiles[i])) continue;
            Region region = map_.flood_fill(i, seen);
            if (leans(region, &Edge::theirs)) continue;
            if (region.size() < 30) {
                fill(region, lies_in_water(region) ? Tile::water : Tile::rock);
                continue;
            }
            join(ChunkMap::at(i));
            opened = true;
            for (std::size_t k = 0; k < chunk_area; ++k) seen[k] |= reached_[k];
        }
        return opened;
    }

    bool lies_in_water(const Region& region) const {
        int wet = 0;
        for (std::uint16_t index : region)
            for (Vec2i step : edge_neighbours) {
                Vec2i beside = ChunkMap::at(index) + step;
                if (ChunkMap::inside(beside) && !map_.open(beside))
                    wet += map_[beside] == Tile::water ? 1 : -1;
            }
        return wet > 0;
    }

    int grain(Chance use, Vec2i local, int scale) const {
        return draft_.grain(atlas_.realm, use, local, scale);
    }

    const Atlas& atlas_;
    Draft& draft_;
    ChunkMap& map_;
    ChunkMap::Marks reached_{};
    bool shared_ford_ = false;  // the chunk downstream connects ground that touches it
};

}

void join_everything(const Atlas& atlas, Draft& draft) { Joining(atlas, draft).join_all(); }

}
