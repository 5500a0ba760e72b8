/*
 * Lays a chunk's roads over its ground and, where the chunk has a settlement, settles which yard
 * they lead to. draw_roads picks a yard, clears it and runs a fresh Paving over the draft, and
 * repeats this if the finished roads change which yard would be picked. Within a run, the spared
 * rectangles are gathered first, because path costs and paving both consult them. Then the gates
 * are paved, a hub is fixed, and each gate's road is led to tiles already marked as joined, so
 * later roads can merge into earlier ones.
 */
#include "game/land/settle.hpp"
#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/draft.hpp"

// Draws the roads of a chunk: from every gate that has one to the place they lead to.
namespace qf::worldgen {

namespace {

// Open ground near the middle, where three roads can meet.
Vec2i crossroads(const Draft& draft) {
    // Each candidate pays its distance from (32, 32) plus 9 for every blocked tile among 25
    // samples, spread over the 9 by 9 tiles around it. With two blocked samples the middle costs
    // 18, so a clear spot at (36, 36), which costs 8, wins. On a tie the first one found stays.
    Vec2i chosen{32, 32};
    int best = 1 << 30;
    for (int y = 18; y <= 46; y += 2)
        for (int x = 18; x <= 46; x += 2) {
            int cost = std::abs(x - 32) + std::abs(y - 32);
            for (int j = -4; j <= 4; j += 2)
                for (int i = -4; i <= 4; i += 2) cost += walkable_tile(draft.natural({x + i, y + j})) ? 0 : 9;
            if (cost < best) best = cost, chosen = {x, y};
        }
    return chosen;
}

// The place that the world will choose for the chunk's trail settlement, given the ground so far.
std::optional<Vec2i> best_yard(const Realm& realm, const Draft& draft) {
    // The hamlet's plot, with five tiles around it, is off limits; other chunks reserve nothing.
    const TileRect reserved = draft.key == Vec2i{0, 0} ? realm.hamlet.plot().grown(5) : TileRect{};
    return trail_settlement::pick_site(draft.key, realm.seed(), draft.map.tiles, reserved, {});
}

// The yard must be set. The clearing's rectangle is relative to it, so it may start at negative
// offsets.
void clear_yard(Draft& draft) {
    const TileRect& plot = trail_settlement::clearing;
    for (int y = plot.y; y < plot.bottom(); ++y)
        for (int x = plot.x; x < plot.right(); ++x) draft.map[*draft.yard + Vec2i{x, y}] = Tile::grass;
}

// One drawing pass. The marks and spared rectangles pile up during draw(), so a repeated drawing
// needs a new object.
class Paving {
public:
    Paving(Atlas& atlas, Draft& draft) : atlas_(atlas), draft_(draft), map_(draft.map) {}

    void draw() {
        spare_houses();
        // Set anew in each pass, so a hub left in the draft by an earlier pass has no effect.
        draft_.hub = destination();
        std::vector<End> ends = pave_gates();
        if (ends.empty()) return;
        // Highways come before trails in the list. With one of each, the trail's end becomes the
        // hub and the highway's end is led to it, so the whole stretch is a highway.
        if (!draft_.hub && ends.size() == 2) {  // the road only passes through
            draft_.hub = ends.back().at;
            ends.pop_back();
        }
        if (!draft_.hub) draft_.hub = crossroads(draft_);
        // The marks are the goals of the path search, so the hub needs one before the first call
        // of lead().
        joined_[ChunkMap::index(*draft_.hub)] = true;
        if (draft_.key == Vec2i{1, 0})  // its road is part of the land
            for (std::size_t i = 0; i < chunk_area; ++i)
                joined_[i] |= draft_.natural(ChunkMap::at(i)) == Tile::road;
        for (const End& end : ends) lead(end.at, end.road);
        if (draft_.key == Vec2i{0, 0}) {
            lead(atlas_.realm.landing.road_head(), Road::highway);
            if (draft_.yard) lead(*draft_.yard, Road::trail);
        }
    }

private:
    struct End {
        Vec2i at;
        Road road;
    };

