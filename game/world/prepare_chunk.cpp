#include "game/world/prepare_chunk.hpp"

#include "game/world/minimap_block.hpp"
#include "game/world/trail_settlement.hpp"

namespace qf {

namespace {

const WorldChunkRecord* find(const WorldWindow& window, Vec2i key) {
    for (const WorldChunkRecord& chunk : window.chunks)
        if (chunk.key == key) return &chunk;
    return nullptr;
}

void look_over_the_border(Chunk& chunk, const WorldWindow& around) {
    auto beside = [&](Vec2i local) {
        Vec2i tile = first_tile(chunk.key) + local;
        const WorldChunkRecord* neighbour = find(around, chunk_of_tile(tile));
        return neighbour ? neighbour->tiles[index_in_chunk(tile)] : Tile::rock;
    };
    for (int i = 0; i < chunk_side + 2; ++i) {
        chunk.rim_above[static_cast<std::size_t>(i)] = beside({i - 1, -1});
        chunk.rim_below[static_cast<std::size_t>(i)] = beside({i - 1, chunk_side});
    }
    for (int i = 0; i < chunk_side; ++i) {
        chunk.rim_left[static_cast<std::size_t>(i)] = beside({-1, i});
        chunk.rim_right[static_cast<std::size_t>(i)] = beside({chunk_side, i});
    }
}

bool has_arena(const WorldWindow& window, Vec2i key) {
    return std::any_of(window.regional_routes.begin(), window.regional_routes.end(), [&](const auto& route) {
        return Vec2i{route.second[0], route.second[1]} == key;
    });
}

}

std::unique_ptr<Chunk> dress(const WorldWindow& around, Vec2i key, bool trail_settlements) {
    const WorldChunkRecord* land = find(around, key);
    if (!land) return nullptr;
    auto chunk = std::make_unique<Chunk>();
    static_cast<WorldChunkRecord&>(*chunk) = *land;
    look_over_the_border(*chunk, around);
    chunk->map_block = map_block(chunk->tiles, chunk->biome);

    if (trail_settlements && TrailSettlement::candidate_chunk(key, around.seed) && !has_arena(around, key)) {
        TileRect reserved = chunk->market_hamlet ? chunk->market_hamlet->plot().grown(5) : TileRect{};
        chunk->trail_center =
            TrailSettlement::pick_site(key, around.seed, chunk->tiles, reserved, chunk->entrances);
    }
    return chunk;
}

bool PrepareChunk::work() {
    header = source_->window(key_ - 1, key_ + 1);
    if (!header) return true;
    chunk = dress(*header, key_, trail_settlements_);
    header->chunks.clear();
    return true;
}

}
