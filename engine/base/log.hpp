#pragma once

#include <string>
#include <string_view>
#include <vector>

// Log lines on stderr, for the people who run the game: what went wrong, and with which file.
namespace qf::log {

void note(std::string_view message);  // not an error, but useful to know
void warning(std::string_view message);
void error(std::string_view message);

// Logs the message, shows it to the player if `show_fatal` was given a function, and ends the program.
[[noreturn]] void fatal(const std::string& message);
void show_fatal(void (*show)(const std::string& message));

// Silences stderr while system libraries look for a display or a sound card: they print a dozen lines where
// one of ours is enough.
class StderrMuted {
public:
    StderrMuted();
    ~StderrMuted();
    StderrMuted(const StderrMuted&) = delete;
    StderrMuted& operator=(const StderrMuted&) = delete;

private:
    int errors_;
};

// Collects log lines instead of printing them, so that a test can read them.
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
