/*
 * Answers lookups by passing them on to the content catalogs; just creature() changes its
 * argument, by putting "core.creature." in front of the name.
 */
#include "game/career/former_names.hpp"

#include "game/content/bestiary_catalog.hpp"
#include "game/content/creatures.hpp"

namespace qf {

const CreatureEntry* Bestiary::giant_dragon(std::string_view id) const {
    return bestiary_catalog::giant_dragon(id);
}
const CreatureEntry* Bestiary::species(std::string_view id) const { return bestiary_catalog::species(id); }
const CreatureEntry* Bestiary::creature(std::string_view name) const {
    return creature_entry("core.creature." + std::string(name));
}

}
