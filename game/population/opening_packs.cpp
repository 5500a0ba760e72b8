#include "game/population/opening_packs.hpp"

#include "engine/base/hash.hpp"
#include "engine/base/log.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/content/bestiary_catalog.hpp"
#include "game/content/creatures.hpp"
#include "game/content/newcomers.hpp"
#include "game/population/great_ones.hpp"

#include <fmt/format.h>

namespace qf {

static constexpr int packs = 14, gentle_packs = 2;

OpeningPacks::OpeningPacks(Wilds& wilds, EliteReturns& elites)
    : wilds_(wilds),
      elites_(elites),
      species_(hash32(fmt::format("{}|authored_species", wilds.world.hunt_seed()))) {}

void OpeningPacks::begin() {
    const float heading = stage().rng.range(0.0f, tau);
    for (int number = 0; number < packs; ++number) {
        const std::optional<Vec2> anchor = find_anchor(number, heading);
        if (!anchor) continue;  // there is no walkable ground
        wilds_.opening_packs.push_back(*anchor);
        const Pack pack{number, *anchor, wilds_.roster_at(*anchor)};
        spawn_pack(pack);
        if (number % 2 == 1 && !is_newcomer(wilds_.level())) spawn_wisps(pack);
        spawn_great_ones(pack);
    }
}

// Arranged like the seeds of a sunflower: all around, and each a little farther out than the last.
std::optional<Vec2> OpeningPacks::find_anchor(int number, float heading) {
    constexpr float golden_angle = 2.39996323f;
    const auto i = static_cast<float>(number);
    const float distance = Wilds::safe_radius + 3.25f * i * tile_px, spread = (3 + 0.25f * i) * tile_px;
    const Vec2 start = wilds_.hunter.place;
    const Vec2 middle = start + direction_at(heading + i * golden_angle) * distance;
    Vec2 anchor = wilds_.natural_spawn_in_ring(middle, 0, spread);
    if (!wilds_.world.is_walkable(anchor))
        anchor = wilds_.natural_spawn_in_ring(start, distance - spread, distance + spread);
    if (!wilds_.world.is_walkable(anchor) || anchor == start) return {};
    return anchor;
}

Creature& OpeningPacks::spawn(std::unique_ptr<Creature> creature, const Pack& pack, float nearest,
                              float farthest) {
    return wilds_.place(std::move(creature), wilds_.natural_spawn_in_ring(pack.anchor, nearest, farthest),
                        pack.anchor);
}

void OpeningPacks::spawn_pack(const Pack& pack) {
    const Species opener = creature_entry("core.creature.gloamfen_stalker");
    const Species lead = pack.number == 0 ? opener : frontier_pack_species(pack.here.ground, species_);
    const std::vector<Species> strays = pack_stray_pool(pack.here.ground, lead);
    const bool led_by_elite = pack.number >= gentle_packs && wilds_.allows_hunt_rank(HuntRank::elite);
    FamilyCounts counts;
    const int members = stage().rng.range(3, pack.number < gentle_packs ? 4 : 7);
    for (int j = 0; j < members; ++j) {
        const EliteAffix affix = j == 0 && led_by_elite ? random_affix(stage().rng) : EliteAffix::none;
        Species species = lead;
        if (lead && j > 0 && !strays.empty() && species_.chance(pack_off_species))
            species = pick_roster_species(strays, species_, counts);
        const SpawnSpec who = SpawnSpec::of(species, stage().rng, affix);
        auto creature = who.make();
        creature->loot.guaranteed_stone = pack.number == 0 && j == 0;
        if (j == 0 && is_newcomer(wilds_.level())) creature->loot.item_chance = 1;
        const Creature& placed = spawn(std::move(creature), pack, 0, 3 * tile_px);
        if (affix != EliteAffix::none) elites_.set_home(placed, who);
    }
}

void OpeningPacks::spawn_wisps(const Pack& pack) {
    constexpr std::array<std::string_view, 4> any_wisp{"wisp", "wisp", "ember_wisp", "frost_wisp"};
    FamilyCounts counts;
    for (int left = stage().rng.range(1, 2); left > 0; --left) {
        const Species caster = pick_roster_species(pack.here.casters, species_, counts);
        spawn(caster ? SpawnSpec{caster}.make() : make_creature(stage().rng.pick(any_wisp)), pack,
              2 * tile_px, 4 * tile_px);
    }
}

void OpeningPacks::spawn_great_ones(const Pack& pack) {
    if (pack.number == 8 && wilds_.allows_hunt_rank(HuntRank::hag))
        spawn(make_creature("hag"), pack, 0, 2 * tile_px);
    if (pack.number == 11 && wilds_.allows_hunt_rank(HuntRank::duologue)) {
        auto& pyre = spawn(make_creature("pyre"), pack, 0, 2 * tile_px);
        pyre.pair_with(spawn(make_creature("colossus"), pack, 2 * tile_px, 4 * tile_px));
    }
    if (pack.number == 12 && wilds_.allows_hunt_rank(HuntRank::legendary)) spawn_legendary(pack.anchor);
    if (pack.number == 13 && wilds_.allows_hunt_rank(HuntRank::matriarch))
        spawn(make_creature("matriarch"), pack, 0, 2 * tile_px);
}

void OpeningPacks::spawn_legendary(Vec2 anchor) {
    const Species legend = legend_in_waiting(wilds_, stage().rng);
    if (!legend) return;
    wilds_.hunt_legendary = legend->id;
    log::note(fmt::format("[hunt] legendary: {} ({} chassis) of {}", legend->name.en, legend->base,
                          bestiary_catalog::entries(bestiary_catalog::Kind::legendary).size()));
    place_catalog_boss(wilds_, *legend, wilds_.natural_spawn_in_ring(anchor, 0, 2 * tile_px), anchor,
                       "legendary_suffix");
}

}
