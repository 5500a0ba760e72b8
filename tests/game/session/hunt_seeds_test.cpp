#include "game/session/hunt_seeds.hpp"

#include "engine/base/log.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

using SeedList = std::vector<HuntSeed>;

TEST(HuntSeeds, are_typed_as_digits) {
    struct Case {
        const char* text;
        bool valid;
        std::optional<HuntSeed> seed;
    };
    for (const Case& one : {Case{" 0042 ", true, 42},
                            {"0000000000", true, 0},
                            {"04294967295", true, 4294967295},
                            {"  ", true, {}},
                            {"4294967296", false, {}},
                            {"99999999999", false, {}},
                            {"+42", false, {}},
                            {"-1", false, {}},
                            {"4 2", false, {}},
                            {"abc", false, {}}}) {
        EXPECT_EQ(hunt_seed_valid(one.text), one.valid) << one.text;
        EXPECT_EQ(parse_hunt_seed(one.text), one.seed) << one.text;
    }
}

TEST(HuntSeeds, are_sorted_by_time_with_separate_favourites) {
    TestFolder folder;
    HuntSeeds seeds;
    EXPECT_FALSE(seeds.last_hunt_seed());
    for (HuntSeed seed : {5u, 7u, 5u}) seeds.remember_hunt_seed(seed);
    seeds.toggle_favorite_hunt_seed(9);  // never hunted in
    seeds.toggle_favorite_hunt_seed(7);

    HuntSeeds later;
    EXPECT_EQ(later.last_hunt_seed(), 5u);
    EXPECT_EQ(later.hunt_seed_history(), (SeedList{5, 7}));
    EXPECT_EQ(later.favorite_hunt_seeds(), SeedList{7});
    later.toggle_favorite_hunt_seed(7);
    EXPECT_EQ(HuntSeeds().favorite_hunt_seeds(), SeedList());
}

TEST(HuntSeeds, skip_invalid_entries_of_a_file) {
    TestFolder folder;
    auto read = [&](const char* last) {
        files::write(
            folder.path / "hunt-seed.cfg",
            std::string("[hunt]\nrecent=[3, \"3\", 3, -1, 4294967296, 12.0, 7]\nfavorites=5\nlast=") + last);
        return HuntSeeds();
    };
    EXPECT_EQ(read("9").hunt_seed_history(), (SeedList{9, 3, 7}));
    EXPECT_EQ(read("9").favorite_hunt_seeds(), SeedList());
    EXPECT_FALSE(read("2.0").last_hunt_seed());
}

TEST(HuntSeeds, are_read_from_a_damaged_file_as_far_as_possible) {
    TestFolder folder;
    log::Captured log;
    const std::string damaged = "[hunt]\nlast=3\nrecent=[3, 4\nfavorites=[4]\n";
    files::write(folder.path / "hunt-seed.cfg", damaged);
    for (const bool broken : {true, false}) {
        const HuntSeeds seeds;
        EXPECT_EQ(seeds.was_broken(), broken);
        EXPECT_EQ(seeds.favorite_hunt_seeds(), SeedList{4});
        EXPECT_EQ(seeds.hunt_seed_history(), SeedList{3});
    }
    EXPECT_EQ(files::read(folder.path / "hunt-seed.cfg.bad"), damaged);
}

TEST(HuntSeeds, of_two_running_games_are_all_kept) {
    TestFolder folder;
    HuntSeeds one, other;
    one.remember_hunt_seed(3);
    one.toggle_favorite_hunt_seed(3);

    files::Path hidden = folder.path;
    hidden += " hidden";
    std::filesystem::rename(folder.path, hidden);
    files::write(folder.path, "a file where the folder should be");
    other.remember_hunt_seed(4);
    other.toggle_favorite_hunt_seed(4);
    EXPECT_EQ(other.last_hunt_seed(), 4u);
    std::filesystem::remove(folder.path);
    std::filesystem::rename(hidden, folder.path);

    other.remember_hunt_seed(5);
    one.remember_hunt_seed(6);
    EXPECT_EQ(HuntSeeds().hunt_seed_history(), (SeedList{6, 5, 4, 3}));
    EXPECT_EQ(HuntSeeds().favorite_hunt_seeds(), (SeedList{3, 4}));
    EXPECT_FALSE(HuntSeeds().was_broken());
}
