/*
 * Starts the study by itself for the bench, and measures what drawing its land costs. The scene
 * prepares a session with a hunter, builds the study on it, then applies the arguments through the
 * study's public methods. The measure skips the screen altogether and records a picture of a fixed
 * world, so its result doesn't depend on a saved hunter or camera.
 */
#include "engine/app/screen_maker.hpp"
#include "engine/canvas/offscreen.hpp"
#include "engine/canvas/scene.hpp"
#include "game/session/guest_bench.hpp"
#include "game/settings/key_bindings.hpp"
#include "screens/study/camera_study.hpp"

// The scene `study`: a walk through the land in three dimensions. `--isometric` uses the other camera, and
// `--behind` puts the hunter behind rocks.
namespace qf {

namespace {

// As the first base of `StudyAlone`, it has logged in and saved a hunter before the study's
// constructor asks for the last one played.
struct StudyNeeds {
    Session own_session;
    KeyBindings bindings;
    StudyNeeds(Devices& devices, const Arguments& given) : bindings(devices.input.actions) {
        bench::log_in_bench_hunter(own_session, given);
        own_session.save();
    }
};

struct StudyAlone : private StudyNeeds, public CameraStudy {
    StudyAlone(Devices& devices, const Arguments& given)
        : StudyNeeds(devices, given), CameraStudy({devices, own_session, bindings}, given.seed()) {
        // The constructor starts with the saved camera, so this toggles only if that differs from
        // the one asked for. Toggling saves the choice.
        if (given.has("isometric") != (camera().projection() == Projection::isometric)) toggle_camera();
        if (given.has("behind")) stand_behind_rocks();
    }
    void stand_behind_rocks() {
        constexpr int farthest = 120;
        // Needs rock on the next tile down the map and on the one right of that, which covers the
        // view of both cameras: one looks from straight below, the other from the lower right.
        const auto hides = [&](Vec2i at) {
            return land().is_walkable(Vec2(at) + 0.5f) && land().is_walkable(Vec2(at) + Vec2(-0.5f, 0.5f)) &&
                   land().tile_grid(at + Vec2i(0, 1)) == Tile::rock &&
                   land().tile_grid(at + Vec2i(1, 1)) == Tile::rock;
        };
        // Searches growing squares around the origin, so the first hit is on the nearest square
        // with one. If there is none, the hunter stays at the start.
        for (int far = 1; far < farthest; ++far)
            for (int y = -far; y <= far; ++y)
                for (int x = -far; x <= far; ++x)
                    if (hides({x, y})) return put_hunter(Vec2(x, y) + 0.5f);
    }
};

const bench::ScreenMaker study{"study", [](Devices& devices, const Arguments& given) {
                                   return std::make_unique<StudyAlone>(devices, given);
                               }};

double frame_ms() {
    const Vec2 hunter(0.5f);
    Offscreen offscreen;
    StudyLand land;
    // A fixed seed and place keep the runs comparable. All of this is set up outside the recorded
    // part.
    land.load_window(2, 1);
    StudyPicture picture(land, hunter);
    StudyCamera camera({640, 360});
    camera.apply(Projection::perspective, on_ground(hunter));
    return bench::recording_milliseconds(
        [&](Canvas& canvas) { picture.draw(canvas, camera, on_ground(hunter), 1); });
}

const bench::Measure cost{"study_frame", "ms", 0.5, frame_ms};

}

}
