/*
 * Writes pictures to a scratch folder as atlas pages, reads them back and checks where each one
 * landed. One test looks at the stored pixels, the others only at the page numbers, which decide
 * how much has to be loaded at once. The atlas is held in memory after reading, so the folder can
 * be removed before the checks.
 */
#include "paint/studio/pages.hpp"
#include "engine/atlas/atlas.hpp"

#include <fmt/format.h>
#include <gtest/gtest.h>
#include <unistd.h>

using namespace qf;
using namespace qf::paint;

// The process id keeps test processes that run at the same time out of each other's folder.
static files::Path scratch_folder() {
    return std::filesystem::temp_directory_path() / ("quillfane-pages-" + std::to_string(::getpid()));
}

TEST(Pages, contain_every_picture_once_and_complete) {
    std::vector<Picture> pictures;
    for (int i = 0; i < 150; ++i) {
        // Widths repeat every 7 pictures and colours every 20, so pictures repeat every 140: the
        // last ten are copies of the first ten. Only the lowest colour byte varies, from 0x30 to
        // 0x43.
        Image colors(5 + i % 7, 9, Color(0x102030u + static_cast<std::uint32_t>(i % 20)));
        pictures.push_back(
            {"dot/" + std::to_string(i), colors, Image(colors.width(), 9, Color(0x8080ff)), {2, 8}, 2});
    }
    const files::Path art = scratch_folder();
    ASSERT_TRUE(write_pages(art, "dots", pictures));
    auto atlas = read_atlas(art, "dots");
    ASSERT_TRUE(atlas);
    auto page = read_page(art, "dots", *atlas, 0);
    ASSERT_TRUE(page);
    std::filesystem::remove_all(art);

    for (std::size_t i = 0; i < pictures.size(); ++i) {
        const AtlasPicture& place = atlas->pictures[i];
        EXPECT_EQ(place.name, pictures[i].name);
        EXPECT_EQ(place.root_y, 4);
        for (int y : {0, place.height - 1})
            for (int x : {0, place.width - 1}) {
                // A pixel takes 4 bytes and a row is page_size pixels wide. Byte 2 holds blue, the
                // only channel that tells the pictures apart.
                std::size_t at = 4 * static_cast<std::size_t>((place.y + y) * atlas->page_size + place.x + x);
                EXPECT_EQ(page->colors[at + 2], 0x30 + i % 20);
            }
    }
    // Picture 140 has the same pixels as picture 0, so both must use the same place.
    EXPECT_EQ(atlas->pictures[0].x, atlas->pictures[20 * 7].x);
}

// Otherwise a fight with one of them would load every page that has a part of it.
TEST(Pages, keep_pictures_that_are_shown_together_on_one_page) {
    std::vector<Picture> pictures;
    for (auto [name, side] : {std::pair("wyrm", 450), {"heron", 100}, {"colossus", 450}, {"crab", 100}})
        for (int i = 0; i < 4; ++i) {
            // The running index as colour makes every picture different, so none can share a place
            // with another.
            const Color own(static_cast<std::uint32_t>(pictures.size()));
            pictures.push_back(
                {fmt::format("{}/walk/{}", name, i), Image(side, side, own), Image(side, side)});
        }
    const files::Path art = scratch_folder();
    ASSERT_TRUE(write_pages(art, "bodies", pictures));
    const auto atlas = read_atlas(art, "bodies");
    std::filesystem::remove_all(art);
    ASSERT_TRUE(atlas);
    std::vector<int> pages;
    for (const AtlasPicture& place : atlas->pictures) pages.push_back(place.page);
    // The crabs come last but still go to page 0, next to the wyrm and the herons, while the
    // colossus gets page 1 for itself.
    EXPECT_EQ(pages, (std::vector{0, 0, 0, 0, 0, 0, 0, 0, 1, 1, 1, 1, 0, 0, 0, 0}));
}

// A coat that is worn must not load all others.
TEST(Pages, keep_each_worn_piece_on_one_page) {
    std::vector<Picture> pictures;
    for (const char* coat : {"vest", "mail", "robe"})
        for (int i = 0; i < 4; ++i) {
            // The sides are 520, 420, 320 and 220, so each coat mixes large and small pieces.
            const int side = 520 - 100 * i;
            pictures.push_back({fmt::format("hunter/{}/{}", coat, i),
                                Image(side, side, Color(static_cast<std::uint32_t>(pictures.size()))),
                                Image(side, side)});
        }
    const files::Path art = scratch_folder();
    ASSERT_TRUE(write_pages(art, "bodies", pictures));
    const auto atlas = read_atlas(art, "bodies");
    std::filesystem::remove_all(art);
    ASSERT_TRUE(atlas);
    // With a single page the check below would hold for any arrangement.
    EXPECT_GT(atlas->pages, 1);
    // i - i % 4 is the first piece of the same coat: for piece 6 it is 4.
    for (std::size_t i = 0; i < pictures.size(); ++i)
        EXPECT_EQ(atlas->pictures[i].page, atlas->pictures[i - i % 4].page) << pictures[i].name;
}
