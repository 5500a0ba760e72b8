/*
 * Boots a square of chunks and then keeps the surroundings of the hunters loaded. The constructor
 * starts a job for each boot chunk; boot() is polled until all are done and moves the chunks into
 * the world together. After that, follow() drops requests that are no longer wanted, adds and
 * removes at most one chunk and requests missing ones. Both phases keep their jobs in preparing_,
 * so booting has to end before following begins. If a boot job brings no chunk, a ready-made world
 * takes over and streaming stops.
 */
#include "game/world/world_streamer.hpp"

#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "game/land/fallback_worlds.hpp"
#include "game/land/generated_world.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

// 25 is the square of 2 * load_radius + 1 and has to change with it. The limit of eight holds for
// follow(); the boot starts its 25 jobs at once.
constexpr std::size_t boot_chunks = 25, most_at_once = 8;

// Each key once, the nearest first.
std::vector<Vec2i> around(std::span<const Vec2i> centers, int radius) {
    std::vector<Vec2i> keys;
    for (int far = 0; far <= radius; ++far)
        for (Vec2i center : centers)
            for (int y = -far; y <= far; ++y)
                for (int x = -far; x <= far; ++x) {
                    Vec2i key = center + Vec2i{x, y};
                    // Keeps just the border of the square: for far = 1, eight of the nine keys
                    // pass. Rings of several centers can overlap, so the key is also looked up.
                    bool on_ring = chebyshev_distance(key, center) == far;
                    if (on_ring && std::find(keys.begin(), keys.end(), key) == keys.end())
                        keys.push_back(key);
                }
    return keys;
}

bool wanted(Vec2i key, std::span<const Vec2i> centers) {
    constexpr Vec2i origin{0, 0};
    return std::any_of(centers.begin(), centers.end(), [&](Vec2i center) {
        // One chunk wider than the load radius, so that a hunter pacing across a border does not
        // load and unload the same chunks. Near the origin its whole square stays: with a center
        // at 2,0, the chunk -2,0 is kept although it is 4 away.
        if (chebyshev_distance(key, center) <= WorldStreamer::unload_radius) return true;
        return chebyshev_distance(center, origin) <= WorldStreamer::origin_keep &&
               chebyshev_distance(key, origin) <= WorldStreamer::origin_keep;
    });
}

}

// The last world is kept, with the chunks that it generated recently: the next hunt mostly begins where this
// one ends.
static std::shared_ptr<WorldSource> generator(const WorldSetup& setup) {
    std::uint32_t seed = setup.forced_seed ? *setup.forced_seed : Rng::from_entropy().next();
    log::note(fmt::format("world seed: {}", seed));
    // Shared by all streamers, so the lock covers both the comparison and the replacement. A
    // streamer that still uses the replaced world keeps it alive through its own pointer.
    static std::mutex guard;
    static std::shared_ptr<GeneratedWorld> last;
    std::lock_guard lock(guard);
    if (!last || !last->is_made_from(seed, setup.biome_pool, setup.mountain_passes))
        last = std::make_shared<GeneratedWorld>(seed, setup.biome_pool, setup.mountain_passes);
    return last;
}

WorldStreamer::WorldStreamer(Jobs& jobs, const WorldSetup& setup)
    : WorldStreamer(jobs, setup, generator(setup)) {}

WorldStreamer::WorldStreamer(Jobs& jobs, const WorldSetup& setup, std::shared_ptr<WorldSource> source)
    : jobs_(jobs), setup_(setup), source_(std::move(source)), world_(setup.boot_position) {
    Vec2i center = chunk_of(setup.boot_position);
    for (Vec2i key : around({&center, 1}, load_radius))
        preparing_.emplace_back(key, jobs.start(PrepareChunk(source_, key, setup.trail_settlements)));
}

// --- boot ---

