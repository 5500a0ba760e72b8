#include "engine/atlas/atlas.hpp"
#include "engine/records/binary.hpp"

#include <gtest/gtest.h>
#include <unistd.h>

using namespace qf;

TEST(AtlasFile, GivesBackItsPagesAndRefusesDamage) {
    files::Path folder =
        std::filesystem::temp_directory_path() / ("quillfane-atlas-" + std::to_string(::getpid()));
    Atlas atlas{4, 2, true, false, {{"boar/walk/0", 1, 1, 2, 3, 2, 2, 0.5f, 1}}};
    std::vector<AtlasPage> pages;
    for (PageLayer layer : {PageLayer::colour, PageLayer::normal})
        for (int page : {0, 1})
            pages.push_back(
                {layer, page,
                 std::vector<std::uint8_t>(64, static_cast<std::uint8_t>(page + 10 * int(layer)))});
    ASSERT_TRUE(write_atlas(folder, "beasts", atlas, pages));

    auto read = read_atlas(folder, "beasts");
    ASSERT_TRUE(read);
    EXPECT_EQ(read->pictures.at(0).name, "boar/walk/0");
    EXPECT_EQ(read_page(folder, "beasts", *read, PageLayer::normal, 1)->rgba, pages[3].rgba);
    EXPECT_FALSE(read_page(folder, "beasts", *read, PageLayer::emission, 0));

    atlas.page_size = 1 << 30;  // no memory holds such a page
    files::write(folder / "beasts.atlas", to_binary(atlas));
    EXPECT_FALSE(read_page(folder, "beasts", *read_atlas(folder, "beasts"), PageLayer::colour, 0));

    std::filesystem::resize_file(folder / "beasts.pages",
                                 std::filesystem::file_size(folder / "beasts.pages") - 4);
    EXPECT_FALSE(read_page(folder, "beasts", *read, PageLayer::normal, 1));
    EXPECT_FALSE(read_atlas(folder, "no such atlas"));
    std::filesystem::remove_all(folder);
}
