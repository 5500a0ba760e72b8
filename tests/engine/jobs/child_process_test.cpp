#include "engine/jobs/child_process.hpp"

#include "engine/base/log.hpp"
#include "engine/files/files.hpp"

#include <gtest/gtest.h>

#include <chrono>
#include <csignal>
#include <thread>

using namespace qf;

static int code_when_ended(ChildProcess& child) {
    while (child.running()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return *child.exit_code();
}

TEST(ChildProcessTest, ArgumentsReachTheProgramAsTheyAre) {
    auto finished = run_to_end({.arguments = {"printf", "%s|", "a b", "$HOME; `ls`", "\"'"}});
    ASSERT_TRUE(finished);
    EXPECT_EQ(finished->output, "a b|$HOME; `ls`|\"'|");
    EXPECT_EQ(finished->exit_code, 0);
    EXPECT_EQ(run_to_end({.arguments = {"sh", "-c", "exit 7"}})->exit_code, 7);
}

TEST(ChildProcessTest, FolderEnvironmentAndOutputAreItsOwn) {
    files::Path folder = std::filesystem::temp_directory_path() / ("qf-child-" + std::to_string(::getpid()));
    std::filesystem::create_directories(folder);
    Command command{.arguments = {"sh", "-c", "pwd; echo $QF_TEST; echo fault >&2"},
                    .environment = {{"QF_TEST", "here"}},
                    .folder = folder,
                    .output = folder / "log"};
    for (int run = 0; run < 2; ++run) {
        auto child = ChildProcess::start(command);
        ASSERT_TRUE(child);
        EXPECT_EQ(code_when_ended(*child), 0);
    }
    std::string once = folder.string() + "\nhere\nfault\n";
    EXPECT_EQ(files::read(folder / "log"), once + once);
    std::filesystem::remove_all(folder);
}

TEST(ChildProcessTest, StoppingEndsTheWholeGroup) {
    auto child = ChildProcess::start({.arguments = {"sh", "-c", "sleep 60 & sleep 60"}});
    ASSERT_TRUE(child);
    EXPECT_TRUE(child->running());
    child->pause();
    child->resume();
    child->stop();
    EXPECT_EQ(code_when_ended(*child), 128 + SIGKILL);
    for (int tries = 0; tries < 500 && ::kill(-child->id(), 0) == 0; ++tries)
        std::this_thread::sleep_for(std::chrono::milliseconds(2));
    EXPECT_NE(::kill(-child->id(), 0), 0);
}

TEST(ChildProcessTest, AMissingProgramIsReported) {
    log::Captured log;
    EXPECT_FALSE(ChildProcess::start({.arguments = {"/no/such/program"}}));
    EXPECT_FALSE(run_to_end({.arguments = {"/no/such/program"}}));
    EXPECT_TRUE(log.mentions("/no/such/program"));
}
