#include "engine/canvas/scene.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/combat/use_skill.hpp"
#include "game/hunter/hunter.hpp"
#include "game/skills/class_tree.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/effects/fields_view.hpp"
#include "view/effects/projectile_flight.hpp"
#include "view/effects/stage_effects.hpp"
#include "view/kit/depths.hpp"
#include "view/signs/warnings_view.hpp"

#include <fmt/format.h>

// Every skill of a class at its best moment, cast at three foes who stand still; or some steps after the
// cast:
//
//     workbench shot skills --class mage --canvas 1280x720 --out F.png
//     workbench shot skills --class mage --canvas 1280x720 --after 10 --out F.png
using namespace qf;

namespace {

constexpr Color foe(0x232a24);
constexpr Vec2 cell{213, 120}, target = bench::far_away + Vec2(60, 0);

struct TargetDummy : Body {
    explicit TargetDummy(Vec2 at) : Body(Side::creatures) { teleport(at); }
};

struct Show {
    HunterBuild build;
    Stage stage;
    Hunter* hunter = nullptr;
    StageEffects fx{stage};
    FieldsView fields{stage};
    WarningsView warnings;

    explicit Show(std::string_view class_id) {
        HunterBuild::Values& values = build.change();
        values.class_id = class_id;
        values.level = 60;
        hunter = &stage.add(std::make_unique<Hunter>(build));
        hunter->teleport(bench::far_away);
        for (Vec2 at : {Vec2(38, 0), Vec2(60, 14), Vec2(64, -16)})
            stage.add(std::make_unique<TargetDummy>(bench::far_away + at));
        hunter->intent.aim = target;
    }
    void step(int count) {
        for (; count > 0; --count) {
            stage.step();
            fx.step(Body::step_s);
        }
    }
    void draw(Canvas& canvas) const {
        fields.draw(canvas);
        warnings.draw(canvas, stage.telegraphs);
        for (const Body* body : stage.bodies.all()) {
            const LookRef look = body->look();
            if (auto* shown = std::get_if<const HunterLook*>(&look))
                BodiesView::draw_sprite(canvas, (*shown)->body, body->place);
            else if (auto* shot = std::get_if<const ShotLook*>(&look))
                projectile_flight::draw(canvas, **shot, body->place);
            else
                canvas.disk(body->place, body->body_radius, foe);
        }
        fx.draw(canvas, 0);
    }
};

// When there is most to see of a skill, in steps after the cast.
int best_moment(const SkillDef& skill) {
    auto steps = [&](Param key) { return static_cast<int>(skill.number(key) * 60); };
    switch (skill.kind) {
        case SkillKind::ground_burst: return steps(Param::delay) + 7;
        case SkillKind::melee_sequence: return 2 * steps(Param::impact_interval) + 5;
        case SkillKind::projectile: return 3;
        case SkillKind::field: return 40;
        case SkillKind::nova: return 12;
        default: return 8;
    }
}

void show_skills(Canvas& canvas, const Arguments& given) {
    const std::string class_id = "core.class." + given.option("class", "mage");
    const int chosen = static_cast<int>(given.number("after", 0));
    const int columns = std::max(static_cast<int>(canvas.size().x / cell.x), 1);
    {
        auto scope = canvas.push();
        canvas.depth(depth::ground);
        canvas.rect({{0, 0}, canvas.size()}, bench::ground);
    }
    int shown = 0;
    auto show = [&](std::string_view name, int after, auto&& cast) {
        Show one(class_id);
        one.step(1);
        cast(*one.hunter);
        one.step(chosen > 0 ? chosen : after);
        const Vec2 corner = Vec2(shown % columns, shown / columns) * cell;
        auto scope = canvas.push();
        canvas.clip({corner, cell});
        canvas.outline({corner, cell}, bench::line);
        canvas.text(name, corner + Vec2(3, 9), {.size = 7, .color = bench::pale});
        canvas.transform(Transform::move(corner + cell * Vec2(0.36f, 0.56f) - bench::far_away));
        one.draw(canvas);
        ++shown;
    };
    show("attack", 8, [](Hunter& hunter) { hunter.attack(); });
    show("innate", 8, [](Hunter& hunter) { hunter.execute_innate_cast(class_slot, target); });
    for (const SkillDef& skill : class_tree(class_id).nodes())
        if (skill.is_active())
            show(skill.id, best_moment(skill), [&](Hunter& hunter) { use_skill(hunter, skill, target); });
}

const bench::Scene skills{"skills", show_skills};

}
