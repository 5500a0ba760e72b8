#include "game/encounters/elemental_terrain.hpp"

#include "game/world/frontier_weather.hpp"

namespace qf {

namespace {

constexpr std::array<Color, 4> number_colours{Color(0xff9353), Color(0xb7eaff), Color(0xc7aa86),
                                              Color(0xff682d)};

constexpr float refresh_s = 0.1f;

bool is_sound(const TerrainTouch& touch) {
    auto is_length = [](float length) { return std::isfinite(length) && length >= 0; };
    return !touch.points.empty() && std::isfinite(touch.points[0].x) && std::isfinite(touch.points[0].y) &&
           is_length(touch.radius) && is_length(touch.damage);
}

}

ElementalTerrain::ElementalTerrain(ProtoWorld& world)
    : world_(world),
      rules_({.feeds_fire =
                  [&world](Vec2 at) {
                      const Tile tile = world.tile_at(at);
                      return (tile == Tile::grass || tile == Tile::forest) && world.is_walkable(at);
                  },
              .rains =
                  [this](Vec2 at) {
                      const int phase = FrontierWeather::phase(stage().step_count);
                      return FrontierWeather::sky(world_.biome_at(at), phase) == FrontierWeather::Front::rain;
                  }}) {}

void ElementalTerrain::terrain_touched(const TerrainTouch& touch) {
    if (!is_sound(touch)) return;
    const Vec2 at = touch.points[0];
    std::vector<Vec2> rocks;
    if (QfElementalTerrain::lifts_rock(touch.id)) rocks = world_.terrain_rocks(at, touch.radius);
    const bool burns_disk = QfElementalTerrain::uses_disk_fire(touch.id) && touch.damage > 0;
    const std::vector<Meeting> meetings = rules_.cast(
        touch, rocks, burns_disk ? world_.meteor_fire_paintable(at, touch.radius) : [this](Vec2 place) {
            return world_.is_walkable(place);
        });
    for (const Meeting& meeting : meetings)
        if (meeting.kind == MeetingKind::rock_lift) world_.lift_terrain_rock(meeting.at);
    hurt([&](Vec2 place) { return QfElementalTerrain::harm_of(meetings, place); });
    until_shown_ = 0;
    if (meetings.empty()) return;
    ElementalSurfaces& surfaces = stage().show<ElementalSurfaces>();
    surfaces.serial = ++casts_;
    surfaces.meetings = meetings;
    meetings_left_ = ElementalSurfaces::meeting_s;
}

void ElementalTerrain::step() {
    if (rules_.empty() && !stage().shown<ElementalSurfaces>()) return;
    meetings_left_ = std::max(meetings_left_ - Body::step_s, 0.0f);
    if (rules_.tick(Body::step_s)) hurt([this](Vec2 place) { return rules_.harm_at(place); });
    if (rules_.empty() && meetings_left_ == 0) return stage().hide<ElementalSurfaces>();
    until_shown_ -= Body::step_s;
    if (until_shown_ > 0) return;
    until_shown_ = refresh_s;
    ElementalSurfaces& surfaces = stage().show<ElementalSurfaces>();
    rules_.show(surfaces);
    if (meetings_left_ == 0) surfaces.meetings.clear();
}

template <class HarmAt>
void ElementalTerrain::hurt(HarmAt&& harm_at) {
    for (Body& body : stage().side(Side::creatures)) {
        const GroundHarm harm = harm_at(body.place);
        for (std::size_t source = 0; source < harm.damage.size(); ++source)
            if (harm.damage[source] > 0)
                body.take_damage({.amount = harm.damage[source],
                                  .type = DamageType::status,
                                  .colour = number_colours[source],
                                  .kind = HitKind::field});
        if (harm.chill_s > 0) body.apply_slow(harm.chill_s);
    }
}

}
