#include "game/session/user_folder_move.hpp"

#include "tests/game/session/folder.hpp"

#include <gtest/gtest.h>

using namespace qf;

namespace {

TEST(UserFolderMove, copies_missing_files_once) {
    TestFolder folder;
    const files::Path old = folder.path.parent_path() / "Quillfane Codex";
    EXPECT_EQ(user_folder_move::migrate(folder.path), -1) << "no old folder";

    files::write(old / "saves/ana.json", "old ana");
    files::write(old / "saves/bia.json", "old bia");
    files::write(folder.path / "saves/bia.json", "new bia");
    EXPECT_EQ(user_folder_move::migrate(folder.path), 1);
    EXPECT_EQ(files::read(folder.path / "saves/ana.json"), "old ana");
    EXPECT_EQ(files::read(folder.path / "saves/bia.json"), "new bia");
    EXPECT_EQ(files::read(folder.path / ".user-dir-migrated"),
              "migrated 1 file(s) from " + old.string() + "\n");
    EXPECT_EQ(user_folder_move::migrate(folder.path), -1);
    EXPECT_TRUE(std::filesystem::exists(old / "saves/ana.json"));
}

TEST(UserFolderMove, retries_failed_copies_at_the_next_start) {
    TestFolder folder;
    files::write(folder.path.parent_path() / "Quillfane Codex/saves/ana.json", "ana");
    files::write(folder.path / "saves", "a file stands where the folder belongs");
    EXPECT_EQ(user_folder_move::migrate(folder.path), 0);
    std::filesystem::remove(folder.path / "saves");
    EXPECT_EQ(user_folder_move::migrate(folder.path), 1);
}

}
