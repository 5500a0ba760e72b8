#pragma once

#include "engine/base/signal.hpp"
#include "game/career/world_marks.hpp"
#include "game/land/chunk_grid.hpp"
#include "game/land/world_window.hpp"
#include "game/stage/looks.hpp"
#include "game/stage/world_queries.hpp"
#include "game/world/crater_water.hpp"
#include "game/world/guarded_grounds.hpp"
#include "game/world/meteor_craters.hpp"
#include "game/world/palecrown_trail.hpp"
#include "game/world/recent_places.hpp"
#include "game/world/spell_rifts.hpp"

#include <functional>
#include <unordered_map>

namespace qf {

class DungeonLayout;

// All lasting changes that hunters have made to a world. A guest's world follows that of its host.
struct ChangedLand {
    using Cell = std::array<std::int32_t, 2>;
    struct Ruin {
        Cell house{};  // its key
        int work = 0;  // whole seconds of rebuilding
        FIELDS(house, work)
        bool operator==(const Ruin&) const = default;
    };

    std::vector<CraterDisk> craters;
    std::vector<Cell> trampled, lifted_rocks;  // tiles; squares of 8 pixels
    std::vector<Ruin> ruins;

    static void fields(auto& field, auto& land) {
        constexpr int farthest = static_cast<int>(max_coordinate) / 8;
        constexpr auto on_the_map = each(each(between(-farthest, farthest)));
        field("craters", land.craters, at_most(world_marks::crater_capacity));
        field("trampled", land.trampled, at_most(world_marks::trample_limit), on_the_map);
        field("lifted_rocks", land.lifted_rocks, at_most(world_marks::trample_limit), on_the_map);
        field("ruins", land.ruins, at_most(1024));
    }
    bool operator==(const ChangedLand&) const = default;
};

// The ground of a running hunt: its loaded chunks, and the answers to all questions that bodies ask about
// them. Unloaded ground counts as rock. Chunks are always added complete.
class World : public WorldQueries {
public:
    explicit World(Vec2 boot_position = {0, 0});
    void set_header(const WorldWindow& header);  // which world this is: its seed, routes and trail
    // The same, with all chunks of the window: for a ready-made world, or a few chunks of one.
    void load_chunks(const WorldWindow& made, bool trail_settlements = true);

    virtual const DungeonLayout* dungeon() const { return nullptr; }  // the rooms of a lair

    // --- chunks ---
    void add(std::unique_ptr<Chunk> chunk);
    void remove(Vec2i key);
    const Chunk* chunk(Vec2i key) const { return grid_.find(key); }
    const std::vector<std::unique_ptr<Chunk>>& chunks() const { return grid_.all(); }
    TileRect loaded_bounds() const;  // in chunks; empty if nothing is loaded
    Signal<Vec2i> chunk_loaded, chunk_unloaded;
    Signal<Vec2i> chunk_map_changed;  // its ground or its minimap block has changed

    // --- data that outlasts the chunks ---
    struct RegionalRoute {
        Biome biome;
        Vec2i chunk;
        Vec2 point;
    };
    const std::vector<RegionalRoute>& regional_routes() const { return routes_; }
    const RegionalRoute* route_to(Biome region) const;  // null if the region isn't in this world
    const std::optional<PalecrownTrail>& palecrown_trail() const { return trail_; }
    const std::optional<MarketHamletRecord>& market_hamlet() const { return market_hamlet_; }
    const std::optional<FrontierTownRecord>& town_site() const { return town_site_; }

    // --- keeps ---
    std::optional<GuardedEntranceRecord> guarded_entrance() const;  // the first that is loaded
    bool guarded_entrance_is_open(std::string_view id) const { return guarded_.is_open(id); }
    void set_guarded_entrance_open(std::string_view id, bool open);
    void set_fortress_barrier(const Rect& breach);  // an empty one opens the way

    void set_monument(const Rect& foot);  // solid from now on, like old ruins

    // --- lasting changes (changed_ground.cpp). Callers must also record them in the save. ---
    void restore(const SeedMarks& marks);                // from earlier hunts; called before any body is here
    bool apply_meteor_impact(const CraterDisk& crater);  // returns false if nothing has changed
    void sync_trampled(std::span<const Vec2i> tiles);    // flattens what grows there
    void lift_terrain_rock(Vec2 at);                     // removes the loose rock in that square of 8 pixels
    ChangedLand changed_land() const;
    void follow(const ChangedLand& host);                   // for guests: takes over the host's
    void open_rift(const SpellRift& rift);                  // closes the oldest if there are too many
    void sync_spell_rifts(const SpellRiftState& received);  // for guests: takes over the host's
    const SpellRiftState& spell_rift_snapshot() const { return rifts_; }
    // Returns the loose rocks around `at` that are still there.
    std::vector<Vec2> terrain_rocks(Vec2 at, float radius) const;
    const MeteorCraters& craters() const { return craters_; }
    const RecentPlaces& trampled() const { return trampled_; }
    bool stands(const Prop& prop) const;    // false: flattened, lifted or buried
    const Prop* prop_on(Vec2i tile) const;  // also one that no longer does

    // Returns a place around an impact where the ground can tear and no one stands, or nothing if there is
    // none.
    std::optional<SpellRift> place_for_rift(const CraterDisk& impact, Vec2 axis,
                                            std::span<const Vec2> occupants) const;

    // The look of an area has changed. Handling these is cheap: no chunk is rebuilt.
    Signal<const Rect&> growth_changed;  // trees, rocks, grass and houses: fallen or restored
    Signal<const Rect&> ground_changed;  // the ground itself, and the water on it

