#include "game/land/map_picture.hpp"

#include "game/land/worldgen/arithmetic.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

struct Inks {
    Color land, water;
};
constexpr std::array<Inks, biome_count> inks = {{
    {Color(0x86a558), Color(0x3f7fa8)},  // everbloom wilds
    {Color(0x55836b), Color(0x3a86a6)},  // gloamfen
    {Color(0xbfa962), Color(0x4778a6)},  // vesper marches
    {Color(0x855149), Color(0xe0662c)},  // cinderwastes
    {Color(0xd5dee8), Color(0x6fa6c8)},  // palecrown peaks
    {Color(0x66608a), Color(0x41508f)},  // umbral depths
    {Color(0xa58abb), Color(0x5c66a8)},  // eclipse cliffs
    {Color(0xe6d5ae), Color(0x53b0b4)},  // saltglass basin
    {Color(0x8793a0), Color(0x48749c)},  // thunderbreak ridge
    {Color(0x47598f), Color(0x7a6fd0)},  // hollow star expanse
    {Color(0x94543f), Color(0x3f7fa8)},  // the keep
    {Color(0x6f5c92), Color(0x3f7fa8)}   // the temple
}};

constexpr Color stone(0x77757c), snow(0xf6f8fb), shadow(0x1d2440), pale_road(0xf0dcae), dark_road(0x7a5236);

Color shaded(const Color& colour, float light) {
    return light > 0 ? colour.mixed({1, 0.98f, 0.9f}, std::min(light, 0.5f))
                     : colour.mixed(shadow, std::min(-light, 0.6f));
}
float brightness(const Color& colour) { return 0.3f * colour.r + 0.55f * colour.g + 0.15f * colour.b; }

class MapPainter {
public:
    MapPainter(const ChunkLookup& chunks, Vec2i first_tile, Vec2i size, double scale)
        : chunks_(chunks),
          first_tile_(first_tile),
          size_(size),
          scale_(scale),
          ground_(static_cast<std::size_t>(size.x * size.y)) {}

    MapPicture paint() {
        each_pixel([&](Vec2i at) { ground_[index(at)] = survey(at); });
        raise_hills();
        MapPicture picture{size_, std::vector<Color>(ground_.size())};
        each_pixel([&](Vec2i at) { picture.pixels[index(at)] = colour(at); });
        return picture;
    }

private:
    // What a pixel shows: the share of each kind of tile, between 0 and 1.
    struct Ground {
        std::array<float, tile_kinds> share{};
        Color land, water;
        float of(Tile tile) const { return share[static_cast<std::size_t>(tile)]; }
        bool wet() const { return of(Tile::water) > 0.4f; }
    };

    template <class Visit>
    void each_pixel(Visit&& visit) const {
        for (int y = 0; y < size_.y; ++y)
            for (int x = 0; x < size_.x; ++x) visit(Vec2i{x, y});
    }

    std::size_t index(Vec2i at) const {
        Vec2i inside = glm::clamp(at, Vec2i(0), size_ - 1);
        return static_cast<std::size_t>(inside.y * size_.x + inside.x);
    }
    const Ground& ground(Vec2i at) const { return ground_[index(at)]; }
    float hill(Vec2i at) const { return hills_[index(at)]; }

    Vec2i tile_at(Vec2i pixel, double inside_x = 0.5, double inside_y = 0.5) const {
        return first_tile_ + Vec2i{static_cast<int>((pixel.x + inside_x) * scale_),
                                   static_cast<int>((pixel.y + inside_y) * scale_)};
    }

    Ground survey(Vec2i pixel) const {
        Ground ground;
        int samples = std::clamp(static_cast<int>(scale_), 1, 4);
        float each = 1.0f / static_cast<float>(samples * samples);
        for (int j = 0; j < samples; ++j)
            for (int i = 0; i < samples; ++i) {
                Vec2i tile = tile_at(pixel, (i + 0.5) / samples, (j + 0.5) / samples);
                const WorldChunkRecord* chunk = chunks_(chunk_of_tile(tile));
                Tile kind = chunk ? chunk->tiles[index_in_chunk(tile)] : Tile::rock;
                ground.share[static_cast<std::size_t>(kind)] += each;
            }
        mix_inks(tile_at(pixel), ground);
        return ground;
    }

    // Biomes change at chunk borders; on the map, these borders are uneven and blend into each other.
    void mix_inks(Vec2i tile, Ground& ground) const {
        auto stray = [&](std::uint32_t salt) {
            return worldgen::turned_noise(salt, tile, 7) * 40 / 1024 +
                   worldgen::turned_noise(salt + 1, tile, 5) * 20 / 1024;
        };
        Vec2i corner = tile - chunk_side / 2 + Vec2i{stray(0x51ed), stray(0x7a3b)};
        Vec2i first = chunk_of_tile(corner), inside = local_tile(corner);
        const WorldChunkRecord* here = chunks_(chunk_of_tile(tile));
        auto ink = [&](int x, int y) -> const Inks& {
            const WorldChunkRecord* chunk = chunks_(first + Vec2i{x, y});
            if (!chunk) chunk = here;
            return inks[static_cast<std::size_t>(chunk ? chunk->biome : biomes::default_biome)];
        };
        auto steep = [](int at) {
            float t = std::clamp(static_cast<float>(at) / 32 - 0.5f, 0.0f, 1.0f);
            return t * t * (3 - 2 * t);
        };
        float u = steep(inside.x), v = steep(inside.y);
        auto blend = [&](Color Inks::* part) {
            return (ink(0, 0).*part)
                .mixed(ink(1, 0).*part, u)
                .mixed((ink(0, 1).*part).mixed(ink(1, 1).*part, u), v);
        };
        ground.land = blend(&Inks::land);
        ground.water = blend(&Inks::water);
    }

