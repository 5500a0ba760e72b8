#pragma once

#include <string>
#include <string_view>
#include <vector>

// One line for whoever runs the game, on the error stream: what went wrong, with which file.
namespace qf::log {

void note(std::string_view message);  // nothing is wrong, but it helps to know
void warning(std::string_view message);
void error(std::string_view message);

// Ends the program after it has said why: on the error stream, and to the player where `show` was given.
[[noreturn]] void fatal(const std::string& message);
void show_fatal(void (*show)(const std::string& message));

// Keeps the libraries of the system off the error stream while they look for a display or a sound card: they
// write a dozen lines where one of ours says it.
class StderrMuted {
public:
    StderrMuted();
    ~StderrMuted();
    StderrMuted(const StderrMuted&) = delete;
    StderrMuted& operator=(const StderrMuted&) = delete;

private:
    int errors_;
};

// Takes the lines instead of the error stream, so that a test can read them.
class Captured {
public:
    Captured();
    ~Captured();
    Captured(const Captured&) = delete;
    Captured& operator=(const Captured&) = delete;
    std::vector<std::string> lines() const;
    bool mentions(std::string_view text) const;
};

}
