#pragma once

#include "engine/base/signal.hpp"
#include "game/stage/world_queries.hpp"
#include "game/world/chunk_grid.hpp"
#include "game/world/guarded_grounds.hpp"
#include "game/world/palecrown_trail.hpp"
#include "game/world/world_window.hpp"

#include <functional>
#include <unordered_map>

namespace qf {

// The ground of a running hunt: its loaded chunks, and every question that bodies ask of them. What is not
// loaded reads as rock. Whoever streams, carves or dresses chunks hands them over whole.
class ProtoWorld : public WorldQueries {
public:
    explicit ProtoWorld(Vec2 boot_position = {0, 0}) : boot_position_(boot_position) {}
    void settle(const WorldWindow& header);  // which world this is: its seed, routes and trail

    // --- chunks ---
    void add(std::unique_ptr<Chunk> chunk);
    void remove(Vec2i key);
    const Chunk* chunk(Vec2i key) const { return grid_.find(key); }
    const std::vector<std::unique_ptr<Chunk>>& chunks() const { return grid_.all(); }
    TileRect loaded_bounds() const;  // in chunks; empty when nothing is loaded
    Signal<Vec2i> chunk_loaded, chunk_unloaded;
    Signal<Vec2i> chunk_map_changed;  // its ground or its minimap block are not what they were

    // --- what outlasts the chunks ---
    struct RegionalRoute {
        Biome biome;
        Vec2i chunk;
        Vec2 point;
    };
    const std::vector<RegionalRoute>& regional_routes() const { return routes_; }
    const std::optional<PalecrownTrail>& palecrown_trail() const { return trail_; }
    const std::optional<MarketHamletRecord>& market_hamlet() const { return market_hamlet_; }
    const std::optional<FrontierTownRecord>& town_site() const { return town_site_; }

    // --- keeps ---
    std::optional<GuardedEntranceRecord> guarded_entrance() const;  // the first that is loaded
    bool guarded_entrance_is_open(std::string_view id) const { return guarded_.is_open(id); }
    void set_guarded_entrance_open(std::string_view id, bool open);
    void set_fortress_barrier(const Rect& breach);  // an empty one clears the way

    // --- queries ---
    bool is_walkable(Vec2 at) const final;
    Vec2 random_walkable_in_ring(Vec2 center, float nearest, float farthest, Rng& rng,
                                 bool stay_in_guarded_area = false) const override;
    Vec2 spawn_point() const override;
    Tile tile_at(Vec2 at) const final;
    bool is_ready_at(Vec2 at) const final { return chunk(chunk_of(at)) != nullptr; }
    bool has_rocky_footing(Vec2 at) const final;
    bool air_path_clear(Vec2 from, Vec2 to) const final;
    bool guarded_path_blocked(Vec2 from, Vec2 to) const override;
    Vec2 slide_walkable(Vec2 origin, Vec2 target, bool can_swim = false) const final;
    Vec2 ground_stride(Vec2 at, Vec2 step) const final {
        return trail_ ? trail_->ground_stride(at, step) : step;
    }
    float flight_relief(Vec2 at) const final { return trail_ ? trail_->flight_relief(at) : 0; }
    Vec2 resume_point(Vec2 at) const final;
    bool near_thin_walls(Vec2 at) const final { return near_house(at) != nullptr; }
    Biome biome_at(Vec2 at) const final { return biome_for_chunk(chunk_of(at)); }
    Biome biome_for_chunk(Vec2i key) const;
    std::string_view regional_legend_at(Vec2i key) const final;
    std::uint32_t hunt_seed() const final { return seed_; }

    const HousePlan* house_at(Vec2 at) const;    // that contains a point
    const HousePlan* near_house(Vec2 at) const;  // whose walls a mover there has to mind

    // Which points around a place spell fire may cover, as the ground is now: the answer keeps a copy of it.
    std::function<bool(Vec2)> meteor_fire_paintable(Vec2 at, float radius) const;

    // Rocks that a whirlwind can lift, and one that it has lifted.
    virtual std::vector<Vec2> terrain_rocks(Vec2 /*at*/, float /*radius*/) const { return {}; }
    virtual void lift_terrain_rock(Vec2 /*at*/) {}

    // --- the camera ---
    // What of a view is ready to be shown.
    virtual Rect camera_terrain_bounds(Vec2 focus, const Rect& view) const;
    bool chunks_ready(Vec2i low, Vec2i high) const;

protected:
    void refresh_ground(Chunk& chunk) const;  // after its tiles, a gate or a barrier changed
    mutable std::optional<Vec2> spawn_;

private:
    void index_houses();
    const HousePlan* house_where(Vec2 at, bool (*holds)(const HousePlan&, Vec2)) const;
    bool on_foundation(Vec2 at) const;
    std::optional<Vec2> nearest_walkable(Vec2 at) const;

    std::uint32_t seed_ = 0;
    Vec2 boot_position_;
    ChunkGrid grid_;
    GuardedGrounds guarded_;
    Rect barrier_;
    std::unordered_map<std::uint64_t, std::vector<const HousePlan*>> houses_;  // by squares of 128 pixels
    std::vector<RegionalRoute> routes_;
    std::optional<PalecrownTrail> trail_;
    std::optional<MarketHamletRecord> market_hamlet_;
    std::optional<FrontierTownRecord> town_site_;
};

}
