/*
 * Keeps what the elements leave on the ground and works out how they change each other and whom
 * they hurt. The state is one surface for each cell in cells_, burning disks in blazes_ and
 * whirlwinds in storms_, each with a start and an end on the clock now_. cast changes this state
 * at once and returns the reactions of that moment, which harm_of turns into harm for a place.
 * tick moves the clock and lets fire spread and things expire in beats; after a beat, harm_at
 * gives the lasting harm. show copies the state for drawing.
 */
#include "game/world/elemental_terrain_rules.hpp"

#include "engine/base/hash.hpp"

#include <set>

namespace qf {

namespace {

constexpr float beat_s = 0.25f;
// Half a cell. harm_of measures a current as a square with this half side, so the squares of
// neighbouring cells meet without gaps.
constexpr float cell_reach = surface_cell / 2.0f;
constexpr double wet_s = 9, frost_s = 7, flame_s = 3.5, ash_s = 8, storm_s = 4;

// The additional effects of a cast, as shares of its damage.
constexpr float burn_share = 0.02f, crater_share = 0.015f, current_share = 0.35f, stone_share = 0.4f,
                gale_share = 0.15f, storm_share = 0.03f, fire_storm_share = 0.05f;
constexpr float stone_reach = 24;

enum class Force : std::uint8_t { none, meteor, sear, water, frost, lightning, wind, hooves };
struct CastRow {
    std::string_view id;
    Force force = Force::none;
    Devastation breaks = {};
};

const CastRow& row_of(std::string_view id) {
    using enum Devastation::Ground;
    static constexpr std::array<CastRow, 8> rows{{{"meteor", Force::meteor, {crater, true}},
                                                  {"meteor_legend", Force::meteor, {crater_and_rift, true}},
                                                  {"sear", Force::sear},
                                                  {"tsunami", Force::water},
                                                  {"frost", Force::frost},
                                                  {"lightning", Force::lightning},
                                                  {"tornado", Force::wind},
                                                  {"stampede", Force::hooves}}};
    // An id without a row gets this one: Force::none, so that cast changes nothing and returns no
    // reactions.
    static constexpr CastRow other;
    const auto row = std::ranges::find(rows, id, &CastRow::id);
    return row == rows.end() ? other : *row;
}

constexpr std::array<Vec2i, 4> neighbours{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

// 1 at since, 0 at until and after it. A surface laid at 10 that ends at 19 has 0.5 left at 14.5.
// until must be later than since, or the division fails.
float share_left(double now, double since, double until) {
    return static_cast<float>(std::clamp((until - now) / (until - since), 0.0, 1.0));
}

// A few clouds, however much water has boiled.
void steam_over(std::span<const GridKey> boiled, std::vector<ElementReaction>& reactions) {
    constexpr std::size_t most = 6;
    // Takes the middle of equal parts of the list, so the clouds spread over all that boiled: 12
    // cells give 1, 3, 5, 7, 9 and 11, and 3 cells give 0, 1 and 2. For an empty list the loop
    // doesn't run, so nothing is divided by 0.
    const std::size_t clouds = std::min(boiled.size(), most);
    for (std::size_t i = 0; i < clouds; ++i)
        reactions.push_back({.at = surface_center(boiled[(2 * i + 1) * boiled.size() / (2 * clouds)]),
                             .reach = 6,
                             .kind = ReactionKind::steam});
}

// Visits the cells whose centres are within the radius, edge included. A cell that the circle
// merely grazes is left out.
template <class Visit>
void each_cell_within(Vec2 at, float radius, Visit&& visit) {
    const Vec2i low = surface_cell_at(at - radius), high = surface_cell_at(at + radius);
    for (int y = low.y; y <= high.y; ++y)
        for (int x = low.x; x <= high.x; ++x)
            if (glm::distance(surface_center({x, y}), at) <= radius) visit(GridKey(x, y));
}

}

Devastation ElementalTerrainRules::devastation(std::string_view id) { return row_of(id).breaks; }
bool ElementalTerrainRules::lifts_rock(std::string_view id) {
    const Force force = row_of(id).force;
    return force == Force::wind || force == Force::hooves;
}
bool ElementalTerrainRules::uses_disk_fire(std::string_view id) { return row_of(id).force == Force::meteor; }

// Meteor, wind and hooves work from the first point of the touch, so points must not be empty; the
// others cover the cells around every point. Cells where water and fire met are gathered in boiled
// and become steam at the end.
std::vector<ElementReaction> ElementalTerrainRules::cast(const TerrainTouch& touch,
                                                         std::span<const Vec2> rocks,
                                                         const Where& paintable) {
    std::vector<ElementReaction> reactions;
    Cells boiled;
    auto touched = [&] { return cells_around(touch.points, std::max(touch.radius, cell_reach), paintable); };
    switch (row_of(touch.id).force) {
        case Force::none: break;
        case Force::meteor: burn_disk(touch, paintable); break;
        case Force::sear: sear(touched(), {burn_share * touch.damage, touch.source}, boiled); break;
        case Force::water: flood(touched(), boiled); break;
        case Force::frost: freeze(touched(), boiled); break;
        case Force::lightning: conduct(touched(), current_share * touch.damage, reactions); break;
        case Force::wind: whirl(touch, rocks, reactions); break;
        case Force::hooves: kick_away(touch, rocks, reactions); break;
    }
    steam_over(boiled, reactions);
    return reactions;
}

ElementalTerrainRules::Cells ElementalTerrainRules::cells_around(std::span<const Vec2> points, float radius,
                                                                 const Where& paintable) {
    // The set removes duplicates where the circles of several points overlap. Otherwise a cell
    // would be treated twice by one cast: sear would boil the water that it had just melted from
    // frost.
    std::set<GridKey> found;
    for (Vec2 point : points) each_cell_within(point, radius, [&](GridKey cell) { found.insert(cell); });
    Cells cells;
    for (GridKey cell : found)
        if (paintable(surface_center(cell))) cells.push_back(cell);
    return cells;
}

// Replaces whatever surface the cell had and starts its time anew. When the map is full, new cells
// are dropped silently, but existing ones can still change, so flames can still be put out or turn
// to ash.
void ElementalTerrainRules::lay(GridKey at, Cell cell, double seconds) {
    if (cells_.size() >= ElementalSurfaces::max_cells && !cells_.contains(at)) return;
    cell.since = now_;
    cell.until = now_ + seconds;
    cells_[at] = cell;
}

bool ElementalTerrainRules::holds(GridKey at, SurfaceKind kind) const {
    auto found = cells_.find(at);
    return found != cells_.end() && found->second.kind == kind;
}

bool ElementalTerrainRules::crater_burns(GridKey at) const {
    return std::ranges::any_of(blazes_, [&](const Blaze& blaze) { return blaze.fire.burns(at); });
}

// --- fire ---

void ElementalTerrainRules::burn_disk(const TerrainTouch& touch, const Where& paintable) {
    if (touch.damage <= 0 || touch.radius <= 0) return;
    const Vec2 at = touch.points.front();
    const Vec2i low = surface_cell_at(at - touch.radius), high = surface_cell_at(at + touch.radius);
    // The mask covers the square of cells around the disk, both ends included: from 2 to 6 makes 5
    // cells a side and 25 in all.
    MeteorFire fire{.at = at, .radius = touch.radius, .origin = low, .size = high - low + 1};
    fire.mask.resize(static_cast<std::size_t>(fire.size.x * fire.size.y));
    each_cell_within(at, touch.radius, [&](GridKey cell) {
        // Surfaces in the disk vanish even where nothing can burn, and water vanishes without
        // steam.
        cells_.erase(cell);
        if (paintable(surface_center(cell))) fire.mask[fire.index(cell)] = true;
    });
    if (std::ranges::find(fire.mask, true) == fire.mask.end()) return;
    // New fires are added at the end, so the first is the oldest and makes room.
    if (blazes_.size() == ElementalSurfaces::max_fires) blazes_.erase(blazes_.begin());
    blazes_.push_back(
        {std::move(fire), now_, now_ + MeteorFire::lasts_s, {crater_share * touch.damage, touch.source}});
}

// Bare ground and ash catch fire, frost melts to water, and water boils away, leaving the cell
// bare. A cell already in flames stays as it is, so casting again doesn't prolong it. Whether the
// ground feeds fire isn't asked here, but only when the flames spread.
void ElementalTerrainRules::sear(const Cells& cells, const Harm& harm, Cells& boiled) {
    constexpr int runs = 4;
    for (GridKey at : cells) {
        auto found = cells_.find(at);
        if (found == cells_.end() || found->second.kind == SurfaceKind::ash)
            lay(at, {.kind = SurfaceKind::flame, .harm = harm, .runs = runs}, flame_s);
        else if (found->second.kind == SurfaceKind::frost)
            lay(at, {.kind = SurfaceKind::wet}, wet_s);
        else if (found->second.kind == SurfaceKind::wet) {
            cells_.erase(found);
            boiled.push_back(at);
        }
    }
}

// Spreads into grass that hasn't burnt yet, in some places a little sooner than in others.
void ElementalTerrainRules::run_on(GridKey from, Cell& flame) {
    const double caught_s = 0.35 + 0.5 * chance_at(from.x, from.y, 11);
    if (flame.runs <= 0 || now_ - flame.since < caught_s) return;
    // A flame spreads once, since its runs are set to 0, and passes on one fewer. From 4 the next
    // cells get 3, 2, 1 and 0, and those with 0 stop. They are also the ones that fray, which
    // makes the outer edge ragged. runs and harm are copied before lay changes the map.
    const int runs = std::exchange(flame.runs, 0) - 1;
    const Harm harm = flame.harm;
    for (Vec2i way : neighbours) {
        const GridKey next = Vec2i(from) + way;
        const bool frays = runs == 0 && chance_at(next.x, next.y, 23) < 0.4;
        // Any surface stops the fire: water and frost, but also ash, so a flame doesn't run back
        // over burnt ground.
        if (frays || cells_.contains(next) || !land_.feeds_fire(surface_center(next)) || crater_burns(next))
            continue;
        lay(next, {.kind = SurfaceKind::flame, .harm = harm, .runs = runs}, flame_s * 0.7);
    }
}

// Returns false if it isn't hot enough yet, or if the grass around it has caught fire already.
bool ElementalTerrainRules::kindle_rim(Blaze& blaze) {
    constexpr double heat_s = 0.75;
    constexpr int runs = 2;
    if (blaze.kindled || now_ - blaze.since < heat_s) return false;
    // Set before looking for grass, so a crater tries once, even if nothing around it can burn.
    blaze.kindled = true;
    // Skips the inside of the crater beyond two cells from its edge, so that a hole made there by
    // water doesn't catch fire again.
    const float deep = blaze.fire.radius - 2 * surface_cell;
    each_cell_within(blaze.fire.at, blaze.fire.radius + surface_cell, [&](GridKey cell) {
        if (glm::distance(surface_center(cell), blaze.fire.at) < deep || blaze.fire.burns(cell) ||
            cells_.contains(cell) || !land_.feeds_fire(surface_center(cell)))
            return;
        if (std::ranges::any_of(neighbours, [&](Vec2i way) { return blaze.fire.burns(Vec2i(cell) + way); }))
            lay(cell, {.kind = SurfaceKind::flame, .harm = blaze.harm, .runs = runs}, flame_s);
    });
    return true;
}

// --- water, ice, lightning ---

// Returns whether something was burning there.
bool ElementalTerrainRules::put_out(GridKey at) {
    // A flame is reported but stays in cells_; flood and freeze lay their surface over it. In
    // craters the cell is cleared in every fire that covers it, as disks can overlap.
    bool burnt = holds(at, SurfaceKind::flame);
    for (Blaze& blaze : blazes_)
        if (blaze.fire.burns(at)) {
            blaze.fire.mask[blaze.fire.index(at)] = false;
            burnt = true;
        }
    return burnt;
}

// Surfaces under water vanish without steam. put_out changes masks but not the list of fires, so
// it may be called while going through that list. A crater left without burning cells is removed
// on the next beat.
void ElementalTerrainRules::drown(const Where& under_water) {
    const auto is_under = [&](GridKey at) { return under_water(surface_center(at)); };
    std::erase_if(cells_, [&](const auto& cell) { return is_under(cell.first); });
    for (const Blaze& blaze : blazes_)
        each_cell_within(blaze.fire.at, blaze.fire.radius, [&](GridKey at) {
            if (blaze.fire.burns(at) && is_under(at)) put_out(at);
        });
}

void ElementalTerrainRules::flood(const Cells& cells, Cells& boiled) {
    for (GridKey at : cells) {
        // Must come before lay, which would overwrite the flame, and no steam would rise.
        if (put_out(at)) boiled.push_back(at);
        lay(at, {.kind = SurfaceKind::wet}, wet_s);
    }
}

void ElementalTerrainRules::freeze(const Cells& cells, Cells& boiled) {
    for (GridKey at : cells) {
        if (put_out(at)) boiled.push_back(at);
        // Frost replaces water too, and conduct follows wet cells only, so ice stops a current.
        lay(at, {.kind = SurfaceKind::frost}, frost_s);
    }
}

// Spreads from the struck water to all water connected with it.
void ElementalTerrainRules::conduct(const Cells& struck, float damage,
                                    std::vector<ElementReaction>& reactions) const {
    // The cells still to be visited, in order of distance in steps from the strike. The list grows
    // while it is read, hence the index and the copy in here, which stay valid when push_back
    // moves the elements.
    std::vector<GridKey> way;
    std::set<GridKey> charged;
    auto charge = [&](GridKey at) {
        // The size is checked before inserting, so at most ElementReactions::most cells are
        // charged, the nearest first. insert fails for a cell already charged, which ends the
        // search in closed ponds. Cells that touch only at a corner aren't connected.
        if (charged.size() < ElementReactions::most && holds(at, SurfaceKind::wet) &&
            charged.insert(at).second)
            way.push_back(at);
    };
    for (GridKey at : struck) charge(at);
    for (std::size_t i = 0; i < way.size(); ++i) {
        const GridKey here = way[i];
        reactions.push_back({surface_center(here), cell_reach, damage, ReactionKind::conduction});
        for (Vec2i step : neighbours) charge(Vec2i(here) + step);
    }
}

// --- wind ---

// Lifts only rocks within reach, and they do no damage.
void ElementalTerrainRules::kick_away(const TerrainTouch& touch, std::span<const Vec2> rocks,
                                      std::vector<ElementReaction>& reactions) {
    for (Vec2 rock : rocks)
        if (glm::distance(rock, touch.points.front()) <= touch.radius)
            reactions.push_back({rock, stone_reach, 0, ReactionKind::rock_lift});
}

void ElementalTerrainRules::whirl(const TerrainTouch& touch, std::span<const Vec2> rocks,
                                  std::vector<ElementReaction>& reactions) {
    if (touch.damage <= 0 || touch.radius <= 0) return;
    // Unlike kick_away, this doesn't check the distance: every rock passed in is thrown. With a
    // damage of 100, a rock does 40 and the gale 15.
    for (Vec2 rock : rocks)
        reactions.push_back({rock, stone_reach, stone_share * touch.damage, ReactionKind::rock_lift});
    const Vec2 at = touch.points.front();
    reactions.push_back({at, touch.radius, gale_share * touch.damage, ReactionKind::gale});
    if (storms_.size() == ElementalSurfaces::max_vortices) storms_.erase(storms_.begin());
    // The storm keeps the full damage, while flames and craters store their share. harm_at takes
    // the storm's share, as it grows from 0.03 to 0.05 once the storm has caught fire.
    storms_.push_back({{at, touch.radius, 1}, now_, now_ + storm_s, {touch.damage, touch.source}});
    take_up_fire(storms_.back());
}

// Turns burning grass below it into ash. A burning crater keeps its fire.
void ElementalTerrainRules::take_up_fire(Storm& storm) {
    each_cell_within(storm.vortex.at, storm.vortex.radius, [&](GridKey at) {
        const bool burns = holds(at, SurfaceKind::flame);
        if (burns) lay(at, {.kind = SurfaceKind::ash}, ash_s);
        // Once on fire, a storm stays so until it ends. This is asked again on each beat, so it
        // can also catch fire that spreads to it later.
        storm.vortex.fire = storm.vortex.fire || burns || crater_burns(at);
    });
}

// --- time ---

bool ElementalTerrainRules::tick(float seconds) {
    // The next beat is counted from now, so a long frame brings one beat, not several to catch up.
    // True means that a beat has passed and something is left, the moment to ask for harm.
    now_ += seconds;
    if (now_ < next_beat_) return false;
    next_beat_ = now_ + beat_s;
    burn_down();
    return !empty();
}

void ElementalTerrainRules::burn_down() {
    // How much rain shortens a fire in each beat, in addition to the time itself.
    constexpr double drowned_s = 2 * beat_s;
    std::erase_if(storms_, [&](const Storm& storm) { return storm.until <= now_; });
    // Storms come before the flames, so fire under them becomes ash before it can spread in this
    // beat.
    for (Storm& storm : storms_) take_up_fire(storm);
    bool kindled = false;  // at most one rim on each beat, to limit the work
    // Rain is judged at the centre for the whole crater, and it also keeps the rim from catching.
    // After the first rim has caught, the others wait for a later beat.
    for (Blaze& blaze : blazes_) {
        if (land_.rains(blaze.fire.at))
            blaze.until -= drowned_s;
        else
            kindled = kindled || kindle_rim(blaze);
    }
    std::erase_if(blazes_, [&](const Blaze& blaze) {
        return blaze.until <= now_ || std::ranges::find(blaze.fire.mask, true) == blaze.fire.mask.end();
    });
    // run_on adds cells during this walk, so cells_ must keep its iterators valid on insertion. A
    // flame added now may be visited in the same beat, but is too young to spread.
    for (auto cell = cells_.begin(); cell != cells_.end();) {
        auto& [at, surface] = *cell;
        const bool burns = surface.kind == SurfaceKind::flame;
        if (burns && land_.rains(surface_center(at)))
            surface.until -= drowned_s;
        else if (burns)
            run_on(at, surface);
        // Each branch moves the iterator itself. For ash it steps on first and then replaces the
        // surface under a key that exists, so a full map doesn't refuse it.
        if (surface.until > now_)
            ++cell;
        else if (burns)
            lay((cell++)->first, {.kind = SurfaceKind::ash}, ash_s);
        else
            cell = cells_.erase(cell);
    }
}

// --- harm to bodies ---

// Fire that has just been lit doesn't hurt yet.
GroundHarm ElementalTerrainRules::harm_at(Vec2 place) const {
    // Longer than a beat, so the chill lasts until harm is asked for again.
    constexpr float hold_s = 0.6f;
    GroundHarm harm;
    auto hurt = [&](GroundHarm::Source by, const Harm& done, float share = 1) {
        // Sources of the same kind don't add up; the strongest counts, and its owner with it. A
        // flame of 2 and a crater of 1.5 on one cell do 2. On a tie the first one found remains.
        if (share * done.damage <= harm.damage[by]) return;
        harm.damage[by] = share * done.damage;
        harm.whose[by] = done.source;
    };
    auto has_caught = [&](double since) { return now_ - since >= beat_s; };
    const GridKey at = surface_cell_at(place);
    if (auto found = cells_.find(at); found != cells_.end()) {
        const Cell& cell = found->second;
        if (cell.kind == SurfaceKind::flame && has_caught(cell.since)) hurt(GroundHarm::flames, cell.harm);
        if (cell.kind == SurfaceKind::frost) harm.chill_s = hold_s;
    }
    for (const Blaze& blaze : blazes_)
        if (has_caught(blaze.since) && blaze.fire.burns(at)) hurt(GroundHarm::flames, blaze.harm);
    for (const Storm& storm : storms_) {
        if (!has_caught(storm.since) || glm::distance(storm.vortex.at, place) > storm.vortex.radius) continue;
        if (storm.vortex.fire)
            hurt(GroundHarm::fire_storm, storm.harm, fire_storm_share);
        else
            hurt(GroundHarm::stone_and_wind, storm.harm, storm_share);
    }
    return harm;
}

// Takes the strongest reaction of each kind of harm, so a current through many cells strikes a
// body once. Beside a thrown rock of 40 in a gale of 15, the harm is 40, not 55.
GroundHarm ElementalTerrainRules::harm_of(std::span<const ElementReaction> reactions, Vec2 place) {
    GroundHarm harm;
    for (const ElementReaction& reaction : reactions) {
        const bool current = reaction.kind == ReactionKind::conduction;
        // A current fills the square of its cell, corners included; the other reactions reach in a
        // circle.
        const Vec2 away = glm::abs(place - reaction.at);
        if (current ? std::max(away.x, away.y) > reaction.reach : glm::length(away) > reaction.reach)
            continue;
        float& damage = harm.damage[current ? GroundHarm::lightning : GroundHarm::stone_and_wind];
        damage = std::max(damage, reaction.damage);
    }
    return harm;
}

void ElementalTerrainRules::show(ElementalSurfaces& surfaces) const {
    surfaces.cells.clear();
    for (const auto& [at, cell] : cells_)
        surfaces.cells.push_back({surface_center(at), cell.kind, share_left(now_, cell.since, cell.until)});
    surfaces.vortices.clear();
    for (const Storm& storm : storms_) {
        surfaces.vortices.push_back(storm.vortex);
        // The stored strength stays 1; the fading is worked out from the clock on each call.
        surfaces.vortices.back().strength = share_left(now_, storm.since, storm.until);
    }
    surfaces.fires.clear();
    for (const Blaze& blaze : blazes_) {
        surfaces.fires.push_back(blaze.fire);
        surfaces.fires.back().seconds = static_cast<float>(std::max(blaze.until - now_, 0.0));
    }
}

}
