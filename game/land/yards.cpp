#include "game/land/yards.hpp"

#include "engine/base/hash.hpp"
#include "game/land/fen_ruins.hpp"
#include "game/land/groves.hpp"
#include "game/land/herd.hpp"
#include "game/land/worldgen/arithmetic.hpp"
#include "game/land/worldgen/built_ground.hpp"

namespace qf {

namespace {

constexpr Vec2 head_of_the_first_road{24, 16};  // hunters start beside it, and are revived there

class Surveyor {
public:
    explicit Surveyor(Chunk& chunk)
        : chunk_(chunk), first_(first_tile(chunk.key)), herd_(Herd::in(chunk, chunk.seed)) {}

    std::vector<Rect> furnish() {
        if (chunk_.key == Vec2i{0, 0}) {
            put(Furnishing::way_lamp, head_of_the_first_road);
            light_first_road();
        }
        if (std::optional<Vec2i> fork = fork_of_roads(); fork && !is_lit(*fork)) light_fork(*fork);
        for (const HousePlan& house : chunk_.houses) around(house);
        if (chunk_.trail_center || chunk_.market_hamlet || chunk_.frontier_town) plough();
        for (const HousePlan& house : chunk_.houses) fence_roads(house.front.place);
        return std::move(plots_);
    }

private:
    Tile tile(Vec2i local) const { return chunk_.generated(local); }
    bool soft(Vec2i local) const {
        return local == glm::clamp(local, 0, chunk_side - 1) && is_soft(tile(local));
    }
    Vec2i local(Vec2 at) const { return tile_of(at) - first_; }
    double chance(Vec2 at, std::uint32_t salt) const { return chance_at(tile_of(at).x, tile_of(at).y, salt); }
    void put(Furnishing kind, Vec2 foot) { chunk_.dressing.yards.push_back({kind, glm::round(foot)}); }

    bool is_free(const Rect& plot) const {
        const Vec2i low = local(plot.pos), high = local(plot.end());
        for (int y = low.y; y <= high.y; ++y)
            for (int x = low.x; x <= high.x; ++x)
                if (!soft({x, y})) return false;
        if (herd_ && herd_->pasture().overlaps(plot)) return false;
        constexpr int parapet = 3;  // tiles that its parapets cover
        const TileRect bridge = worldgen::bridge_deck.grown(parapet);
        if (chunk_.bridge &&
            plot.overlaps(pixels_of({first_.x + bridge.x, first_.y + bridge.y, bridge.width, bridge.height})))
            return false;
        constexpr float kept_clear = 150;  // around places that must stay clear
        auto is_near = [&plot](Vec2 place) { return glm::distance(plot.center(), place) < kept_clear; };
        if (is_near({0, 0}) || (chunk_.dressing.arena && is_near(*chunk_.dressing.arena))) return false;
        for (const LairEntrance& lair : chunk_.entrances)
            if (is_near(tile_center(first_ + Vec2i{lair.x, lair.y}))) return false;
        auto meets = [&plot](const Rect& other) { return other.overlaps(plot); };
        auto is_crowded = [&](const Fixture& fixture) {
            const Vec2 room = fixture.kind == Fixture::Kind::courtyard ? Vec2(82, 40) : Vec2(9, 7);
            return meets({fixture.foot - room, room * 2.0f});
        };
        auto is_built = [&](const HousePlan& house) {
            return meets(house.hides().grown(4)) || meets(house.porch) || meets(house.door.grown(24));
        };
        auto is_ruined = [&](const FenRuin& ruin) {
            constexpr Vec2 height(0, 34);  // of the walls, which hide the ground behind them
            const Rect clearing = fen_ruins::clearing(ruin);
            return meets({clearing.pos - height, clearing.size + height});
        };
        return std::ranges::none_of(plots_, meets) &&
               std::ranges::none_of(chunk_.dressing.ruins, is_ruined) &&
               std::ranges::none_of(chunk_.dressing.fixtures, is_crowded) &&
               std::ranges::none_of(chunk_.foundations, meets) &&
               std::ranges::none_of(chunk_.houses, is_built);
    }

