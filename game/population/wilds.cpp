#include "game/population/wilds.hpp"

#include "game/bosses/make_creature.hpp"
#include "game/content/newcomers.hpp"
#include "game/population/great_ones.hpp"

#include <algorithm>

namespace qf {

// --- new creatures ---

SpawnSpec SpawnSpec::of(Species species, Rng& rng, EliteAffix affix) {
    using enum CreatureKind;
    constexpr std::array any{stalker, stalker, lunger, brute};
    return {species, species ? kind_from_word(species->archetype) : rng.pick(any), affix};
}

std::unique_ptr<Creature> SpawnSpec::make() const {
    if (!species) return make_creature(CreatureEntry{.archetype = std::string(word_of(kind))}, affix);
    const bool storms =
        kind_from_word(species->archetype) == CreatureKind::wisp && species->element == "storm";
    if (!storms) return make_creature(*species, affix);
    auto wisp = make_creature("wisp");  // an ordinary one: storm wisps come only with expeditions
    wisp->setup_from_entry(*species, affix);
    return wisp;
}

EliteAffix random_affix(Rng& rng) { return static_cast<EliteAffix>(rng.range(1, 4)); }

// --- the hunter ---

Wilds::Wilds(Stage& stage, const World& world, const Session& session, const Hunter& hunter)
    : stage(stage),
      world(world),
      session(session),
      hunter(hunter),
      start_(hunter.place),
      rosters_(world.hunt_seed()) {}

int Wilds::chunks_from_start(Vec2 at) const {
    const Vec2i way = glm::abs(chunk_of(at) - chunk_of(start_));
    return std::max(way.x, way.y);
}

int Wilds::danger_at(Vec2 at) const { return std::min(chunks_from_start(at) / 4, 10); }

// --- who lives there ---

const BiomeRoster& Wilds::biome_roster_at(Vec2 at) { return rosters_.of(world.biome_at(at), level()); }

BiomeRoster Wilds::roster_at(Vec2 at) {
    BiomeRoster here = rosters_.of_territory(world.biome_at(at), territory_of(at), level());
    if (is_newcomer(level())) here.casters.clear();
    return here;
}

Creature& Wilds::place(std::unique_ptr<Creature> creature, Vec2 at, Vec2 anchor) {
    creature->place = at;
    creature->pack_anchor = anchor;
    Creature& placed = stage.add(std::move(creature));
    offset_hunter_advantage(placed);
    return placed;
}

// --- free ground ---

static bool lies_in(const TileRect& plot, Vec2 at) { return plot.grown(2).contains(tile_of(at)); }

bool Wilds::frontier_ground(Vec2 at) const {
    constexpr float pack_gap = 12 * tile_size, lair_gap = 80;
    const Tile tile = world.tile_at(at);
    if (tile != Tile::grass && tile != Tile::forest && tile != Tile::road) return false;
    const Chunk* here = world.chunk(chunk_of(at));
    if (!here || !world.is_walkable(at) || !stage.host.permits_natural_spawn(at)) return false;
    auto within = [&](float gap) { return [at, gap](Vec2 other) { return glm::distance(at, other) < gap; }; };
    if (std::ranges::any_of(std::array{start_, world.spawn_point()}, within(safe_radius))) return false;
    if (std::ranges::any_of(opening_packs, within(pack_gap))) return false;
    auto stands_at = [&](const LairEntrance& lair) { return here->place_of(lair); };
    if (std::ranges::any_of(here->entrances, within(lair_gap), stands_at)) return false;
    const std::optional<MarketHamletRecord>& hamlet = world.market_hamlet();
    const std::optional<FrontierTownRecord>& town = world.town_site();
    return !(hamlet && lies_in(hamlet->plot(), at)) && !(town && lies_in(town->plot(), at));
}

Vec2 Wilds::natural_spawn_in_ring(Vec2 center, float nearest, float farthest) {
    for (int tries = 0; tries < 12; ++tries) {
        const float reach = farthest + static_cast<float>(tries * 2 * tile_size);
        const Vec2 at = world.random_walkable_in_ring(center, nearest, reach, stage.rng);
        if (stage.host.permits_natural_spawn(at)) return at;
    }
    return center;
}

bool Wilds::swarm_approach_clear(Vec2 from, Vec2 to) const { return world.path_walkable(from, to, 8); }

// --- visibility ---

// The camera of the local player may look ahead of the hunter a little.
bool Wilds::swarm_spawn_visible(Vec2 at, float margin, BodyId but) const {
    constexpr float camera_lead = 40;
    return std::ranges::any_of(stage.hunters.all(), [&](const Body* body) {
        if (body->id() == but) return false;
        const auto& other = static_cast<const Hunter&>(*body);
        const Sight eyes{glm::max(other.sight.size, Sight().size), std::max(other.sight.zoom, Sight().zoom)};
        return eyes.around(other.place).grown(margin + (&other == &hunter ? camera_lead : 0)).contains(at);
    });
}

float Wilds::nearest_hunter(Vec2 at) const {
    float nearest = std::numeric_limits<float>::max();
    for (const Body* other : stage.hunters.all())
        nearest = std::min(nearest, glm::distance(other->place, at));
    return nearest;
}

// The reach of the hunter's skills that fall from the sky.
static float reach_of_bursts(const Hunter& hunter) {
    float reach = 0;
    for (const std::string& id : hunter.build.skill_loadout()) {
        const SkillDef* skill =
            id.empty() || !hunter.build.node_learned(id) ? nullptr : hunter.build.skill_def(id);
        if (!skill || skill->kind != SkillKind::ground_burst) continue;
        const Vec2 span(skill->number(Param::range), skill->number(Param::impact_spacing));
        reach = std::max(reach, glm::length(span) + skill->number(Param::radius) + 2);
    }
    return reach * tile_size;
}

float Wilds::wake_distance() const {
    constexpr float least = 512, beyond_sight = 128;
    float farthest = least;
    for (const Body* body : stage.hunters.all()) {
        const auto& other = static_cast<const Hunter&>(*body);
        const float seen = glm::length(other.sight.size / other.sight.zoom) / 2;
        farthest = std::max({farthest, seen + beyond_sight, reach_of_bursts(other)});
    }
    return farthest;
}

}
