#pragma once

#include "game/land/chunk.hpp"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace qf {

// The trail over the mountains, in tiles of its chunk. Its first point is the arena of the peaks.
struct PalecrownTrailRecord {
    int cx = 0, cy = 0, half_width = 0;
    std::vector<std::array<int, 3>> points;  // x, y, height
    FIELDS(cx, cy, half_width, points)
    bool operator==(const PalecrownTrailRecord&) const = default;
};

// A rectangle of chunks, with data about the whole world that is the same in each of its windows.
struct WorldWindow {
    std::vector<WorldChunkRecord> chunks;
    std::string biome_pool;
    int generator_version = 0;                            // mountain passes exist from 8 on
    std::map<Biome, std::array<int, 4>> regional_routes;  // chunk x, y, tile x, y of the biome's arena
    std::optional<PalecrownTrailRecord> palecrown_trail;
    std::uint32_t seed = 0;
    bool operator==(const WorldWindow&) const = default;
};

// As a JSON document. `read_window` rejects one without chunks, and drops chunks with missing tiles.
std::string to_document(const WorldWindow& window);
std::optional<WorldWindow> read_window(std::string_view document);

}
