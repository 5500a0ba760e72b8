/*
 * Writes tiny atlases into the art folder, draws their pictures and checks the pixels, the use of
 * GPU memory and the log. paint() creates the files and returns a name under which picture() finds
 * them. A page can be loaded by drawing it or ahead of time by preload(), so several tests change
 * or delete its file between these steps. The coloured corner of the flag shows which way round a
 * picture was drawn.
 */
#include "engine/atlas/atlas.hpp"
#include "engine/base/clock.hpp"
#include "engine/base/log.hpp"
#include "engine/canvas/gpu_memory.hpp"
#include "engine/canvas/mesh.hpp"
#include "engine/canvas/read_ahead.hpp"
#include "engine/canvas/texture.hpp"
#include "tests/engine/canvas/frame.hpp"

#include <filesystem>

#include <unistd.h>

using namespace qf;

class PictureTest : public FrameTest {
protected:
    PictureTest() { std::filesystem::create_directories(art_folder()); }
    // The art folder is shared, so just the files named in `written` are removed.
    ~PictureTest() override {
        for (const std::string& name : written)
            for (const char* ending : {".atlas", ".pages"})
                std::filesystem::remove_all(art_folder() / (name + ending));
    }

    // Writes an atlas with one picture, "flag", of 4 x 4 pixels (2 per logical pixel): its upper left quarter
    // has the given colour, the rest is white.
    std::string paint(const std::string& name, std::array<std::uint8_t, 4> corner, int page_size = 16) {
        const auto side = static_cast<std::size_t>(page_size);
        // The name is noted before anything is written, so a failed write is cleaned up too. The
        // process id separates runs that happen at the same time.
        written.push_back("test-" + name + "-" + std::to_string(getpid()));
        // The flag is on page 0 at (8, 4) and is 4 x 4 pixels large. After its 2 pixels per
        // logical pixel comes the root (1, 2), the middle of its lower edge.
        Atlas atlas{.page_size = page_size, .pages = 1, .pictures = {{"flag", 0, 8, 4, 4, 4, 2, 1, 2}}};
        AtlasPage page{.colors = std::vector<std::uint8_t>(side * side * 4)};
        for (std::size_t y = 0; y < 4; ++y)
            for (std::size_t x = 0; x < 4; ++x)
                for (std::size_t c = 0; c < 4; ++c)
                    page.colors[((y + 4) * side + x + 8) * 4 + c] = x < 2 && y < 2 ? corner[c] : 255;
        EXPECT_TRUE(write_atlas(art_folder(), written.back(), atlas, [&](int) { return page; }));
        return written.back();
    }

    std::vector<std::string> written;
};

TEST_F(PictureTest, is_placed_and_turned_by_its_root) {
    Picture flag = picture(paint("red", {255, 0, 0, 255}) + "/flag");
    EXPECT_EQ(flag.size, Vec2(2, 2));
    Pixels seen = frame([&](Canvas& canvas) {
        auto scope = canvas.push();
        canvas.transform(Transform::scale({4, 4}));  // 8 x 8 pixels each
        // The root (1, 2) lands on (2, 3), so the flag begins at (1, 1), which is pixel (4, 4)
        // after scaling. Its red quarter ends at pixel 8.
        canvas.sprite(flag, {2, 3});
        canvas.sprite(flag, {7, 3}, {.flip = true});
        // Half a turn about the root hangs the flag below it, from pixel (44, 12) to (52, 20),
        // with the red quarter at the lower right.
        canvas.sprite(flag, {12, 3}, {.turn = pi});
    });
    EXPECT_TRUE(alike(seen.at(5, 5), red));
    EXPECT_TRUE(alike(seen.at(10, 10), white));
    EXPECT_TRUE(alike(seen.at(4, 13), black));
    EXPECT_TRUE(alike(seen.at(30, 5), red));
    EXPECT_TRUE(alike(seen.at(25, 5), white));
    EXPECT_TRUE(alike(seen.at(50, 18), red));
}

TEST_F(PictureTest, a_new_atlas_does_not_disturb_the_earlier_ones) {
    Picture first = picture(paint("one", {255, 0, 0, 255}) + "/flag");
    Picture second = picture(paint("two", {0, 255, 0, 255}) + "/flag");
    for (int i = 0; i < 2; ++i) {
        Pixels seen = frame([&](Canvas& canvas) {
            canvas.draw(first.part({{0, 0}, {1, 1}}), {{0, 0}, {10, 10}}, {2, 2, 2, 0.5f});
            // Flipped, so its green corner is at the upper right, around (28, 2).
            if (i > 0) canvas.draw(second, {{20, 0}, {10, 10}}, {1, 1, 1}, true);
        });
        EXPECT_TRUE(alike(seen.at(9, 9), {1, 0, 0}));  // brightened as much as it is faded
        EXPECT_TRUE(alike(seen.at(28, 2), i > 0 ? green : black));
    }
    // Pictures of two atlases must not split the last frame into several draw calls.
    EXPECT_EQ(renderer.statistics().draw_calls, 1);
}

