/*
 * Lays out seas as chains of circles, one sea at most for each large square of the world, and
 * measures how far a tile is from their shores: positive on land, negative in the water. A
 * square's sea is shaped from a hash, moved into place, dropped if it disturbs an important place,
 * and cached. Queries look at the tile's own square and the eight around it. Noise bends the shore
 * only when a distance is asked for; the stored circles stay round.
 */
#include "game/land/worldgen/seas.hpp"

namespace qf::worldgen {

static constexpr int sea_span = 20 * chunk_side;  // a square of this size has at most one sea

template <class Visit>
void Seas::visit_around(Vec2i tile, Visit&& visit) {
    // Rounds down, so that tile -1 belongs to square -1 and not to square 0.
    Vec2i cell{floor_div(tile.x, sea_span), floor_div(tile.y, sea_span)};
    for (int j = -1; j <= 1; ++j)
        for (int i = -1; i <= 1; ++i) {
            const Sea& sea = this->sea(cell + Vec2i{i, j});
            if (sea.empty()) continue;
            for (const Lake& bay : sea) visit(sea, bay, root(distance2(tile, bay.at)) - bay.radius);
        }
}

Seas::Shore Seas::nearest_shore(Vec2i tile) {
    // The result never exceeds 1280 - 64 = 1216 tiles, which also stands for no sea nearby.
    Shore shore{sea_span - chunk_side, {0, 0}};
    int bend = this->bend(tile);
    visit_around(tile, [&](const Sea& sea, const Lake&, int far) {
        if (far + bend < shore.distance) shore = {far + bend, sea[0].at};
    });
    return shore;
}

// Added to a distance, so a positive bend moves the shore inwards. Two noises of 512 give 72
// tiles.
int Seas::bend(Vec2i tile) const {
    return (turned_noise(realm_.salt(Chance::bays), tile, 9) * 100 +
            turned_noise(realm_.salt(Chance::coves), tile, 8) * 45) /
           1024;
}

std::vector<Lake> Seas::bays_near(Vec2i chunk) {
    std::vector<Lake> near;
    visit_around(middle_of(chunk), [&](const Sea&, const Lake& bay, int far) {
        // This distance leaves out the bend, so the limit is a wide one.
        if (far < 6 * chunk_side) near.push_back(bay);
    });
    return near;
}

int Seas::shore_distance(Vec2i tile) { return nearest_shore(tile).distance; }
int Seas::dryness(Vec2i chunk) { return shore_distance(middle_of(chunk)); }

std::optional<Vec2i> Seas::great_sea() {
    const Sea& sea = this->sea(great_cell());
    return sea.empty() ? std::nullopt : std::optional(sea[0].at);
}

Vec2i Seas::great_cell() const {
    // The great river's last corner is on the same spoke, 22 chunks out; this point is 30 out.
    Vec2i mouth = realm_.towards(-6) * 30 / 16;
    return {floor_div(mouth.x, sea_span), floor_div(mouth.y, sea_span)};
}

const Seas::Sea& Seas::sea(Vec2i cell) {
    return seas_(cell, [&]() -> Sea {
        std::uint32_t h = hash(realm_.salt(Chance::seas), cell);
        Sea sea = shape(h, cell == great_cell());
        Vec2i low = sea[0].at, high = low;
        for (const Lake& bay : sea) {
            low = glm::min(low, bay.at - bay.radius);
            high = glm::max(high, bay.at + bay.radius);
        }
        // A sea 400 tiles wide has 1280 - 128 - 400 = 752 tiles of room, and a hash byte of 128
        // moves it by 376. A sea too large for its square gets no room and starts at the margin.
        Vec2i room = glm::max(sea_span - 2 * chunk_side - (high - low), Vec2i(0));
        Vec2i corner = cell * sea_span + chunk_side +
                       Vec2i{static_cast<int>(h >> 14 & 255) * room.x / 256,
                             static_cast<int>(h >> 22 & 255) * room.y / 256};
        for (Lake& bay : sea) bay.at += corner - low;
        // Tested after the move, since only now are the circles in world tiles. One disturbing
        // circle removes the whole sea.
        if (std::any_of(sea.begin(), sea.end(), [&](const Lake& bay) { return disturbs(bay); })) return {};
        return sea;
    });
}

// A chain of circles that bends to one side, but never far enough to close a ring. Bays are on its outer
// side.
Seas::Sea Seas::shape(std::uint32_t h, bool great) {
    struct Size {
        int rounds, radius;
    };
    constexpr std::array<Size, 8> sizes = {
        {{1, 45}, {2, 50}, {3, 60}, {3, 110}, {4, 60}, {4, 120}, {5, 130}, {6, 90}}};
    const Size& size = great ? sizes[6] : sizes[h & 7];
    std::uint32_t turns = mix(h);
    int heading = static_cast<int>(turns & 15), bend = turns & 16 ? 1 : -1;
    auto towards = [](int direction, int distance) {
        return compass[static_cast<std::size_t>(direction & 15)] * distance / 1024;
    };
    Sea chain, bays;
    for (int i = 0; i < size.rounds; ++i) {
        // Four bits for each round. They set the radius, from 60 to 135 percent, and two of them
        // also decide on a bay and a turn.
        std::uint32_t chance = turns >> (5 + 4 * i);
        int radius = size.radius * (60 + static_cast<int>(chance & 15) * 5) / 100;
        Vec2i at{0, 0};
        // Circles overlap: radii of 100 and 60 put the centres 100 tiles apart, not 160.
        if (i > 0) at = chain.back().at + towards(heading, (chain.back().radius + radius) * 5 / 8);
        chain.push_back({at, radius});
        if (chance & 4) bays.push_back({at + towards(heading - 4 * bend, radius * 3 / 4), radius / 2});
        heading += chance & 8 ? bend : 0;
    }
    // The first circle is read as the sea's centre, so the middle one goes there. This has to wait
    // until the loop no longer needs the chain's order, and comes before the bays are added.
    std::swap(chain[0], chain[chain.size() / 2]);
    chain.insert(chain.end(), bays.begin(), bays.end());
    return chain;
}

// The start, the first fen and the arenas stay on dry land.
bool Seas::disturbs(const Lake& bay) const {
    auto near = [&](Vec2i place, int around) {
        return distance2(bay.at, place) < square(bay.radius + around);
    };
    return near({0, 0}, 5 * chunk_side) || near(middle_of(realm_.first_fen), 2 * chunk_side) ||
           std::any_of(regions_.arenas().begin(), regions_.arenas().end(),
                       [&](const Arena& arena) { return near(middle_of(arena.chunk), chunk_side * 5 / 2); });
}

}
