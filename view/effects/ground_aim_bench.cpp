#include "engine/canvas/scene.hpp"
#include "game/skills/spell_sigil.hpp"
#include "view/kit/depths.hpp"
#include "view/signs/ground_aim_view.hpp"
#include "view/world/places_bench.hpp"

// Every way to aim, side by side on real ground:
//
//     workbench shot aims --in palecrown_peaks --hour 23
namespace qf {

namespace {

struct Aimed {
    const char* name;
    CastGeometry shape;
    Vec2 requested{70, 0};
    std::optional<Vec2> endpoint = {};
    bool ready = true;
    Rect room = {};  // that the skill may not leave
};

const std::array<Aimed, 15>& ways_to_aim() {
    using enum SkillKind;
    static const std::array<Aimed, 15> all{{
        {"burst",
         {.kind = ground_burst, .skill_id = "gm_starfall_rupture", .reach = 54, .radius = 20},
         {34, 10}},
        {"beyond",
         {.kind = ground_burst, .skill_id = "em_pyre", .reach = 38, .radius = 17},
         {74, -14},
         {},
         true,
         {{-28, -24}, {72, 56}}},
        {"three",
         {.kind = ground_burst,
          .skill_id = "gm_meteor_shower",
          .reach = 50,
          .radius = 14,
          .count = 3,
          .spacing = 23},
         {36, 0}},
        {"terrain",
         {.kind = field, .skill_id = "fb_floe", .reach = 50, .radius = 20, .terrain_only = true},
         {36, 0}},
        {"cooling", {.kind = field, .skill_id = "vb_mire", .reach = 50, .radius = 20}, {34, 0}, {}, false},
        {"nova", {.kind = nova, .skill_id = "innate_frost_nova", .radius = 38}},
        {"arc", {.kind = melee_arc, .skill_id = "rv_gash", .reach = 46, .half_arc = 0.8f}},
        {"line",
         {.kind = melee_arc,
          .pattern = SkillPattern::line_strike,
          .skill_id = "rv_lunge",
          .reach = 56,
          .radius = 12}},
        {"crosscut",
         {.kind = melee_arc,
          .pattern = SkillPattern::crosscut,
          .skill_id = "rv_cross",
          .reach = 48,
          .half_arc = 0.6f,
          .cut_half_arc = 0.3f}},
        {"shot", {.kind = projectile, .skill_id = "ar_shot", .reach = 60, .muzzle_x = 8, .origin_y = -10}},
        {"fan",
         {.kind = projectile_fan,
          .skill_id = "innate_fan_of_knives",
          .reach = 54,
          .count = 5,
          .spread = 1.1f,
          .origin_y = -10}},
        {"chain", {.kind = chain, .skill_id = "em_arc", .reach = 34}},
        {"relay",
         {.kind = chain,
          .pattern = SkillPattern::fire_relay,
          .skill_id = "em_relay",
          .reach = 50,
          .half_arc = 0.5f}},
        {"dash",
         {.kind = dash_strike, .skill_id = "rv_bull_rush", .reach = 56, .radius = 13},
         {70, 10},
         Vec2(52, 7)},
        {"leap",
         {.kind = dash_strike,
          .pattern = SkillPattern::leap_slam,
          .skill_id = "rv_leap",
          .reach = 50,
          .radius = 20},
         {70, 0},
         Vec2(44, 0)},
    }};
    return all;
}

AimMark mark_of(const Aimed& aimed, Vec2 origin) {
    AimMark mark{.ready = aimed.ready, .sigil = spell_sigil::resolve(aimed.shape.skill_id)};
    mark.preview = {.geometry = aimed.shape, .origin = origin, .requested = origin + aimed.requested};
    if (aimed.endpoint) mark.preview.endpoint = origin + *aimed.endpoint;
    return mark;
}

void draw_aims(Canvas& canvas, const Arguments& given) {
    constexpr int columns = 5;
    constexpr Vec2 cell(128, 120), hunter(38, 62);
    bench::Lookout place(canvas, given, bench::wanted_place(given), 1);
    place.view.step(3, std::nullopt);
    place.draw(canvas);

    auto scope = canvas.push();
    canvas.transform(place.camera.to_canvas());
    GroundAimView aim;
    for (int i = 0; i < static_cast<int>(ways_to_aim().size()); ++i) {
        const Aimed& aimed = ways_to_aim()[static_cast<std::size_t>(i)];
        const Vec2 at = place.camera.seen().pos + Vec2(i % columns, i / columns) * cell + hunter;
        AimMark first = mark_of(aimed, at), second = mark_of(ways_to_aim()[0], at);
        first.key = "Q", second.key = "2";
        second.preview.requested = at + Vec2(-20, 30);
        aim.draw(canvas, first, aimed.ready ? nullptr : &second, {at + aimed.room.pos, aimed.room.size});
        canvas.depth(depth::world_texts);
        canvas.text(aimed.name, at + Vec2(-30, -44), {.size = 8, .outline = 1.5f});
    }
}

const bench::Scene aims{"aims", draw_aims};

}

}