    // Roads don't pass under a house, behind its roof, or between the houses of a group.
    void spare_houses() {
        const Realm& realm = atlas_.realm;
        if (draft_.key == Vec2i{0, 0}) {
            spared_.push_back(realm.landing.first_herbs());
            Rect both;
            for (const HouseFront& house : houses_of(realm.hamlet))
                both = joined(both, HousePlan(house).hides());
            spare(both);
        }
        if (draft_.key == Vec2i{1, -1}) {
            for (const HouseFront& house : houses_of(realm.town)) spare(HousePlan(house).hides());
            spared_.push_back({realm.town.x - 1, realm.town.y - 2, 3, 2});  // the well
        }
        if (atlas_.roads.bridge(draft_.key)) {
            spared_.push_back(roadside_roof);
            for (int y : {bridge_deck.y - 4, bridge_deck.bottom()})  // otherwise roads fill the water there
                spared_.push_back({bridge_deck.x + 1, y, 15, 4});
        }
        if (draft_.yard) {
            TileRect houses = trail_settlement::houses;
            houses.x += draft_.yard->x, houses.y += draft_.yard->y;
            spared_.push_back(houses);
        }
    }

    void spare(const Rect& ground) {
        // Converts world coordinates to tiles of this chunk. The tile that holds the end counts
        // too, hence the 1: from tile 4 to tile 7 the size is 4.
        const Vec2i first = first_tile(draft_.key), low = tile_of(ground.pos) - first,
                    size = tile_of(ground.end()) - first - low + 1;
        spared_.push_back({low.x, low.y, size.x, size.y});
    }

    // The first match wins: fixed places, then a lair, an arena and the yard. When it is empty,
    // draw() chooses a hub itself.
    std::optional<Vec2i> destination() const {
        const Realm& realm = atlas_.realm;
        if (draft_.key == Vec2i{0, 0}) return Vec2i{realm.hamlet.x, realm.hamlet.road_y};
        if (draft_.key == Vec2i{1, 0}) return Vec2i{20, march_road(20)};
        if (draft_.key == Vec2i{1, -1}) return Vec2i{realm.town.x, realm.town.y + 2};
        if (draft_.lair) return *draft_.lair + Vec2i{0, 2};
        if (const Arena* arena = atlas_.regions.arena(draft_.key)) return arena->tile;
        return draft_.yard;
    }

    std::vector<End> pave_gates() {
        std::vector<End> ends;
        for (Road road : {Road::highway, Road::trail})
            for (Side side : sides) {
                const Edge& edge = draft_.edges[side];
                if (edge.gate < 0 || edge.road != road) continue;
                Vec2i step = doorstep(side, edge.gate);
                // The first four tiles inside a gate have full width even on a trail, and the path
                // starts from the last of them.
                for (int i = 0; i < 4; ++i) pave(step + inward[side] * i, Road::highway);
                const bool over_bridge = side == east && atlas_.roads.bridge(draft_.key);
                ends.push_back({over_bridge ? bridge_foot : step + inward[side] * 3, road});
            }
        return ends;
    }

    // Finds the cheapest way to a joined tile, smooths it and paves it. Each finished tile is
    // marked, so the next road may end there.
    void lead(Vec2i from, Road road) {
        std::vector<Vec2i> steps = map_.way(from, 8, joined_, [&](Vec2i at) { return cost(at); });
        int count = static_cast<int>(steps.size());
        Vec2i last = from;
        pave(from, road);
        for (int i = 0; i < count; ++i) {  // round the corners
            // A weighted mean of the steps nearby: a reach of 2 gives the weights 1, 2, 3, 2, 1,
            // with the sum 9. The reach shrinks to 0 at both ends, so the road still begins and
            // ends exactly on the path.
            int reach = std::min({7, i, count - 1 - i}), weight = (reach + 1) * (reach + 1);
            Vec2i sum{0, 0}, step = steps[static_cast<std::size_t>(i)];
            for (int k = -reach; k <= reach; ++k)
                sum += steps[static_cast<std::size_t>(i + k)] * (reach + 1 - std::abs(k));
            Vec2i at = (sum + weight / 2) / weight;
            // Averaging can cut a corner into spared ground; the unsmoothed step is used then.
            if (spared(at)) at = step;
            while (last != at) last = step_towards(at, last, road);
            joined_[ChunkMap::index(at)] = joined_[ChunkMap::index(step)] = true;
        }
    }

