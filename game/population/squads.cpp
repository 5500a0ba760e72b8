#include "game/population/squads.hpp"

#include "game/content/hordes.hpp"
#include "game/stage/happenings.hpp"

#include <algorithm>

namespace qf {

// --- how many ---

static int swarm_budget(int danger, double progress, int fewest, int most) {
    const double grown = std::lerp(fewest, most, progress * progress);
    const double farther = danger * std::lerp(0.3, 3.0, progress);
    return std::min(most, static_cast<int>(std::round(grown + farther)));
}

int swarm_size_ceiling(int danger, double progress) { return swarm_budget(danger, progress, 5, 256); }
int swarm_near_limit(int danger, double progress) { return swarm_budget(danger, progress, 8, 320); }
int swarm_squad_limit(double progress) { return static_cast<int>(std::round(std::lerp(3, 7, progress))); }

std::vector<Vec2> swarm_formation(Vec2 anchor, Vec2 outward) {
    constexpr std::array<Vec2, 7> tiles{
        {{0, 0}, {-1.8f, 0}, {1.8f, 0}, {-0.9f, 1.8f}, {0.9f, 1.8f}, {-2.7f, 1.8f}, {2.7f, 1.8f}}};
    const Vec2 sideways = left_of(outward);
    std::vector<Vec2> places;
    for (Vec2 offset : tiles)
        places.push_back(anchor + (sideways * offset.x + outward * offset.y) * float(tile_size));
    return places;
}

void announce_swarm(Stage& stage, std::string_view key, Vec2 direction, bool warlord,
                    std::vector<TextValue> with) {
    stage.tell(SwarmNotice{
        .key = std::string(key), .direction = direction, .warlord = warlord, .with = std::move(with)});
    if (warlord) stage.tell(PlayUi{Sfx::victory, -12});
}

// --- members ---

namespace {

constexpr Color dark_army(0xd2afd9);  // tints all its soldiers

struct Member {
    Species species = nullptr;
    bool elite = false;
};

struct Company {
    std::vector<Member> members;
    Bilingual name;
};

// One of the hordes. Other species replace those that don't live here; then its name may not fit, and is left
// out.
Company choose_horde(const BiomeRoster& here, std::size_t size, Rng& rng, FamilyCounts& counts) {
    constexpr double chance = 0.6;
    Company met;
    const std::span<const Horde> known = hordes();
    if (known.empty() || here.ground.empty() || !rng.chance(chance)) return met;
    const Horde& horde = rng.pick(known);
    met.name = horde.name;
    std::vector<Species> all = here.ground;
    all.insert(all.end(), here.casters.begin(), here.casters.end());
    for (const HordeMember& wanted : horde.members) {
        if (met.members.size() == size) break;
        const auto found = std::ranges::find_if(all, [&](Species species) {
            return species->bundle == wanted.species || species->id == wanted.species;
        });
        const bool lives_here = found != all.end();
        const Species species = lives_here ? *found : pick_roster_species(here.ground, rng, counts);
        if (lives_here)
            ++counts[roster_family(*species)];
        else
            met.name = {};
        const std::size_t count =
            std::min<std::size_t>(static_cast<std::size_t>(wanted.count), size - met.members.size());
        met.members.insert(met.members.end(), count, {species, wanted.elite});
    }
    return met;
}

}

Squad spawn_swarm_escort(Wilds& wilds, Rng& rng, const SquadOrder& order) {
    constexpr double caster_chance = 0.5, elite_lead_chance = 0.4;
    const std::size_t size = order.positions.size();
    const BiomeRoster here = order.army ? wilds.biome_roster_at(order.anchor) : wilds.roster_at(order.anchor);
    const bool allows_elites = order.army || wilds.allows_hunt_rank(HuntRank::elite);
    FamilyCounts counts;
    const auto [horde, name] = choose_horde(here, size, rng, counts);
    const Species lead =
        order.army ? pick_roster_species(here.ground, rng, counts) : frontier_pack_species(here.ground, rng);
    const std::vector<Species> strays = pack_stray_pool(here.ground, lead);
    const bool has_caster = rng.chance(caster_chance) && !here.casters.empty();

    Squad squad{.horde = name};
    for (std::size_t i = 0; i < size; ++i) {
        const double elite_chance = i == 0 ? elite_lead_chance : std::clamp(order.danger * 0.04, 0.0, 0.4);
        Member member{lead, rng.chance(elite_chance)};
        if (i < horde.size())
            member = horde[i];
        else if (has_caster && i + 1 == size)
            member.species = rng.pick(here.casters);
        else if (i > 0 && rng.chance(pack_off_species) && !strays.empty())
            member.species = pick_roster_species(strays, rng, counts);
        const bool elite = allows_elites && (member.elite || (i == 0 && order.elite_lead));
        auto creature =
            SpawnSpec::of(member.species, rng, elite ? random_affix(rng) : EliteAffix::none).make();
        creature->placed_as.swarm = true;
        creature->placed_as.army = order.army;
        if (order.army) creature->art.uniform = dark_army;
        Creature& placed = wilds.place(std::move(creature), order.positions[i], order.anchor);
        if (const Hunter* prey = wilds.stage.hunters.nearest(placed.place)) placed.come_for(*prey);
        squad.creatures.push_back(&placed);
    }
    return squad;
}

}