TEST_F(PictureTest, small_pages_share_a_layer) {
    std::vector<Picture> flags;
    for (int i = 0; i < 8; ++i)
        flags.push_back(picture(paint("small" + std::to_string(i), {0, 255, 0, 255}) + "/flag"));
    // Drawing one flag first keeps the memory that is reserved for the first page out of the
    // comparison.
    frame([&](Canvas& canvas) { canvas.draw(flags[0], {{0, 0}, {8, 8}}); });
    const double before = GpuMemory::in_use_mib();
    Pixels seen = frame([&](Canvas& canvas) {
        for (std::size_t i = 0; i < flags.size(); ++i)
            canvas.draw(flags[i], {{5 * static_cast<float>(i), 0}, {5, 5}});
    });
    for (int i = 0; i < 8; ++i) EXPECT_TRUE(alike(seen.at(5 * i + 1, 1), green)) << i;
    EXPECT_LT(GpuMemory::in_use_mib() - before, 1);
}

// Like a hunt through many countries: each is visible for a while, and the first one again at the end. Pages
// used by a mesh stay loaded.
TEST_F(PictureTest, unseen_pages_make_room) {
    constexpr int countries = 14, frames_in_each = 70;
    std::vector<Picture> flags;
    for (int i = 0; i < countries; ++i)
        flags.push_back(
            picture(paint("land" + std::to_string(i), {static_cast<std::uint8_t>(i * 15), 0, 0, 255}, 2048) +
                    "/flag"));
    flags.push_back(flags[0]);
    Mesh mesh;
    const double before = GpuMemory::in_use_mib();
    for (std::size_t i = 0; i < flags.size(); ++i) {
        for (int frames = 0; frames < frames_in_each; ++frames) {
            Canvas& canvas = renderer.begin({{64, 36}, {64, 36}});
            // The mesh is made once and drawn in each frame, which must keep the page of flag 3
            // loaded; its red is 3 * 15 = 45.
            if (!mesh) mesh = canvas.mesh_of([&](Canvas& into) { into.draw(flags[3], {{20, 0}, {10, 10}}); });
            canvas.mesh(mesh);
            canvas.draw(flags[i], {{0, 0}, {10, 10}});
            renderer.end();
        }
        const Pixels seen = renderer.read();
        EXPECT_TRUE(alike(seen.at(2, 2), {static_cast<float>(i % countries) * 15 / 255, 0, 0})) << i;
        EXPECT_TRUE(alike(seen.at(22, 2), {45.0f / 255, 0, 0})) << i;
    }
    // A page of 2048 x 2048 takes 16 MiB. All 14 would need 224, so staying below 160 shows that
    // pages were given up.
    EXPECT_LT(GpuMemory::in_use_mib() - before, 10 * 16);
}

// The page's file is deleted before it is drawn.
TEST_F(PictureTest, a_preloaded_page_is_read_in_the_background) {
    const std::string name = paint("expected", {0, 255, 0, 255}, 1024);
    const Picture flag = picture(name + "/flag");
    preload(flag);
    // Draws empty frames until nothing is pending, but for at most 20 seconds, so a read that
    // never finishes fails the test instead of blocking it.
    for (const double until = clock::seconds() + 20; pending_pages() > 0 && clock::seconds() < until;)
        frame([](Canvas&) {});
    std::filesystem::remove_all(art_folder() / (name + ".pages"));
    const Pixels seen = frame([&](Canvas& canvas) { canvas.draw(flag, {{0, 0}, {10, 10}}); });
    EXPECT_TRUE(alike(seen.at(2, 2), green));
}

TEST_F(PictureTest, missing_pictures_are_pink_and_logged_once) {
    std::string name = paint("torn", {0, 0, 0, 255});
    // The list of pictures stays intact and just the page is cut, so the flag is found but its
    // pixels cannot be read.
    std::filesystem::resize_file(art_folder() / (name + ".pages") / "0", 20);
    log::Captured log;
    for (int i = 0; i < 2; ++i) {
        Pixels seen = frame([&](Canvas& canvas) {
            canvas.sprite(picture("nowhere/thing"), {0, 0});
            canvas.sprite(picture("nowhere/other"), {0, 0});
            canvas.sprite(picture(name + "/pole"), {0, 0});
            canvas.draw(picture(name + "/flag"), {{20, 0}, {10, 10}});
        });
        for (int x : {5, 25}) EXPECT_TRUE(alike(seen.at(x, 5), {1, 0.35f, 0.7f})) << x;
    }
    EXPECT_TRUE(log.mentions("nowhere.atlas"));
    EXPECT_TRUE(log.mentions(name + "/pole"));
    EXPECT_TRUE(log.mentions(name + ".pages"));
    // One line each for the missing atlas, the missing picture and the torn page, although two
    // pictures asked for that atlas and everything was drawn twice.
    EXPECT_EQ(log.lines().size(), 3u);
}

TEST_F(PictureTest, a_texture_refuses_pixels_that_do_not_fit) {
    Texture texture({4, 4}, Texture::Format::rg8);
    // At two bytes per pixel, 8 bytes are exactly enough for 2 x 2.
    const std::vector<std::byte> pixels(8);
    log::Captured log;
    EXPECT_TRUE(texture.update({2, 2}, {2, 2}, pixels));
    EXPECT_FALSE(texture.update({3, 2}, {2, 2}, pixels));
    EXPECT_FALSE(texture.update({-1, 0}, {2, 2}, pixels));
    // This area fits the texture but needs 12 bytes. The next one would overflow an int if its
    // width were multiplied before it is checked.
    EXPECT_FALSE(texture.update({0, 0}, {3, 2}, pixels));
    EXPECT_FALSE(texture.update({0, 0}, {2147483647, 2}, pixels));
}
