#pragma once

#include "engine/jobs/jobs.hpp"
#include "game/land/world_window.hpp"

namespace qf {

class WorldSource;

// All about a chunk that follows from the land around it. Pure, so that workers do it and all peers agree.
std::unique_ptr<Chunk> dress(const WorldWindow& around, Vec2i key, bool trail_settlements);

// Makes one chunk ready to be stepped on.
class PrepareChunk : public Job {
public:
    PrepareChunk(std::shared_ptr<WorldSource> source, Vec2i key, bool trail_settlements);
    bool work() override;

    Vec2i key() const { return key_; }
    std::unique_ptr<Chunk> chunk;       // nothing when the source failed
    std::optional<WorldWindow> header;  // what the source says of the whole world, without chunks

private:
    std::shared_ptr<WorldSource> source_;
    Vec2i key_;
    bool trail_settlements_;
};

}
