/*
 * Fills a stage with forty creatures and a flood of effects, then counts the draw calls and times
 * the recording of a picture. In FullFight, `step` tells the stage the happenings of `cast`, steps
 * it and gives the view a frame. The command and the two measures share `record` and `calls_of`,
 * which draw the fight as it stands without stepping it. The world and the rng have fixed seeds,
 * so that runs can be compared.
 */
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/png.hpp"
#include "engine/canvas/scene.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/builds/hunter_build.hpp"
#include "game/hunter/hunter.hpp"
#include "game/settings/settings.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"

#include <fmt/format.h>

// A fight with more of everything than a player will ever see at once: forty bodies, four hunters' casts in
// every step, seen from farthest away.
//
//     workbench full_fight [--quality 0.5] [--zoom 0.3] [--hour 12] [--out F.png]
namespace qf {

namespace {

// Stage and view are optional because they need the booted world, which is there only once the
// constructor has called `boot_now`. They are declared after the streamer and so are destroyed
// before it, as the streamer is before `jobs`.
struct FullFight {
    Offscreen offscreen;
    Jobs jobs;
    WorldStreamer streamer{jobs, {.forced_seed = 1}};
    std::optional<Stage> stage;
    HunterBuild build;
    Hunter* hunter = nullptr;
    std::optional<StageView> view;
    Camera camera{{0, 0}, 0.3f};
    Rng rng{1};
    double day_s = 0;

    explicit FullFight(float quality = 1) {
        streamer.boot_now();
        stage.emplace(streamer.world());
        hunter = &stage->add(std::make_unique<Hunter>(build));
        constexpr std::array kinds{"stalker", "lunger", "wisp", "brute"};
        for (int i = 0; i < 40; ++i) {
            // Ten of each kind, at 30 to 220 units from the origin. The pack anchor is the same
            // spot as the place.
            auto one = make_creature(kinds[static_cast<std::size_t>(i) % kinds.size()]);
            one->place = one->pack_anchor = rng.direction() * rng.range(30.0f, 220.0f);
            stage->add(std::move(one));
        }
        view.emplace(*stage, streamer.world(), jobs, hunter->id());
        // This setting belongs to the whole program and not to this fight, which is why the
        // destructor has to undo it.
        settings().display.effects = quality;
    }
    // Puts all settings back to their defaults, not just the effects, so values that were set
    // before the fight are lost.
    ~FullFight() { settings() = {}; }

    void step(int count) {
        for (; count > 0; --count) {
            cast(stage->step_count);
            stage->step();
            view->frame({.seconds = Body::step_s, .share = 1});
        }
    }

    // The happenings of four hunters and their foes at their busiest.
    void cast(std::uint64_t step) {
        const Vec2 at = rng.direction() * rng.range(0.0f, 200.0f), to = at + rng.direction() * 70.0f;
        const auto tone = static_cast<Tone>(rng.range(0, 9));
        // The remainders go through the shapes, guises, grades and shader kinds one by one, a new
        // one in each step. Adding 1 to `max_grade` lets the highest grade take part.
        const auto shape = static_cast<CastShape>(step % words<CastShape>.size());
        const auto guise = static_cast<Guise>(step % words<Guise>.size());
        const int grade = static_cast<int>(step % (max_grade + 1));
        stage->tell(CastEffect{.shape = shape,
                               .who = hunter->id(),
                               .at = at,
                               .to = to,
                               .radius = 40,
                               .arc_deg = 70,
                               .tone = tone,
                               .guise = guise,
                               .grade = grade});
        stage->tell(ShaderBurst{.kind = static_cast<ShaderKind>(step % words<ShaderKind>.size()),
                                .at = at,
                                .size = 90,
                                .tone = tone});
        stage->tell(AdvancedCast{.motif = CastMotif::glass,
                                 .tone = tone,
                                 .shape = step % 2 == 0 ? AdvancedShape::charge : AdvancedShape::disk,
                                 .at = to,
                                 .radius = 40,
                                 .lands = true,
                                 .guise = guise,
                                 .grade = grade});
        stage->tell(
            BladeArc{.who = hunter->id(), .direction = direction_of(to), .reach = 40, .arc_deg = 110});
        stage->tell(Starfall{.moment = Starfall::Moment::impact,
                             .at = to,
                             .radius = 50,
                             .tone = tone,
                             .guise = guise,
                             .grade = grade});
        stage->tell(RedThunder{{at, to, at + Vec2(30, 20)}});
        stage->tell(BruteSlam{.at = at, .radius = 35, .stone = step % 2 == 0});
        stage->tell(Aura{.who = hunter->id(), .orbit_ribbons = 1, .guise = guise});
        stage->tell(Orbital{.at = at, .count = 6, .radius = 20});
        for (Body* foe : stage->creatures.all()) {
            // Of forty foes about twelve are struck in a step, each with a wound, a pop and a
            // number.
            if (!rng.chance(0.3)) continue;
            stage->tell(WoundContact{.who = foe->id(), .at = foe->place, .direction = {1, 0}, .heavy = true});
            stage->tell(ImpactPop{.at = foe->place, .velocity = {1, 0}, .tone = tone});
            stage->tell(DamageNumber{foe->place, 25, Color()});
        }
    }
};

double record(FullFight& fight) {
    return bench::recording_milliseconds(
        [&](Canvas& canvas) { fight.view->draw(canvas, fight.camera, fight.day_s); });
}

// Draws the same picture twice with one renderer, so the statistics come from one that has drawn
// it before. The image is read after `end`, from the second pass, and an empty path writes none.
int calls_of(FullFight& fight, const files::Path& out = {}) {
    Renderer renderer;
    for (int i = 0; i < 2; ++i) {
        fight.view->draw(renderer.begin({}), fight.camera, fight.day_s);
        renderer.end();
    }
    if (!out.empty()) write_png(out, renderer.read());
    return renderer.statistics().draw_calls;
}

// The quality is needed when the fight is built. Zoom and hour can be set afterwards, since only
// the drawing reads them.
int show(const Arguments& given) {
    FullFight fight(static_cast<float>(given.number("quality", 1)));
    fight.camera.zoom = static_cast<float>(given.number("zoom", 0.3));
    fight.day_s = day_s_at_hour(given.number("hour", 12));
    // Twice the steps of the measures below, so the numbers printed here need not match theirs.
    fight.step(120);
    const int calls = calls_of(fight, given.option("out"));
    fmt::print("{} draw calls, {:.2f} ms to record\n", calls, record(fight));
    // A peak that equals the size means that the pool was full at some moment.
    for (const StageEffects::Use& pool : fight.view->fx().pools())
        fmt::print("{:14} {:4} of {:4}\n", pool.name, pool.peak, pool.size);
    return 0;
}

const bench::Command full_fight{"full_fight",
                                "prints how many effects a busy fight uses, and measures drawing them", show};

// Runs at full quality and zoom 0.3 with `day_s` left at 0, while the command takes noon unless
// told otherwise.
const bench::Measure recording{"full_fight_record", "ms", 3, [] {
                                   FullFight fight;
                                   fight.step(60);
                                   return record(fight);
                               }};
// Builds a fight of its own, so that the other measure leaves no trace in the count.
const bench::Measure calls{"full_fight_draw_calls", "calls", 60, [] {
                               FullFight fight;
                               fight.step(60);
                               return static_cast<double>(calls_of(fight));
                           }};

}

}
