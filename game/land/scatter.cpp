/*
 * Fills the free ground of a settled chunk with shelters, ruins and plants, deciding by random
 * numbers that belong to world tiles. Scatter first notes which plots are taken, then everything()
 * adds things from the largest to the smallest, each step avoiding what stands already. Things to
 * look at go into the chunk's dressing, houses into its house list. Only at the end do ruins and
 * boulders become solid ground, and props that would close a way are dropped again.
 */
#include "game/land/scatter.hpp"

#include "engine/base/hash.hpp"
#include "game/content/hunt_biomes.hpp"
#include "game/land/fen_ruins.hpp"
#include "game/land/groves.hpp"
#include "game/land/settle.hpp"
#include "game/land/solid_ruins.hpp"
#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/yards.hpp"

namespace qf {

namespace {

constexpr Vec2 start{0, 0};  // where hunters enter a world: there must be room to see and move
// In pixels, around the start: nothing grows within the first distance, and fen ruins and lone
// trees keep to the second.
constexpr float open_start = 48, ruinless_start = 96;
constexpr Vec2i roadside_chunk{1, 0}, roadside_tile = worldgen::roadside_house;
// Covers tiles 22 to 42 in both directions.
constexpr TileRect arena_ground{22, 22, 21, 21};

// Lives for a single call and changes the chunk in place. The settlements must be built before,
// because their houses and plots decide what is still free.
class Scatter {
public:
    Scatter(Chunk& chunk, std::uint32_t seed)
        : chunk_(chunk),
          seed_(seed),
          profile_(biomes::profile(chunk.biome)),
          first_(first_tile(chunk.key)),
          fen_(chunk.biome == Biome::gloamfen),
          marches_(chunk.biome == Biome::vesper_marches),
          everbloom_(chunk.biome == Biome::everbloom_wilds) {
        if (chunk.market_hamlet) reserved_.push_back(chunk.market_hamlet->plot());
        if (chunk.frontier_town) reserved_.push_back(chunk.frontier_town->plot());
        if (chunk.dressing.arena) reserved_.push_back(arena_ground);
        if (marches_ && chunk.key == Vec2i{1, 0}) reserved_.push_back(worldgen::merchants_plot);
        // Kept apart from the other plots as well, because plant_grass leaves out this one but
        // does grow tufts on the others.
        if (chunk.trail_center) {
            trail_plot_ = trail_settlement::clearing;
            trail_plot_.x += chunk.trail_center->x, trail_plot_.y += chunk.trail_center->y;
            reserved_.push_back(trail_plot_);
        }
    }

    // Ruins come first, since place() keeps trees out of their clearings. Yards need all houses,
    // and plants need the yards. Lone trees stand on tufts, so grass comes before them.
    void everything() {
        if (fen_) place_ruins();
        // The roadside tile gets its turn before the scan, so that no chance shelter further up
        // can take its room.
        if (shelter_stands_at(roadside_tile)) place_shelter(roadside_tile);
        for_each_tile([&](Vec2i local) {
            if (local != roadside_tile && shelter_stands_at(local)) place_shelter(local);
        });
        yards_ = furnish_yards(chunk_);
        for_each_tile([&](Vec2i local) {
            if (std::optional<Prop> prop = prop_at(local)) place(*prop);
        });
        plant_grass();
        plant_lone_trees();
        for (const FenRuin& ruin : chunk_.dressing.ruins) block(solid_parts(ruin));
        // The test also adds foundations, so a prop that stays can push out a later one that comes
        // too close.
        std::erase_if(chunk_.dressing.props, [this](const Prop& prop) { return !block(solid_parts(prop)); });
    }

private:
    // Uses world coordinates, so that the pattern doesn't repeat from chunk to chunk. The world's
    // seed isn't part of it, unless a caller mixes it into the salt.
    float chance(Vec2i local, std::uint32_t salt) const {
        return static_cast<float>(chance_at(first_.x + local.x, first_.y + local.y, salt));
    }
    Tile tile(Vec2i local) const { return chunk_.tiles[static_cast<std::size_t>(index_in_chunk(local))]; }
    static int squared(Vec2i v) { return v.x * v.x + v.y * v.y; }

