/*
 * Generates many worlds and reports faults in their roads, bridges, houses and entrances. For each
 * seed, a `Traveller` builds the chunks around the start, marks the open tiles, floods them with
 * step counts, and then checks each chunk against these counts and its generated tiles.
 * `check_ways` spreads the seeds over threads, and sorts and prints the findings when all of them
 * are done.
 */
#include "game/world/ways_bench.hpp"

#include "game/land/generated_world.hpp"
#include "game/land/prepare_chunk.hpp"
#include "game/land/worldgen/atlas.hpp"
#include "game/land/worldgen/built_ground.hpp"

#include <fmt/format.h>

#include <atomic>
#include <map>
#include <thread>

namespace qf::bench {

namespace {

// The order must match `complaints`, which is indexed by these values.
enum class Fault {
    ends_at_nothing,
    broken_way,
    left_out,
    under_house,
    behind_roof,
    dry_bridge,
    loose_bridge,
    closed_entrance,
    sealed_sight,
    cut_off,
    far_country
};
constexpr std::array<std::string_view, 11> complaints{"roads lead nowhere",
                                                      "roads are interrupted",
                                                      "places aren't connected to their road",
                                                      "houses cover a road",
                                                      "roads are hidden behind a roof",
                                                      "bridges don't cross water",
                                                      "bridges have no road at one end",
                                                      "lair entrances can't be reached",
                                                      "sights are enclosed by rock",
                                                      "areas or doors can't be reached",
                                                      "starter countries are too far"};

// The tile is counted in the whole world, not in its chunk, and is printed together with the seed
// so that the place can be found again.
struct Found {
    Fault fault;
    std::uint32_t seed;
    Vec2i tile;
};

// All chunks around the start of one world, dressed as hunters find them.
class Traveller {
public:
    // Eight chunks to each side of the middle one make 17 * 17 = 289 chunks.
    static constexpr int reach = 8, side = 2 * reach + 1, width = side * chunk_side;

    // Each chunk is dressed from a window that includes its eight neighbours. The chunks are
    // stored row by row.
    Traveller(std::uint32_t seed, const std::string& pool) : seed_(seed), atlas_(seed, pool, true) {
        GeneratedWorld source(seed, pool);
        for (int y = -reach; y <= reach; ++y)
            for (int x = -reach; x <= reach; ++x)
                chunks_.push_back(dress(*source.window(Vec2i{x, y} - 1, Vec2i{x, y} + 1), {x, y}, true));
    }

    // The order matters. All ground must be marked before the walk, and the walk must be done
    // before houses and places ask `reached`. `find_pieces_cut_off` has to follow them, because it
    // gives step counts to the pieces it finds, and these would then pass as reached. The findings
    // are moved out at the end, so this is meant to run once.
    std::vector<Found> look() {
        for (const auto& chunk : chunks_) mark_open_ground(*chunk);
        walk_from_start();
        for (const auto& chunk : chunks_) {
            follow_roads(*chunk);
            look_at_houses(*chunk);
            look_at_places(*chunk);
            if (chunk->bridge) cross_bridge(*chunk);
        }
        find_pieces_cut_off();
        find_starter_countries();
        return std::move(found_);
    }

private:
    void complain(Fault fault, Vec2i tile) { found_.push_back({fault, seed_, tile}); }

    // --- walkable ground ---

    static bool inside(Vec2i tile) {
        // Shifts the tile so that the region's first corner becomes 0, 0; the start lies in the
        // middle chunk.
        const Vec2i at = tile + reach * chunk_side;
        return at.x >= 0 && at.y >= 0 && at.x < width && at.y < width;
    }
    // Only for tiles that are `inside`; `at` is its inverse.
    static std::size_t index(Vec2i tile) {
        const Vec2i at = tile + reach * chunk_side;
        return static_cast<std::size_t>(at.y * width + at.x);
    }
    static Vec2i at(std::size_t index) {
        return Vec2i{static_cast<int>(index) % width, static_cast<int>(index) / width} - reach * chunk_side;
    }
    // Visits the tiles whose centre lies in the area, and skips those outside of the region, so
    // `visit` may use `index` without a check.
    static void for_each_tile(const Rect& area, auto&& visit) {
        const Vec2i low = tile_of(area.pos), high = tile_of(area.end());
        for (int y = low.y; y <= high.y; ++y)
            for (int x = low.x; x <= high.x; ++x)
                if (inside({x, y}) && area.contains(tile_center({x, y}))) visit(Vec2i{x, y});
    }

