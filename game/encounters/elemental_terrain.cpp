#include "game/encounters/elemental_terrain.hpp"

#include "game/stage/countdown.hpp"
#include "game/world/frontier_weather.hpp"

namespace qf {

namespace {

// The name of each kind of harm from the ground, and the colour of its damage numbers.
struct HarmRow {
    std::string_view by;
    Color number;
};
constexpr std::array<HarmRow, 4> harms{{{"flames", Color(0xff9353)},
                                        {"lightning", Color(0xb7eaff)},
                                        {"stone_and_wind", Color(0xc7aa86)},
                                        {"fire_storm", Color(0xff682d)}}};

constexpr float refresh_s = 0.1f;

bool is_under_water(const World& world, Vec2 at) { return world.crater_water_depth_mm(at) >= visible_mm; }

bool is_valid(const TerrainTouch& touch) {
    constexpr float widest = 512;
    auto is_place = [](Vec2 at) { return std::isfinite(at.x) && std::isfinite(at.y); };
    return !touch.points.empty() && std::ranges::all_of(touch.points, is_place) && touch.radius >= 0 &&
           touch.radius <= widest && std::isfinite(touch.damage) && touch.damage >= 0;
}

}

ElementalTerrain::ElementalTerrain(World& world, Sky sky)
    : world_(world),
      rules_({.feeds_fire =
                  [&world](Vec2 at) {
                      const Tile tile = world.tile_at(at);
                      return (tile == Tile::grass || tile == Tile::forest) && world.is_walkable(at) &&
                             !is_under_water(world, at);
                  },
              .rains =
                  [this, sky](Vec2 at) {
                      if (sky == Sky::none) return false;
                      const int phase = frontier_weather::phase(stage().step_count);
                      return frontier_weather::sky(world_.biome_at(at), phase) ==
                             frontier_weather::Front::rain;
                  }}),
      floods_(world.ground_changed.connect(
          [this](const Rect&) { rules_.drown([this](Vec2 at) { return is_under_water(world_, at); }); })) {}

void ElementalTerrain::terrain_touched(const TerrainTouch& touch) {
    if (!is_valid(touch)) return;
    const Vec2 at = touch.points[0];
    std::vector<Vec2> rocks;
    if (ElementalTerrainRules::lifts_rock(touch.id)) rocks = world_.terrain_rocks(at, touch.radius);
    const bool burns_disk = ElementalTerrainRules::uses_disk_fire(touch.id) && touch.damage > 0;
    const std::vector<ElementReaction> reactions = rules_.cast(
        touch, rocks, burns_disk ? world_.meteor_fire_paintable(at, touch.radius) : [this](Vec2 place) {
            return world_.is_walkable(place);
        });
    for (const ElementReaction& reaction : reactions)
        if (reaction.kind == ReactionKind::rock_lift) world_.lift_terrain_rock(reaction.at);
    hurt([&](Vec2 place) {
        GroundHarm harm = ElementalTerrainRules::harm_of(reactions, place);
        harm.whose.fill(touch.source);
        return harm;
    });
    if (!reactions.empty()) stage().tell(ElementReactions{reactions});
    until_shown_ = 0;
}

void ElementalTerrain::step() {
    if (rules_.empty() && !stage().shown<ElementalSurfaces>()) return;
    if (rules_.tick(Body::step_s)) hurt([this](Vec2 place) { return rules_.harm_at(place); });
    if (rules_.empty()) return stage().hide<ElementalSurfaces>();
    if (!timer_fired(until_shown_, refresh_s, Body::step_s)) return;
    ElementalSurfaces& surfaces = stage().show<ElementalSurfaces>();
    surfaces.revision = ++revision_;
    rules_.show(surfaces);
}

template <class HarmAt>
void ElementalTerrain::hurt(HarmAt&& harm_at) {
    for (Body& body : stage().side(Side::creatures)) {
        const GroundHarm harm = harm_at(body.place);
        for (std::size_t i = 0; i < harms.size(); ++i)
            if (harm.damage[i] > 0)
                body.take_damage({.amount = harm.damage[i],
                                  .type = DamageType::status,
                                  .colour = harms[i].number,
                                  .kind = HitKind::field,
                                  .source = harm.whose[i],
                                  .by = harms[i].by});
        if (harm.chill_s > 0) body.apply_slow(harm.chill_s);
    }
}

}
