/*
 * Starts real programs and checks their arguments, output, exit codes and how they are stopped or
 * found again. run_to_end() waits and returns the output with the code, while
 * ChildProcess::start() returns a handle to ask and stop. Both return nothing if the program can't
 * be started.
 */
#include "engine/jobs/child_process.hpp"

#include "engine/base/log.hpp"
#include "engine/files/files.hpp"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <poll.h>
#include <sys/stat.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <thread>

using namespace qf;

// The exit code may only be read once running() has returned false, because before that there may
// be none.
static int code_when_ended(ChildProcess& child) {
    while (child.running()) std::this_thread::sleep_for(std::chrono::milliseconds(2));
    return *child.exit_code();
}

TEST(ChildProcessTest, arguments_reach_the_program_unchanged) {
    // No shell is involved, so the variable, the backquotes and the quotes arrive as plain text.
    // printf repeats its format for each argument, and the bars show where one ends.
    auto finished = run_to_end({.arguments = {"printf", "%s|", "a b", "$HOME; `ls`", "\"'"}});
    ASSERT_TRUE(finished);
    EXPECT_EQ(finished->output, "a b|$HOME; `ls`|\"'|");
    EXPECT_EQ(finished->exit_code, 0);
    EXPECT_EQ(run_to_end({.arguments = {"sh", "-c", "exit 7"}})->exit_code, 7);
}

TEST(ChildProcessTest, has_its_own_folder_environment_and_output) {
    files::Path folder = std::filesystem::temp_directory_path() / ("qf-child-" + std::to_string(::getpid()));
    std::filesystem::create_directories(folder);
    Command command{.arguments = {"sh", "-c", "pwd; echo $QF_TEST; echo fault >&2"},
                    .environment = {{"QF_TEST", "here"}},
                    .folder = folder,
                    .output = folder / "log"};
    // The second run has to append to the log, which then holds the same lines twice. The line
    // "fault" shows that errors go there too.
    for (int run = 0; run < 2; ++run) {
        auto child = ChildProcess::start(command);
        ASSERT_TRUE(child);
        EXPECT_EQ(code_when_ended(*child), 0);
    }
    std::string once = folder.string() + "\nhere\nfault\n";
    EXPECT_EQ(files::read(folder / "log"), once + once);
    std::filesystem::remove_all(folder);
}

// The pipe closes only when the child and everything it started have ended.
TEST(ChildProcessTest, stopping_ends_the_whole_group) {
    files::Path pipe = std::filesystem::temp_directory_path() / ("qf-said-" + std::to_string(::getpid()));
    ASSERT_EQ(::mkfifo(pipe.c_str(), 0600), 0);
    // The reading end is opened first and without blocking. Otherwise opening it would wait for a
    // writer, and there is none yet.
    pollfd said{.fd = ::open(pipe.c_str(), O_RDONLY | O_NONBLOCK), .events = POLLIN};
    // The shell leaves one sleep in the background, which also holds the pipe open. Stopping only
    // the shell would let it live on.
    auto child =
        ChildProcess::start({.arguments = {"sh", "-c", "sleep 60 & echo two; sleep 60"}, .output = pipe});
    std::filesystem::remove(pipe);
    ASSERT_TRUE(child);
    char text[8];
    constexpr int patience_ms = 20'000;
    ASSERT_EQ(::poll(&said, 1, patience_ms), 1);
    // "two" and its line end make four bytes. Once they arrive, the background sleep has been
    // launched.
    ASSERT_EQ(::read(said.fd, text, sizeof text), 4);

    EXPECT_TRUE(child->running());
    child->stop();
    // Signal 0 only asks whether the process exists. One that has ended but was not waited for
    // would still be found.
    EXPECT_EQ(::kill(child->id(), 0), -1) << "it has ended, and was waited for";
    EXPECT_EQ(child->exit_code(), 128 + SIGKILL);
    EXPECT_EQ(::poll(&said, 1, patience_ms), 1);
    // Zero bytes mean the end of the pipe, so no process of the group has it open any more.
    EXPECT_EQ(::read(said.fd, text, sizeof text), 0);
    ::close(said.fd);
}

TEST(ChildProcessTest, can_be_found_again_by_its_mark) {
    auto child = ChildProcess::start({.arguments = {"sleep", "60"}});
    ASSERT_TRUE(child);
    const std::string mark = child->mark();
    auto again = ChildProcess::find(mark);
    ASSERT_TRUE(again);
    EXPECT_TRUE(again->running());
    // The mark must match as a whole and not just by its beginning.
    EXPECT_FALSE(ChildProcess::find(mark + "0")) << "a later process with the same id";
    again->stop();
    // The process was stopped through the other handle, and this one must notice it too.
    EXPECT_FALSE(child->running());
    EXPECT_FALSE(ChildProcess::find(mark));
    EXPECT_FALSE(ChildProcess::find(""));
}

TEST(ChildProcessTest, a_missing_program_is_reported) {
    log::Captured log;
    EXPECT_FALSE(ChildProcess::start({.arguments = {"/no/such/program"}}));
    EXPECT_FALSE(run_to_end({.arguments = {"/no/such/program"}}));
    EXPECT_TRUE(log.mentions("/no/such/program"));
}
