#pragma once

#include "engine/canvas/program.hpp"
#include "engine/canvas/texture.hpp"
#include "game/content/dungeon_layout.hpp"
#include "game/world/world.hpp"

#include <array>
#include <optional>

namespace qf {

// The data that shaders have about the land around the view: the kind of every tile, and the colours of its
// country. Chunks have fixed places in textures that wrap around, so each is written once when it comes into
// view, and nothing ever moves. Shaders read it through land.glsl.
class LandMap {
public:
    static constexpr int side = 8;                    // chunks; more never come into view at once
    static constexpr int period = side * chunk_size;  // world pixels after which places repeat

    explicit LandMap(World& world);
    LandMap(const LandMap&) = delete;
    LandMap& operator=(const LandMap&) = delete;

    void show(const Rect& seen);  // each frame, before anything is drawn
    void bind_to(Program& program) const;
    const std::vector<CraterDisk>& craters() const { return world_.craters().all(); }
    const std::vector<SpellRift>& rifts() const { return world_.spell_rift_snapshot().rows; }
    bool is_underground() const { return dungeon_ != nullptr; }
    struct Waters {
        bool cold = false, molten = false;
    };
    Waters waters_in(const Rect& area) const;  // that may be visible there
    std::vector<Rect> take_changes();          // where the land has changed since the last call

    // A rectangle of the world in the coordinates of land.glsl, which begin at the last multiple of the
    // period.
    static Rect wrapped(const Rect& area);

private:
    struct Surroundings;  // a chunk with some of its neighbours' tiles
    std::optional<Vec2i>& written_at(Vec2i key);
    void changed(Vec2i key);
    void changed_in(const Rect& area);
    void write(Vec2i key);
    void write_tiles(Vec2i key, const Chunk* chunk);
    void write_country(Vec2i key, const Chunk* chunk);
    std::uint8_t built_cell(Vec2i tile, Tile kind) const;

    const World& world_;
    const DungeonLayout* dungeon_;
    std::array<std::optional<Vec2i>, side * side> written_;  // which chunk is in each place
    struct Stale {
        Vec2i key;
        Rect border;  // the part that its neighbour changed
    };
    std::vector<Stale> stale_;
    std::vector<Rect> pending_changes_;
    Texture tiles_, countries_, noise_;
    std::array<Connection, 4> changes_;
};

}