    void mark_open_ground(const Chunk& chunk) {
        for (int i = 0; i < chunk_area; ++i) {
            const Vec2i local{i % chunk_side, i / chunk_side};
            const Tile tile = chunk.tiles[index_in_chunk(local)];
            // Gates count as open, whatever `walkable_tile` says about them.
            open_[index(first_tile(chunk.key) + local)] = walkable_tile(tile) || tile == Tile::gate;
        }
        // Foundations close their ground first; then the houses on them open the parts that have a
        // floor.
        for (const Rect& ground : chunk.foundations)
            for_each_tile(ground, [&](Vec2i tile) { open_[index(tile)] = false; });
        for (const HousePlan& house : chunk.houses)
            for_each_tile(house.near, [&](Vec2i tile) {
                const Vec2 place = tile_center(tile);
                if (house.contains(place)) open_[index(tile)] = house.has_floor(place);
            });
    }

    // Steps counted from here stay far above any real distance from the start, yet leave room
    // below the limit of an int.
    static constexpr int far_away = 1 << 28;

    // Floods open ground ring by ring from a tile and returns how many tiles it newly reached, the
    // first one included. `first_step` must be above 0, since 0 marks a tile as not reached. The
    // caller makes sure that the first tile is open and new.
    int spread(std::size_t from, int first_step) {
        std::vector<std::size_t> ring{from}, next;
        steps_[from] = first_step;
        int size = 0;
        for (int step = first_step + 1; !ring.empty(); ++step, ring.swap(next), next.clear())
            for (std::size_t here : ring) {
                ++size;
                for (Vec2i way : worldgen::edge_neighbours) {
                    const Vec2i beside = at(here) + way;
                    if (!inside(beside) || !open_[index(beside)] || steps_[index(beside)] > 0) continue;
                    // Marked when it is queued rather than when it is visited, so no tile enters a
                    // ring twice.
                    steps_[index(beside)] = step;
                    next.push_back(index(beside));
                }
            }
        return size;
    }
    // Ground that reaches the region's rim may be connected to the start outside of it.
    void walk_from_start() {
        // Begins with 1, so that the start itself counts as reached.
        spread(index({0, 0}), 1);
        for (int i = 0; i < width; ++i)
            for (Vec2i rim : {Vec2i{i, 0}, Vec2i{i, width - 1}, Vec2i{0, i}, Vec2i{width - 1, i}})
                if (std::size_t here = index(rim - reach * chunk_side); open_[here] && steps_[here] == 0)
                    spread(here, far_away);
    }
    bool reached(Vec2i tile) const { return inside(tile) && steps_[index(tile)] > 0; }

    void find_pieces_cut_off() {
        constexpr int worth_it = 6;  // smaller corners between a wall and a rock don't count
        // `spread` also marks the piece, so its other tiles are skipped afterwards and each piece
        // is reported once, at its first tile. Pieces of fewer than six tiles are marked too, but
        // not reported.
        for (std::size_t i = 0; i < open_.size(); ++i)
            if (open_[i] && steps_[i] == 0 && spread(i, far_away) >= worth_it)
                complain(Fault::cut_off, at(i));
    }

    // --- roads ---

    // The places of a chunk to which roads lead.
    static std::vector<Vec2i> destinations(const Chunk& chunk) {
        // All of them are tiles within the chunk, so the arena, which is a place in the world, is
        // converted first.
        std::vector<Vec2i> places;
        if (chunk.key == Vec2i{0, 0}) places.push_back({1, 1});
        if (chunk.market_hamlet) places.push_back({chunk.market_hamlet->x, chunk.market_hamlet->road_y});
        if (chunk.frontier_town) places.push_back({chunk.frontier_town->x, chunk.frontier_town->y + 2});
        if (chunk.trail_center) places.push_back(*chunk.trail_center);
        if (chunk.dressing.arena) places.push_back(tile_of(*chunk.dressing.arena) - first_tile(chunk.key));
        for (const LairEntrance& lair : chunk.entrances) places.push_back({lair.x, lair.y});
        return places;
    }

