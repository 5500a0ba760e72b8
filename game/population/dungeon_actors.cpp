#include "game/population/dungeon_actors.hpp"

#include "engine/base/utf8.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/content/creatures.hpp"
#include "game/population/wilds.hpp"

#include <algorithm>

namespace qf {

namespace {

bool is_great(std::string_view archetype) {
    constexpr std::array<std::string_view, 5> great{"orun", "hag", "dragon", "pyre", "colossus"};
    return std::ranges::find(great, archetype) != great.end();
}

// Until somebody has written the last bellwether, a plain body with a boss's health stands in.
std::unique_ptr<ProtoCreature> make_bellwether(CreatureEntry species) {
    constexpr float health = 4;  // of a creature of its size
    species.archetype = "brute";
    if (!species.bundle.empty()) species.art_source = species.bundle;  // painted already, as a boss
    species.hp_mult = health * species.hp_mult.value_or(1);
    auto body = std::make_unique<ProtoCreature>();
    body->setup_from_entry(species);
    body->display_name = utf8::upper(ProtoLang::pick(species.name));
    return body;
}

// A legend is set up as such from its record. The tomb's witch is a queen, and looks it.
std::unique_ptr<ProtoCreature> make_great_actor(const DungeonActor& actor, std::string_view lair) {
    CreatureEntry species = actor.species;
    const std::string name = ProtoLang::pick(species.name);
    const bool legendary = actor.rank == CreatureRank::legendary && species.archetype != "orun";
    if (legendary && species.archetype == "hag" && lair == "core.lair.tomb")
        species.bundle = "nequia", species.art_source = "nequia";
    const std::string word = species.archetype == "dragon" ? "matriarch" : species.archetype;
    auto body = word == "orun" ? make_bellwether(species) : make_creature(word);
    if (!name.empty()) body->display_name = name;
    if (!legendary) return body;
    species.name = {.en = body->display_name, .pt = ""};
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
