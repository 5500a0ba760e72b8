#include "view/world/palecrown_relief.hpp"

#include "view/world/land_noise.hpp"

#include <algorithm>
#include <cmath>

namespace qf {

namespace {

using Texel = ReliefField::Texel;

constexpr float bank = 14, deepest = 18;  // tiles: fades beside other countries; deep rock is highest
constexpr int shadow_falls = 24;          // from row to row
constexpr int most_shadow = 91, level_light = 132;

std::uint8_t byte(float value, float low = 0) {
    return static_cast<std::uint8_t>(std::clamp(std::round(value), low, 255.0f));
}

float noise(float a, float b) { return noise_at({a, b}, 16).x; }

// One bake, step by step, over the tiles of its area.
class Sculptor {
public:
    Sculptor(const TileRect& area, std::span<const DistanceField::Obstacle> obstacles,
             const PalecrownRelief::Biomes& biomes)
        : area_(area), obstacles_(obstacles), biomes_(biomes) {
        made_.area = area;
        made_.texels.resize(obstacles.size());
    }

    ReliefField sculpt() {
        find_mountains();
        if (mountains_.empty()) return {};
        measure_depth();
        for (Vec2i key : mountains_) raise(key);
        shade();
        lift_faces();
        cast_shadows();
        return std::move(made_);
    }

private:
    struct Around {
        bool high[9] = {};  // the chunk and its neighbours, row by row
    };

    std::size_t nth(int x, int y) const { return static_cast<std::size_t>(y * area_.width + x); }
    bool is_rock(int x, int y) const { return obstacles_[nth(x, y)] == DistanceField::rock; }
    Texel& texel(int x, int y) { return made_.texels[nth(x, y)]; }

    bool lies_high(Vec2i key) const {
        auto found = biomes_.find({key.x, key.y});
        return found != biomes_.end() &&
               (found->second == Biome::palecrown_peaks || found->second == Biome::thunderbreak_ridge);
    }

    Around around(Vec2i key) const {
        Around found;
        for (int i = 0; i < 9; ++i) found.high[i] = lies_high(key + Vec2i(i % 3 - 1, i / 3 - 1));
        return found;
    }

    // Chunks with rock that belong to high countries or touch one.
    void find_mountains() {
        for (int y = 0; y < area_.height; y += chunk_side)
            for (int x = 0; x < area_.width; x += chunk_side) {
                const Vec2i key = chunk_of_tile({area_.x + x, area_.y + y});
                if (std::ranges::count(around(key).high, true) > 0 && holds_rock(x, y))
                    mountains_.push_back(key);
            }
    }
    bool holds_rock(int left, int top) const {
        for (int y = top; y < top + chunk_side; ++y)
            for (int x = left; x < left + chunk_side; ++x)
                if (is_rock(x, y)) return true;
        return false;
    }

    // Measures how far each rock is from open ground, in two sweeps.
    void measure_depth() {
        constexpr float diagonal = 1.414f;
        depth_.resize(obstacles_.size());
        for (std::size_t i = 0; i < depth_.size(); ++i)
            depth_[i] = obstacles_[i] == DistanceField::rock ? deepest : 0;
        auto pass = [&](int x, int y, int back) {
            float& here = depth_[nth(x, y)];
            if (here == 0) return;
            const float straight = std::min(depth_[nth(x + back, y)], depth_[nth(x, y + back)]);
            const float slanted = std::min(depth_[nth(x - 1, y + back)], depth_[nth(x + 1, y + back)]);
            here = std::min({here, straight + 1, slanted + diagonal});
        };
        for (int y = 1; y < area_.height - 1; ++y)
            for (int x = 1; x < area_.width - 1; ++x) pass(x, y, -1);
        for (int y = area_.height - 2; y > 0; --y)
            for (int x = area_.width - 2; x > 0; --x) pass(x, y, 1);
    }

    // How far a tile belongs to high country: half at the border with a low one.
    static float weight(const Around& around, Vec2i local) {
        auto from_edge = [](int at) {
            const float middle = static_cast<float>(at) + 0.5f;
            return std::min(middle, chunk_side - middle);
        };
        auto beside = [&](int at) { return (1 - glm::smoothstep(0.0f, bank, from_edge(at))) / 2; };
        auto high = [&](int index) { return around.high[index] ? 1.0f : 0.0f; };
        const int own = 4, across = local.x < chunk_side / 2 ? -1 : 1,
                  down = local.y < chunk_side / 2 ? -3 : 3;
        return lerp(lerp(high(own), high(own + across), beside(local.x)),
                    lerp(high(own + down), high(own + down + across), beside(local.x)), beside(local.y));
    }

    void raise(Vec2i key) {
        const Around near = around(key);
        const auto own = biomes_.find({key.x, key.y});
        const bool ridge = own != biomes_.end() && own->second == Biome::thunderbreak_ridge;
        const Vec2i corner = first_tile(key) - Vec2i(area_.x, area_.y);
        for (int y = 0; y < chunk_side; ++y)
            for (int x = 0; x < chunk_side; ++x) {
                const Vec2i at = corner + Vec2i(x, y);
                const float share = weight(near, {x, y});
                if (share > 0.001f && is_rock(at.x, at.y))
                    texel(at.x, at.y) =
                        erode(Vec2(first_tile(key) + Vec2i(x, y)), depth_[nth(at.x, at.y)], share, ridge);
            }
    }

