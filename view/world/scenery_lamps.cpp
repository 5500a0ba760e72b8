#include "view/world/scenery_lamps.hpp"

namespace qf {

namespace {

constexpr Color hearth{0xffad63}, lagoon{0.45f, 0.95f, 1.0f};

void add_windows(std::vector<Lamp>& lamps, const HousePlan& house) {
    constexpr float widest = 80;  // that one lamp lights
    Lamp window{house.front.place + Vec2(0, 7), 36, 0.8f, 0.13f, 2.5f, hearth};
    if (house.bounds.size.x < widest) return lamps.push_back(window);
    for (float side : {-0.27f, 0.27f}) {
        window.place.x = house.front.place.x + side * house.bounds.size.x;
        lamps.push_back(window);
    }
}

}

std::vector<Lamp> lamps_of(const Chunk& chunk) {
    std::vector<Lamp> lamps;
    // What glows has the colour of the country's motes; in the wilds they are pollen.
    bool wilds = chunk.biome == Biome::everbloom_wilds;
    Color glow = wilds ? lagoon : Color(HuntBiomes::profile(chunk.biome).motes);
    for (const Prop& prop : chunk.dressing.props)
        if (prop.kind == PropKind::glowshroom)
            lamps.push_back({prop.foot - Vec2(0, 4), 34, 0.55f, 0.5f, 2.2f, glow});
    for (const FenRuin& ruin : chunk.dressing.ruins)
        lamps.push_back({ruin.foot - Vec2(0, 6), 46, 0.5f, 0.6f, 1.3f, lagoon});
    for (const Fixture& fixture : chunk.dressing.fixtures)
        if (fixture.kind == Fixture::Kind::post)
            lamps.push_back({fixture.foot + Vec2(0, 4), 38, 0.75f, 0.3f, 2.4f, hearth});
    for (const HousePlan& house : chunk.houses) add_windows(lamps, house);
    return lamps;
}

}
