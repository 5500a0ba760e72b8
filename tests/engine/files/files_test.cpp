/*
 * Tests files on a real disk: replacing and backing them up, locking them, cleaning up after other
 * processes, choosing the user's folder, and reading JSON and config files. Each test works below
 * the fixture's folder, which TearDown() deletes. Some tests change state of the whole process,
 * such as the current folder, the environment or the user folder, so they depend on the order in
 * which they set and restore it.
 */
#include "engine/files/files.hpp"
#include "engine/base/log.hpp"
#include "engine/files/config_file.hpp"
#include "engine/files/json_file.hpp"

#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <thread>

using namespace qf;

struct Files : testing::Test {
    // Nothing creates this folder in advance. files::write() makes the missing folders on the way
    // to a file, and tests that don't write first create theirs themselves.
    files::Path folder =
        std::filesystem::temp_directory_path() / ("quillfane-files-" + std::to_string(::getpid()));
    void TearDown() override { std::filesystem::remove_all(folder); }
};

TEST_F(Files, a_write_replaces_the_whole_file_and_leaves_nothing_else) {
    ASSERT_TRUE(files::write(folder / "deep/save.json", "a long first text"));
    // The second text is shorter, so a write over the old bytes would leave the end of the first
    // one behind.
    ASSERT_TRUE(files::write(folder / "deep/save.json", "short"));
    EXPECT_EQ(files::read(folder / "deep/save.json"), "short");
    auto all = std::filesystem::directory_iterator(folder / "deep");
    // A temporary file that was left behind would be counted as a second entry.
    EXPECT_EQ(std::distance(begin(all), end(all)), 1);
}

TEST_F(Files, a_failed_write_is_reported_and_keeps_the_old_file) {
    ASSERT_TRUE(files::write(folder / "save", "old"));
    // "save" is a file and can't contain another one, so this write has no folder to go to.
    EXPECT_FALSE(files::write(folder / "save/below a file", "new"));
    // The folder is not empty, so a file can't simply take its place.
    std::filesystem::create_directories(folder / "taken/by a folder");
    EXPECT_FALSE(files::write(folder / "taken", "new"));
    EXPECT_EQ(files::read(folder / "save"), "old");
    EXPECT_EQ(files::read(folder / "taken"), std::nullopt);
}

TEST_F(Files, the_old_file_is_kept_under_another_name) {
    // The third argument names the place for the previous content. The first round has nothing to
    // keep and still counts as whole. After three rounds only the last two texts exist.
    for (const char* text : {"first", "second", "third"})
        ASSERT_EQ(files::try_write(folder / "save", text, folder / "save.old"), files::Written::whole);
    EXPECT_EQ(files::read(folder / "save"), "third");
    EXPECT_EQ(files::read(folder / "save.old"), "second");
    auto all = std::filesystem::directory_iterator(folder);
    EXPECT_EQ(std::distance(begin(all), end(all)), 2);
}

TEST_F(Files, a_relative_data_folder_only_counts_where_there_are_saves) {
    const auto before = std::filesystem::current_path();
    const char* const home = std::getenv("HOME");
    const std::string home_before = home ? home : "";
    std::filesystem::create_directories(folder / "old/data/Quillfane/saves");
    std::filesystem::create_directories(folder / "new");
    ::setenv("HOME", folder.c_str(), 1);
    ::setenv("XDG_DATA_HOME", "data", 1);
    // XDG_DATA_HOME is the relative path "data". Seen from "new" it holds no saves, so the folder
    // below HOME is used. Seen from "old" it contains Quillfane/saves and is accepted.
    for (const auto& [start, found] :
         {std::pair{"new", folder / ".local/share/Quillfane"}, {"old", "data/Quillfane"}}) {
        std::filesystem::current_path(folder / start);
        // An empty path drops the chosen folder, so user_folder() has to work it out from the
        // environment and the current folder.
        files::set_user_folder({});
        EXPECT_EQ(files::user_folder(), found);
    }
    ::unsetenv("XDG_DATA_HOME");
    ::setenv("HOME", home_before.c_str(), 1);
    files::set_user_folder(folder);
    // The process must leave the test's folder before TearDown() deletes it.
    std::filesystem::current_path(before);
}