    // Paves the next step. A diagonal one also gets a corner tile, otherwise the road would be too narrow
    // there.
    Vec2i step_towards(Vec2i at, Vec2i last, Road road) {
        // From (7, 9) to (10, 10), the first step goes to (8, 10) and its corner is (8, 9). The
        // next two steps are straight and need none.
        const Vec2i way = glm::sign(at - last), corner = last + Vec2i{way.x, 0};
        if (way.x != 0 && way.y != 0 && !spared(corner) && map_[corner] < Tile::road)
            map_[corner] = Tile::road;
        pave(last + way, road);
        return last + way;
    }

    int cost(Vec2i at) const {
        Tile tile = map_[at];
        // Very expensive but not forbidden, so the search can still cross such ground; pave()
        // leaves these tiles as they are.
        if (tile > Tile::road || spared(at)) return 600;
        int narrow = beside_house(at) ? 40 : 0;
        // The noise adds 0 to 28, so a cost never falls below the tile's base. Grass thus costs 9
        // to 37, and 40 more beside spared ground, where a road would lack room for its full
        // width. Existing road has the lowest base, which draws roads together.
        int wander =
            narrow + std::clamp(draft_.grain(atlas_.realm, Chance::road_wander, at, 4) / 32, -14, 14) + 14;
        switch (tile) {
            case Tile::grass: return 9 + wander;
            case Tile::forest: return 12 + wander;
            case Tile::road: return 5 + wander;
            case Tile::rock: return 60 + wander;
            default: return 80 + wander;
        }
    }

    bool spared(Vec2i at) const {
        return std::ranges::any_of(spared_, [at](const TileRect& ground) { return ground.contains(at); });
    }
    bool beside_house(Vec2i at) const {
        return std::ranges::any_of(spared_,
                                   [at](const TileRect& ground) { return ground.grown(1).contains(at); });
    }

    // Three tiles wide. The edges of a trail are worn away, but two tiles are always left.
    void pave(Vec2i at, Road road) {
        for (int j = -1; j <= 1; ++j) {
            for (int i = -1; i <= 1; ++i) {
                Vec2i beside = at + Vec2i{i, j};
                // Relies on the order of the Tile values: those after road are kept.
                if (!ChunkMap::inside(beside) || map_[beside] > Tile::road || spared(beside)) continue;
                Tile& tile = map_[beside];
                // On a trail the row above and the column to the left are worn, and the lower
                // right corner is where the noise is low. The middle, its right and its lower
                // neighbour remain.
                bool worn = road == Road::trail &&
                            (i < 0 || j < 0 ||
                             (i + j == 2 && draft_.grain(atlas_.realm, Chance::road_wear, beside, 3) < -260));
                // Water is paved even at a worn edge, and rock there becomes grass, so the trail
                // isn't hemmed in. Other worn tiles keep their ground.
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
    std::vector<TileRect> spared_;
};

}

void draw_roads(Atlas& atlas, Draft& draft) {
    // Without a settlement, or with an arena, there is no yard to settle and one pass is enough.
    if (!atlas.countries.has_settlement(draft.key) || atlas.regions.arena(draft.key))
        return Paving(atlas, draft).draw();
    const Tiles natural = draft.map.tiles;
    std::ranges::replace(draft.map.tiles, Tile::forest, Tile::grass);  // trees don't rule out a plot
    draft.yard = best_yard(atlas.realm, draft);
    if (!draft.yard && !atlas.seas.at_sea(draft.key))
        draft.yard = crossroads(draft);  // clear_yard will make room there
    // Each pass starts from the saved ground, trees included, so roads to a rejected yard leave no
    // trace. If no yard is found after a pass, the next one draws without a yard and ends the
    // loop.
    for (int again = 0; again < 3; ++again) {
        draft.map.tiles = natural;
        if (draft.yard) clear_yard(draft);
        Paving(atlas, draft).draw();
        const std::optional<Vec2i> yard = best_yard(atlas.realm, draft);
        if (!draft.yard || yard == draft.yard) return;
        draft.yard = yard;  // a road through water or rock has opened a better plot
    }
}

}