    // The places where a road continues across a border. A ford may do so as well, so a side can have
    // several.
    struct Gate {
        Vec2i way, tile;
    };
    std::vector<Gate> gates(const Chunk& chunk) {
        std::vector<Gate> found;
        for (Vec2i way : worldgen::edge_neighbours) {
            // The lower key of the two chunks names the border, so both sides ask the atlas about
            // the same one.
            const worldgen::Border border{glm::min(chunk.key, chunk.key + way), way.y != 0};
            if (atlas_.roads.across(border) == worldgen::Road::none) continue;
            bool before = false;
            // Neighbouring road tiles form one gate, represented by the first. With road on the
            // tiles 5, 6, 7 and 12 of a side, the gates are at 5 and 12.
            for (int i = 0; i < chunk_side; ++i) {
                const Vec2i here = way.x ? Vec2i{way.x > 0 ? chunk_side - 1 : 0, i}
                                         : Vec2i{i, way.y > 0 ? chunk_side - 1 : 0};
                // Reads one tile beyond the chunk's edge, on the far side of the border. The road
                // may continue there as a floor.
                const Tile beyond = chunk.generated(here + way);
                const bool passes =
                    chunk.generated(here) == Tile::road && (beyond == Tile::road || is_floor(beyond));
                if (passes && !before) found.push_back({way, here});
                before = passes;
            }
        }
        return found;
    }

    // All road tiles connected to a tile.
    static std::vector<bool> road_from(const Chunk& chunk, Vec2i tile) {
        std::vector<bool> seen(chunk_area);
        std::vector<Vec2i> road{tile};
        seen[index_in_chunk(tile)] = true;
        // `road` is both the result so far and the queue. It grows during the loop, so it is
        // walked by index; an iterator could become invalid.
        for (std::size_t k = 0; k < road.size(); ++k)
            for (int i = 0; i < 9; ++i) {
                // Covers the 3 by 3 tiles around this one, as roads may also connect diagonally: 0
                // is (-1, -1) and 8 is (1, 1). The middle, 4, is already seen.
                const Vec2i next = road[k] + Vec2i{i % 3 - 1, i / 3 - 1};
                if (next != glm::clamp(next, 0, chunk_side - 1) || seen[index_in_chunk(next)] ||
                    chunk.generated(next) != Tile::road)
                    continue;
                seen[index_in_chunk(next)] = true;
                road.push_back(next);
            }
        return seen;
    }

    static bool leads_to(const std::vector<bool>& road, Vec2i place) {
        // Being near is enough: the road has to come into the square of 9 by 9 tiles around the
        // place, cut off at the chunk's edge.
        constexpr int at_hand = 4;
        for (int y = place.y - at_hand; y <= place.y + at_hand; ++y)
            for (int x = place.x - at_hand; x <= place.x + at_hand; ++x)
                if (Vec2i{x, y} == glm::clamp(Vec2i{x, y}, 0, chunk_side - 1) && road[index_in_chunk({x, y})])
                    return true;
        return false;
    }

