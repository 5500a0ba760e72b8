/*
 * Writes atlases into a temporary folder and reads them back, to check what storage must preserve
 * and what it must refuse. Colours and glow have to return byte for byte, whereas normals may
 * deviate by a small angle. write_atlas() asks a callback for each page by number, so the tests
 * generate pages on demand and can generate them again for comparison.
 */
#include "engine/atlas/atlas.hpp"
#include "engine/records/binary.hpp"

#include <gtest/gtest.h>
#include <unistd.h>

using namespace qf;

struct AtlasFile : testing::Test {
    static constexpr int side = 512;
    static constexpr auto pixels = std::size_t{side} * side;
    // The process id keeps test runs that happen at the same time out of each other's folders.
    files::Path folder =
        std::filesystem::temp_directory_path() / ("quillfane-atlas-" + std::to_string(::getpid()));

    ~AtlasFile() override { std::filesystem::remove_all(folder); }
    // Fills a page with `count` different opaque colours by writing i % count into red, green and
    // blue, lowest byte first. With 257 colours, pixel 256 becomes (0, 1, 0) and pixel 257 starts
    // again at (0, 0, 0).
    static std::vector<std::uint8_t> with_colors(int count) {
        std::vector<std::uint8_t> rgba(4 * pixels, 255);
        for (std::size_t i = 0; i < pixels; ++i)
            for (std::size_t byte = 0; byte < 3; ++byte)
                rgba[4 * i + byte] =
                    static_cast<std::uint8_t>(i % static_cast<std::size_t>(count) >> (8 * byte));
        return rgba;
    }
};

TEST_F(AtlasFile, keeps_every_colour_exactly) {
    Atlas atlas{side, 5, false, {{"boar/walk/0", 1, 1, 2, 3, 2, 2, 0.5f, 1}}};
    // The counts lie on both sides of what one byte and two bytes can number. A page has 262144
    // pixels, so even 65537 colours all occur.
    constexpr std::array counts{1, 256, 257, 1 << 16, (1 << 16) + 1};
    const auto page = [&](int number) { return AtlasPage{with_colors(counts[number]), {}}; };
    ASSERT_TRUE(write_atlas(folder, "beasts", atlas, page));

    const auto read = read_atlas(folder, "beasts");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->pictures.at(0).name, "boar/walk/0");
    for (int i = 0; i < atlas.pages; ++i)
        EXPECT_TRUE(read_page(folder, "beasts", *read, i)->colors == page(i).colors) << counts[i];
}

// Lighting hardly changes, and the glow is exactly the same.
TEST_F(AtlasFile, hardly_changes_normals) {
    AtlasPage ball{with_colors(1), std::vector<std::uint8_t>(4 * pixels)};
    const auto each_on_the_ball = [](auto&& tell) {
        for (int y = 0; y < side; ++y)
            for (int x = 0; x < side; ++x) {
                // Pixel centres are mapped to -1 to 1 across the page, and the height of the
                // normal follows from its length of 1. Stopping at 0.9 leaves out the steep rim.
                const Vec2 aside = Vec2(x + 0.5f, y + 0.5f) / (side / 2.0f) - 1.0f;
                const float square = glm::dot(aside, aside);
                const std::size_t at = 4 * (static_cast<std::size_t>(y) * side + static_cast<std::size_t>(x));
                if (square < 0.9f) tell(at, std::array{aside.x, aside.y, std::sqrt(1 - square)});
            }
    };
    each_on_the_ball([&](std::size_t at, const std::array<float, 3>& normal) {
        for (std::size_t axis = 0; axis < 3; ++axis)
            ball.normals[at + axis] = static_cast<std::uint8_t>(std::lround(128 + 127 * normal[axis]));
        // The glow shifts by 10 from row to row, since 512 % 251 = 10, so mixed-up rows or pixels
        // would show.
        ball.normals[at + 3] = static_cast<std::uint8_t>(at / 4 % 251);
    });
    const Atlas atlas{side, 1, true, {}};
    ASSERT_TRUE(write_atlas(folder, "balls", atlas, [&](int) { return ball; }));

    const auto read = read_page(folder, "balls", atlas, 0);
    ASSERT_TRUE(read);
    float least_alike = 1;
    bool shines_alike = true;
    each_on_the_ball([&](std::size_t at, const std::array<float, 3>& normal) {
        float alike = 0;
        for (std::size_t axis = 0; axis < 3; ++axis)
            alike += normal[axis] * (static_cast<float>(read->normals[at + axis]) - 128) / 127;
        // For normals of length 1 this sum is the cosine of the angle between them, so the bound
        // below allows 0.25 radians, about 14 degrees.
        least_alike = std::min(least_alike, alike);
        shines_alike &= read->normals[at + 3] == ball.normals[at + 3];
    });
    EXPECT_GT(least_alike, std::cos(0.25f));
    EXPECT_TRUE(shines_alike);
    EXPECT_EQ(read->normals[0] + read->normals[1] + read->normals[2], 0);  // no normals outside the ball
}

TEST_F(AtlasFile, damaged_pages_are_refused) {
    Atlas atlas{side, 2, true, {}};
    ASSERT_TRUE(write_atlas(folder, "beasts", atlas,
                            [](int) { return AtlasPage{with_colors(300), with_colors(1)}; }));
    const files::Path second = folder / "beasts.pages" / "1";
    // Just the second page is cut short; the first must still be readable, and number 2 is past
    // the end.
    std::filesystem::resize_file(second, std::filesystem::file_size(second) - 4);
    EXPECT_TRUE(read_page(folder, "beasts", atlas, 0));
    EXPECT_FALSE(read_page(folder, "beasts", atlas, 1));
    EXPECT_FALSE(read_page(folder, "beasts", atlas, 2));
    EXPECT_FALSE(read_atlas(folder, "no such atlas"));

    atlas.page_size = 64;  // smaller than the stored page
    EXPECT_FALSE(read_page(folder, "beasts", atlas, 0));
    atlas.page_size = 1 << 30;  // more than fits into memory
    // The huge size takes the way through the file here: read_atlas() has to accept it, and
    // read_page() has to refuse before it reserves 2^62 bytes.
    files::write(folder / "beasts.atlas", to_binary(atlas));
    EXPECT_FALSE(read_page(folder, "beasts", *read_atlas(folder, "beasts"), 0));
}