    bool is_reserved(Vec2i local) const {
        return std::any_of(reserved_.begin(), reserved_.end(),
                           [&](const TileRect& plot) { return plot.contains(local); });
    }
    bool entrance_within(Vec2i local, int tiles) const {
        return std::any_of(chunk_.entrances.begin(), chunk_.entrances.end(),
                           [&](const LairEntrance& entrance) {
                               // Compares squares, which needs no root. A tile at exactly the
                               // given distance is no longer within it.
                               return squared(Vec2i{entrance.x, entrance.y} - local) < tiles * tiles;
                           });
    }
    // Things there would hide hunters in front of the entrance.
    bool hides_entrance(Vec2i local) const {
        // An area of 9 x 10 tiles: 4 to each side of the entrance, and from its own row to 9 rows
        // below.
        constexpr int aside = 4, below = 9;
        return std::ranges::any_of(chunk_.entrances, [&](const LairEntrance& entrance) {
            const Vec2i from = local - Vec2i{entrance.x, entrance.y};
            return std::abs(from.x) <= aside && from.y >= 0 && from.y <= below;
        });
    }
    // Visits free, soft tiles row by row. The order counts: a shelter placed early can refuse a
    // later one, and the number of houses so far decides the next one's look.
    void for_each_tile(auto&& visit) const {
        for (int y = 0; y < chunk_side; ++y)
            for (int x = 0; x < chunk_side; ++x)
                if (Vec2i local{x, y}; is_soft(tile(local)) && !is_reserved(local) &&
                                       !entrance_within(local, 5) && !hides_entrance(local))
                    visit(local);
    }

    // Blocks the ground below ruins, if there is a way around them. Returns whether they can stay.
    bool block(const std::vector<Rect>& parts) {
        // Things without solid parts can stay anywhere.
        if (parts.empty()) return true;
        Rect around;
        for (const Rect& part : parts) around = joined(around, part);
        // The margin of one tile is the way around: all of it must be walkable, and no house or
        // other foundation may reach into it.
        around = around.grown(tile_size);
        const Vec2i low = tile_of(around.pos) - first_, high = tile_of(around.end()) - first_;
        for (int y = low.y; y <= high.y; ++y)
            for (int x = low.x; x <= high.x; ++x)
                if (!walkable_tile(chunk_.generated(Vec2i{x, y}))) return false;
        auto meets = [&](const Rect& built) { return built.overlaps(around); };
        if (std::ranges::any_of(chunk_.foundations, meets) ||
            std::ranges::any_of(chunk_.houses, meets, &HousePlan::bounds))
            return false;
        chunk_.foundations.insert(chunk_.foundations.end(), parts.begin(), parts.end());
        return true;
    }

    bool shelter_stands_at(Vec2i local) const {
        return marches_ && tile(local) == Tile::grass &&
               (local == roadside_tile || chance(local, 4177) > 0.999f);
    }

    void place_shelter(Vec2i local) {
        // Can be negative: chunk (-3, 1) without houses gives -1. floor_mod turns that into the
        // last look, where % would leave -1.
        int turn = chunk_.key.x + 2 * chunk_.key.y + static_cast<int>(chunk_.houses.size());
        constexpr Vec2 beside_deck{-24, 0};  // otherwise its roof would hide where the bridge begins
        const bool roadside = chunk_.key == roadside_chunk && local == roadside_tile,
                   at_bridge = chunk_.bridge && local == roadside_tile;
        HouseFront front{.place = foot_at(local) + (at_bridge && !roadside ? beside_deck : Vec2(0)),
                         .roadside = roadside,
                         .look = static_cast<std::uint8_t>(floor_mod(turn, house_looks))};
        // The roadside house is built without asking for room; its place is fixed.
        if (!front.roadside && !has_room(HousePlan(front), at_bridge)) return;
        build_house(chunk_, front);
        // Only reached if the house was really built.
        if (local == roadside_tile) chunk_.dressing.rooks = front.place + Vec2(-40, -19);
    }

    // A house needs soft ground, a few steps from any other house, from the start and from lair entrances,
    // and its roof must hide no road. The house at the bridge stands beside its deck.
    bool has_room(const HousePlan& house, bool at_bridge) const {
        // Covers the ground near the house and whatever its roof hides, so both must be free.
        const Rect ground = joined(house.near, house.hides());
        const Vec2i low = tile_of(ground.pos) - first_, high = tile_of(ground.end()) - first_;
        for (int y = low.y; y <= high.y; ++y)
            for (int x = low.x; x <= high.x; ++x) {
                Vec2i local{x, y};
                // The border check must come first, because tile() only knows tiles of this chunk.
                // A house that would reach into the next chunk is refused.
                if (local != glm::clamp(local, 0, chunk_side - 1) || is_reserved(local) ||
                    !(is_soft(tile(local)) || (at_bridge && tile(local) == Tile::road)))
                    return false;
            }
        constexpr float before_lair = 64;
        auto closes = [&](const LairEntrance& lair) {
            return house.near.grown(before_lair).contains(tile_center(first_ + Vec2i{lair.x, lair.y}));
        };
        // The last test keeps the surroundings of two houses apart, not just their walls.
        return !house.near.grown(open_start).contains(start) &&
               std::ranges::none_of(chunk_.entrances, closes) &&
               std::none_of(chunk_.houses.begin(), chunk_.houses.end(),
                            [&](const HousePlan& other) { return other.near.overlaps(house.near); });
    }