    // Adds worn ground in front of the door, and beside the house, where there is room, a garden, and hay or
    // wood.
    void around(const HousePlan& house) {
        const Vec2 foot = house.front.place, sill(house.door.center().x, house.bounds.end().y);
        const bool paved = house.front.kind >= HouseKind::trail_lodge;  // they share a courtyard
        if (!paved && soft(local(sill + Vec2(0, 12))) && soft(local(sill + Vec2(0, 26))))
            put(Furnishing::threshold, sill);
        constexpr float shared = 230;  // neighbours share a garden
        const bool has_garden = std::ranges::any_of(
            gardens_, [foot](Vec2 garden) { return glm::distance(garden, foot) < shared; });
        const float half = house.bounds.size.x / 2, side = house.front.mirrored ? -1.0f : 1.0f;
        if (!has_garden)
            for (float way : {side, -side})
                for (float down : {-26.0f, 14.0f, -52.0f})
                    if (add_garden(foot + Vec2(way * (half + 54), down + 29)))
                        return add_store(foot, -way, half);
        add_store(foot, side, half);
        add_store(foot, -side, half);
    }

    static constexpr Vec2 bed{60, 40};

    bool add_garden(Vec2 middle) {
        const Vec2 size = bed + Vec2(24, 18);
        const Rect plot{middle - size * 0.5f, size};
        if (!is_free(plot)) return false;
        gardens_.push_back(middle);
        put(chance(middle, 611) < 0.5 ? Furnishing::greens : Furnishing::vegetables, middle + Vec2(0, 2));
        fence_in(plot);
        return true;
    }

    // Builds a fence around a plot, with a stile in the south.
    void fence_in(const Rect& plot) {
        constexpr float apart = 28, apart_down = 24;
        plots_.push_back(plot.grown(9));
        const int hurdles = static_cast<int>(plot.size.x / apart);
        for (int i = 0; i < hurdles; ++i) {
            const float x = plot.pos.x + apart * (static_cast<float>(i) + 0.5f);
            put(Furnishing::fence, {x, plot.pos.y + 4});
            put(i == hurdles / 2 ? Furnishing::stile : Furnishing::fence, {x, plot.end().y});
        }
        for (float x : {plot.pos.x, plot.end().x})
            for (float y = plot.end().y - 7; y > plot.pos.y + 4; y -= apart_down)
                put(Furnishing::fence_down, {x, y});
    }

    void add_store(Vec2 house, float way, float half) {
        constexpr Vec2 size(50, 34);
        for (float down : {-20.0f, 4.0f, -44.0f}) {
            const Vec2 middle = house + Vec2(way * (half + 33), down + 17);
            const Rect plot{middle - size * 0.5f, size};
            if (!is_free(plot)) continue;
            plots_.push_back(plot);
            const bool hay = chance(middle, 613) < 0.4;
            put(hay ? Furnishing::hay : Furnishing::wood_pile,
                middle + (hay ? Vec2(-way * 8, 0) : Vec2(0, 2)));
            put(Furnishing::barrels, middle + (hay ? Vec2(way * 16, 12) : Vec2(-way * 14, 14)));
            return;
        }
    }

    // One field of a few beds near the houses, in countries where grain grows.
    void plough() {
        const Biome land = chunk_.biome;
        if (land != Biome::everbloom_wilds && land != Biome::gloamfen && land != Biome::vesper_marches)
            return;
        const Vec2 site = chunk_.houses.front().front.place;
        constexpr std::array<Vec2i, 3> shapes = {Vec2i{3, 2}, Vec2i{2, 2}, Vec2i{2, 1}};
        const auto turn = static_cast<std::size_t>(chance(site, 617) * 15.9);
        for (Vec2i beds : shapes)
            for (int far : {170, 230, 300})
                for (std::size_t i = 0; i < 16; ++i) {
                    const Vec2 size = Vec2(beds) * bed + Vec2(24, 16),
                               middle =
                                   glm::round(site) + Vec2(worldgen::compass[(turn + i) % 16] * far / 1024);
                    const Rect plot{middle - size * 0.5f, size};
                    if (!is_free(plot)) continue;
                    for (int y = 0; y < beds.y; ++y)
                        for (int x = 0; x < beds.x; ++x)
                            put(Furnishing::crops, middle + (Vec2(x, y) - Vec2(beds - 1) * 0.5f) * bed);
                    return fence_in(plot);
                }
    }