    // Each side with a gate must lead to a place or to another side, and each place must be met by
    // some road that enters the chunk.
    void follow_roads(const Chunk& chunk) {
        if (worldgen::is_built(chunk.biome)) return;
        const std::vector<Gate> gates = this->gates(chunk);
        const std::vector<Vec2i> places = destinations(chunk);
        std::vector<bool> place_met(places.size());
        // Judged by side rather than by gate: if a road and a ford cross the same border, it is
        // enough that one of them goes on.
        for (Vec2i way : worldgen::edge_neighbours) {
            const Gate* lost = nullptr;
            bool goes_on = false;
            for (const Gate& gate : gates) {
                if (gate.way != way) continue;
                lost = &gate;
                const std::vector<bool> road = road_from(chunk, gate.tile);
                // A road that only returns to the side it came from doesn't count as going on.
                for (const Gate& other : gates)
                    goes_on |= other.way != way && road[index_in_chunk(other.tile)];
                for (std::size_t i = 0; i < places.size(); ++i)
                    if (leads_to(road, places[i])) place_met[i] = goes_on = true;
            }
            if (lost && !goes_on) {
                // With no place and no gate on another side, there was nothing to connect to.
                // Otherwise a road should have led on and was interrupted.
                const bool alone = places.empty() && std::ranges::all_of(gates, [&](const Gate& gate) {
                                       return gate.way == way;
                                   });
                complain(alone ? Fault::ends_at_nothing : Fault::broken_way,
                         first_tile(chunk.key) + lost->tile);
            }
        }
        // A chunk that no road enters owes its places no connection.
        for (std::size_t i = 0; i < places.size(); ++i)
            if (!gates.empty() && !place_met[i]) complain(Fault::left_out, first_tile(chunk.key) + places[i]);
    }

    void cross_bridge(const Chunk& chunk) {
        constexpr TileRect deck = worldgen::bridge_deck;
        constexpr int enough = 4;
        int above = 0, below = 0;
        bool west = false, east = false;
        // Counts water in the row just above the deck and in the one just below. Both need at
        // least four tiles, so water on one side alone isn't enough.
        for (int x = deck.x; x < deck.right(); ++x) {
            above += chunk.generated({x, deck.y - 1}) == Tile::water;
            below += chunk.generated({x, deck.bottom()}) == Tile::water;
        }
        // Includes one row above and below the deck, so a road may arrive slightly beside it. The
        // east end is looked for in the next chunk's first column, where a floor will do as well.
        for (int y = deck.y - 1; y <= deck.bottom(); ++y) {
            const Tile beyond = chunk.generated({chunk_side, y});
            west |= chunk.generated({deck.x - 1, y}) == Tile::road;
            east |= beyond == Tile::road || is_floor(beyond);
        }
        const Vec2i place = first_tile(chunk.key) + Vec2i{deck.x, deck.y};
        if (std::min(above, below) < enough) complain(Fault::dry_bridge, place);
        if (!west || !east) complain(Fault::loose_bridge, place);
    }

    // --- houses and places ---

    void look_at_houses(const Chunk& chunk) {
        // The area is made smaller by this on each side, so a road that merely touches the edge of
        // a house isn't counted.
        constexpr float eaves = 8;
        auto meets_road = [&](const Rect& ground) {
            int tiles = 0;
            for_each_tile(ground.grown(-eaves), [&](Vec2i tile) {
                const Vec2i local = tile - first_tile(chunk.key);
                tiles +=
                    local == glm::clamp(local, 0, chunk_side - 1) && chunk.generated(local) == Tile::road;
            });
            return tiles;
        };
        // A roof may hide up to seven road tiles. This is only looked at if the house itself
        // covers none.
        constexpr int out_of_sight = 8;
        for (const HousePlan& house : chunk.houses) {
            if (meets_road(house.bounds) > 0)
                complain(Fault::under_house, tile_of(house.front.place));
            else if (meets_road(house.hides()) >= out_of_sight)
                complain(Fault::behind_roof, tile_of(house.front.place));
            // The tile in front of the door, 12 pixels below the house's lower edge. If it lies
            // outside of the region, nothing is known about it, so there is no complaint.
            const Vec2i sill = tile_of({house.door.center().x, house.bounds.end().y + 12});
            if (inside(sill) && !reached(sill)) complain(Fault::cut_off, sill);
        }
    }

    void look_at_places(const Chunk& chunk) {
        const Vec2i first = first_tile(chunk.key);
        // The entrance's own tile must be reached, while for a sight any tile of its square will
        // do. For a size of 3, that square goes from -1 to 1, and for 4 from -2 to 2.
        for (const LairEntrance& lair : chunk.entrances)
            if (!reached(first + Vec2i{lair.x, lair.y}))
                complain(Fault::closed_entrance, first + Vec2i{lair.x, lair.y});
        for (const SightRecord& sight : chunk.sights) {
            bool open = false;
            for (int y = -sight.size / 2; y <= sight.size / 2; ++y)
                for (int x = -sight.size / 2; x <= sight.size / 2; ++x)
                    open |= reached(first + Vec2i{sight.x + x, sight.y + y});
            if (!open) complain(Fault::sealed_sight, first + Vec2i{sight.x, sight.y});
        }
    }