TEST_F(Files, a_link_to_a_missing_disk_keeps_no_saves) {
    files::set_user_folder(folder);
    EXPECT_TRUE(files::user_folder_keeps_files());
    std::filesystem::remove(folder / "saves");
    // The link exists but its target doesn't, so a check for the name alone would not be enough.
    std::filesystem::create_directory_symlink("not mounted", folder / "saves");
    EXPECT_FALSE(files::user_folder_keeps_files());
}

TEST_F(Files, an_incomplete_copy_of_the_old_file_is_not_kept) {
    ASSERT_EQ(files::try_write(folder / "save", "first", folder / "save.old"), files::Written::whole);
    ASSERT_EQ(files::try_write(folder / "save", "second", folder / "save.old"), files::Written::whole);
    // What a program with the same number left when it was killed prevents the next copy.
    files::write(folder / ("save.old." + std::to_string(::getpid()) + ".tmp"), "");
    // The save itself succeeds although the copy can't be made, and the older copy stays as it
    // was: "first" is still there instead of "second".
    ASSERT_EQ(files::try_write(folder / "save", "third", folder / "save.old"), files::Written::whole);
    EXPECT_EQ(files::read(folder / "save.old"), "first");
    // The failed attempt has cleared the obstacle, so this write can keep "third" again.
    ASSERT_EQ(files::try_write(folder / "save", "fourth", folder / "save.old"), files::Written::whole);
    EXPECT_EQ(files::read(folder / "save.old"), "third") << "the leftover is gone";
}

TEST_F(Files, a_lock_also_works_on_a_file_that_may_only_be_read) {
    std::filesystem::create_directories(folder / "lock");  // even root can't open a folder for writing
    const files::Lock lock(folder / "lock");
    // is_taken() is about another holder. The second lock only reports this if the first one
    // really got hold of the folder.
    EXPECT_TRUE(files::Lock(folder / "lock").is_taken());
}

TEST_F(Files, a_lock_is_not_kept_by_child_processes) {
    auto lock = std::make_unique<files::Lock>(folder / "lock");
    EXPECT_TRUE(files::Lock(folder / "lock").is_taken());
    // The child inherits the open files of its parent, and through them it could hold on to a
    // lock. It stops itself at once so that it is certainly alive during the checks below.
    const pid_t child = ::fork();
    if (child == 0) {
        ::raise(SIGSTOP);
        ::_exit(0);
    }
    // WUNTRACED makes the wait return when the child stops. Without it the test would hang, as the
    // child doesn't end by itself.
    int status = 0;
    ::waitpid(child, &status, WUNTRACED);
    EXPECT_TRUE(files::Lock(folder / "lock").is_taken());
    lock.reset();
    // The child still exists here, so only the parent's release can have freed the lock.
    EXPECT_FALSE(files::Lock(folder / "lock").is_taken());
    ::kill(child, SIGKILL);
    ::waitpid(child, &status, 0);
}

TEST_F(Files, a_lock_can_wait_until_another_is_released) {
    auto lock = std::make_unique<files::Lock>(folder / "lock");
    // The lock is held all the time, so the 10 ms run out and the attempt fails.
    EXPECT_TRUE(files::Lock(folder / "lock", std::chrono::milliseconds(10)).is_taken());
    std::thread other([&] {
        std::this_thread::sleep_for(std::chrono::milliseconds(30));
        lock.reset();
    });
    // The minute is only an upper limit. The wait ends soon after the other thread lets go.
    EXPECT_FALSE(files::Lock(folder / "lock", std::chrono::minutes(1)).is_taken());
    other.join();
}

TEST_F(Files, only_old_temporary_files_are_removed) {
    for (const char* name : {"worlds/a.json.77.tmp", "b.json.78.tmp", "b.json"})
        files::write(folder / name, "");
    // Age and name must both fit. The first file is old and temporary and goes, even from a
    // subfolder. The second is temporary but new, and "b.json" is old but not temporary, so both
    // stay.
    for (const char* old : {"worlds/a.json.77.tmp", "b.json"})
        std::filesystem::last_write_time(
            folder / old, std::filesystem::file_time_type::clock::now() - std::chrono::hours(2));
    files::remove_leftovers(folder);
    EXPECT_FALSE(std::filesystem::exists(folder / "worlds/a.json.77.tmp"));
    EXPECT_TRUE(std::filesystem::exists(folder / "b.json.78.tmp")) << "another program may be writing it";
    EXPECT_TRUE(std::filesystem::exists(folder / "b.json"));
}

