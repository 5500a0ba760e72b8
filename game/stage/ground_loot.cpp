#include "game/stage/ground_loot.hpp"

#include "engine/base/hash.hpp"
#include "game/items/rarity.hpp"
#include "game/settings/display.hpp"

#include <algorithm>

namespace qf {

namespace {

constexpr float cell_px = 64;

Vec2i place_in_grid(Vec2 at) { return {floored(at.x / cell_px), floored(at.y / cell_px)}; }

}

GroundLoot::Cell GroundLoot::cell_of(Vec2 at) { return packed(place_in_grid(at)); }

Pickup& GroundLoot::lay(Pickup pickup) {
    pickup.id = ++last_id_;
    return put(std::move(pickup));
}

void GroundLoot::show(const Pickup& pickup) {
    if (!all_.contains(pickup.id)) put(pickup);
}

void GroundLoot::keep_only(const std::vector<Pickup>& there) {
    remove_if([&](const Pickup& pickup) {
        return std::ranges::find(there, pickup.id, &Pickup::id) == there.end();
    });
}

void GroundLoot::remove_all_of(BodyId recipient) {
    remove_if([&](const Pickup& pickup) { return pickup.recipient == recipient; });
}

void GroundLoot::remove_if(const std::function<bool(const Pickup&)>& gone) {
    std::vector<PickupId> ids;
    for (const auto& [id, pickup] : all_)
        if (gone(*pickup)) ids.push_back(id);
    for (PickupId id : ids) remove(id);
}

Pickup& GroundLoot::put(Pickup pickup) {
    auto& laid = all_[pickup.id] = std::make_unique<Pickup>(std::move(pickup));
    cells_[cell_of(laid->at)].push_back(laid.get());
    return *laid;
}

void GroundLoot::remove(PickupId id) {
    const auto found = all_.find(id);
    if (found == all_.end()) return;
    const auto cell = cells_.find(cell_of(found->second->at));
    std::erase(cell->second, found->second.get());
    if (cell->second.empty()) cells_.erase(cell);
    all_.erase(found);
}

void GroundLoot::move(Pickup& pickup, Vec2 to) {
    const Cell from = cell_of(pickup.at), into = cell_of(to);
    pickup.at = to;
    if (from == into) return;
    std::erase(cells_[from], &pickup);
    if (cells_[from].empty()) cells_.erase(from);
    cells_[into].push_back(&pickup);
}

Pickup* GroundLoot::find(PickupId id) const {
    const auto found = all_.find(id);
    return found == all_.end() ? nullptr : found->second.get();
}

std::vector<Pickup*> GroundLoot::within(const Rect& area) const {
    std::vector<Pickup*> found;
    if (all_.empty()) return found;
    const Vec2i first = place_in_grid(area.pos), last = place_in_grid(area.end());
    for (int y = first.y; y <= last.y; ++y)
        for (int x = first.x; x <= last.x; ++x) {
            const auto cell = cells_.find(packed({x, y}));
            if (cell == cells_.end()) continue;
            for (Pickup* pickup : cell->second)
                if (area.contains(pickup->at)) found.push_back(pickup);
        }
    std::ranges::sort(found, {}, &Pickup::id);
    return found;
}

bool GroundLoot::take(PickupId id, const Body& by) {
    Pickup* pickup = find(id);
    if (!pickup || !hand_over || !hand_over(*pickup, by)) return false;
    remove(id);
    return true;
}

// --- for companions ---

bool GroundLoot::available_for_companion(const Pickup& pickup) const {
    if (between_armies || pickup.recipient != 0 || pickup.kind == PickupKind::egg) return false;
    return pickup.kind != PickupKind::item || (bag_has_room && display::loot_rarity_visible(pickup.rarity()));
}

const Pickup* GroundLoot::nearby_companion_loot(const Body& companion, const Body& hunter) const {
    const Pickup* best = nullptr;
    auto before = [&](const Pickup& one, const Pickup& other) {
        const int rank = items::rarity_rank(one.rarity()), than = items::rarity_rank(other.rarity());
        if (rank != than) return rank > than;
        return glm::distance(one.at, companion.place) < glm::distance(other.at, companion.place);
    };
    for (const Pickup* pickup : within(Rect{companion.place, {}}.grown(companion_sight)))
        if (available_for_companion(*pickup) &&
            glm::distance(pickup->at, companion.place) <= companion_sight &&
            glm::distance(pickup->at, hunter.place) <= companion_sight && (!best || before(*pickup, *best)) &&
            companion.stage().world.path_walkable(companion.place, pickup->at))
            best = pickup;
    return best;
}

bool GroundLoot::collect_for_companion(PickupId id, const Body& companion) {
    const Pickup* pickup = find(id);
    return pickup && available_for_companion(*pickup) &&
           glm::distance(pickup->at, companion.place) < companion_reach && take(id, companion);
}

}
