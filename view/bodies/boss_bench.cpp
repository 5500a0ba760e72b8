#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/builds/typical_hunter.hpp"
#include "game/hunter/player_bot.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/effects/fields_view.hpp"
#include "view/effects/projectile_flight.hpp"
#include "view/effects/stage_effects.hpp"
#include "view/effects/thundercrest_cast.hpp"
#include "view/kit/depths.hpp"
#include "view/signs/warnings_view.hpp"

#include <fmt/format.h>

// The skills of a great one, one by one: two moments of the warning, and three after the blow.
//
//     workbench shot boss emberwing_matriarch --canvas 1280x1000 --out F.png
//     workbench shot boss emberwing_matriarch --skill gust --canvas 1280x300 --distance 60 --out F.png
//
// And a whole fight against a hunter who dodges, from start to end:
//
//     workbench shot bossfight orun --class reaver --level 30 --canvas 1440x960 --out F.png
namespace qf {

namespace {

struct Show {
    Stage stage;
    StageEffects fx{stage};
    FieldsView fields{stage};
    ThundercrestCast storms{stage};
    WarningsView warnings;
    Creature* boss = nullptr;
    Hunter* hunter = nullptr;

    // Lets the creature stand there for a while first, because not all its skills are ready at once.
    Show(std::string_view name, const BuildSource& build, float distance, int level = 0) {
        auto made = make_creature(name);
        if (!made) return;
        made->place = made->pack_anchor = bench::far_away - Vec2(distance / 2, 0);
        made->intent = Intent();
        made->spawn_level_override = level;
        boss = &stage.add(std::move(made));
        step(600);
        hunter = &stage.add(std::make_unique<Hunter>(build));
        hunter->teleport(bench::far_away + Vec2(distance / 2, 0));
        hunter->intent.aim = boss->place;
    }
    // Makes the boss wind up the skill in that slot, or its plain attack if `slot` is negative.
    void cast(int slot) {
        hunter->hp = hunter->max_hp = 1e5f;
        boss->intent->aim = hunter->place;
        if (slot < 0)
            boss->intent->press(Act::attack);
        else
            boss->intent->cast(slot, hunter->place);
        step(1);
    }
    std::string_view skill() const { return boss->cast().skill ? boss->cast().skill->name : ""; }
    bool winds_up() const { return boss->phase() == CreaturePhase::windup; }
    void step(int count) {
        for (; count > 0; --count) {
            stage.step();
            fx.step(Body::step_s);
            storms.step(Body::step_s);
        }
    }
    void draw(Canvas& canvas) const {
        fields.draw(canvas);
        warnings.draw(canvas, stage.telegraphs);
        storms.draw(canvas);
        for (const Body* body : stage.bodies.all()) {
            const LookRef look = body->look();
            canvas.depth(depth::bodies, body->place.y);
            if (auto* hunter = std::get_if<const HunterLook*>(&look))
                BodiesView::draw_sprite(canvas, (*hunter)->body, body->place);
            else if (auto* rival = std::get_if<const CreatureLook*>(&look); rival && (*rival)->worn)
                dressed_hunter::draw(canvas, **rival, body->place, {stage.real_time});
            else if (auto* creature = std::get_if<const CreatureLook*>(&look))
                BodiesView::draw_sprite(canvas, (*creature)->body, body->place);
            else if (auto* shot = std::get_if<const ShotLook*>(&look))
                projectile_flight::draw(canvas, **shot,
                                        projectile_flight::seen_at(stage, **shot, body->place));
        }
        fx.draw(canvas, 1);
    }
};

void lay_out(Canvas& canvas) {
    auto scope = canvas.push();
    canvas.depth(depth::ground);
    canvas.rect({{0, 0}, canvas.size()}, bench::ground);
}

void draw_cell(Canvas& canvas, const Show& show, const Rect& cell, std::string_view title, Vec2 middle,
               float zoom) {
    auto scope = canvas.push();
    canvas.clip(cell);
    canvas.outline(cell, bench::line);
    canvas.text(title, cell.pos + Vec2(4, 10), {.size = 7, .color = bench::pale});
    canvas.transform(Transform::move(cell.pos + cell.size * Vec2(0.5f, 0.6f)) * Transform::scale(Vec2(zoom)) *
                     Transform::move(-middle));
    show.draw(canvas);
}

void show_boss(Canvas& canvas, const Arguments& given) {
    constexpr int columns = 5;
    const std::string name = given.word(1, "emberwing_matriarch"), asked = given.option("skill");
    const auto distance = static_cast<float>(given.number("distance", 90));
    const auto zoom = static_cast<float>(given.number("zoom", 1));
    lay_out(canvas);
    const HunterBuild build;
    std::vector<int> slots;
    for (int slot = -1; slot < cast_slot_count; ++slot) {
        Show show(name, build, distance);
        if (!show.boss) return;
        show.cast(slot);
        if (show.winds_up() && (asked.empty() || show.skill() == asked)) slots.push_back(slot);
    }
    const Vec2 cell = canvas.size() / Vec2(columns, std::max<std::size_t>(slots.size(), 1));
    for (std::size_t row = 0; row < slots.size(); ++row) {
        Show show(name, build, distance), trial(name, build, distance);
        show.cast(slots[row]), trial.cast(slots[row]);
        int windup = 0;
        for (; trial.winds_up(); trial.step(1)) ++windup;
        const std::array moments{windup / 3, windup - 1, windup + 2, windup + 10, windup + 24};
        int now = 0;
        for (int column = 0; column < columns; ++column) {
            show.step(moments[static_cast<std::size_t>(column)] - now);
            now = moments[static_cast<std::size_t>(column)];
            draw_cell(canvas, show, {cell * Vec2(column, row), cell},
                      fmt::format("{} {:+.2f} s", show.skill(), static_cast<double>(now - windup) / 60),
                      bench::far_away, zoom);
        }
    }
}

void show_fight(Canvas& canvas, const Arguments& given) {
    constexpr int across = 6, down = 6;
    const int level = static_cast<int>(given.number("level", 30));
    const int between = static_cast<int>(60 * given.number("every", 0.6));
    TypicalHunter build("core.class." + given.option("class", "reaver"), level);
    build.follow_first_way();
    Show show(given.word(1, "emberwing_matriarch"), build, 220, level);
    if (!show.boss) return;
    lay_out(canvas);
    show.boss->intent.reset();
    show.boss->give_chase();
    const Ref<Creature> boss = show.stage.ref(*show.boss);
    PlayerBot player(*show.hunter, true, !given.has("stands"));
    const Vec2 cell = canvas.size() / Vec2(across, down);
    for (int i = 0; i < across * down; ++i) {
        const Creature* foe = show.stage.find(boss);
        if (!foe && show.stage.fields.all().empty()) break;
        const Vec2 middle = foe ? (foe->place + show.hunter->place) / 2.0f : show.hunter->place;
        const float health = foe ? 100 * std::max(foe->hp, 0.0f) / foe->max_hp : 0;
        draw_cell(canvas, show, {cell * Vec2(i % across, i / across), cell},
                  fmt::format("{:.1f} s, {} {:.0f}% left, hunter {:.0f}%",
                              static_cast<double>(i * between) / 60, foe ? show.skill() : "", health,
                              100 * std::max(show.hunter->hp, 0.0f) / show.hunter->max_hp),
                  middle, 1);
        for (int step = 0; step < between; ++step) {
            player.play();
            show.step(1);
        }
    }
}

const bench::Scene boss{"boss", show_boss}, fight{"bossfight", show_fight};

}

}
