/*
 * Plays eight small scenes in one world, laid out as a grid of spots with a creature in each, and
 * draws the result by noon above and by night below. `draw_elements` builds a Meadow, whose `play`
 * starts each cast so long before the end that it has the age from the table when the picture is
 * taken. Nothing steps between the two pictures, so both show the same moment.
 */
#include "engine/canvas/renderer.hpp"
#include "engine/canvas/scene.hpp"
#include "engine/canvas/texture.hpp"
#include "game/bosses/make_creature.hpp"
#include "game/encounters/elemental_terrain.hpp"
#include "game/world/day_cycle.hpp"
#include "game/world/world_streamer.hpp"
#include "view/bodies/stage_view.hpp"
#include "view/world/places_bench.hpp"

// How the elements react, by day and by night: fire, fire that ran through grass, water, water with a
// current; ice, steam, a whirlwind, and a burning one.
//     workbench shot elements --canvas 1280x1440 --size 1280x1440 --out F.png
// `--only 3` shows one of them large; `--later 60` waits; `--in gloamfen` and `--at X,Y` choose the ground.
namespace qf {

namespace {

// One cast in one spot. Where a spot has several, the one with more `steps` comes first: in spot 5
// the tsunami is 51 steps old when the sear follows.
struct Deed {
    int moment;
    std::string_view cast;
    int steps;  // before the picture is taken
};
constexpr int moments = 8, columns = 4;
constexpr std::array<Deed, 11> deeds{{{0, "sear", 22},
                                      {1, "sear", 130},
                                      {2, "tsunami", 60},
                                      {3, "tsunami", 60},
                                      {3, "lightning", 5},
                                      {4, "frost", 60},
                                      {5, "tsunami", 60},
                                      {5, "sear", 9},
                                      {6, "tornado", 50},
                                      {7, "sear", 80},
                                      {7, "tornado", 40}}};

constexpr Vec2 usual_place{480, 150};  // in world 1

// The order of the members matters. The comma in `stage` boots the streamer before its world is
// first asked for, and `middle` needs the booted world too.
struct Meadow {
    Jobs jobs;
    WorldStreamer streamer;
    Stage stage;
    std::optional<StageView> view;
    const Vec2 middle;

    explicit Meadow(const Arguments& given)
        : streamer(jobs,
                   {.forced_seed = given.seed(), .boot_position = bench::wanted_place(given, usual_place)}),
          stage((streamer.boot_now(), streamer.world()), HuntHost::none(), given.seed()),
          middle(streamer.world().resume_point(bench::wanted_place(given, usual_place))) {
        stage.open(std::make_unique<ElementalTerrain>(streamer.world(), ElementalTerrain::Sky::open));
        for (int i = 0; i < moments; ++i) {
            auto foe = make_creature("stalker");
            foe->place = place(i) + Vec2(24, 10);
            foe->intent = Intent();
            foe->hp = foe->max_hp = 1e5f;
            stage.add(std::move(foe));
        }
        view.emplace(stage, streamer.world(), jobs, 0);
    }
    // Two rows of four around `middle`: spot 5 is column 1 of row 1, so (-0.5, 0.5) times `apart`,
    // which is 75 to the left and 70 down.
    Vec2 place(int moment) const {
        constexpr Vec2 apart{150, 140};
        return middle + apart * Vec2(moment % columns - 1.5f, moment / columns - 0.5f);
    }
    void play(int later) {
        // Must not be less than the greatest `steps` in the table, or that cast would never start.
        // With `later` 60 the count runs down from 190, and the cast of 130 comes at once.
        constexpr int longest = 130;
        for (int left = longest + later; left > 0; --left) {
            for (const Deed& deed : deeds)
                if (deed.steps + later == left) cast(deed);
            stage.step();
            view->frame({.seconds = Body::step_s, .share = 1});
        }
    }
    void cast(const Deed& deed) {
        const Vec2 at = place(deed.moment);
        const std::array points{at, at - Vec2(18, 2), at + Vec2(18, 8)};
        const bool wind = deed.cast == "tornado";
        stage.terrain_touched({deed.cast, std::span(points).first(wind ? 1 : 3), wind ? 38.0f : 26.0f, 100});
    }
};

Texture picture_of(const Pixels& pixels) {
    Texture texture(pixels.size, Texture::Format::rgba8);
    texture.update({0, 0}, pixels.size, std::as_bytes(std::span(pixels.rgba)));
    return texture;
}

void draw_elements(Canvas& canvas, const Arguments& given) {
    Meadow meadow(given);
    meadow.play(static_cast<int>(given.number("later", 0)));
    const int only = static_cast<int>(given.number("only", -1));
    const Vec2 half = canvas.size() * Vec2(1, 0.5f);
    // At a width of 1280 this is about 2.1 for all spots, which shows 610 units of the world, and
    // 7.1 for a single one, which shows 180.
    const auto zoom = static_cast<float>(given.number("zoom", only < 0 ? half.x / 610 : half.x / 180));
    for (int night : {0, 1}) {
        Renderer renderer;
        meadow.view->draw(renderer.begin({.window = Vec2i(half * canvas.window_scale()), .canvas = half}),
                          {only < 0 ? meadow.middle : meadow.place(only), zoom, half},
                          day_s_at_hour(night ? 23.5 : 12));
        renderer.end();
        canvas.texture(picture_of(renderer.read()), {Vec2(0, half.y * static_cast<float>(night)), half});
    }
}

const bench::Scene elements{"elements", draw_elements};

}

}