    // Moves the foot off the tile's center, by up to 5 pixels sideways and 3 up or down, so that
    // plants don't stand in a grid. The same tile gives the same foot each time.
    Vec2 foot_at(Vec2i local) const {
        return tile_center(first_ + local) +
               Vec2((chance(local, 616) - 0.5f) * 10, (chance(local, 717) - 0.5f) * 6);
    }

    // Only looks within the chunk.
    bool on_shore(Vec2i local) const { return beside(local, Tile::water, false); }
    bool beside_rock(Vec2i local) const { return beside(local, Tile::rock, true); }
    bool beside(Vec2i local, Tile wanted, bool over_border) const {
        for (Vec2i step : {Vec2i{1, 0}, Vec2i{-1, 0}, Vec2i{0, 1}, Vec2i{0, -1}}) {
            Vec2i next = local + step;
            bool inside = next == glm::clamp(next, 0, chunk_side - 1);
            // With over_border, a tile just outside counts too, which generated() can tell from
            // the rims.
            if ((inside || over_border) && chunk_.generated(next) == wanted) return true;
        }
        return false;
    }

    // What grows on a tile, by the tile's random number. The first rule that fits decides.
    std::optional<PropKind> kind_at(Vec2i local, float chance_here) const {
        bool forest = tile(local) == Tile::forest;
        if (chance_here < 0.14f && on_shore(local))
            return forest && chance_here < 0.045f ? PropKind::lake_willow : PropKind::lake_reeds;
        if (forest && chance_here < 0.06f) {
            // A second number picks the family, because the first one is known to be small here.
            PropKind family = profile_.trees[chance(local, 5501) < 0.5f ? 0 : 1];
            // Where a biome lists ruins among its trees, they are rarer than trees: only below
            // 0.026 instead of 0.06, and not at all in the fen, which has its own from
            // place_ruins.
            if (family != PropKind::ruin || (!fen_ && chance_here < 0.026f)) return family;
            return std::nullopt;
        }
        bool has_shrubs = marches_ || everbloom_ || fen_;
        if (forest && has_shrubs && chance_here > 0.951f && chance_here < 0.969f) return PropKind::bush;
        if (!forest && chance_here < 0.04f && beside_rock(local)) return PropKind::rock;
        if (chance_here > 0.996f)
            return fen_ && profile_.landmark == PropKind::ruin ? std::nullopt
                                                               : std::optional(profile_.landmark);
        if (chance_here > 0.985f) return PropKind::glowshroom;
        return std::nullopt;
    }

    // Besides choosing a prop, this plants flowers, which are kept in a list of their own. Their
    // narrow band lies outside those of kind_at, so they take no tile from a prop.
    std::optional<Prop> prop_at(Vec2i local) {
        float chance_here = chance(local, 4177);
        if (shelter_stands_at(local)) return std::nullopt;
        if ((marches_ || everbloom_) && tile(local) == Tile::grass && chance_here > 0.978f &&
            chance_here < 0.982f) {
            Vec2 foot = foot_at(local);
            if (is_free(foot)) chunk_.dressing.flowers.push_back(foot);
            return std::nullopt;
        }
        std::optional<PropKind> kind = kind_at(local, chance_here);
        if (!kind) return std::nullopt;
        // The number is a double cut to a float and may round up to 1, which would give a variant
        // past the last one. The seed makes variants differ between worlds, while places stay the
        // same.
        auto variant =
            std::min(floored(chance(local, 6091 ^ seed_) * scenery_variants), scenery_variants - 1);
        // Tells rocks beside a rock face from a rock that is the biome's landmark: the landmark
        // needs a number above 0.996, so it isn't loose and blocks the way.
        bool loose = *kind == PropKind::rock && chance_here < 0.04f;
        return Prop{*kind, static_cast<std::uint8_t>(variant), loose, chance(local, 9031), foot_at(local)};
    }

    // Nothing grows at the start, in houses or in gardens.
    bool is_free(Vec2 foot) const {
        constexpr float eaves = 6;
        return glm::distance(foot, start) >= open_start &&
               std::ranges::none_of(yards_, [&](const Rect& plot) { return plot.contains(foot); }) &&
               std::none_of(chunk_.houses.begin(), chunk_.houses.end(), [&](const HousePlan& house) {
                   return house.bounds.grown(eaves).contains(foot) || house.porch.contains(foot);
               });
    }

