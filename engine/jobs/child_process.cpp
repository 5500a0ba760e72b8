/*
 * Starts programs through one shared spawn(), either in the background with output going to a
 * file, or to their end with output collected from a pipe. A background process is identified by
 * its id and its start time, so that a later run can find it again from its mark. Its exit code is
 * stored as soon as it is known, because the system reports it only once.
 */
#include "engine/jobs/child_process.hpp"

#include "engine/base/log.hpp"

#include <fcntl.h>
#include <fmt/format.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <csignal>
#include <cstring>
#include <fstream>
#include <sstream>
#include <thread>

namespace qf {

namespace {

// Added to the signal's number, as shells do: SIGKILL, 9, gives 137.
constexpr int ended_by_signal = 128;

// Builds the null-terminated list that the spawn call expects. The pointers refer into `texts`,
// which must outlive them unchanged.
std::vector<char*> pointers_to(std::vector<std::string>& texts) {
    std::vector<char*> pointers;
    for (std::string& text : texts) pointers.push_back(text.data());
    pointers.push_back(nullptr);
    return pointers;
}

std::vector<std::string> environment_with(const std::map<std::string, std::string>& more) {
    std::vector<std::string> all;
    for (char** entry = environ; *entry; ++entry) {
        std::string_view text = *entry;
        // Our own entry is left out if `more` has the same name, so that the new value doesn't
        // compete with the old one.
        if (!more.contains(std::string(text.substr(0, text.find('='))))) all.emplace_back(text);
    }
    for (const auto& [name, value] : more) all.push_back(name + "=" + value);
    return all;
}

// Sets up the child's files, signals and process group before the program starts.
class Arrangements {
public:
    // Process group 0 means a new group with the child's own id, which stop() relies on. Signals
    // are reset because a child would otherwise inherit those that we ignore or block. The
    // attributes only take effect through their flags.
    Arrangements() {
        ::posix_spawn_file_actions_init(&files);
        ::posix_spawnattr_init(&attributes);
        ::posix_spawnattr_setpgroup(&attributes, 0);
        sigset_t signals;
        sigfillset(&signals);
        ::posix_spawnattr_setsigdefault(&attributes, &signals);
        sigemptyset(&signals);
        ::posix_spawnattr_setsigmask(&attributes, &signals);
        ::posix_spawnattr_setflags(&attributes,
                                   POSIX_SPAWN_SETPGROUP | POSIX_SPAWN_SETSIGDEF | POSIX_SPAWN_SETSIGMASK);
        ::posix_spawn_file_actions_addopen(&files, 0, "/dev/null", O_RDONLY, 0);
    }
    ~Arrangements() {
        ::posix_spawn_file_actions_destroy(&files);
        ::posix_spawnattr_destroy(&attributes);
    }
    // A copy would destroy the same structures twice.
    Arrangements(const Arrangements&) = delete;
    Arrangements& operator=(const Arrangements&) = delete;

