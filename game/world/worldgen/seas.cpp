/*
 * Spreads seas over a boundless world by cutting it into large squares and settling each square's
 * sea from a hash, so the answer doesn't depend on which chunk asks first. Distances come from one
 * walk over the nine squares around a tile. The arenas must be placed beforehand, because a sea
 * that would come too near one is dropped.
 */
#include "game/world/worldgen/seas.hpp"

namespace qf::worldgen {

static constexpr int sea_span = 13 * chunk_side;  // a square of so many tiles has one sea at most

template <class Visit>
void Seas::visit_around(Vec2i tile, Visit&& visit) {
    Vec2i cell{floor_div(tile.x, sea_span), floor_div(tile.y, sea_span)};
    for (int j = -1; j <= 1; ++j)
        for (int i = -1; i <= 1; ++i) {
            const Sea& sea = this->sea(cell + Vec2i{i, j});
            // An empty first round marks a square without a sea; its bays are empty too.
            if (sea[0].radius == 0) continue;
            for (const Lake& bay : sea) visit(sea, bay, root(distance2(tile, bay.at)) - bay.radius);
        }
}

Seas::Shore Seas::nearest_shore(Vec2i tile) {
    // The starting distance, twelve chunks, is also the ceiling: with no sea nearer, the heart
    // stays at {0, 0} and means nothing.
    Shore shore{sea_span - chunk_side, {0, 0}};
    visit_around(tile, [&](const Sea& sea, const Lake&, int far) {
        if (far < shore.distance) shore = {far, sea[0].at};
    });
    return shore;
}

std::vector<Lake> Seas::bays_near(Vec2i chunk) {
    std::vector<Lake> near;
    visit_around(middle_of(chunk), [&](const Sea&, const Lake& bay, int far) {
        if (far < 4 * chunk_side) near.push_back(bay);
    });
    return near;
}

int Seas::shore_distance(Vec2i tile) { return nearest_shore(tile).distance; }
int Seas::dryness(Vec2i chunk) { return shore_distance(middle_of(chunk)); }

const Seas::Sea& Seas::sea(Vec2i cell) {
    return seas_(cell, [&]() -> Sea {
        std::uint32_t h = hash(realm_.salt(Chance::seas), cell);
        if (h % 100 >= 86) return {};
        int radius = 80 + static_cast<int>(h >> 8 & 63), reach = radius * 2;
        int room = sea_span - 2 * (reach + chunk_side);
        Vec2i at =
            cell * sea_span + reach + chunk_side +
            Vec2i{static_cast<int>(h >> 14 & 255) * room / 256, static_cast<int>(h >> 22 & 255) * room / 256};
        auto clear_of = [&](Vec2i place, int around) {
            return distance2(at, place) > square(reach + around);
        };
        if (!clear_of({0, 0}, 4 * chunk_side)) return {};
        for (const Arena& arena : provinces_.arenas())
            if (!clear_of(middle_of(arena.chunk), chunk_side * 3 / 2)) return {};

        Sea sea{};
        sea[0] = {at, radius};
        std::uint32_t bays = mix(h);
        for (std::uint32_t k = 1; k < 3; ++k) {  // two bays, to roughly opposite sides
            // The second bay lies 6 to 9 compass steps past the first, where 8 of 16 would be
            // straight across.
            Vec2i towards = compass[(bays + k * (6 + (bays >> 8 & 3))) & 15];
            int size = radius * (60 + static_cast<int>(bays >> (8 * k) & 31)) / 100;
            sea[k] = {at + towards * radius / 1024, size};
        }
        return sea;
    });
}

}