    // --- houses that fall, and are built again (ruined_houses.cpp) ---
    static constexpr double rebuild_s = 48;                        // seconds of work by a builder
    const ShelterRuins& ruined_houses() const { return ruined_; }  // by their key, with the work done on them
    bool is_ruined(const HousePlan& house) const { return ruined_.contains(house.key); }
    const HousePlan* house(Vec2i key) const;            // also a ruined one; null if it isn't loaded
    bool apply_house_ruin(Vec2i key, double work = 0);  // false if it was a ruin already
    bool work_on_house(Vec2i key, double seconds);      // true once it is rebuilt
    void restore_house(Vec2i key);
    Signal<const HousePlan&> house_changed;  // it collapsed, or was rebuilt

    // --- queries ---
    bool is_walkable(Vec2 at) const final { return carries(at, false); }
    Vec2 random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng,
                                 bool stay_in_guarded_area = false) const override;
    Vec2 ground_beside(Vec2 hunter, float nearest, float farthest, Rng& rng) const final;
    Vec2 spawn_point() const override;
    // Where hunts of this world begin; nothing until that ground is loaded.
    std::optional<Vec2> start() const;
    Tile tile_at(Vec2 at) const final;
    bool is_ready_at(Vec2 at) const final { return chunk(chunk_of(at)) != nullptr; }
    bool has_rocky_footing(Vec2 at) const final;
    int crater_water_depth_mm(Vec2 at) const;  // -1 where no crater has changed the water
    bool is_crater_swimming(Vec2 at) const final {
        return crater_water_depth_mm(at) > crater_water::shallow_mm;
    }
    bool rift_path_blocked(Vec2 from, Vec2 to) const final;
    std::optional<Vec2> rift_vault_landing(Vec2 from, Vec2 heading, float reach) const final;
    bool air_path_clear(Vec2 from, Vec2 to) const final;
    bool guarded_path_blocked(Vec2 from, Vec2 to) const override;
    bool leads_out_of_house(Vec2 from, Vec2 to) const final {
        const HousePlan* house = house_around(from);
        return house && house_around(to) != house;
    }
    Vec2 slide_walkable(Vec2 origin, Vec2 target, bool can_swim = false) const final;
    Vec2 ground_stride(Vec2 at, Vec2 step) const final {
        return trail_ ? trail_->ground_stride(at, step) : step;
    }
    float flight_relief(Vec2 at) const final { return trail_ ? trail_->flight_relief(at) : 0; }
    Vec2 resume_point(Vec2 at) const final;
    Biome biome_at(Vec2 at) const final { return biome_for_chunk(chunk_of(at)); }
    Biome biome_for_chunk(Vec2i key) const;
    std::string_view regional_legend_at(Vec2i key) const final;
    std::uint32_t hunt_seed() const final { return seed_; }

    const HousePlan* house_at(Vec2 at) const;      // the house that contains a point
    const HousePlan* house_around(Vec2 at) const;  // the house whose interior contains it
    const HousePlan* near_house(Vec2 at) const;    // the house whose walls a mover there must avoid

    // Returns a test for which points around a place spell fire may cover. It keeps a copy of the current
    // ground.
    std::function<bool(Vec2)> meteor_fire_paintable(Vec2 at, float radius) const;

    // --- the camera ---
    // The part of a view that is ready to be shown.
    virtual Rect camera_terrain_bounds(Vec2 focus, const Rect& view) const;
    bool chunks_ready(Vec2i low, Vec2i high) const;

protected:
    void refresh_ground(Chunk& chunk) const;  // after a change of its tiles, a gate, a barrier or a crater
    virtual bool can_fracture(const Chunk& chunk) const { return !guarded_.tiles(chunk.key); }
    mutable std::optional<Vec2> spawn_;

private:
    bool carries(Vec2 at, bool swims) const;
    void open_rock(Chunk& chunk) const;
    void paint_map(Chunk& chunk) const;
    void settle_water(const std::vector<TileRect>& areas);
    void settle_water_in(const Rect& area);  // where ground or walls have just changed
    void dig_and_flood(const CraterDisk& crater);
    BasinCell basin_cell(Vec2i tile) const;
    void index_rifts();
    void show_rifts(std::span<const SpellRift> before);  // signals those that opened or closed since `before`
    void replace_rifts(std::vector<SpellRift> rows);
    bool may_tear(const Rect& gap) const;
    void index_houses();
    void on_house_changed(Vec2i key);
    const HousePlan* house_where(Vec2 at, bool (*holds)(const HousePlan&, Vec2)) const;
    bool on_foundation(Vec2 at) const;
    std::optional<Vec2> nearest_walkable(Vec2 at) const;
    Vec2 spawn_around(Vec2 anchor) const;

    std::uint32_t seed_ = 0;
    Vec2 boot_position_;
    ChunkGrid grid_;
    GuardedGrounds guarded_;
    Rect barrier_, monument_;
    std::unordered_map<std::uint64_t, std::vector<const HousePlan*>> houses_;  // by squares of 128 pixels
    MeteorCraters craters_;
    SpellRiftState rifts_;
    // Trampled tiles, and lifted rocks by squares of 8 pixels.
    RecentPlaces trampled_{world_marks::trample_limit}, lifted_rocks_{world_marks::trample_limit};
    ShelterRuins ruined_;
    std::vector<RegionalRoute> routes_;
    std::optional<PalecrownTrail> trail_;
    std::optional<MarketHamletRecord> market_hamlet_;
    std::optional<FrontierTownRecord> town_site_;
};

}
