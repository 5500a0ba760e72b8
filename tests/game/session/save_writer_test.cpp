#include "game/session/save_writer.hpp"

#include "game/session/character_file.hpp"
#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

TEST(SaveWriter, replaces_the_file_only_by_a_complete_one_if_there_are_no_threads) {
    constexpr std::size_t more_than_one_part = 10'000;
    TestFolder folder;
    CharacterSave save{.player_name = "Ana"};
    save.hunter.items.inventory.assign(more_than_one_part, ItemRecord{.base_id = "sword"});
    const files::Path path = character_file::main_save("Ana");
    character_file::write(path, "{}");

    SaveWriter writer(false);
    writer.start(path, save);
    int parts = 1;
    for (; !writer.outcome(); ++parts) EXPECT_EQ(files::read(path), "{}");
    EXPECT_GT(parts, 2);
    EXPECT_FALSE(writer.busy());
    EXPECT_EQ(files::read(path), to_json(save, "\t"));
}
