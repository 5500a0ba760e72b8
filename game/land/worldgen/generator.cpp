/*
 * Turns a chunk key into a finished record. The work runs through one draft, reused between calls:
 * survey lays the natural ground, then edges, lair, roads, sights and joining each build on what
 * the earlier steps left there. Built chunks skip all of that and keep the surveyed tiles.
 * Landmarks that depend on the key or biome are added to the record last.
 */
#include "game/land/worldgen/generator.hpp"

#include "game/content/hunt_biomes.hpp"
#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/built_ground.hpp"
#include "game/land/worldgen/sights.hpp"

namespace qf::worldgen {

namespace {

// The list must not be empty, or the modulo divides by zero; both callers check this first. The
// result refers into the list, so it lives only as long as the list does.
template <class List>
const auto& one_of(const List& list, std::uint32_t hash) {
    return list[hash % list.size()];
}

}

Generator::Generator(std::uint32_t seed, std::string_view biome_pool, bool mountain_passes,
                     std::shared_ptr<GroundCache> ground_cache)
    : atlas_(seed, biome_pool, mountain_passes),
      land_(atlas_, std::move(ground_cache)),
      draft_(std::make_unique<Draft>()) {}

WorldChunkRecord Generator::chunk(Vec2i key) {
    WorldChunkRecord made;
    made.key = key;
    made.biome = atlas_.countries.biome(key);
    made.bridge = atlas_.roads.bridge(key);
    draft_->key = key;
    draft_->biome = made.biome;
    // The draft still holds the previous chunk, so whatever the steps below may leave unset has to
    // be cleared here.
    draft_->lair.reset();
    draft_->hub.reset();
    draft_->yard.reset();
    draft_->sights.clear();
    // The order matters: edges and lair read the natural ground, and joining comes last because it
    // opens ways to the gates and sights that must exist by then.
    survey();
    if (!is_built(made.biome)) {
        find_edges(atlas_, *draft_);
        place_lair(made);
        draw_roads(atlas_, *draft_);
        build_sights(atlas_, *draft_);
        join_everything(atlas_, *draft_);
        made.sights = draft_->sights;
    }
    made.tiles = draft_->map.tiles;

    const Realm& realm = atlas_.realm;
    if (key == Vec2i{0, 0}) made.market_hamlet = realm.hamlet;
    if (key == Vec2i{1, -1}) made.frontier_town = realm.town;
    if (made.biome == Biome::duduzivor_keep) made.guarded_entrance = keep_site;
    if (made.biome == Biome::eclipse_cliffs) {
        const auto& legends = biomes::profile(made.biome).regional_legends;
        if (!legends.empty())
            made.regional_legend = one_of(legends, hash(realm.salt(Chance::legend_kind), key)).first;
    }
    // In the marches, a shelter is built on this tile if it is grass, but it belongs to bridges only. So
    // without one, the tile becomes forest, except in a settlement, whose plot excludes shelters anyway.
    Tile& shelter = made.tiles[index_in_chunk(roadside_house)];
    if (made.biome == Biome::vesper_marches && !made.bridge && !draft_->yard && shelter == Tile::grass)
        shelter = Tile::forest;
    return made;
}

// The natural ground of the chunk and a strip around it, without single-tile specks.
void Generator::survey() {
    // The raw ground is wider than the draft by `rim` on each side. It must be at least 1, as
    // unspecked reads the four tiles around each one without a bounds check.
    constexpr int span = Draft::span, rim = Land::apron - Draft::apron;
    const Land::Ground raw = land_.lay(draft_->key);

    auto unspecked = [](const Tile* at) {
        Tile tile = *at;
        if (tile >= Tile::road) return tile;
        int same = 0;
        for (int beside : {-1, 1, -Land::span, Land::span})
            same += at[beside] == tile || at[beside] >= Tile::road;
        // Rock or water needs two like neighbours to stay, walkable ground only one; tiles from
        // road on count as like. A rock tile whose only like neighbour is rock on its right takes
        // the left tile's kind, if that is below road.
        if (same > 1 || (same == 1 && walkable_tile(tile))) return tile;
        if (at[1] < Tile::road && at[1] != tile) return at[1];
        return at[-1] < Tile::road ? at[-1] : tile;
    };
    for (int y = 0; y < span; ++y)
        for (int x = 0; x < span; ++x)
            draft_->ground[static_cast<std::size_t>(y * span + x)] =
                unspecked(&raw[static_cast<std::size_t>((y + rim) * Land::span + x + rim)]);
    // The map starts as a copy that later steps change, while the natural ground stays as it was
    // for those that still judge by it.
    for (std::size_t i = 0; i < chunk_area; ++i) draft_->map.tiles[i] = draft_->natural(ChunkMap::at(i));
}

void Generator::place_lair(WorldChunkRecord& made) {
    Vec2i key = made.key, block = trail_settlement::block_of(key);
    const auto& lairs = world_places().lairs;
    // At most one chunk of a block gets a lair. The check for an empty list also protects one_of
    // below.
    if (atlas_.countries.lair(block) != key || atlas_.countries.has_settlement(key) || lairs.empty()) return;
    Vec2i chosen{0, 0};
    int best = 1 << 30;
    for (int y = 12; y <= 50; y += 2) {
        for (int x = 12; x <= 50; x += 2) {
            Vec2i at{x, y}, world = draft_->world(at);
            // The cost is half the distance from the middle plus 49 samples of the ground. At
            // worst that is 20 + 49 * 12 = 608, so the 1000 for a taken place outweighs everything
            // else and such a place loses to any free one.
            int cost = (std::abs(x - 32) + std::abs(y - 32)) / 2;
            for (int j = -6; j <= 6; j += 2)
                for (int i = -6; i <= 6; i += 2) {
                    Tile tile = draft_->natural(at + Vec2i{i, j});
                    cost += tile == Tile::water ? 12 : tile == Tile::rock ? 3 : 0;
                }
            bool taken = (x > 26 && made.bridge) || distance2(world, {0, 0}) < square(26) ||
                         distance2(world, atlas_.realm.glade) < square(16);
            if (taken) cost += 1000;
            if (cost < best) best = cost, chosen = at;
        }
    }
    // Clears a disc: 6 and 3 tiles off gives 45 and is cleared, 7 and 0 gives 49 and is not. The
    // centre lies between 12 and 50, so the disc can't leave the chunk.
    for (int j = -7; j <= 7; ++j)
        for (int i = -7; i <= 7; ++i)
            if (i * i + j * j <= 46) draft_->map[chosen + Vec2i{i, j}] = Tile::grass;
    draft_->lair = chosen;
    made.entrances.push_back(
        {one_of(lairs, hash(atlas_.realm.salt(Chance::lair_kind), key)), chosen.x, chosen.y});
}

}
