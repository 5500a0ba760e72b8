#pragma once

#include "engine/canvas/program.hpp"
#include "engine/canvas/texture.hpp"
#include "engine/jobs/jobs.hpp"
#include "game/world/distance_field.hpp"
#include "view/world/land_map.hpp"

#include <map>
#include <optional>

namespace qf {

// The mountains of the peaks and the ridge as one large shape over all their rocks: how high each tile is,
// how the light falls on it, and where it casts its shadow.
struct ReliefField {
    struct Texel {
        std::uint8_t height = 0;      // of rock, 1 to 255
        std::uint8_t light = 0;       // 132 on level ground, more on slopes that face the sun
        std::uint8_t weathering = 0;  // 0 to 122 on the peaks, 128 more on the ridge
        std::uint8_t strength = 0;  // of the mountain on its rock, 1 to 255; of a shadow elsewhere, up to 91
        bool operator==(const Texel&) const = default;
    };
    TileRect area;              // whole chunks
    std::vector<Texel> texels;  // empty if there are no mountains

    Texel at(Vec2i tile) const;
};

// Draws the mountains. GroundView paints them into its cached ground, so they cost nothing in each frame.
class PalecrownRelief {
public:
    static constexpr float rise = 17;  // rows that a face of full height is lifted up the screen

    using Biomes = std::map<std::pair<int, int>, Biome>;  // of the loaded chunks
    static ReliefField bake(const TileRect& area, std::span<const DistanceField::Obstacle> obstacles,
                            const Biomes& biomes);

    // Computes the mountains over new obstacles in the background, and shows them once they are ready.
    void follow(Jobs& jobs, const DistanceField& field, const World& world);
    void show(const DistanceField& field, const World& world);  // the same at once

    bool update();                               // each frame; true when there are new mountains
    bool has_changed(const Rect& ground) const;  // by the last update
    const Program* program() const { return field_.texels.empty() ? nullptr : &program_; }
    void give(const LandMap& land) { land.bind_to(program_); }

private:
    struct Bake : Job {
        TileRect area;
        std::vector<DistanceField::Obstacle> obstacles;
        Biomes biomes;
        ReliefField made;
        bool work() override;
    };
    static Bake copy_of(const DistanceField& field, const World& world);

    JobHandle<Bake> baking_;
    std::optional<ReliefField> next_;
    ReliefField field_, before_;
    Program program_{"palecrown_relief"};
    std::optional<Texture> texels_;
};

}
