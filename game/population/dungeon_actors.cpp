#include "game/population/dungeon_actors.hpp"

#include "game/bosses/make_creature.hpp"
#include "game/bosses/orun_scene.hpp"
#include "game/content/creatures.hpp"
#include "game/population/wilds.hpp"

#include <algorithm>

namespace qf {

namespace {

bool is_great(std::string_view archetype) {
    constexpr std::array<std::string_view, 5> great{"orun", "hag", "dragon", "pyre", "colossus"};
    return std::ranges::find(great, archetype) != great.end();
}

// A legend is set up as such from its record; Orun is one by himself. The tomb's witch is a queen, and looks
// it.
std::unique_ptr<ProtoCreature> make_great_actor(const DungeonActor& actor, std::string_view lair) {
    CreatureEntry species = actor.species;
    const bool legendary = actor.rank == CreatureRank::legendary, is_orun = species.archetype == "orun";
    auto body = is_orun ? std::make_unique<OrunScene>(legendary)
                        : make_creature(species.archetype == "dragon" ? "matriarch" : species.archetype);
    if (!species.name.en.empty()) body->display_name = species.name;
    if (!legendary || is_orun) return body;
    if (species.archetype == "hag" && lair == "core.lair.tomb")
        species.bundle = "nequia", species.art_source = "nequia";
    species.name = body->display_name;
    body->setup_legendary(species);
    return body;
}

std::unique_ptr<ProtoCreature> make_common_actor(const DungeonActor& actor) {
    CreatureEntry species = actor.species;
    const CreatureEntry* usual = creature_entry("core.creature.gloamfen_stalker");
    if (species.archetype == "stalker" && usual) {
        if (species.bundle.empty()) species.bundle = usual->bundle;
        if (species.element.empty()) species.element = usual->element;
        if (species.family.empty()) species.family = usual->family;
    }
    return Newborn{&species, species.archetype,
                   actor.rank == CreatureRank::elite ? EliteAffix::bulwark : EliteAffix::none}
        .make();
}

}

ProtoCreature& spawn_dungeon_actor(Stage& stage, const DungeonActor& actor, Vec2 at, std::string_view lair) {
    auto body = is_great(actor.species.archetype) ? make_great_actor(actor, lair) : make_common_actor(actor);
    body->place = body->pack_anchor = at;
    return stage.add(std::move(body));
}

}