    // A hunter walks six tiles a second.
    void find_starter_countries() {
        // Two minutes would be 6 * 120 = 720 tiles, so this leaves some slack.
        constexpr int two_minutes = 750;
        for (Biome biome : {Biome::everbloom_wilds, Biome::gloamfen, Biome::vesper_marches}) {
            if (!atlas_.realm.has(biome)) continue;
            // Stays above the limit if no chunk of the region has this biome, so a missing country
            // is reported like a distant one.
            int nearest = 1 << 30;
            for (const auto& chunk : chunks_)
                if (chunk->biome == biome)
                    for (int i = 0; i < chunk_area; i += 97)
                        if (int steps =
                                steps_[index(first_tile(chunk->key) + Vec2i{i % chunk_side, i / chunk_side})])
                            nearest = std::min(nearest, steps);
            if (nearest > two_minutes) complain(Fault::far_country, {0, 0});
        }
    }

    std::uint32_t seed_;
    worldgen::Atlas atlas_;
    std::vector<std::unique_ptr<Chunk>> chunks_;
    // Both grids have one entry for each tile of the region, addressed by `index`.
    std::vector<bool> open_ = std::vector<bool>(width * width);
    std::vector<int> steps_ = std::vector<int>(width * width);  // from the start; 0: not reached
    std::vector<Found> found_;
};

}

// Returns 1 if any world has a fault and 0 otherwise.
int check_ways(const Arguments& given) {
    constexpr const char* starter_pool =
        "core.biome.everbloom_wilds,core.biome.gloamfen,core.biome.vesper_marches";
    const int seeds = static_cast<int>(given.number("seeds", 20));
    const std::uint32_t first = given.seed();
    // Each world has its own slot, made before the threads start, so they can write without a
    // lock. It also keeps the report in the order of the seeds, whichever thread finishes first.
    std::vector<std::vector<Found>> found(static_cast<std::size_t>(seeds));
    std::atomic<int> next = 0;
    std::vector<std::thread> crew;
    // `hardware_concurrency` may return 0 if it doesn't know, and one thread is needed at least.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        crew.emplace_back([&] {
            // Each thread takes the next number that is still free until none are left, so slow
            // worlds don't hold up the others.
            for (int nth = next++; nth < seeds; nth = next++) {
                const std::uint32_t seed = first + static_cast<std::uint32_t>(nth);
                found[static_cast<std::size_t>(nth)] = Traveller(seed, seed % 2 ? starter_pool : "").look();
            }
        });
    // The findings may only be read once all threads have ended.
    for (std::thread& worker : crew) worker.join();

    std::map<Fault, std::vector<Found>> sorted;
    for (const auto& world : found)
        for (const Found& one : world) sorted[one.fault].push_back(one);
    const auto shown = static_cast<std::size_t>(given.number("list", 3));
    fmt::print("{} worlds, {} chunks each; odd seeds have only the starter countries\n", seeds,
               Traveller::side * Traveller::side);
    for (std::size_t i = 0; i < complaints.size(); ++i) {
        // Creates an empty list for a fault that never occurred, so it is still printed, with a
        // count of 0.
        const std::vector<Found>& list = sorted[static_cast<Fault>(i)];
        fmt::print("{:6} {}", list.size(), complaints[i]);
        // The count covers all findings, but only the first few are listed, three unless `list`
        // says otherwise.
        for (std::size_t k = 0; k < std::min(shown, list.size()); ++k)
            fmt::print("{} --seed {} --at {},{}", k ? "," : ":", list[k].seed, list[k].tile.x,
                       list[k].tile.y);
        fmt::print("\n");
    }
    return std::any_of(found.begin(), found.end(), [](const auto& world) { return !world.empty(); });
}

}
