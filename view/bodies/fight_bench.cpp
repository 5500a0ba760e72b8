#include "engine/canvas/scene.hpp"
#include "game/builds/proto_build.hpp"
#include "game/creatures/proto_creature.hpp"
#include "game/hunter/proto_player.hpp"
#include "view/bodies/body_pictures.hpp"

#include <fmt/format.h>

// A fight in a strip of pictures, drawn from the looks of its bodies
// alone: workbench shot fight --class mage --from 60 --every 4
using namespace qf;

namespace {

constexpr int columns = 8, rows = 5;
constexpr Color ground(0x3c4a3a), line(0x2c372b), pale(0xd8d2c4);

void draw(Canvas& canvas, const SpriteLook& sprite, Vec2 at, float alpha = 1) {
    auto scope = canvas.push();
    canvas.transform(Transform::move(at) * sprite.pose);
    draw_body(canvas, sprite.anim, sprite.place, {0, 0}, {.tint = sprite.tint * Color(1, 1, 1, alpha)});
}

void draw(Canvas& canvas, const Body& body, Vec2 at) {
    const LookRef look = body.look();
    if (auto* hunter = std::get_if<const HunterLook*>(&look); hunter && (*hunter)->visible) {
        if ((*hunter)->mount) draw(canvas, *(*hunter)->mount, at);
        draw(canvas, (*hunter)->body, at);
    }
    if (auto* creature = std::get_if<const CreatureLook*>(&look))
        draw(canvas, (*creature)->body, at, (*creature)->alpha);
    if (auto* shot = std::get_if<const ShotLook*>(&look))
        canvas.line(at, at - (*shot)->heading * 10.0f, (*shot)->colour, {.width = 2});
}

const bench::Scene fight{"fight", [](Canvas& canvas, const bench::Arguments& given) {
                             ProtoBuild build;
                             build.change().class_id = "core.class." + given.option("class", "reaver");
                             for (const std::string& skill : class_tree(build.class_id()).starter_loadout())
                                 build.change().learned_nodes.push_back(skill);
                             build.change().skill_loadout = build.values().learned_nodes;
                             Stage stage;
                             auto& hunter = stage.add(std::make_unique<ProtoPlayer>(build));
                             auto creature = std::make_unique<ProtoCreature>();
                             creature->setup_archetype(given.option("foe", "stalker"));
                             creature->place = {60, 0};
                             stage.add(std::move(creature));

                             canvas.rect({{0, 0}, canvas.size()}, ground);
                             const Vec2 size = canvas.size() / Vec2(columns, rows);
                             const int first = static_cast<int>(given.number("from", 30)),
                                       every = static_cast<int>(given.number("every", 4));
                             for (int step = 0, shown = 0; shown < columns * rows; ++step) {
                                 for (Body& foe : stage.foes) {
                                     hunter.intent.aim = foe.place;
                                     if (step % 70 == 60) hunter.intent.cast(step / 70 % 2, foe.place);
                                 }
                                 hunter.intent.hold(Act::attack, step > 90);
                                 if (step == 45) hunter.intent.press(Act::dodge);
                                 stage.step();
                                 if (step < first || (step - first) % every != 0) continue;

                                 const Vec2 corner = Vec2(shown % columns, shown / columns) * size;
                                 auto scope = canvas.push();
                                 canvas.clip({corner, size});
                                 canvas.outline({corner, size}, line);
                                 canvas.text(fmt::format("{}", step), corner + Vec2(3, 9),
                                             {.size = 7, .color = pale});
                                 const Vec2 middle = corner + size * Vec2(0.5f, 0.75f) - hunter.place;
                                 for (const ProtoTelegraphs::Desc& warning : stage.telegraphs.all())
                                     if (warning.active)
                                         canvas.ring(middle + warning.pos, warning.radius, warning.color);
                                 for (const Body* body : stage.bodies.all()) {
                                     canvas.sort_by(body->place.y);
                                     draw(canvas, *body, middle + body->place);
                                 }
                                 ++shown;
                             }
                         }};

}
