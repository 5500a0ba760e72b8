#include "game/land/worldgen/sights.hpp"

#include "game/content/load.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/draft.hpp"

namespace qf {

bool SightPlan::stands_in(Biome biome) const {
    return biomes.empty() || std::find(biomes.begin(), biomes.end(), biome) != biomes.end();
}

const WorldPlaces& world_places() {
    static const WorldPlaces places = load_content<WorldPlaces>("world_places");
    return places;
}

namespace worldgen {

namespace {

// Counts tiles of one kind in any rectangle of the chunk, with four look-ups.
class Counts {
public:
    Counts() = default;
    template <class Test>
    explicit Counts(Test&& counts) {
        for (int y = 0; y < chunk_side; ++y)
            for (int x = 0; x < chunk_side; ++x)
                at(x + 1, y + 1) =
                    static_cast<std::int16_t>(at(x, y + 1) + at(x + 1, y) - at(x, y) + counts(Vec2i{x, y}));
    }
    int within(const TileRect& r) {
        return at(r.right(), r.bottom()) - at(r.x, r.bottom()) - at(r.right(), r.y) + at(r.x, r.y);
    }

private:
    std::int16_t& at(int x, int y) { return sums_[static_cast<std::size_t>(y * (chunk_side + 1) + x)]; }
    std::array<std::int16_t, (chunk_side + 1) * (chunk_side + 1)> sums_{};
};

// Up to one sight in each quarter, near a road if there is one.
class Builder {
public:
    Builder(Atlas& atlas, Draft& draft) : atlas_(atlas), draft_(draft), map_(draft.map) {}

    void build_all() {
        measure_roads();
        stone_ = Counts([&](Vec2i at) { return map_[at] == Tile::rock; });
        wet_ = Counts([&](Vec2i at) { return map_[at] == Tile::water; });
        taken_ = Counts([&](Vec2i at) { return map_[at] >= Tile::road || belongs_to_a_site(at); });

        std::uint32_t great_quarter = hash(atlas_.realm.salt(Chance::great_sights), draft_.key) % 17;
        for (int quarter = 0; quarter < 4; ++quarter) {
            std::uint32_t h = hash(atlas_.realm.salt(Chance::sights, quarter), draft_.key);
            bool great = great_quarter == static_cast<std::uint32_t>(quarter);
            if (!great && h % 100 >= 42) continue;
            const SightPlan* sight = choose(quarter, great);
            if (!sight) continue;
            int size = std::max(sight->width(), sight->height());
            std::optional<Vec2i> heart = find_room(size, quarter, h);
            if (!heart) continue;
            build(*sight, *heart, h);
            draft_.sights.push_back({sight->id, heart->x, heart->y, size, great});
        }
    }

private:
    static constexpr std::uint8_t far_from_roads = 99;

    // The centre of the best plot in a quarter: on soft ground, a few steps from a road.
    std::optional<Vec2i> find_room(int size, int quarter, std::uint32_t h) {
        constexpr int too_much = 400;
        int side = size + 2, area = side * side, best = too_much;  // with a spare tile on all sides
        int stone_cost = atlas_.countries.mountainous(draft_.key) ? 350 : 900;
        Vec2i corner{quarter % 2 * 32, quarter / 2 * 32}, chosen{0, 0};
        for (int y = corner.y + 2; y + side <= corner.y + 30; y += 2) {
            for (int x = corner.x + 2; x + side <= corner.x + 30; x += 2) {
                TileRect plot{x, y, side, side};
                if (taken_.within(plot) > 0 || wet_.within(plot) * 12 > area) continue;
                int to_road = std::min<int>(to_road_[ChunkMap::index({x + side / 2, y + side / 2})], 30);
                int cost = stone_cost * stone_.within(plot) / area + std::abs(to_road - side / 2 - 5) * 4 +
                           static_cast<int>(hash(h, x, y) % 40);
                if (cost < best) best = cost, chosen = {x, y};
            }
        }
        if (best >= too_much) return std::nullopt;
        return chosen + side / 2;
    }

    // Sights follow a fixed pattern, so that the same one never appears twice side by side.
    const SightPlan* choose(int quarter, bool great) const {
        std::vector<const SightPlan*> fitting;
        for (const SightPlan& sight : world_places().sights)
            if (sight.great == great && sight.stands_in(draft_.biome)) fitting.push_back(&sight);
        if (fitting.empty()) return nullptr;
        Vec2i key = draft_.key;
        int turn = great ? key.x + 3 * key.y : key.x * 2 + quarter % 2 + 5 * (key.y * 2 + quarter / 2);
        return fitting[static_cast<std::size_t>(floor_mod(turn, static_cast<int>(fitting.size())))];
    }