bool WorldStreamer::boot() {
    if (!streaming()) return true;
    // On a busy machine, workers get little time while the player waits, so this makes one chunk in each
    // frame.
    for (std::size_t i = preparing_.size(); i > 0 && !preparing_[i - 1].second.help();) --i;
    // One unfinished job postpones everything, so the world never shows a partial boot. The loop
    // has to be left right after boot_ready_made(), which clears the list being walked.
    for (auto& [key, job] : preparing_) {
        if (!job.done()) return false;
        if (job.result().chunk) continue;
        boot_ready_made();
        return true;
    }
    if (preparing_.empty()) return true;
    world_.set_header(*preparing_.front().second.result().header);
    for (auto& [key, job] : preparing_) world_.add(std::move(job.result().chunk));
    preparing_.clear();
    return true;
}

void WorldStreamer::boot_now() {
    for (auto& [key, job] : preparing_) job.wait();
    boot();
}

float WorldStreamer::boot_progress() const {
    auto done = std::count_if(preparing_.begin(), preparing_.end(),
                              [](const auto& asked) { return asked.second.done(); });
    return preparing_.empty() ? 1 : static_cast<float>(done) / static_cast<float>(boot_chunks);
}

void WorldStreamer::boot_ready_made() {
    preparing_.clear();
    // Without a source, streaming() is false, and boot() and follow() do nothing more. boot()
    // returns true even if loading fails here, so callers have to ask failed().
    source_.reset();
    std::optional<WorldWindow> ready_made = load_fallback_world(setup_.forced_seed, setup_.biome_pool);
    if (!ready_made) {
        log::error("no world could be generated, and there is no ready-made one beside the program");
        failed_ = true;
        return;
    }
    world_.load_chunks(*ready_made, setup_.trail_settlements);
    log::note(fmt::format("world seed: {}", ready_made->seed));
}

// --- streaming ---

void WorldStreamer::follow(std::span<const Vec2> focuses) {
    if (!streaming() || focuses.empty()) return;
    std::vector<Vec2i> centers;
    for (Vec2 focus : focuses) centers.push_back(chunk_of(focus));
    // Comes before the adding, so that a finished chunk which the hunters have left behind is not
    // added just to be removed, and frees places for new requests.
    std::erase_if(preparing_, [&](const auto& asked) { return !wanted(asked.first, centers); });
    add_prepared_chunk();
    unload_one(centers);
    request_missing(centers);
}

// One in each step, since views have work to do for each.
void WorldStreamer::add_prepared_chunk() {
    auto ready = std::find_if(preparing_.begin(), preparing_.end(),
                              [](const auto& asked) { return asked.second.done(); });
    if (ready == preparing_.end()) return;
    std::unique_ptr<Chunk> chunk = std::move(ready->second.result().chunk);
    preparing_.erase(ready);
    if (chunk) {
        failures_ = 0;
        world_.add(std::move(chunk));
        return;
    }
    // The pause doubles with each failure in a row: 0.5, 1, 2, 4 and at most 8 seconds. The failed
    // key has left preparing_, so request_missing() can ask for it again afterwards.
    failures_ = std::min(failures_ + 1, 5);
    retry_after_ = clock::seconds() + 0.25 * (1 << failures_);
}

void WorldStreamer::unload_one(std::span<const Vec2i> centers) {
    // Returns right after the removal, since the list being walked may have changed.
    for (const auto& chunk : world_.chunks())
        if (!wanted(chunk->key, centers)) return world_.remove(chunk->key);
}

void WorldStreamer::request_missing(std::span<const Vec2i> centers) {
    if (preparing_.size() >= most_at_once || clock::seconds() < retry_after_) return;
    for (Vec2i key : around(centers, load_radius)) {
        if (preparing_.size() >= most_at_once) return;
        // Skips what is loaded or on its way, so that no chunk is prepared twice.
        if (world_.chunk(key) || is_requested(key)) continue;
        preparing_.emplace_back(key, jobs_.start(PrepareChunk(source_, key, setup_.trail_settlements)));
    }
}

bool WorldStreamer::is_requested(Vec2i key) const {
    return std::any_of(preparing_.begin(), preparing_.end(),
                       [&](const auto& asked) { return asked.first == key; });
}

}
