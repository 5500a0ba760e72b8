/*
 * Turns a world window into JSON and back through plain document structs that can also hold
 * missing or wrong values. Writing copies each chunk through `written`. Reading parses the whole
 * text first, then `checked` turns each chunk document into a record or nothing, so numbers from
 * the text become tiles only after they have been tested.
 */
#include "game/land/world_window.hpp"

#include "engine/records/json.hpp"

namespace qf {

namespace {

// Looser than the record: tiles are plain integers in a vector, so a list with the wrong length or
// an unknown kind can be held and then refused. `written` fills the members by position, so their
// order counts.
struct ChunkDocument {
    // Optional, because 0 is a valid coordinate and couldn't show that one is missing.
    std::optional<int> cx, cy;
    std::vector<int> tiles;
    Biome biome = biomes::default_biome;
    std::string regional_legend;
    bool bridge = false;
    std::vector<LairEntrance> entrances;
    std::vector<SightRecord> sights;
    std::optional<KeepSite> guarded_entrance;
    std::optional<MarketHamletRecord> market_hamlet;
    std::optional<FrontierTownRecord> frontier_town;

    FIELDS(cx, cy, tiles, biome, regional_legend, bridge, entrances, sights, guarded_entrance, market_hamlet,
           frontier_town)
};

struct WindowDocument {
    std::optional<std::vector<ChunkDocument>> chunks;
    std::string biome_pool;
    int generator_version = 0;
    std::map<Biome, std::array<int, 4>> regional_routes;
    std::optional<PalecrownTrailRecord> palecrown_trail;
    std::uint32_t seed = 0;

    FIELDS(chunks, biome_pool, generator_version, regional_routes, palecrown_trail, seed)
};

ChunkDocument written(const WorldChunkRecord& chunk) {
    ChunkDocument document{chunk.key.x,         chunk.key.y,           {},
                           chunk.biome,         chunk.regional_legend, chunk.bridge,
                           chunk.entrances,     chunk.sights,          chunk.guarded_entrance,
                           chunk.market_hamlet, chunk.frontier_town};
    for (Tile tile : chunk.tiles) document.tiles.push_back(static_cast<int>(tile));
    return document;
}

std::optional<WorldChunkRecord> checked(ChunkDocument&& document) {
    auto known = [](int tile) { return tile >= 0 && tile < tile_kinds; };
    // The length must match exactly, since the copy below writes through an iterator and can't
    // grow its target.
    if (!document.cx || !document.cy || document.tiles.size() != chunk_area) return std::nullopt;
    if (!std::all_of(document.tiles.begin(), document.tiles.end(), known)) return std::nullopt;
    WorldChunkRecord chunk{{*document.cx, *document.cy},
                           document.biome,
                           {},
                           std::move(document.entrances),
                           std::move(document.sights),
                           std::move(document.regional_legend),
                           document.bridge,
                           document.guarded_entrance,
                           document.market_hamlet,
                           document.frontier_town};
    std::transform(document.tiles.begin(), document.tiles.end(), chunk.tiles.begin(),
                   [](int tile) { return static_cast<Tile>(tile); });
    return chunk;
}

}

std::string to_document(const WorldWindow& window) {
    // The list is created even for a window without chunks: `read_window` accepts an empty list
    // but refuses a missing one.
    WindowDocument document{std::vector<ChunkDocument>(), window.biome_pool,      window.generator_version,
                            window.regional_routes,       window.palecrown_trail, window.seed};
    for (const WorldChunkRecord& chunk : window.chunks) document.chunks->push_back(written(chunk));
    return to_json(document);
}

std::optional<WorldWindow> read_window(std::string_view text) {
    auto document = from_json<WindowDocument>(text);
    if (!document.chunks) return std::nullopt;
    WorldWindow window{{},
                       std::move(document.biome_pool),
                       document.generator_version,
                       std::move(document.regional_routes),
                       std::move(document.palecrown_trail),
                       document.seed};
    // A bad chunk is dropped alone: if one of nine has a tile of -1, the window gets the other
    // eight, in their old order.
    for (ChunkDocument& chunk : *document.chunks)
        if (auto record = checked(std::move(chunk))) window.chunks.push_back(std::move(*record));
    return window;
}

}