    // Fences along the roads start at the houses and get rarer with the distance.
    void fence_roads(Vec2 house) {
        constexpr int reach = 22, length = 2;
        const Vec2i middle = local(house);
        for (int y = std::max(1, middle.y - reach); y < std::min(chunk_side - 1, middle.y + reach); ++y)
            for (int x = std::max(2, middle.x - reach) / length * length;
                 x < std::min(chunk_side - 2, middle.x + reach); x += length) {
                if (tile({x, y + 1}) != Tile::road) continue;
                bool verge = true;
                for (int i = -1; i <= length; ++i)
                    verge = verge && soft({x + i, y}) && tile({x + i, y + 1}) == Tile::road;
                if (!verge) continue;
                const Vec2 foot = tile_corner(first_ + Vec2i{x + 1, y}) + Vec2(0, 6);
                const float worn = glm::distance(foot, house) / (reach * tile_size) +
                                   0.0005f * static_cast<float>(grove_at(chunk_.seed, foot).open);
                const Rect plot{foot - Vec2(14, 4), {28, 6}};
                if (worn > 0.75f || !is_free(plot)) continue;
                plots_.push_back(plot);
                put(worn > 0.55f ? Furnishing::stile : Furnishing::fence, foot);
            }
    }

    // A place where at least three roads meet.
    std::optional<Vec2i> fork_of_roads() const {
        constexpr int apart = 3, reach = 7;
        for (int y = 8; y < chunk_side - 8; y += apart)
            for (int x = 8; x < chunk_side - 8; x += apart) {
                if (tile({x, y}) != Tile::road) continue;
                int ways = 0;
                auto leads = [&](Vec2i way) { return tile(Vec2i{x, y} + way * reach / 1024) == Tile::road; };
                bool before = leads(worldgen::compass.back());
                for (Vec2i way : worldgen::compass) {
                    const bool road = leads(way);
                    ways += road && !before;
                    before = road;
                }
                if (ways >= 3) return Vec2i{x, y};
            }
        return std::nullopt;
    }

    // The next lamp is visible from the start, beyond the bridge or the gate, if there is one.
    void light_first_road() {
        constexpr int nearest = 10, farthest = 16;
        for (int far = nearest; far < farthest; ++far)
            for (int x = 0; x <= far; ++x)
                for (int y = 0; y <= far; ++y) {
                    if (tile({x, y}) != Tile::road || floored(glm::length(Vec2(x, y))) != far) continue;
                    for (Vec2i off : {Vec2i{3, 0}, {-3, 0}, {0, -3}, {0, 3}})
                        if (const Vec2i foot = Vec2i{x, y} + off; soft(foot) && soft(foot + Vec2i{0, 1})) {
                            plots_.push_back(Rect{tile_center(foot), {0, 0}}.grown(20));
                            return put(Furnishing::way_lamp, tile_center(foot));
                        }
                }
    }

    bool is_lit(Vec2i place) const {
        constexpr float reach = 130;
        return std::ranges::any_of(chunk_.dressing.yards, [&](const Furniture& piece) {
            return piece.kind == Furnishing::way_lamp &&
                   glm::distance(piece.foot, tile_center(first_ + place)) < reach;
        });
    }

    void light_fork(Vec2i fork) {
        for (Vec2i off :
             {Vec2i{3, -3}, {-3, -3}, {4, -2}, {-4, -2}, {2, -4}, {-2, -4}, {3, 3}, {-3, 3}, {4, 4}})
            if (const Rect plot{tile_center(first_ + fork + off) - Vec2(6, 6), {12, 8}}; is_free(plot)) {
                plots_.push_back(plot.grown(12));
                return put(Furnishing::way_lamp, tile_center(first_ + fork + off));
            }
    }

    Chunk& chunk_;
    Vec2i first_;
    std::optional<Herd> herd_;  // its pasture isn't fenced in
    std::vector<Rect> plots_;
    std::vector<Vec2> gardens_;
};

}

std::vector<Rect> furnish_yards(Chunk& chunk) { return Surveyor(chunk).furnish(); }

}
