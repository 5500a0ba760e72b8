/*
 * Works on the draft's map in place. It first settles the hub, then paves a short stub at each
 * gate, and then leads each stub along the cheapest way to any tile that is already joined.
 * Because joined_ grows with every road, later roads run into earlier ones instead of beside them.
 * The order therefore matters: the hub has to be marked before the first way is searched, and
 * highways come before trails.
 */
#include "game/world/trail_settlement.hpp"
#include "game/world/worldgen/built_ground.hpp"
#include "game/world/worldgen/draft.hpp"

// Draws the roads of a chunk: from every gate that has one to the place they lead to.
namespace qf::worldgen {

namespace {

class Paving {
public:
    Paving(Atlas& atlas, Draft& draft) : atlas_(atlas), draft_(draft), map_(draft.map) {}

    void draw() {
        draft_.hub = destination();
        std::vector<End> ends = pave_gates();
        if (ends.empty()) return;
        if (!draft_.hub && ends.size() == 2) {  // just passing through
            // The last gate's stub becomes the hub and leaves the list, so a single road runs from
            // one gate to the other.
            draft_.hub = ends.back().at;
            ends.pop_back();
        }
        if (!draft_.hub) draft_.hub = crossroads();
        joined_[ChunkMap::index(*draft_.hub)] = true;
        // Joining the road tiles of the natural land lets a gate's road end at the nearest of them
        // instead of going on to the hub.
        if (draft_.key == Vec2i{1, 0})  // its road is part of the land
            for (std::size_t i = 0; i < chunk_area; ++i)
                joined_[i] |= draft_.natural(ChunkMap::at(i)) == Tile::road;
        for (const End& end : ends) lead(end.at, end.road);
        if (draft_.key == Vec2i{0, 0}) {  // south from the start, past the first herbs
            for (int y = 1; y < 15; ++y) pave({1, y}, Road::highway);
            lead({1, 15}, Road::highway);
        }
    }

private:
    struct End {
        Vec2i at;
        Road road;
    };

    // The fixed chunks come first, then a lair, an arena and a settlement; the first match wins.
    // With no match, draw() picks the hub itself.
    std::optional<Vec2i> destination() const {
        const Realm& realm = atlas_.realm;
        if (draft_.key == Vec2i{0, 0}) return Vec2i{realm.hamlet.x, realm.hamlet.road_y};
        if (draft_.key == Vec2i{1, 0}) return Vec2i{20, march_road(20)};
        if (draft_.key == Vec2i{1, -1}) return Vec2i{realm.town.x, realm.town.y + 2};
        if (draft_.lair) return *draft_.lair + Vec2i{0, 2};
        if (const Arena* arena = atlas_.regions.arena(draft_.key)) return arena->tile;
        if (atlas_.countries.has_settlement(draft_.key))
            return TrailSettlement::preferred_center(draft_.key, realm.seed());
        return std::nullopt;
    }

    std::vector<End> pave_gates() {
        std::vector<End> ends;
        for (Road road : {Road::highway, Road::trail})
            for (Side side : sides) {
                const Edge& edge = draft_.edges[side];
                if (edge.gate < 0 || edge.road != road) continue;
                Vec2i step = doorstep(side, edge.gate);
                // The four tiles inside a gate are paved as highway even for a trail, so the
                // passage has its full width at the chunk's border.
                for (int i = 0; i < 4; ++i) pave(step + inward[side] * i, Road::highway);
                ends.push_back({step + inward[side] * 3, road});
            }
        return ends;
    }

    // Open ground near the middle, where three roads can meet.
    Vec2i crossroads() const {
        Vec2i chosen{32, 32};
        int best = 1 << 30;
        for (int y = 18; y <= 46; y += 2)
            for (int x = 18; x <= 46; x += 2) {
                // Distance from the middle plus 9 for each blocked one of 25 samples. A spot 4
                // tiles aside with one blocked sample costs 13 and beats the middle with three,
                // which costs 27. On a tie, the first one found stays.
                int toll = std::abs(x - 32) + std::abs(y - 32);
                for (int j = -4; j <= 4; j += 2)
                    for (int i = -4; i <= 4; i += 2)
                        toll += _walkable_tile(draft_.natural({x + i, y + j})) ? 0 : 9;
                if (toll < best) best = toll, chosen = {x, y};
            }
        return chosen;
    }

    void lead(Vec2i from, Road road) {
        std::vector<Vec2i> steps = map_.way(from, 8, joined_, [&](Vec2i at) { return toll(at); });
        int count = static_cast<int>(steps.size());
        for (int i = 0; i < count; ++i) {  // round the corners
            // A weighted mean of the steps around this one. With reach 2 the weights are 1, 2, 3,
            // 2, 1, which add up to 9, the square of 3. At both ends the reach is 0, so the road
            // still begins and ends exactly where it should.
            int reach = std::min({7, i, count - 1 - i}), weight = (reach + 1) * (reach + 1);
            Vec2i sum{0, 0};
            for (int k = -reach; k <= reach; ++k)
                sum += steps[static_cast<std::size_t>(i + k)] * (reach + 1 - std::abs(k));
            Vec2i at = (sum + weight / 2) / weight;
            pave(at, road);
            // Marks both the rounded and the original tile, so that later roads can join at
            // either.
            joined_[ChunkMap::index(at)] = joined_[ChunkMap::index(steps[static_cast<std::size_t>(i)])] =
                true;
        }
    }

    int toll(Vec2i at) const {
        Tile tile = map_[at];
        if (tile > Tile::road || spared(at)) return 600;
        // Between 0 and 28, so every toll stays positive while roads bend a little. The dearest
        // open ground costs 80 + 28 = 108, far below the 600 for built or spared tiles.
        int wander = std::clamp(draft_.grain(atlas_.realm, Chance::road_wander, at, 4) / 32, -14, 14) + 14;
        switch (tile) {
            case Tile::grass: return 9 + wander;
            case Tile::forest: return 12 + wander;
            case Tile::road: return 5 + wander;
            case Tile::rock: return 60 + wander;
            default: return 80 + wander;
        }
    }

    // No road here: a house stands beside the bridge, and the first herbs grow beside the start.
    bool spared(Vec2i at) const {
        if (draft_.key == Vec2i{0, 0}) return TileRect{5, 0, 8, 10}.contains(at);
        return TileRect{37, 33, 10, 5}.contains(at) && atlas_.roads.bridge(draft_.key);
    }

    // Three tiles wide; the edges of a trail are worn away.
    void pave(Vec2i at, Road road) {
        for (int j = -1; j <= 1; ++j) {
            for (int i = -1; i <= 1; ++i) {
                Vec2i beside = at + Vec2i{i, j};
                if (!ChunkMap::inside(beside) || map_[beside] > Tile::road || spared(beside)) continue;
                Tile& tile = map_[beside];
                // A trail loses its upper and left edges at each step, and others where the grain
                // is low, though the next step may still pave the same tile.
                bool worn =
                    road == Road::trail &&
                    (i < 0 || j < 0 || draft_.grain(atlas_.realm, Chance::road_wear, beside, 3) < -260);
                // Water turns into road even on a worn edge, so crossings keep their full width.
                // Worn rock becomes grass, and other worn ground stays as it is.
                if (tile == Tile::water || !worn)
                    tile = Tile::road;
                else if (tile == Tile::rock)
                    tile = Tile::grass;
            }
        }
    }

    Atlas& atlas_;
    Draft& draft_;
    ChunkMap& map_;
    ChunkMap::Marks joined_{};
};

}

void draw_roads(Atlas& atlas, Draft& draft) { Paving(atlas, draft).draw(); }

}
