#include "game/content/dragon_encounters.hpp"

#include "game/content/load.hpp"

namespace qf {

const DragonEncounters& dragon_encounters() {
    static const DragonEncounters encounters = load_content<DragonEncounters>("hunt_dragon_encounters");
    return encounters;
}

const std::vector<const CreatureEntry*>& giant_dragons() {
    static const std::vector<const CreatureEntry*> giants = [] {
        std::vector<const CreatureEntry*> all;
        for (const auto* list : {&dragon_encounters().giants, &dragon_encounters().giant_alternates})
            for (const auto& [_, giant] : *list) all.push_back(&giant);
        return all;
    }();
    return giants;
}

}
