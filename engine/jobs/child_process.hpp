#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace qf {

// A program to start, with its arguments. They are never passed through a shell.
struct Command {
    std::vector<std::string> arguments;  // the program first: a path, or a name to be found in PATH
    std::map<std::string, std::string> environment;  // added to our own
    std::filesystem::path folder;                    // its working directory; ours if empty
    // Receives stdout and stderr; its folder is created. Empty: the output is discarded.
    std::filesystem::path output;
};

// Another program that runs at the same time, in its own process group with everything it starts. It keeps
// running when this object is destroyed.
class ChildProcess {
public:
    static std::optional<ChildProcess> start(const Command& command);  // nothing if it can't run

    // A later run of this program can find it by its mark, as long as it is running.
    std::string mark() const;
    static std::optional<ChildProcess> find(const std::string& mark);

    bool running();
    // Nothing while it is running; 128 or more if a signal ended it; negative if the exit code is unknown.
    std::optional<int> exit_code();
    void stop();  // immediately, including everything it started; returns when it has ended
    int id() const { return id_; }

private:
    ChildProcess(int id, std::string since) : id_(id), since_(std::move(since)) {}
    int id_;
    std::string since_;  // tells it from later processes with the same id
    std::optional<int> exit_code_;
};

struct Finished {
    int exit_code = 0;
    std::string output;
};

// Runs a program and waits until it ends. Never call it within a frame.
std::optional<Finished> run_to_end(const Command& command);

}
