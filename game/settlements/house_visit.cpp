#include "game/settlements/house_visit.hpp"

#include "game/content/haven_places.hpp"
#include "game/hunter/hunter.hpp"
#include "game/settlements/house_stories.hpp"
#include "game/stage/pieces.hpp"

#include <fmt/format.h>

namespace qf {

namespace {

constexpr std::string_view talk = "house_talk";

struct RoomPlaces {
    Vec2 speaker, chest;
    float scale;    // of the chest: rooms are small
    bool mirrored;  // the door is on the left
};

// The speaker stands away from the door, and the chest is out of the way.
RoomPlaces places_in(const HousePlan& house) {
    constexpr float narrow = 65, doorway = 18;
    const Rect& floor = house.floor_area;
    const float scale = std::clamp(floor.size.x / 80, 0.56f, 0.9f), door = house.door.center().x;
    const float left = floor.pos.x + 14 * scale, right = floor.end().x - 14 * scale,
                front = floor.end().y - 4;
    const bool mirrored = door < floor.center().x;
    const float outwards = mirrored ? -1 : 1;
    const Vec2 speaker(mirrored ? right : left, front - 4);
    Vec2 chest(mirrored ? left : right, front);
    if (floor.size.x < narrow)
        chest = {chest.x + 2 * outwards, floor.pos.y + 8};
    else if (std::abs(chest.x - door) < doorway)
        chest.x = speaker.x + 31 * scale * outwards;
    return {glm::round(speaker), glm::round(chest), scale, mirrored};
}

}

const HousePlan* house_entered_by(const Body& hunter, const World& world) {
    const HunterLook* look = hunter_look(hunter);
    return hunter.present() && look && !look->airborne ? world.house_around(hunter.place) : nullptr;
}

void furnish(Stage& stage, const HousePlan* house) {
    constexpr std::string_view whose = "house";
    auto& pieces = stage.show<Pieces>().of;
    if (!house) return void(pieces.erase(std::string(whose)));
    const RoomPlaces places = places_in(*house);
    const std::string& role = house_stories(house->front.kind).role;
    pieces[std::string(whose)] = {
        {.picture = fmt::format("haven/residents/{}/0", role), .at = places.speaker, .flip = places.mirrored},
        {.picture = "haven/residents/chest/0", .at = places.chest, .scale = places.scale}};
}

SaidText talk_offered_in(const HousePlan& house) {
    return {std::string(talk), {house_stories(house.front.kind).of(house.key).title}};
}

void HouseVisit::step() {
    constexpr float whole_room = 200;
    const HousePlan* house = house_entered_by(hunter_, world_);
    const std::optional<Vec2i> key = house ? std::optional(house->key) : std::nullopt;
    const bool stays = std::exchange(furnished_, key) == key;
    if (!stays) furnish(stage(), house);
    const bool listens = house && !hunter_.is_arrested();  // during an arrest, only the guards talk
    talk_.follow(stage(), hunter_.place, whole_room, listens && stays);
    if (!listens) return;
    stage().offers.push_back(
        {this, talk, places_in(*house).speaker, whole_room, talk_offered_in(*house).with, &hunter_});
}

void HouseVisit::accepted(const Offer&, Hunter& hunter) {
    const HousePlan* house = house_entered_by(hunter, world_);
    if (!house) return;
    talk_.begin(hunter);
    stage().tell(HouseVisited{hunter.id(), house->front.kind, house->key});
}

}