    // Ranges run diagonally over the land; gullies cut through them.
    static Texel erode(Vec2 tile, float depth, float share, bool ridge) {
        const float along = 0.039f * tile.x + 0.022f * tile.y, across = 0.087f * tile.y - 0.05f * tile.x;
        const float shoulder = 0.5f + 0.5f * noise(0.55f * along, 0.48f * across);
        const float crest = 1 - std::abs(noise(along + 0.48f * shoulder, across));
        const float gully = std::abs(noise(1.7f * along - 13, 0.74f * across + shoulder));
        const float weathering = glm::smoothstep(0.025f, 0.28f, gully);
        const float mass = 0.35f + 0.29f * shoulder + 0.43f * crest * crest;
        const float height =
            std::pow(std::max(depth - 0.7f, 0.0f) / deepest, 0.82f) * mass * (0.74f + 0.26f * weathering);
        return {byte(255 * height, 1), 128, byte((ridge ? 128.0f : 0.0f) + std::round(122 * weathering)),
                byte(255 * share, 1)};
    }

    void shade() {
        for (int y = 1; y < area_.height - 1; ++y)
            for (int x = 1; x < area_.width - 1; ++x) {
                if (texel(x, y).strength == 0) continue;
                const int to_right = texel(x + 1, y).height - texel(x - 1, y).height;
                const int down = texel(x, y + 1).height - texel(x, y - 1).height;
                texel(x, y).light = byte(static_cast<float>(level_light + 4 * to_right + 5 * down));
            }
    }

    // High rock covers the rock behind it, but never open ground.
    void lift_faces() {
        const std::vector<Texel> flat = made_.texels;
        auto lifted = [&](int x, int y) {
            return y - static_cast<int>(std::lround(flat[nth(x, y)].height * PalecrownRelief::rise / 255));
        };
        for (int x = 0; x < area_.width; ++x)
            for (int y = 0; y < area_.height - 1; ++y) {
                const Texel &here = flat[nth(x, y)], &below = flat[nth(x, y + 1)];
                if (here.strength == 0) continue;
                const int top = lifted(x, y), foot = lifted(x, y + 1);
                for (int row = std::max(top, 0); row < foot; ++row) {
                    Texel& shown = texel(x, row);
                    if (shown.strength == 0) continue;
                    const float share = static_cast<float>(row - top) / static_cast<float>(foot - top);
                    shown = {byte(lerp(here.height, below.height, share), 1), here.light, here.weathering,
                             shown.strength};
                }
            }
    }

    // Shadows fall down and a little to the right, but never on walls.
    void cast_shadows() {
        std::vector<int> shadows(obstacles_.size());
        for (int y = 0; y < area_.height; ++y)
            for (int x = 0; x < area_.width; ++x) {
                int& shadow = shadows[nth(x, y)];
                Texel& here = texel(x, y);
                if (x > 0 && y > 0) shadow = std::max(shadows[nth(x - y % 2, y - 1)] - shadow_falls, 0);
                if (here.height > 0)
                    shadow = std::max(shadow, here.height * here.strength / 255);
                else if (obstacles_[nth(x, y)] == DistanceField::open)
                    here.strength = static_cast<std::uint8_t>(std::min(shadow, most_shadow));
            }
    }

    TileRect area_;
    std::span<const DistanceField::Obstacle> obstacles_;
    const PalecrownRelief::Biomes& biomes_;
    std::vector<Vec2i> mountains_;
    std::vector<float> depth_;
    ReliefField made_;
};

}

ReliefField::Texel ReliefField::at(Vec2i tile) const {
    const Vec2i off = tile - Vec2i(area.x, area.y);
    if (texels.empty() || off.x < 0 || off.y < 0 || off.x >= area.width || off.y >= area.height) return {};
    return texels[static_cast<std::size_t>(off.y * area.width + off.x)];
}

ReliefField PalecrownRelief::bake(const TileRect& area, std::span<const DistanceField::Obstacle> obstacles,
                                  const Biomes& biomes) {
    return Sculptor(area, obstacles, biomes).sculpt();
}

bool PalecrownRelief::Bake::work() {
    made = PalecrownRelief::bake(area, obstacles, biomes);
    return true;
}

PalecrownRelief::Bake PalecrownRelief::copy_of(const DistanceField& field, const World& world) {
    Bake bake;
    bake.area = field.area;
    bake.obstacles = field.obstacles;
    for (const auto& chunk : world.chunks()) bake.biomes[{chunk->key.x, chunk->key.y}] = chunk->biome;
    return bake;
}

void PalecrownRelief::follow(Jobs& jobs, const DistanceField& field, const World& world) {
    baking_ = jobs.start(copy_of(field, world));
}

void PalecrownRelief::show(const DistanceField& field, const World& world) {
    Bake bake = copy_of(field, world);
    bake.work();
    next_ = std::move(bake.made);
}

bool PalecrownRelief::update() {
    if (baking_.done()) {
        next_ = std::move(baking_.result().made);
        baking_ = {};
    }
    if (!next_) return false;
    before_ = std::exchange(field_, std::move(*next_));
    next_.reset();
    if (field_.texels.empty()) return true;
    const Vec2i size{field_.area.width, field_.area.height};
    if (!texels_ || texels_->size() != size) texels_.emplace(size, Texture::Format::rgba8);
    texels_->update({0, 0}, size, std::as_bytes(std::span(field_.texels)));
    program_.set("relief", *texels_);
    program_.set("relief_at", Vec2(field_.area.x, field_.area.y));
    return true;
}

bool PalecrownRelief::has_changed(const Rect& ground) const {
    const Vec2i low = tile_of(ground.pos) - 1, high = tile_of(ground.end()) + 1;
    for (int y = low.y; y < high.y; ++y)
        for (int x = low.x; x < high.x; ++x)
            if (field_.at({x, y}) != before_.at({x, y})) return true;
    return false;
}

}