    bool belongs_to_a_site(Vec2i at) {
        auto near = [](Vec2i a, Vec2i b, int tiles) { return distance2(a, b) < square(tiles); };
        const Realm& realm = atlas_.realm;
        Vec2i world = draft_.world(at), key = draft_.key;
        if (draft_.lair && near(at, *draft_.lair, 9)) return true;
        if (near(world, {0, 0}, Landing::reach) || near(world, realm.glade, 12)) return true;
        if (key == Vec2i{0, 0}) return at.y > 18 && at.y < 50;
        if (key == Vec2i{1, -1})
            return near(at, {realm.town.x, realm.town.y}, 22) || (realm.has_keep() && at.x > 42);
        if (draft_.yard) return near(at, *draft_.yard, 13);
        return atlas_.roads.bridge(key) && at.x > 34 && at.y > 26 && at.y < 44;
    }

    void measure_roads() {
        to_road_.fill(far_from_roads);
        std::vector<std::size_t> reached;
        for (std::size_t i = 0; i < chunk_area; ++i)
            if (map_.tiles[i] == Tile::road) to_road_[i] = 0, reached.push_back(i);
        for (std::size_t k = 0; k < reached.size(); ++k) {
            std::size_t here = reached[k];
            for (Vec2i step : edge_neighbours) {
                Vec2i next = ChunkMap::at(here) + step;
                if (!ChunkMap::inside(next) || to_road_[ChunkMap::index(next)] != far_from_roads) continue;
                to_road_[ChunkMap::index(next)] =
                    static_cast<std::uint8_t>(std::min(to_road_[here] + 1, far_from_roads - 1));
                reached.push_back(ChunkMap::index(next));
            }
        }
    }

    // How many quarter turns make the front face the nearest road: 0 south, 1 west, 2 north, 3 east.
    int front(Vec2i heart, int size, int otherwise) const {
        constexpr std::array<Vec2i, 4> ahead = {Vec2i{0, 1}, Vec2i{-1, 0}, Vec2i{0, -1}, Vec2i{1, 0}};
        int turns = otherwise, nearest = far_from_roads;
        for (int k = 0; k < 4; ++k) {
            Vec2i door = heart + ahead[static_cast<std::size_t>(k)] * (size / 2 + 1);
            if (int far = to_road_[ChunkMap::index(door)]; far < nearest) nearest = far, turns = k;
        }
        return turns;
    }

    void build(const SightPlan& sight, Vec2i heart, std::uint32_t h) {
        int width = sight.width(), height = sight.height();
        int turns = front(heart, std::max(width, height), static_cast<int>(h >> 20 & 3));
        bool mirrored = h >> 24 & 1;
        for (int y = 0; y < height; ++y) {
            for (int x = 0; x < width; ++x) {
                Vec2i off{(mirrored ? width - 1 - x : x) - width / 2, y - height / 2};
                for (int k = 0; k < turns; ++k) off = {-off.y, off.x};
                Vec2i at = heart + off;
                bool fallen = hash(h, at) % 100 < 14;  // some walls have collapsed
                lay(sight.plan[static_cast<std::size_t>(y)][static_cast<std::size_t>(x)], fallen, map_[at]);
            }
        }
    }

    void lay(char sign, bool fallen, Tile& tile) const {
        bool temple = draft_.biome == Biome::gloamfen || draft_.biome == Biome::umbral_depths ||
                      draft_.biome == Biome::eclipse_cliffs || draft_.biome == Biome::saltglass_basin ||
                      draft_.biome == Biome::hollow_star_expanse;  // lands of the old faith
        Tile wall = temple ? Tile::temple_wall : Tile::keep_wall,
             floor = temple ? Tile::temple_floor : Tile::keep_floor;
        switch (sign) {
            case 'W': tile = fallen ? floor : wall; break;
            case 'o': tile = fallen ? Tile::grass : floor; break;
            case '#': tile = Tile::rock; break;
            case '.': tile = Tile::grass; break;
            case 'f': tile = Tile::forest; break;
            case '~': tile = Tile::water; break;
            case '=': tile = Tile::road; break;
            default: break;
        }
    }

    Atlas& atlas_;
    Draft& draft_;
    ChunkMap& map_;
    std::array<std::uint8_t, chunk_area> to_road_{};
    Counts stone_, wet_, taken_;
};

}

void build_sights(Atlas& atlas, Draft& draft) {
    bool before_keep = atlas.realm.has_keep() && draft.key == Vec2i{1, 0};
    if (atlas.seas.at_sea(draft.key) || atlas.regions.arena(draft.key) || before_keep) return;
    Builder(atlas, draft).build_all();
}

}

}
