/*
 * Films a hunter against one creature: `film` runs a stage, `play` sets the hunter's intent before
 * each step, and chosen steps become the cells of a grid. The `draw` overloads go from the stage
 * to its bodies and on to their sprites. The hunter's place is taken off all positions, so the
 * hunter stands on the same spot of each cell, halfway across and three quarters down.
 */
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/hunter/hunter.hpp"
#include "game/skills/class_tree.hpp"
#include "view/bodies/body_pictures.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

// A fight in a strip of pictures, drawn from the looks of its bodies alone:
//     workbench shot fight --class mage --from 60 --every 4
using namespace qf;

namespace {

void draw(Canvas& canvas, const SpriteLook& sprite, Vec2 at, float alpha = 1) {
    auto scope = canvas.push();
    canvas.transform(Transform::move(at) * sprite.pose);
    draw_body(canvas, sprite.anim, sprite.place, {0, 0}, {.tint = sprite.tint * Color(1, 1, 1, alpha)});
}

void draw(Canvas& canvas, const Body& body, Vec2 at) {
    const LookRef look = body.look();
    // An invisible hunter matches none of these branches and leaves nothing. The mount goes first,
    // so that the rider covers it.
    if (auto* hunter = std::get_if<const HunterLook*>(&look); hunter && (*hunter)->visible) {
        if ((*hunter)->mount) draw(canvas, *(*hunter)->mount, at);
        draw(canvas, (*hunter)->body, at);
    }
    if (auto* creature = std::get_if<const CreatureLook*>(&look))
        draw(canvas, (*creature)->body, at, (*creature)->alpha);
    if (auto* shot = std::get_if<const ShotLook*>(&look))
        canvas.line(at, at - (*shot)->heading * 10.0f, (*shot)->colour, {.width = 2});
}

void draw(Canvas& canvas, const Stage& stage, Vec2 from) {
    for (const Telegraphs::Desc& warning : stage.telegraphs.all())
        if (warning.active) canvas.ring(from + warning.ground.at, warning.ground.radius, warning.color);
    for (const Body* body : stage.bodies.all()) {
        // Bodies are ordered among themselves by their y, whatever their order in the stage.
        canvas.depth(depth::bodies, body->place.y);
        draw(canvas, *body, from + body->place);
    }
}

// Learns the starter nodes of the class and puts the same ones into the loadout, so that `play`
// has skills to cast.
HunterBuild beginner(const std::string& class_name) {
    HunterBuild build;
    HunterBuild::Values& values = build.change();
    values.class_id = "core.class." + class_name;
    const auto& starter = class_tree(values.class_id).starter_loadout();
    values.learned_nodes.assign(starter.begin(), starter.end());
    values.skill_loadout = values.learned_nodes;
    return build;
}

// Dodges the first blow, casts both skills in turn, and strikes from the second blow on.
void play(Hunter& hunter, int step) {
    for (Body& foe : hunter.stage().foes_of(hunter)) {
        hunter.intent.aim = foe.place;
        // Skill 0 at step 60, skill 1 at step 130, skill 0 again at step 200.
        if (step % 70 == 60) hunter.intent.cast(step / 70 % 2, foe.place);
    }
    hunter.intent.hold(Act::attack, step > 90);
    if (step == 45) hunter.intent.press(Act::dodge);
}

void film(Canvas& canvas, const Arguments& given) {
    constexpr int columns = 8, rows = 5;
    const HunterBuild build = beginner(given.option("class", "reaver"));
    Stage stage;
    auto& hunter = stage.add(std::make_unique<Hunter>(build));
    hunter.teleport(bench::far_away);
    auto creature = make_creature(given.option("foe", "stalker"));
    // Without a creature nothing is painted, not even the ground.
    if (!creature) return;
    creature->place = bench::far_away + Vec2(60, 0);
    stage.add(std::move(creature));

    canvas.rect({{0, 0}, canvas.size()}, bench::ground);
    const Vec2 size = canvas.size() / Vec2(columns, rows);
    const int first = static_cast<int>(given.number("from", 30));
    const int every = static_cast<int>(given.number("every", 4));
    // By default the 40 cells show the steps 30 to 186. With `every` at 0 the loop ends at
    // `first`, so the remainder by zero is never taken.
    for (int step = 0; step < first + columns * rows * every; ++step) {
        play(hunter, step);
        stage.step();
        if (step < first || (step - first) % every != 0) continue;
        // By default step 62 is frame 8, which is column 0 of the second row.
        const int frame = (step - first) / every;
        const Vec2 corner = Vec2(frame % columns, frame / columns) * size;
        auto scope = canvas.push();
        canvas.clip({corner, size});
        canvas.outline({corner, size}, bench::line);
        canvas.text(fmt::format("{}", step), corner + Vec2(3, 9), {.size = 7, .color = bench::pale});
        draw(canvas, stage, corner + size * Vec2(0.5f, 0.75f) - hunter.place);
    }
}

const bench::Scene fight{"fight", film};

}