    // The land is high where there is much rock in one place.
    void raise_hills() {
        std::vector<float> rock(ground_.size());
        for (std::size_t i = 0; i < rock.size(); ++i)
            rock[i] = ground_[i].of(Tile::rock) + 0.12f * ground_[i].of(Tile::forest);
        int reach = std::max(1, static_cast<int>(6 / scale_));
        std::vector<float> near = blurred(rock, reach), broad = blurred(blurred(near, 2 * reach), 2 * reach),
                           wide = blurred(blurred(broad, 5 * reach), 5 * reach);
        hills_.resize(rock.size());
        for (std::size_t i = 0; i < hills_.size(); ++i)
            hills_[i] = 0.2f * rock[i] + 0.6f * near[i] + 1.6f * broad[i] + 2 * wide[i];
        each_pixel([&](Vec2i at) { hills_[index(at)] += 1.3f * broad[index(at)] * crags(tile_at(at)); });
    }

    // Adds sharp edges to hills that would otherwise be smooth domes.
    static float crags(Vec2i tile) {
        auto fold = [&](std::uint32_t salt, int scale) {
            return 1 - static_cast<float>(std::abs(worldgen::turned_noise(salt, tile, scale))) / 400;
        };
        return fold(0x2b1f, 7) + fold(0x6c3d, 6) / 2 + fold(0x11a7, 5) / 4;
    }

    std::vector<float> blurred(const std::vector<float>& values, int reach) const {
        return averaged(averaged(values, {1, 0}, reach), {0, 1}, reach);
    }

    // The mean of all values within reach, along rows or columns.
    std::vector<float> averaged(const std::vector<float>& values, Vec2i step, int reach) const {
        std::vector<float> means(values.size());
        Vec2i across{step.y, step.x};
        int lines = step.x ? size_.y : size_.x, length = step.x ? size_.x : size_.y;
        for (int line = 0; line < lines; ++line) {
            auto value = [&](int along) { return values[index(across * line + step * along)]; };
            double sum = 0;
            for (int i = -reach; i < reach; ++i) sum += value(i);
            for (int i = 0; i < length; ++i) {
                sum += value(i + reach);
                means[index(across * line + step * i)] = static_cast<float>(sum / (2 * reach + 1));
                sum -= value(i - reach);
            }
        }
        return means;
    }

    Color colour(Vec2i at) const {
        const Ground& here = ground(at);
        if (here.wet()) return water(at, here);
        if (here.of(Tile::road) <= 0.3f) return land(at, here);
        float darkness = std::clamp((brightness(here.land) - 0.55f) * 6, 0.0f, 1.0f);
        return land(at, here).mixed(pale_road.mixed(dark_road, darkness), scale_ > 2 ? 0.6f : 1.0f);
    }

    Color land(Vec2i at, const Ground& here) const {
        float light = (hill(at + 1) - hill(at - 1)) * 0.9f;  // light comes from the north-west
        Color land = here.land;
        float trees = here.of(Tile::forest), rock = here.of(Tile::rock);
        land = land.mixed(land * Color(0.42f, 0.55f, 0.46f), trees * tree_shade(at));
        land = land.mixed(stone.mixed(here.land, 0.45f), rock * 0.8f);
        if (float high = hill(at) - 4.2f; high > 0) land = land.mixed(snow, std::min(0.7f, high));
        float built = here.of(Tile::keep_wall) + here.of(Tile::temple_wall);
        land = land.mixed({0.2f, 0.13f, 0.16f}, built * 0.8f);
        return shaded(land, coast(at) ? light - 0.35f : light);
    }

    // Rows of small round crowns.
    static float tree_shade(Vec2i at) {
        int row = floor_div(at.y, 3), x = floor_mod(at.x + row * 2, 4), y = floor_mod(at.y, 3);
        constexpr float crowns[3][4] = {
            {0.55f, 0.35f, 0.6f, 0.9f}, {0.75f, 0.6f, 0.95f, 1.0f}, {1.0f, 1.1f, 1.1f, 0.9f}};
        return crowns[y][x];
    }

    bool coast(Vec2i at) const {
        return std::any_of(worldgen::edge_neighbours.begin(), worldgen::edge_neighbours.end(),
                           [&](Vec2i step) {
                               return ground(at + step).wet() && (scale_ < 2 || open_water(at + step * 2, 1));
                           });
    }

    Color water(Vec2i at, const Ground& here) const {
        int out = 1;
        while (out < 9 && open_water(at, out)) ++out;
        if (out == 1) return here.water.mixed(here.land, scale_ < 2 ? 0.0f : 0.25f);
        if (out == 3 || out == 6)
            return here.water.mixed({1, 1, 1}, out == 3 ? 0.22f : 0.12f);  // drawn waves
        return here.water.mixed(shadow, 0.03f * static_cast<float>(out));
    }
    bool open_water(Vec2i at, int far) const {
        int slant = far * 7 / 10;
        for (Vec2i step : {Vec2i{far, 0}, Vec2i{0, far}, Vec2i{slant, slant}, Vec2i{slant, -slant}})
            if (!ground(at + step).wet() || !ground(at - step).wet()) return false;
        return true;
    }

    const ChunkLookup& chunks_;
    Vec2i first_tile_, size_;
    double scale_;
    std::vector<Ground> ground_;
    std::vector<float> hills_;
};

}

MapPicture paint_map(const ChunkLookup& chunks, Vec2i first_tile, Vec2i size, double scale) {
    return MapPainter(chunks, first_tile, size, scale).paint();
}

}
