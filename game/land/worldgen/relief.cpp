#include "game/land/worldgen/relief.hpp"

namespace qf::worldgen {

namespace {

struct Corner {
    int spoke, distance;  // sixteenths of a turn from the cold side; chunks from the start
};

// The mountain range begins on the cold side, curves around the start and ends on the hot side, past the
// arenas of three regions. The river comes from the cold side, passes the start on its open side and flows to
// the great sea.
constexpr std::array<Corner, 7> range_corners = {
    {{-2, 26}, {-1, 15}, {0, 8}, {2, 13}, {3, 16}, {5, 13}, {6, 11}}};
constexpr std::array<Corner, 6> river_corners = {{{-2, 15}, {-3, 11}, {-4, 9}, {-5, 11}, {-6, 16}, {-6, 22}}};

}

Relief::Relief(const Realm& realm, Seas& seas) : realm_(realm) {
    auto place = [&](const Corner& corner) { return realm.towards(corner.spoke) * corner.distance / 16; };
    for (const Corner& corner : range_corners) range_.lead_to(place(corner));
    for (const Corner& corner : river_corners) river_.lead_to(place(corner));
    if (auto sea = seas.great_sea()) river_.lead_to(*sea);
}

// Farther away, ranges follow the lines where a wide noise changes its sign; a second noise varies their
// height.
int Relief::crest(Vec2i tile) const {
    int side = turned_noise(realm_.salt(Chance::crests), tile, 11) +
               turned_noise(realm_.salt(Chance::crest_grain), tile, 9) / 5;
    int swell = turned_noise(realm_.salt(Chance::ranges), tile, 10);
    int crest = 420 - 3 * std::abs(side) + std::min(0, swell + 100);
    if (chebyshev(tile) > 48 * chunk_side) return crest;
    crest = std::max(crest, 420 - 2 * range_.nearest(bent(tile)).distance);
    // Lowers the land around the start.
    int vale = std::max(0, 6 * chunk_side - root(distance2(tile, {0, 0}))) * 2;
    return crest - vale - std::max(0, 600 - 3 * great_river(tile).distance);
}

Vec2i Relief::bent(Vec2i tile) const {
    return tile + Vec2i{turned_noise(realm_.salt(Chance::winding_x), tile, 9),
                        turned_noise(realm_.salt(Chance::winding_y), tile, 9)} /
                      4;
}

}
