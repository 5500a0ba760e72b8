#pragma once

#include "game/land/prepare_chunk.hpp"
#include "game/world/hunt_ground.hpp"

namespace qf {

struct WorldSetup {
    std::optional<std::uint32_t> forced_seed;  // empty: a random one
    std::string biome_pool;                    // ids, separated by commas
    bool mountain_passes = true;
    Vec2 boot_position{0, 0};
    bool trail_settlements = true;
};

// A world, and what keeps it loaded around its hunters. Workers prepare the chunks; the main thread only adds
// them.
//
//     WorldStreamer streamer(jobs, setup);
//     while (!streamer.boot()) show(streamer.boot_progress());   // in each frame
//     streamer.follow(places_of_hunters);                        // in each step from then on
class WorldStreamer : public HuntGround {
public:
    static constexpr int load_radius = 2, unload_radius = 3, origin_keep = 2;  // chunks

    WorldStreamer(Jobs& jobs, const WorldSetup& setup);
    WorldStreamer(Jobs& jobs, const WorldSetup& setup, std::shared_ptr<WorldSource> source);

    bool boot() override;  // true once the first 5 by 5 chunks are there, or those of a ready-made world
    void boot_now();       // waits for it
    float boot_progress() const override;             // 0 to 1
    bool failed() const override { return failed_; }  // not even a ready-made world could be read

    void follow(std::span<const Vec2> focuses) override;
    void follow(Vec2 focus) { follow(std::span<const Vec2>(&focus, 1)); }

    World& world() override { return world_; }
    bool streaming() const { return source_ != nullptr; }  // a ready-made world ends at its edges
    bool settled() const { return preparing_.empty(); }

private:
    void boot_ready_made();
    void add_prepared_chunk();
    void request_missing(std::span<const Vec2i> centers);
    void unload_one(std::span<const Vec2i> centers);
    bool is_requested(Vec2i key) const;

    Jobs& jobs_;
    WorldSetup setup_;
    std::shared_ptr<WorldSource> source_;
    World world_;
    std::vector<std::pair<Vec2i, JobHandle<PrepareChunk>>> preparing_;  // the most urgent first
    bool failed_ = false;
    int failures_ = 0;        // in a row
    double retry_after_ = 0;  // in clock::seconds()
};

}
