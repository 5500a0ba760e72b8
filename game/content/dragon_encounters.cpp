#include "game/content/dragon_encounters.hpp"

#include "game/content/load.hpp"

namespace qf {

const DragonEncounters& dragon_encounters() {
    static const DragonEncounters encounters = load_content<DragonEncounters>("hunt_dragon_encounters");
    return encounters;
}

}
