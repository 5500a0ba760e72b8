/*
 * Keeps the furniture pictures in step with the settlements whose ground is loaded. Twice a second
 * it collects their middles, and only when these have changed does it clear the shared list and
 * fill it again.
 */
#include "game/settlements/town_furniture.hpp"

#include "game/stage/countdown.hpp"
#include "game/stage/pieces.hpp"
#include "game/stage/stage.hpp"

namespace qf {

namespace {

// The first refuge can be recognised by its dark lamp.
void furnish_refuge(std::vector<Piece>& pieces, Vec2 site) {
    constexpr float among_lamps = 0.5f;
    const Vec2i chunk = chunk_of(site);
    // Chunks with an odd sum are mirrored: {2, 1} puts the bench at x + 42, {1, 1} at x - 42. An
    // odd negative sum leaves -1, hence the comparison with 0.
    const bool first = chunk == Vec2i{0, 0}, mirrored = !first && (chunk.x + chunk.y) % 2 != 0;
    auto beside = [&](float x, float y) { return site + Vec2(mirrored ? -x : x, y); };
    for (const Piece& part : camp_fire(beside(14, 22), among_lamps)) pieces.push_back(part);
    pieces.push_back({.picture = "wayside/bench/0", .at = beside(-42, 26)});
    pieces.push_back({.picture = "wayside/handcart/0", .at = beside(58, 40), .flip = mirrored});
    pieces.push_back({.picture = first ? "wayside/dark_lamp/0" : "wayside/lamp/0", .at = beside(-80, 44)});
}

}

void TownFurniture::step() {
    constexpr float looks_every_s = 0.5f;
    if (!timer_fired(next_look_s_, looks_every_s, Body::step_s)) return;
    std::vector<Vec2> sites = refuge_.loaded_sites();
    const auto& town = world_.town_site();
    const bool has_town = town && world_.is_ready_at(town->site());
    if (has_town) sites.push_back(town->site());
    if (sites == furnished_) return;
    furnished_ = sites;
    std::vector<Piece>& pieces = stage().show<Pieces>().of["furniture"];
    pieces.clear();
    if (has_town) {
        pieces.push_back({.picture = "wayside/bench/0",
                          .at = town->site() + Vec2(-46.0f * static_cast<float>(town->mirror), 54)});
        // The town was added last, so this leaves only the refuges.
        sites.pop_back();
    }
    for (Vec2 site : sites) furnish_refuge(pieces, site);
}

}
