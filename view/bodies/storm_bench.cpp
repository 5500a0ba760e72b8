/*
 * Paints lightning as a table, with a dragon in each row and a moment around the strike in each
 * column, and measures how long strikes take to record. A small stage on an artificial shore runs
 * the real cast, while the effect view and the warnings draw it without the rest of the world.
 * Each row keeps one storm and steps it forward from picture to picture, so its moments must be in
 * rising order.
 */
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/hunter/hunter.hpp"
#include "game/stage/happenings.hpp"
#include "view/bodies/bodies_view.hpp"
#include "view/effects/thundercrest_cast.hpp"
#include "view/kit/depths.hpp"
#include "view/signs/warnings_view.hpp"

#include <fmt/format.h>

// Lightning on a shore, from its warning to what it leaves: the blue dragon's, the red one's, and one that
// flashes three times:
//
//     workbench shot storm --canvas 1280x960 --out F.png
namespace qf {

namespace {

constexpr Color land(0x5d7a42), lake(0x2f6070), dark_land(0x2a3a2c), dark_lake(0x1b3644);

// Ground without obstacles or chance: a request for a random place gets its own center back, so
// the pictures do not depend on the dice. Water begins exactly at the x of bench::far_away, where
// the strike is aimed.
class Shore : public WorldQueries {  // land to the left of the middle, water to the right
    bool is_walkable(Vec2) const override { return true; }
    Vec2 random_walkable_in_ring(Vec2 center, float, float, Rng&, bool) const override { return center; }
    Vec2 spawn_point() const override { return bench::far_away; }
    Tile tile_at(Vec2 at) const override { return at.x < bench::far_away.x ? Tile::grass : Tile::water; }
};

// A dragon that breathes lightning at the water's edge.
struct Storm {
    // The order of these members matters. The stage is built on the shore and the view on the
    // stage, and they are destroyed in reverse, so the build and the shore outlive the hunter and
    // the stage that use them.
    const HunterBuild build;
    Shore shore;
    Stage stage{shore};
    ThundercrestCast view{stage};
    WarningsView warnings;
    Creature* dragon = nullptr;

    Storm(std::string_view species, bool wounded) {
        auto made = make_creature(species);
        made->place = bench::far_away + Vec2(-165, 20);
        // Filled here because the cast below goes through this intent.
        made->intent = Intent();
        dragon = &stage.add(std::move(made));
        if (wounded) dragon->hp = 0.4f * dragon->max_hp;
        auto& hunter = stage.add(std::make_unique<Hunter>(build));
        hunter.teleport(bench::far_away);
        // Enough health for the hunter to stand at the very point of the strike through the whole
        // row.
        hunter.hp = hunter.max_hp = 1e5f;
        step();
        // The cast is ordered between two steps, the first with everybody in place and the second
        // to take up the order.
        dragon->intent->cast(0, bench::far_away);
        step();
    }
    void step() {
        stage.step();
        view.step(Body::step_s);
    }
    void draw(Canvas& canvas) const {
        warnings.draw(canvas, stage.telegraphs);
        view.draw(canvas);
        canvas.depth(depth::bodies, dragon->place.y);
        if (const LookRef look = dragon->look(); auto* seen = std::get_if<const CreatureLook*>(&look))
            BodiesView::draw_sprite(canvas, (*seen)->body, dragon->place);
    }
};

void draw_storm(Canvas& canvas, const Arguments& given) {
    struct Kind {
        std::string_view species;
        bool wounded;
    };
    constexpr std::array<Kind, 3> kinds{
        {{"thundercrest_wyrm", false}, {"ashen_thundercrest_wyrm", false}, {"thundercrest_wyrm", true}}};
    // A new storm counts as 55 steps before its strike, so the first picture comes after 49 more
    // steps, at -6, and the next after another 8, at 2.
    constexpr int windup = 55;
    constexpr std::array moments{-6, 2, 6, 80};  // steps from the strike
    const Vec2 cell = canvas.size() / Vec2(moments.size(), kinds.size());
    for (std::size_t row = 0; row < kinds.size(); ++row) {
        Storm storm(kinds[row].species, kinds[row].wounded);
        int now = -windup;
        for (std::size_t column = 0; column < moments.size(); ++column) {
            for (; now < moments[column]; ++now) storm.step();
            const Rect box{cell * Vec2(column, row), cell};
            // Clip and transform last for one cell and must not reach the next.
            auto scope = canvas.push();
            canvas.clip(box);
            canvas.depth(depth::ground);
            const bool dark = given.has("night");
            canvas.rect(box, dark ? dark_land : land);
            // As wide as the whole cell though it begins at 0.7 of it; the clip cuts off the rest.
            canvas.rect({box.pos + Vec2(0.7f * cell.x, 0), box.size}, dark ? dark_lake : lake);
            canvas.text(fmt::format("{:+.2f} s", static_cast<double>(now) / 60), box.pos + Vec2(4, 10),
                        {.size = 8, .color = bench::pale});
            // Brings the point of the strike to 0.7 of the cell's width, where the painted water
            // begins. In cells of 320 pixels that is x 224, and the dragon, 165 to the left,
            // stands at 59.
            canvas.transform(Transform::move(box.pos + cell * Vec2(0.7f, 0.62f) - bench::far_away));
            storm.draw(canvas);
        }
    }
}

const bench::Scene storm{"storm", draw_storm};

// The strikes are told straight to the stage, so no dragon or windup is needed. The view must
// exist before that in order to hear them. Two of the four are red, and the time is divided by
// four to give the mean for one.
double milliseconds_of_strikes() {
    Offscreen offscreen;
    Shore shore;
    Stage stage(shore);
    ThundercrestCast view(stage);
    for (int i = 0; i < 4; ++i)
        stage.tell(StormStrike{{300 * i, 0}, 96, {.by = 0, .red = i % 2 == 1, .advanced = true}});
    view.step(0.03f);
    return bench::recording_milliseconds([&](Canvas& canvas) { view.draw(canvas); }) / 4;
}

const bench::Measure strikes{"a storm strike in one picture", "ms", 1, milliseconds_of_strikes};

}

}
