#pragma once

#include "engine/jobs/jobs.hpp"
#include "game/land/world_window.hpp"

namespace qf {

class WorldSource;

// Adds everything to a chunk that depends on the land around it. A pure function, so that it can run on
// workers, with the same result for all peers.
std::unique_ptr<Chunk> dress(const WorldWindow& around, Vec2i key, bool trail_settlements);

// Prepares one chunk before it can be entered.
class PrepareChunk : public Job {
public:
    PrepareChunk(std::shared_ptr<WorldSource> source, Vec2i key, bool trail_settlements);
    bool work() override;

    Vec2i key() const { return key_; }
    std::unique_ptr<Chunk> chunk;       // null if the source failed
    std::optional<WorldWindow> header;  // what the source says about the whole world, without chunks

private:
    std::shared_ptr<WorldSource> source_;
    Vec2i key_;
    bool trail_settlements_;
};

}
