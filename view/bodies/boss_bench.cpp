#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/proto_build.hpp"
#include "game/hunter/proto_player.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/bodies/dressed_hunter.hpp"
#include "view/effects/fields_view.hpp"
#include "view/effects/projectile_flight.hpp"
#include "view/effects/proto_fx.hpp"
#include "view/effects/thundercrest_cast.hpp"
#include "view/effects/warnings_view.hpp"
#include "view/kit/depths.hpp"

#include <fmt/format.h>

// What a great one does, skill by skill: two moments of the warning, and three after the blow.
//
//     workbench shot boss emberwing_matriarch --canvas 1280x1000 --out F.png
//     workbench shot boss emberwing_matriarch --skill gust --canvas 1280x300 --distance 60 --out F.png
namespace qf {

namespace {

constexpr Color ground(0x3c4a3a), line(0x2c372b), pale(0xd8d2c4);
constexpr int columns = 5;

struct Show {
    ProtoBuild build;
    Stage stage;
    ProtoFx fx{stage};
    FieldsView fields{stage};
    ThundercrestCast storms{stage};
    WarningsView warnings;
    ProtoCreature* boss = nullptr;

    // The boss winds up the skill in that slot, or its plain blow.
    Show(std::string_view name, float distance, int slot) {
        auto made = make_creature(name);
        if (!made) return;
        made->place = {-distance / 2, 0};
        made->intent = Intent();
        boss = &stage.add(std::move(made));
        step(600);  // nobody has all their skills at once
        auto& hunter = stage.add(std::make_unique<ProtoPlayer>(build));
        hunter.teleport({distance / 2, 0});
        hunter.hp = hunter.max_hp = 1e5f;
        boss->intent->aim = hunter.place;
        if (slot < 0)
            boss->intent->press(Act::attack);
        else
            boss->intent->cast(slot, hunter.place);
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
            canvas.sort_by(body->place.y);
            if (auto* hunter = std::get_if<const HunterLook*>(&look))
                BodiesView::draw_sprite(canvas, (*hunter)->body, body->place);
            else if (auto* rival = std::get_if<const CreatureLook*>(&look); rival && (*rival)->worn)
                DressedHunter::draw(canvas, **rival, body->place, {stage.real_time});
            else if (auto* creature = std::get_if<const CreatureLook*>(&look))
                BodiesView::draw_sprite(canvas, (*creature)->body, body->place);
            else if (auto* shot = std::get_if<const ShotLook*>(&look))
                ProjectileFlight::draw(canvas, **shot, body->place);
        }
        fx.draw(canvas, 1);
    }
};

void show_boss(Canvas& canvas, const bench::Arguments& given) {
    const std::string name = given.word(1, "emberwing_matriarch"), asked = given.option("skill");
    const auto distance = static_cast<float>(given.number("distance", 90));
    const auto zoom = static_cast<float>(given.number("zoom", 1));
    {
        auto scope = canvas.push();
        canvas.depth(depth::ground);
        canvas.rect({{0, 0}, canvas.size()}, ground);
    }
    std::vector<int> slots;
    for (int slot = -1; slot < cast_slot_count; ++slot) {
        const Show show(name, distance, slot);
        if (!show.boss) return;
        if (show.winds_up() && (asked.empty() || show.skill() == asked)) slots.push_back(slot);
    }
    const Vec2 cell = canvas.size() / Vec2(columns, std::max<std::size_t>(slots.size(), 1));
    for (std::size_t row = 0; row < slots.size(); ++row) {
        Show show(name, distance, slots[row]);
        int windup = 0;
        for (Show trial(name, distance, slots[row]); trial.winds_up(); trial.step(1)) ++windup;
        const std::array moments{windup / 3, windup - 1, windup + 2, windup + 10, windup + 24};
        int now = 0;
        for (int column = 0; column < columns; ++column) {
            show.step(moments[static_cast<std::size_t>(column)] - now);
            now = moments[static_cast<std::size_t>(column)];
            const Vec2 corner = cell * Vec2(column, row);
            auto scope = canvas.push();
            canvas.clip({corner, cell});
            canvas.outline({corner, cell}, line);
            canvas.text(fmt::format("{} {:+.2f} s", show.skill(), static_cast<double>(now - windup) / 60),
                        corner + Vec2(4, 10), {.size = 7, .color = pale});
            canvas.transform(Transform::move(corner + cell * Vec2(0.5f, 0.6f)) *
                             Transform::scale(Vec2(zoom)));
            show.draw(canvas);
        }
    }
}

const bench::Scene boss{"boss", show_boss};

}

}
