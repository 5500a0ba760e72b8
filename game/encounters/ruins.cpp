#include "game/encounters/ruins.hpp"

#include "game/hunter/hunter.hpp"
#include "game/session/deeds/places.hpp"
#include "game/world/elemental_terrain_rules.hpp"
#include "game/world/trampling.hpp"

namespace qf {

// --- houses ---

void Ruins::ground_struck(const GroundBlow& blow) {
    if (blow.breaks_houses && blow.damage > 0) destroy_houses(blow.ground, true);
}

// Falling stars and similar spells crush houses, too, but don't bury hunters.
void Ruins::terrain_touched(const TerrainTouch& touch) {
    if (!touch.points.empty() && touch.radius > 0 && touch.damage > 0 &&
        ElementalTerrainRules::devastation(touch.id).ruins_houses)
        destroy_houses(Footprint::circle(touch.points[0], touch.radius), false);
}

void Ruins::destroy_houses(const Footprint& ground, bool sideways) {
    RuinedHousesEvent fallen;
    for (const HousePlan& house : houses_on(ground)) {
        ruin(house, sideways);
        fallen.points.push_back(house.front.place);
        if (sideways) fallen.push = house.front.place.x - ground.at.x;
    }
    if (fallen.points.empty()) return;
    stage().tell(fallen);
    for (Vec2 place : fallen.points) {
        stage().tell(PlaySfx{Sfx::house_falls, place, -3});
        stage().tell(Shake{7, place});
        stage().tell(Dust{place, 3});
    }
}

std::vector<HousePlan> Ruins::houses_on(const Footprint& ground) const {
    std::vector<HousePlan> houses;
    for (const auto& chunk : world_.chunks())
        for (const HousePlan& house : chunk->houses)
            if (!world_.is_ruined(house) && ground.touches(house.front.place, 0)) houses.push_back(house);
    return houses;
}

void Ruins::ruin(const HousePlan& house, bool buries) {
    world_.apply_house_ruin(house.key);
    deeds::record_shelter_ruin(session_, world_.hunt_seed(), house.key);
    for (Hunter& hunter : stage().hunters)
        if (buries && house.indoors(hunter.place)) hunter.apply_burial();
}

// --- plants ---

void Ruins::ground_trodden(const Tread& step) {
    const std::vector<Vec2i> tiles = trampling::tiles_under(world_, step);
    if (tiles.empty()) return;
    world_.sync_trampled(tiles);
    deeds::record_trampled(session_, world_.hunt_seed(), tiles);
    const float right = step.to.x - step.from.x;
    for (const TrampledEvent& event : trampling::trample_events(tiles, (right > 0) - (right < 0), true))
        stage().tell(event);
    stage().tell(PlaySfx{Sfx::tree_falls, step.to, -9});
}

}
