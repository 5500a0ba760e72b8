#include "screens/study/camera_study.hpp"
#include "tests/engine/ui/player.hpp"
#include "tests/screens/screen_test.hpp"

using namespace qf;

namespace {

WorldWindow land_of(Tile tile, std::vector<Vec2i> keys) {
    WorldWindow window;
    for (Vec2i key : keys) {
        WorldChunkRecord& chunk = window.chunks.emplace_back();
        chunk.key = key;
        chunk.tiles.fill(tile);
    }
    return window;
}

struct CameraStudyTest : ScreenTest {
    ScreenLoop loop{devices, [this](const Next&) { return std::make_unique<CameraStudy>(needs, 7); }};

    void open() {
        loop.open({"study", {}});
        loop.frame();
    }
    CameraStudy& study() { return dynamic_cast<CameraStudy&>(loop.screen()); }
    Projection projection() { return study().camera().projection(); }
    void tap(Key key) {
        for (bool pressed : {true, false}) {
            input.push({.kind = InputEvent::Kind::key, .pressed = pressed, .key = key});
            loop.frame();
        }
    }
    files::Path prefs() { return files::user_folder() / "hunt3d_camera.cfg"; }
};

}

TEST(StudyLand, only_open_ground_is_walkable_and_its_edge_is_rock) {
    Rng rng(1);
    StudyLand land;
    WorldWindow window = land_of(Tile::grass, {{-1, -1}, {0, 0}});
    window.chunks[0].tiles[chunk_area - 1] = Tile::water;
    window.chunks[1].tiles[1] = Tile::road;
    ASSERT_TRUE(land.take(window));
    EXPECT_EQ(land.tile_grid({-1, -1}), Tile::water);
    EXPECT_EQ(land.tile_grid({64, 0}), Tile::rock);
    EXPECT_FALSE(land.is_walkable({1.5f, 0.5f}));
    EXPECT_EQ(land.spawn_point(rng), Vec2(0.5f));
    EXPECT_TRUE(land.is_walkable(land.random_walkable_in_ring(rng, {30, 30}, 6, 18)));

    ASSERT_TRUE(land.take(land_of(Tile::rock, {{0, 0}})));
    EXPECT_EQ(land.random_walkable_in_ring(rng, {9, 9}, 2, 6), Vec2(9));
    EXPECT_FALSE(land.take({}));
}

TEST(StudyCameraTest, the_hunter_walks_in_the_chosen_direction_with_every_camera) {
    StudyCamera camera({640, 360});
    const Vec3 hunter{3.5f, 0, 8.5f};
    for (Projection projection : {Projection::perspective, Projection::isometric}) {
        camera.apply(projection, hunter);
        const Vec2 here = camera(hunter);
        EXPECT_NEAR(here.x, 320, 0.01f);
        for (Vec2 led : {Vec2(1, 0), Vec2(0, -1), Vec2(-1, 0), Vec2(0, 1)}) {
            const Vec2 way = camera.ground_direction(led),
                       seen = camera(hunter + on_ground(0.1f * way)) - here;
            EXPECT_NEAR(glm::length(way), 1, 1e-5f);
            EXPECT_GT(glm::dot(glm::normalize(seen), led), 0.999f);
        }
    }
    const auto length_of = [&](Vec3 way) { return glm::distance(camera(hunter + way), camera(hunter)); };
    EXPECT_NEAR(length_of({1, 0, 0}), length_of({0, 1, 0}), 0.01f);
    EXPECT_NEAR(length_of({1, 0, 0}), length_of({0, 0, 1}), 0.01f);
}

TEST_F(CameraStudyTest, the_chosen_camera_is_saved) {
    open();
    const Vec2 before = study().hunter();
    EXPECT_EQ(projection(), Projection::perspective);
    tap(Key::v);
    EXPECT_EQ(projection(), Projection::isometric);
    EXPECT_EQ(study().hunter(), before);
    EXPECT_EQ(ui::Player{study().controls}.focus(), "");
    open();
    EXPECT_EQ(projection(), Projection::isometric);
    ASSERT_TRUE(files::write(prefs(), "[camera]\nprojection=\"unknown\"\n"));
    open();
    EXPECT_EQ(projection(), Projection::perspective);
}

TEST_F(CameraStudyTest, the_hunter_stops_when_their_gamepad_is_disconnected) {
    open();
    const auto connect = [&](int pad, bool there) {
        input.push({.kind = InputEvent::Kind::pad_connected, .pressed = there, .device = pad});
    };
    const auto walked = [&] {
        const Vec2 before = study().hunter();
        for (int i = 0; i < 20; ++i) loop.frame();
        return glm::distance(study().hunter(), before);
    };
    connect(1, true), connect(2, true);
    input.push({.kind = InputEvent::Kind::pad_axis, .device = 2, .axis = PadAxis::left_y, .amount = 1});
    EXPECT_GT(walked(), 0.5f);
    connect(2, false);
    loop.frame();
    EXPECT_EQ(walked(), 0) << "the other gamepad is at rest";
}