TEST_F(Files, each_bad_file_is_kept_under_its_own_name) {
    log::Captured lines;
    files::write(folder / "save", "first");
    // The file is moved away, not copied. That is why the third call below finds nothing and
    // returns nullopt.
    EXPECT_EQ(files::keep_aside(folder / "save"), folder / "save.bad");
    files::write(folder / "save", "second");
    EXPECT_EQ(files::keep_aside(folder / "save"), folder / "save.bad2");
    EXPECT_EQ(files::read(folder / "save.bad"), "first");
    EXPECT_EQ(files::keep_aside(folder / "save"), std::nullopt);
    EXPECT_TRUE(lines.mentions("save.bad2"));
}

TEST_F(Files, the_program_exits_if_it_cannot_read_its_own_files) {
    ASSERT_TRUE(files::write(folder / "cut.json", R"({"wings": )"));
    // EXPECT_EXIT runs the call in a child process and searches its error output for the last
    // argument, so the message has to name the file.
    for (const char* name : {"cut.json", "missing.json"})
        EXPECT_EXIT(read_json_or_exit(folder / name), testing::ExitedWithCode(1), name);
}

TEST_F(Files, config_files_keep_order_and_types) {
    ConfigFile file;
    file.set("keyboard", "version", 2);
    file.set("mouse", "speed", 1.5);
    file.set("keyboard", "slots", std::vector{3, 1});
    // Setting a key again replaces its value in place, so version stays before slots and is
    // written once.
    file.set("keyboard", "version", 3);
    EXPECT_EQ(file.written(), "[keyboard]\nversion=3\nslots=[3,1]\n\n[mouse]\nspeed=1.5\n");

    // Files edited by hand may have comments, Windows line ends, spaces around keys and values,
    // and no line end at the bottom. Only the first "=" separates, so the quoted value keeps its
    // own.
    auto read =
        ConfigFile::parse("; by hand\n[keyboard]\r\n slots = [3, 1] \nname=\"a=b\"\n[mouse]\nspeed=1");
    std::vector<int> slots;
    std::string name;
    EXPECT_TRUE(read.is_whole());
    EXPECT_TRUE(read.get("keyboard", "slots", slots) && read.get("keyboard", "name", name));
    EXPECT_EQ(slots, (std::vector{3, 1}));
    EXPECT_EQ(name, "a=b");
    // A list can't be read as a string, so get() refuses instead of converting.
    EXPECT_FALSE(read.get("keyboard", "slots", name));
    EXPECT_FALSE(read.get("mouse", "slots", slots));
}

TEST_F(Files, a_bad_line_of_a_config_file_is_skipped) {
    log::Captured lines;
    const std::string sound = "[keyboard]\nversion=2\nslots=[3,1]\n";
    const files::Path path = folder / "keys";
    std::vector<int> slots;
    // The bad line stands before the good section each time and must not spoil what follows it.
    for (const char* bad : {"no equals sign\n", "name=[1, 2\n", "\xff\x01=\n", "[keyb\n"}) {
        files::write(path, bad + sound);
        const ConfigFile file = ConfigFile::read(path, {"slots"});
        EXPECT_TRUE(file.get("keyboard", "slots", slots)) << bad;
        EXPECT_FALSE(file.is_whole()) << bad;
        EXPECT_EQ(files::read(folder / "keys.bad"), bad + sound);
        // Unlike keep_aside(), reading a damaged config file leaves the original in place and puts
        // a copy beside it.
        EXPECT_EQ(files::read(path), bad + sound);
        // Otherwise the next round would find the name already in use.
        std::filesystem::remove(folder / "keys.bad");
    }
    files::write(path, sound);
    EXPECT_TRUE(ConfigFile::read(path, {"slots"}).is_whole());
    EXPECT_FALSE(ConfigFile::read(path, {"slots", "attack"}).is_whole()) << "a key is missing";
    // A file that doesn't exist is no damage, even though the required key is missing. One that
    // exists but can't be read does count as damaged, as the folder below shows.
    EXPECT_TRUE(ConfigFile::read(folder / "none", {"slots"}).is_whole());
    std::filesystem::create_directory(folder / "unreadable");
    EXPECT_FALSE(ConfigFile::read(folder / "unreadable", {}).is_whole());
    // No complete header names the section here, yet the key after the cut one is still found
    // under "keyboard".
    EXPECT_TRUE(ConfigFile::parse("[keyb\nslots=[3,1]").get("keyboard", "slots", slots));
}
