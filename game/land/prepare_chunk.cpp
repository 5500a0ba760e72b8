/*
 * Builds a complete chunk from its plain land record and the records around it. The job's work()
 * fetches a window of 3 x 3 chunks and hands it to dress, which copies the land, adds the border
 * and the map, and then lets people settle before plants grow. Each step reads what earlier ones
 * left in the chunk, so their order matters.
 */
#include "game/land/prepare_chunk.hpp"

#include "game/land/generated_world.hpp"
#include "game/land/minimap_block.hpp"
#include "game/land/scatter.hpp"
#include "game/land/settle.hpp"
#include "game/land/trail_settlement.hpp"

namespace qf {

namespace {

const WorldChunkRecord* find(const WorldWindow& window, Vec2i key) {
    for (const WorldChunkRecord& chunk : window.chunks)
        if (chunk.key == key) return &chunk;
    return nullptr;
}

void look_over_the_border(Chunk& chunk, const WorldWindow& around) {
    auto beside = [&](Vec2i local) {
        // Works in world tiles, so one lookup serves sides and corners alike. Land missing from
        // the window counts as rock.
        Vec2i tile = first_tile(chunk.key) + local;
        const WorldChunkRecord* neighbour = find(around, chunk_of_tile(tile));
        return neighbour ? neighbour->tiles[index_in_chunk(tile)] : Tile::rock;
    };
    // The rows above and below include the corners, so entry 0 is column -1; the side columns
    // leave them out.
    for (int i = 0; i < chunk_side + 2; ++i) {
        chunk.rim_above[static_cast<std::size_t>(i)] = beside({i - 1, -1});
        chunk.rim_below[static_cast<std::size_t>(i)] = beside({i - 1, chunk_side});
    }
    for (int i = 0; i < chunk_side; ++i) {
        chunk.rim_left[static_cast<std::size_t>(i)] = beside({-1, i});
        chunk.rim_right[static_cast<std::size_t>(i)] = beside({chunk_side, i});
    }
    // Row by row: entry 0 is the chunk up and to the left, 4 the chunk itself, 8 down and to the
    // right. Entries without a neighbour keep their default.
    for (int i = 0; i < 9; ++i)
        if (const WorldChunkRecord* neighbour = find(around, chunk.key + Vec2i{i % 3 - 1, i / 3 - 1}))
            chunk.countries[static_cast<std::size_t>(i)] = neighbour->biome;
}

std::optional<Vec2> arena_in(const WorldWindow& window, Vec2i key) {
    // A route holds the chunk's key in its first two numbers and the tile within that chunk in the
    // last two.
    for (const auto& [biome, route] : window.regional_routes)
        if (Vec2i{route[0], route[1]} == key) return tile_center(first_tile(key) + Vec2i{route[2], route[3]});
    return std::nullopt;
}

}

std::unique_ptr<Chunk> dress(const WorldWindow& around, Vec2i key, bool trail_settlements) {
    const WorldChunkRecord* land = find(around, key);
    if (!land) return nullptr;
    auto chunk = std::make_unique<Chunk>();
    static_cast<WorldChunkRecord&>(*chunk) = *land;
    // build_house mixes this seed into the looks of houses, so it must be set before anything is
    // built.
    chunk->seed = around.seed;
    look_over_the_border(*chunk, around);
    chunk->map_block = map_block(chunk->tiles, chunk->biome);

    chunk->dressing.arena = arena_in(around, key);
    // An arena rules out a trail settlement. The hamlet's plot is kept clear with a margin of 5
    // tiles; without a hamlet, the empty rectangle reserves nothing.
    if (trail_settlements && !chunk->dressing.arena && trail_settlement::candidate_chunk(key, around.seed)) {
        TileRect reserved = chunk->market_hamlet ? chunk->market_hamlet->plot().grown(5) : TileRect{};
        chunk->trail_center =
            trail_settlement::pick_site(key, around.seed, chunk->tiles, reserved, chunk->entrances);
    }
    build_settlements(*chunk, around.seed);
    scatter_scenery(*chunk, around.seed);
    return chunk;
}

PrepareChunk::PrepareChunk(std::shared_ptr<WorldSource> source, Vec2i key, bool trail_settlements)
    : source_(std::move(source)), key_(key), trail_settlements_(trail_settlements) {}

bool PrepareChunk::work() {
    header = source_->window(key_ - 1, key_ + 1);
    // Failing also finishes the job; the caller sees it by the null chunk.
    if (!header) return true;
    chunk = dress(*header, key_, trail_settlements_);
    header->chunks.clear();
    return true;
}

}
