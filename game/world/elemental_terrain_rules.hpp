#pragma once

#include "game/stage/encounter.hpp"
#include "game/stage/happenings.hpp"
#include "game/world/surfaces.hpp"

#include <array>
#include <functional>
#include <map>

namespace qf {

// What a cast destroys for good.
struct Devastation {
    enum class Ground : std::uint8_t { whole, crater, crater_and_rift };
    Ground ground = Ground::whole;
    bool ruins_houses = false;
};

// What the ground does to bodies standing there.
struct GroundHarm {
    enum Source : std::uint8_t { flames, lightning, stone_and_wind, fire_storm };
    std::array<float, 4> damage{};
    std::array<Ref<Body>, 4> whose{};
    float chill_s = 0;
};

// How elements react. Water conducts lightning and puts out fire; fire spreads through grass, boils water and
// melts ice; frost smothers fire and slows walkers; a whirlwind throws stones and carries fire.
//
// This class knows no stage: it is told of casts and of the time that passes, and says what covers the
// ground.
class ElementalTerrainRules {
public:
    using Where = std::function<bool(Vec2)>;
    struct Land {
        Where feeds_fire, rains;
    };
    explicit ElementalTerrainRules(Land land) : land_(std::move(land)) {}

    static Devastation devastation(std::string_view cast_id);
    static bool lifts_rock(std::string_view cast_id);
    static bool uses_disk_fire(std::string_view cast_id);

    // Returns the immediate reactions. `rocks` are the loose ones around the touch's first point.
    std::vector<ElementReaction> cast(const TerrainTouch& touch, std::span<const Vec2> rocks,
                                      const Where& paintable);
    void drown(const Where& under_water);  // removes fires and surfaces there
    bool tick(float seconds);              // returns true on each beat, when the ground hurts

    GroundHarm harm_at(Vec2 place) const;  // for one beat
    static GroundHarm harm_of(std::span<const ElementReaction> reactions, Vec2 place);

    void clear() { cells_.clear(), blazes_.clear(), storms_.clear(); }
    bool empty() const { return cells_.empty() && blazes_.empty() && storms_.empty(); }
    void show(ElementalSurfaces& surfaces) const;

private:
    struct Harm {
        float damage = 0;  // per beat; for a storm, the damage of its cast
        Ref<Body> source;
    };
    struct Cell {
        SurfaceKind kind = SurfaceKind::wet;
        double since = 0, until = 0;
        Harm harm;
        int runs = 0;  // how many squares farther its fire may spread
    };
    struct Blaze {
        MeteorFire fire;
        double since = 0, until = 0;
        Harm harm;
        bool kindled = false;  // the grass around it has caught fire
    };
    struct Storm {
        Vortex vortex;
        double since = 0, until = 0;
        Harm harm;
    };
    using Cells = std::vector<GridKey>;

    static Cells cells_around(std::span<const Vec2> points, float radius, const Where& paintable);
    void burn_disk(const TerrainTouch& touch, const Where& paintable);
    void sear(const Cells& cells, const Harm& harm, Cells& boiled);
    void flood(const Cells& cells, Cells& boiled);
    void freeze(const Cells& cells, Cells& boiled);
    void conduct(const Cells& struck, float damage, std::vector<ElementReaction>& reactions) const;
    static void kick_away(const TerrainTouch& touch, std::span<const Vec2> rocks,
                          std::vector<ElementReaction>& reactions);
    void whirl(const TerrainTouch& touch, std::span<const Vec2> rocks,
               std::vector<ElementReaction>& reactions);

    void lay(GridKey at, Cell cell, double seconds);
    bool put_out(GridKey at);
    void take_up_fire(Storm& storm);
    void burn_down();
    void run_on(GridKey from, Cell& flame);
    bool kindle_rim(Blaze& blaze);
    bool holds(GridKey at, SurfaceKind kind) const;
    bool crater_burns(GridKey at) const;

    Land land_;
    double now_ = 0, next_beat_ = 0;
    std::map<GridKey, Cell> cells_;
    std::vector<Blaze> blazes_;
    std::vector<Storm> storms_;
};

}
