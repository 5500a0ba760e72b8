/*
 * Lays the natural ground of a chunk and its apron as a function of world position. lay first
 * calls survey, which gathers the biomes, bridges, waters, crests and glades nearby, and then
 * fills the ground square by square through the shared cache. tile decides one tile in layers,
 * where a later layer overrides an earlier one: water or dry land, crags around built chunks, the
 * surroundings of a bridge, and the mountain pass. Tables from survey hold only for the chunk last
 * surveyed, so tile must not be asked about places far from it.
 */
#include "game/land/worldgen/land.hpp"

#include "game/land/trail_settlement.hpp"
#include "game/land/worldgen/built_ground.hpp"

namespace qf::worldgen {

// Keeps a reference to the atlas, which must outlive this object. The chunk of the peaks arena is
// remembered because tile lays the pass there.
Land::Land(Atlas& atlas, std::shared_ptr<GroundCache> ground_cache)
    : atlas_(atlas), ground_cache_(std::move(ground_cache)), scenery_(atlas.realm), waters_(atlas) {
    for (const Arena& arena : atlas.regions.arenas())
        if (arena.biome == Biome::palecrown_peaks) pass_chunk_ = arena.chunk;
}

// The ground starts `apron` tiles before the chunk's first tile, and `span` must be a multiple of
// the square's side, or the last copies would run past the row.
Land::Ground Land::lay(Vec2i chunk) {
    survey(chunk);
    constexpr int side = GroundCache::side;
    Ground ground;
    for (int top = 0; top < span; top += side)
        for (int left = 0; left < span; left += side) {
            const Vec2i corner = first_tile(chunk) - apron + Vec2i{left, top};
            // Squares are keyed by their world corner alone, so the aprons of neighbouring chunks
            // can share them. What tile returns must therefore never depend on which chunk is
            // being laid.
            const GroundCache::Square square = (*ground_cache_)(corner, [&] {
                GroundCache::Square laid;
                for (int i = 0; i < side * side; ++i)
                    laid[static_cast<std::size_t>(i)] = tile(corner + Vec2i{i % side, i / side});
                return laid;
            });
            for (int y = 0; y < side; ++y)
                std::copy_n(&square[static_cast<std::size_t>(y * side)], side,
                            &ground[static_cast<std::size_t>((top + y) * span + left)]);
        }
    return ground;
}

void Land::survey(Vec2i chunk) {
    // Two chunks back, because an apron tile lies in a neighbouring chunk and crag looks one chunk
    // farther still.
    low_ = chunk - 2;
    for (int j = 0; j < reach; ++j)
        for (int i = 0; i < reach; ++i) {
            Vec2i there = low_ + Vec2i{i, j};
            surveyed_[static_cast<std::size_t>(j * reach + i)] = {
                atlas_.countries.biome(there), atlas_.countries.land(there), atlas_.roads.bridge(there)};
        }
    waters_.survey(chunk);
    // Plain division rounds towards zero, but on_spine uses floor_div. The two agree at negative
    // coordinates only if the apron starts on a multiple of crest_step.
    crest_low_ = (first_tile(chunk) - apron) / crest_step;
    for (int y = 0; y < crest_span; ++y)
        for (int x = 0; x < crest_span; ++x) {
            Vec2i step = crest_low_ + Vec2i{x, y};
            crests_[crest_index(step)] = atlas_.relief.crest(step * crest_step);
        }
    // Glades of nearby chunks count too, since their discs can reach across a border.
    glades_.clear();
    for (int y = -2; y <= 2; ++y)
        for (int x = -2; x <= 2; ++x) keep_open(chunk + Vec2i{x, y});
}

// Adds the discs that dry_land clears of rock and scenery water. The first chunk lists its own
// places, so its settlement is excluded from the general case below.
void Land::keep_open(Vec2i chunk) {
    const Realm& realm = atlas_.realm;
    Vec2i origin = first_tile(chunk);
    if (chunk == Vec2i{0, 0}) {
        glades_.push_back({{0, 0}, 9});
        glades_.push_back({{realm.hamlet.x, realm.hamlet.y + 1}, 13});
        glades_.push_back({{46, 37}, 10});  // for the home settlement
    }
    if (chunk == chunk_of_tile(realm.glade)) glades_.push_back({realm.glade, 7});
    if (chunk == Vec2i{1, -1}) glades_.push_back({origin + Vec2i{realm.town.x, realm.town.y + 1}, 18});
    if (atlas_.regions.arena(chunk))
        glades_.push_back({origin + 32, 17});
    else if (chunk != Vec2i{0, 0} && atlas_.countries.has_settlement(chunk))
        glades_.push_back({origin + trail_settlement::preferred_center(chunk, realm.seed()), 10});
}

Tile Land::tile(Vec2i at) {
    Vec2i chunk = chunk_of_tile(at), local = local_tile(at);
    Biome biome = surveyed(chunk).biome;
    if (biome == Biome::duduzivor_keep) return keep_tile(local);
    if (biome == Biome::veilbone_temple) return temple_tile(local);

    int bend = noise(atlas_.realm.salt(Chance::bend), at.x, at.y, 5);
    int sway = noise(atlas_.realm.salt(Chance::sway), at.x, at.y, 5);
    // The shift is about a hundredth of the noise, so a bend of 1024 moves the lookup by 11 tiles.
    Vec2i warped = at + Vec2i{bend, sway} * 11 / 1024;

    int depth = waters_.depth(at, warped, bend);
    Tile tile = depth > 0 ? Tile::water : dry_land(at, warped, bend, sway, depth);
    // With bend and sway at 0, the three tiles nearest a built chunk become rock; a sum of 260
    // makes it five. This comes after water, so rivers stop at the crag, and before the bridge,
    // which has to cut through it.
    if (crag(chunk, local) < 3 + (bend + sway) / 130) tile = Tile::rock;
    if (surveyed(chunk).bridge) tile = beside_bridge(chunk, local, bend, tile);
    return chunk == pass_chunk_ ? pass_tile(local, bend, tile) : tile;
}

Tile Land::dry_land(Vec2i at, Vec2i warped, int bend, int sway, int depth) const {
    Vec2i astray{turned_noise(atlas_.realm.salt(Chance::border_x), at, 7),
                 turned_noise(atlas_.realm.salt(Chance::border_y), at, 7)};
    auto [look, strength] = character(warped + astray * 30 / 1024);
    // The cap is 40 at the start and grows by 2 per tile, so from 108 tiles on it no longer limits
    // a strength of at most 256.
    strength = std::min(strength, 40 + 2 * chebyshev(at));  // leaves hunters room around the start
    Tile tile = on_spine(at, bend) ? Tile::rock : scenery_.tile(look, at, strength);
    for (const Glade& glade : glades_) {
        // Both sides are in sixteenths of a tile, squared. For radius 9 and no bend, the limit is
        // 144 * 144 = 20736: 6 tiles off is in the heart and turns to grass, 7 is in the outer
        // ring where forest stays, and 9 is outside.
        std::int64_t far = distance2(at, glade.at) * 256, radius = glade.radius * 16 + bend / 32;
        if (far >= radius * radius) continue;
        bool heart = far * 9 < radius * radius * 5;
        tile = heart || tile != Tile::forest ? Tile::grass : Tile::forest;
    }
    // Depth is at most 0 here and falls away from the water. Because this follows the spine, a
    // river opens a gap in a mountain range.
    if (depth > -150 + bend / 10) {  // banks: open, with trees here and there
        if (tile == Tile::rock || tile == Tile::water) tile = Tile::grass;
        if (depth > -40 && sway > 120) tile = Tile::forest;
    }
    return chebyshev(at) <= Landing::reach ? atlas_.realm.landing.ground(at, bend, sway, tile) : tile;
}

// The unbroken rock along the middle of a mountain range, with passes where it is thin.
bool Land::on_spine(Vec2i at, int bend) const {
    // Blends the four crest samples around the tile; the weights add up to crest_step squared,
    // which the division removes. On a sample point, the result is that sample.
    Vec2i corner{floor_div(at.x, crest_step), floor_div(at.y, crest_step)}, in = at - corner * crest_step;
    Vec2i out = crest_step - in;
    int crest =
        (crests_[crest_index(corner)] * out.x + crests_[crest_index(corner + Vec2i{1, 0})] * in.x) * out.y +
        (crests_[crest_index(corner + Vec2i{0, 1})] * out.x + crests_[crest_index(corner + 1)] * in.x) * in.y;
    crest /= crest_step * crest_step;
    // Saves the noise for most low ground, but it is tied to the limit below: a crest of 139 would
    // need a swell of 237 to pass 375. Stronger swell calls for a lower cutoff.
    if (crest < 140) return false;  // too low, whatever `swell` is
    int swell = turned_noise(atlas_.realm.salt(Chance::spines), at, 7) / 6 + bend / 16;
    return crest + swell > 375;
}

// The distance in tiles to the rock around a keep and its temple; the way to the gate stays open.
int Land::crag(Vec2i chunk, Vec2i local) const {
    auto built = [&](int dx, int dy) { return is_built(surveyed(chunk + Vec2i{dx, dy}).biome); };
    bool gate_way =
        surveyed(chunk + Vec2i{1, 0}).biome == Biome::duduzivor_keep && std::abs(local.y - 32) <= 9;
    // 99 means no built neighbour, far beyond any width tile compares it with. Only the four sides
    // count, not the diagonals.
    int far = 99;
    if (built(-1, 0)) far = std::min(far, local.x);
    if (built(1, 0) && !gate_way) far = std::min(far, chunk_side - 1 - local.x);
    if (built(0, -1)) far = std::min(far, local.y);
    if (built(0, 1)) far = std::min(far, chunk_side - 1 - local.y);
    return far;
}

// The biome whose scenery a tile shows. Its borders wander around those of the chunks.
Land::Character Land::character(Vec2i warped) const {
    // Shifting by 32 puts the corners at chunk centres, so each tile blends the four nearest
    // chunks. The mask and the shift both round down, so negative coordinates work too.
    int x = warped.x - 32, y = warped.y - 32, fx = x & 63, fy = y & 63;
    Vec2i corner{x >> 6, y >> 6};
    std::array<Biome, 4> lands;
    for (int i = 0; i < 4; ++i)
        lands[static_cast<std::size_t>(i)] = surveyed(corner + Vec2i{i & 1, i >> 1}).land;
    std::array<int, 4> weights = {(64 - fx) * (64 - fy), fx * (64 - fy), (64 - fx) * fy, fx * fy};
    Biome best = lands[0];
    int most = 0;
    for (Biome land : lands) {
        // Corners with the same land pool their weights, out of 4096 in total. On a tie the
        // earlier corner wins.
        int sum = 0;
        for (std::size_t i = 0; i < 4; ++i)
            if (lands[i] == land) sum += weights[i];
        if (sum > most) most = sum, best = land;
    }
    // A chunk's centre has the full 4096 and is capped at 256. Halfway between two lands, 2048
    // gives 68, and where four different lands meet, 1024 gives 0, so scenery fades towards
    // borders.
    return {best, std::clamp((most - 1500) / 8, 0, 256)};
}

// A bridge over the old border ditch, and the yard of the house in front of it.
Tile Land::beside_bridge(Vec2i chunk, Vec2i local, int bend, Tile natural) const {
    // The deck comes before any water, or the ditch and the gorge would cut the road.
    if (bridge_deck.contains(local)) return Tile::road;
    if (chunk == Vec2i{1, 0}) return first_bridge(local, natural);
    if (roadside_yard.contains(local)) return Tile::grass;
    if (chebyshev(chunk) < 2) return natural;  // the watch town's bridge, over the same gorge as the first

    std::uint32_t h = hash(atlas_.realm.salt(Chance::ditches), chunk);
    // Separate bits of one hash set the length, shift, width and slant of the ditch, so it looks
    // the same whenever the chunk is laid.
    int length = 15 + static_cast<int>(h & 7), along = local.y - 32 + static_cast<int>(h >> 4 & 7) - 4;
    // In sixteenths of a tile, widest in the middle and negative past `length`, where the ditch
    // ends. At its narrowest the middle has 80, which without bend or slant floods columns 50 to
    // 58.
    int half =
        (5 + static_cast<int>(h >> 8 & 3)) * 16 * (length * length - along * along) / (length * length);
    int slant = along * (static_cast<int>(h >> 10 & 15) - 8);
    int depth = half + bend / 24 - std::abs(local.x * 16 - 54 * 16 + bend / 16 + slant);
    if (depth > 0 && local.x >= 46 && local.x < 62) return Tile::water;
    bool cleared = natural == Tile::rock && local.x >= 44 && local.y > 12 && local.y < 54;
    return cleared ? Tile::grass : natural;
}

// The bridge to the first keep crosses a gorge, and two roads meet in front of it.
Tile Land::first_bridge(Vec2i local, Tile natural) const {
    if (local.x >= 47) return Tile::water;
    int middle = march_road(local.x);
    // The curve is 0 at the northern border, so the avenue meets the gate that gate_of sets there.
    // It swings up to 5 tiles east around row 15 and is back by row 31.
    int avenue = atlas_.realm.avenue + (local.y < 31 ? local.y * (31 - local.y) * 5 / 240 : 0);
    int off_road = local.x < 46 ? std::abs(local.y - middle) : 99;
    // The avenue counts only north of the march road, so it ends at the junction.
    int off_avenue = local.y < middle ? std::abs(local.x - avenue) : 99;
    if (off_road <= 1 || off_avenue <= 1) return Tile::road;
    return off_road <= 4 || off_avenue <= 3 || roadside_yard.contains(local) ? Tile::grass : natural;
}

}
