#pragma once

#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace qf {

// A program to start, from a list of arguments. No shell ever reads them.
struct Command {
    std::vector<std::string> arguments;              // the program first: a path, or a name found in PATH
    std::map<std::string, std::string> environment;  // added to our own
    std::filesystem::path folder;                    // where it works; ours when empty
    std::filesystem::path output;  // takes all it says; its folder is made. Empty: nothing is kept
};

// Another program that runs beside this one, in a process group of its own with whatever it starts. It runs
// on when nobody holds it any more.
class ChildProcess {
public:
    static std::optional<ChildProcess> start(const Command& command);  // nothing when it can't run

    // A later run of this program finds it again by its mark, as long as it runs.
    std::string mark() const;
    static std::optional<ChildProcess> find(const std::string& mark);

    bool running();
    // Nothing while it runs; from 128 on when a signal ended it, below 0 when nobody can tell.
    std::optional<int> exit_code();
    void stop();  // at once, with all that it started; it has ended afterwards
    int id() const { return id_; }

private:
    ChildProcess(int id, std::string since) : id_(id), since_(std::move(since)) {}
    int id_;
    std::string since_;  // tells it from those that are given the same number later
    std::optional<int> exit_code_;
};

struct Finished {
    int exit_code = 0;
    std::string output;
};

// Runs a program to its end. Never within a frame.
std::optional<Finished> run_to_end(const Command& command);

}
