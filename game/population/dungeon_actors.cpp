/*
 * Turns a DungeonActor record into a creature on the stage. The route for great ones is tried
 * first, and a null from it sends the actor down the common route. Either way the body gets its
 * place, anchor and level override before the stage takes ownership of it, and the adjustment to
 * that level comes last.
 */
#include "game/population/dungeon_actors.hpp"

#include "game/bosses/make_creature.hpp"
#include "game/bosses/orun.hpp"
#include "game/content/creatures.hpp"
#include "game/content/dungeon_layout.hpp"
#include "game/population/great_ones.hpp"

namespace qf {

namespace {

// Legends are set up from their record; others get the stats in theirs, and Orun has his own. The witch of
// the tomb is a queen, and looks like one. Returns null for common creatures.
std::unique_ptr<Creature> make_great_actor(const DungeonActor& actor, std::string_view lair) {
    CreatureEntry species = actor.species;
    const bool legendary = actor.rank == CreatureRank::legendary;
    auto body = make_great_one(species.archetype);
    if (!body) return nullptr;
    const bool is_orun = body->kind() == CreatureKind::guardian;
    // The first body only served to tell the kind. Orun is built anew because his constructor
    // takes the rank.
    if (is_orun) body = std::make_unique<Orun>(legendary);
    if (!species.name.en.empty()) body->display_name = species.name;
    if (!legendary && !species.id.empty()) body->setup_from_stats(species);
    if (!legendary || is_orun) return body;
    if (body->kind() == CreatureKind::hag && lair == DungeonLayout::tomb)
        species.bundle = "nequia", species.art_source = "nequia";
    // A record without a name would otherwise be set up nameless; the body's name already prefers
    // the record's and falls back to its own.
    species.name = body->display_name;
    body->setup_legendary(species);
    return body;
}

std::unique_ptr<Creature> make_common_actor(const DungeonActor& actor) {
    CreatureEntry species = actor.species;
    const CreatureEntry* usual = creature_entry("core.creature.gloamfen_stalker");
    // Only gaps are filled, so a stalker's record keeps whatever it states itself.
    if (kind_from_word(species.archetype) == CreatureKind::stalker && usual) {
        if (species.bundle.empty()) species.bundle = usual->bundle;
        if (species.element.empty()) species.element = usual->element;
        if (species.family.empty()) species.family = usual->family;
    }
    const bool elite = actor.rank == CreatureRank::elite;
    return SpawnSpec{.species = &species, .affix = elite ? EliteAffix::bulwark : EliteAffix::none}.make();
}

}

Creature& spawn_dungeon_actor(Stage& stage, const DungeonActor& actor, Vec2 at, std::string_view lair) {
    auto body = make_great_actor(actor, lair);
    if (!body) body = make_common_actor(actor);
    body->place = body->pack_anchor = at;
    body->spawn_level_override = actor.level;
    Creature& placed = stage.add(std::move(body));
    adjust_to_level(placed);
    return placed;
}

}