    posix_spawn_file_actions_t files;
    posix_spawnattr_t attributes;
};

// Starts the program and sends all its output to `output`, an open file. Returns -1 if it can't run.
pid_t spawn(const Command& command, int output) {
    if (command.arguments.empty()) return -1;
    // The child carries out the file actions in the order they are added: `output` must become 1
    // and 2 before everything from 3 on is closed.
    Arrangements arrangements;
    ::posix_spawn_file_actions_adddup2(&arrangements.files, output, 1);
    ::posix_spawn_file_actions_adddup2(&arrangements.files, output, 2);
    ::posix_spawn_file_actions_addclosefrom_np(&arrangements.files, 3);
    if (!command.folder.empty())
        ::posix_spawn_file_actions_addchdir_np(&arrangements.files, command.folder.c_str());

    // Copies, because the call takes pointers to non-const characters.
    std::vector<std::string> arguments = command.arguments,
                             environment = environment_with(command.environment);
    pid_t id = -1;
    int error = ::posix_spawnp(&id, arguments[0].c_str(), &arrangements.files, &arrangements.attributes,
                               pointers_to(arguments).data(), pointers_to(environment).data());
    if (error == 0) return id;
    log::warning(fmt::format("{} could not be started: {}", arguments[0], std::strerror(error)));
    return -1;
}

// The start time of that process, as the system counts it; "" if it has ended.
std::string beginning_of(int id) {
    std::ifstream file(fmt::format("/proc/{}/stat", id));
    std::string text;
    std::getline(file, text);
    // The position of these words after the process name, which may contain anything.
    constexpr int state = 1, beginning = 20;
    // Starts after the last parenthesis, since the name may contain spaces and parentheses itself.
    // In "12 (a b) S 1 ...", word 1 is then the state S, and word 20 the start time. Empty text,
    // from a process that is gone, gives "".
    std::istringstream words(text.substr(std::min(text.rfind(')') + 1, text.size())));
    std::string word;
    // Z marks a process that has ended but whose exit code nobody has fetched; it counts as ended.
    for (int i = 1; i <= beginning && words >> word; ++i)
        if (i == state && word == "Z") return "";
    return word;
}

int code_of(int status) {
    return WIFSIGNALED(status) ? ended_by_signal + WTERMSIG(status) : WEXITSTATUS(status);
}

}

std::optional<ChildProcess> ChildProcess::start(const Command& command) {
    std::string path = command.output.empty() ? "/dev/null" : command.output.string();
    std::error_code failed;  // in that case, opening it fails, too
    std::filesystem::create_directories(command.output.parent_path(), failed);
    // Appending keeps the output of earlier runs. O_CLOEXEC keeps this descriptor out of other
    // programs, while its duplicates at 1 and 2 stay open in the child.
    int output = ::open(path.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0644);
    if (output < 0) {
        log::warning(fmt::format("{} could not be opened: {}", path, std::strerror(errno)));
        return std::nullopt;
    }
    pid_t id = spawn(command, output);
    ::close(output);
    if (id < 0) return std::nullopt;
    // If the program has already ended, its start time is "", and find() rejects the resulting
    // mark.
    return ChildProcess(id, beginning_of(id));
}

std::string ChildProcess::mark() const { return fmt::format("{} {}", id_, since_); }

std::optional<ChildProcess> ChildProcess::find(const std::string& mark) {
    std::istringstream words(mark);
    int id = 0;
    std::string since;
    words >> id >> since;
    // The start time must match because ids are reused. Ids up to 1 are refused because stop()
    // negates them: signalling 0 or -1 would reach our own group or nearly every process.
    if (id <= 1 || since.empty() || beginning_of(id) != since) return std::nullopt;
    return ChildProcess(id, since);
}

bool ChildProcess::running() { return !exit_code(); }

std::optional<int> ChildProcess::exit_code() {
    // waitpid() removes an ended child, so a second call couldn't tell its code again.
    if (exit_code_) return exit_code_;
    int status = 0;
    // Returns 0 at once while the child is running, which leaves the result empty.
    pid_t ended = ::waitpid(id_, &status, WNOHANG);
    if (ended == id_) exit_code_ = code_of(status);
    // Not our child, but started by an earlier run of this program; or its end was already reported
    // elsewhere.
    if (ended < 0 && errno == ECHILD && beginning_of(id_) != since_) exit_code_ = -1;
    return exit_code_;
}

void ChildProcess::stop() {
    // Skipped after the end, when the id may belong to another process.
    if (running()) ::kill(-id_, SIGKILL);  // the whole group
    int status = 0;
    // Blocks until our own child has ended. For a process from an earlier run it fails at once,
    // and the loop below polls instead.
    if (!exit_code_ && ::waitpid(id_, &status, 0) == id_) exit_code_ = code_of(status);
    // waitpid() only works for our own children.
    while (running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
}

std::optional<Finished> run_to_end(const Command& command) {
    int ends[2];
    if (::pipe2(ends, O_CLOEXEC) != 0) return std::nullopt;
    // Our writing end has to be closed before reading: as long as it is open, read() would never
    // report the end of the output. `command.output` isn't used here.
    pid_t id = spawn(command, ends[1]);
    ::close(ends[1]);

    Finished finished;
    char block[4096];
    // Reads everything before waiting for the exit, because a child that fills the pipe blocks
    // until someone reads. The output ends when the last process holding the writing end closes
    // it.
    while (id > 0) {
        ssize_t count = ::read(ends[0], block, sizeof block);
        if (count < 0 && errno == EINTR) continue;
        if (count <= 0) break;
        finished.output.append(block, static_cast<std::size_t>(count));
    }
    ::close(ends[0]);
    if (id < 0) return std::nullopt;

    int status = 0;
    // A signal may interrupt the wait, which then has to be repeated.
    while (::waitpid(id, &status, 0) < 0 && errno == EINTR) {
    }
    finished.exit_code = code_of(status);
    return finished;
}

}