    // Tall things would hide a door, a garden, a road or an old floor right behind them.
    bool hides_too_much(const Prop& prop) const {
        if (!is_tree(prop.kind) && prop.kind != PropKind::ruin && prop.kind != PropKind::lake_reeds)
            return false;
        const Vec2i local = tile_of(prop.foot) - first_;
        // Looks at the three rows above the foot, one tile to each side. The comparison takes in
        // roads and all kinds of tile that come after them in Tile.
        for (int y = local.y - 3; y < local.y; ++y)
            for (int x = local.x - 1; x <= local.x + 1; ++x)
                if (chunk_.generated(Vec2i{x, y}) >= Tile::road) return true;
        // A foot up to 44 pixels below a yard or house still counts, since the picture rises from
        // there.
        const Vec2 height(0, 44);
        auto hides = [&](const Rect& ground) {
            return Rect{ground.pos, ground.size + height}.contains(prop.foot);
        };
        return std::ranges::any_of(yards_, hides) ||
               std::ranges::any_of(chunk_.houses,
                                   [&](const HousePlan& house) { return hides(house.bounds.grown(6)); });
    }

    void place(const Prop& prop) {
        bool in_clearing =
            is_tree(prop.kind) &&
            std::any_of(chunk_.dressing.ruins.begin(), chunk_.dressing.ruins.end(),
                        [&](const FenRuin& ruin) { return fen_ruins::clearing(ruin).contains(prop.foot); });
        if (in_clearing || !is_free(prop.foot) || hides_too_much(prop)) return;
        // May give a smaller growth in place of the prop. Those have feet of their own, so each is
        // checked again.
        const Growth growth = grow(prop, chunk_);
        if (growth.prop) chunk_.dressing.props.push_back(*growth.prop);
        for (const LowGrowth& low : growth.instead)
            if (is_free(low.foot)) chunk_.dressing.undergrowth.push_back(low);
    }

    // Only where they don't distract from a landmark.
    void plant_lone_trees() {
        if (chunk_.dressing.arena || !chunk_.entrances.empty() || !chunk_.houses.empty()) return;
        for (Vec2 tuft : chunk_.dressing.grass) {
            const std::optional<Prop> tree = lone_tree(tuft, chunk_);
            if (tree && glm::distance(tuft, start) > ruinless_start) chunk_.dressing.props.push_back(*tree);
        }
    }

    bool has_room_for_ruin(Vec2i site) const {
        // A strip of nine tiles must be soft and free, four to each side of the site.
        for (int x = -4; x <= 4; ++x)
            if (Vec2i local = site + Vec2i{x, 0}; !is_soft(tile(local)) || is_reserved(local)) return false;
        return !entrance_within(site, 9) &&
               glm::distance(tile_center(first_ + site), start) >= ruinless_start;
    }

    void place_ruins() {
        for (Vec2i site : fen_ruins::sites(chunk_.key, seed_))
            if (has_room_for_ruin(site))
                chunk_.dressing.ruins.push_back(fen_ruins::ruin(first_ + site, seed_));
    }

    // One tuft at a random place in each square of 4 x 4 tiles, if grass grows there.
    void plant_grass() {
        constexpr int square = 4;
        for (int y = 0; y < chunk_side; y += square)
            for (int x = 0; x < chunk_side; x += square) {
                // Gives 0 to 3, even for a number of 1, so the tuft stays in its square: 0.5 gives
                // 1. If the tile found isn't grass, the square stays empty.
                auto shift = [&](std::uint32_t salt) { return floored(chance({x, y}, salt) * 3.99f); };
                Vec2i local{x + shift(882), y + shift(951)};
                const Vec2 foot = (Vec2(first_ + local) + Vec2(0.5f, 0.4f)) * float{tile_size};
                auto tended = [foot](const Rect& plot) { return plot.contains(foot); };
                if (tile(local) == Tile::grass && !trail_plot_.contains(local) &&
                    std::ranges::none_of(yards_, tended))
                    chunk_.dressing.grass.push_back(foot);
            }
    }

    Chunk& chunk_;
    std::uint32_t seed_;
    const BiomeProfile& profile_;
    Vec2i first_;
    bool fen_, marches_, everbloom_;
    TileRect trail_plot_;
    std::vector<TileRect> reserved_;
    std::vector<Rect> yards_;
};

}

void scatter_scenery(Chunk& chunk, std::uint32_t seed) { Scatter(chunk, seed).everything(); }

}
