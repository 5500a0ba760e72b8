#pragma once

#include "game/career/biomes.hpp"
#include "game/creatures/creature.hpp"
#include "game/hunter/hunter.hpp"
#include "game/population/rosters.hpp"
#include "game/session/session.hpp"
#include "game/world/world.hpp"

#include <set>

namespace qf {

// What to create: a creature of a species, or of a plain kind if a country has no species to offer.
struct SpawnSpec {
    Species species = nullptr;
    CreatureKind kind = CreatureKind::stalker;  // if there is no species
    EliteAffix affix = EliteAffix::none;

    static SpawnSpec of(Species species, Rng& rng, EliteAffix affix);  // any kind if there is no species
    std::unique_ptr<Creature> make() const;
};
EliteAffix random_affix(Rng& rng);

// Answers the questions of all encounters that populate a hunt: how far its hunter has come, who lives where,
// which ground is free, and what hunters would see. It only answers; the encounters act.
class Wilds {
public:
    static constexpr std::size_t repop_cap = 416;         // creatures awake at once
    static constexpr float safe_radius = 56 * tile_size;  // nothing roams around the start: ten seconds' walk

    Wilds(Stage& stage, const World& world, const Session& session, const Hunter& hunter);

    Stage& stage;
    const World& world;
    const Session& session;
    const Hunter& hunter;  // the one who plays on this machine

    // --- the hunter ---
    int level() const { return session.level(); }
    bool allows_hunt_rank(HuntRank rank) const { return level() >= biomes::hunt_rank_level(rank); }
    int danger_at(Vec2 at) const;  // 0 to 10, by the distance from where the hunt began
    int chunks_from_start(Vec2 at) const;

    // --- who lives there ---
    const BiomeRoster& biome_roster_at(Vec2 at);
    // Two species of its territory that walk and one that casts. Newcomers meet no casters.
    BiomeRoster roster_at(Vec2 at);

    // --- free ground ---
    std::vector<Vec2> opening_packs;      // their middles: the frontier keeps its distance
    bool frontier_ground(Vec2 at) const;  // natural ground away from packs, lairs and the start
    Vec2 natural_spawn_in_ring(Vec2 center, float nearest, float farthest);
    bool swarm_approach_clear(Vec2 from, Vec2 to) const;

    // --- visibility, and the distance that keeps creatures awake ---
    bool swarm_spawn_visible(Vec2 at, float margin = 80, BodyId but = 0) const;  // `but`: not to this hunter
    float nearest_hunter(Vec2 at) const;
    float wake_distance() const;
    float sleep_distance() const { return wake_distance() + 128; }

    // --- the crowd ---
    std::size_t active_count() const { return stage.creatures.all().size(); }
    std::size_t room() const { return repop_cap - std::min(active_count(), repop_cap); }
    Creature& place(std::unique_ptr<Creature> creature, Vec2 at, Vec2 anchor);

    // --- shared between these encounters ---
    bool at_war = false;           // the dark army fights, and nothing else comes
    bool swarm_comes = false;      // a wave is coming: no new packs, and no rest
    bool arena_wakes = false;      // a legend fights at its arena, and no wave joins in
    std::string hunt_legendary;    // the id of this hunt's own legend, which comes only once
    std::set<std::string> giants;  // the ids of those that have come: each comes once per hunt

private:
    const Vec2 start_;
    Rosters rosters_;
};

}
