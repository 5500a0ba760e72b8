#include "engine/base/log.hpp"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <mutex>

namespace qf::log {

namespace {

std::mutex guard;
std::vector<std::string>* captured = nullptr;
std::atomic<void (*)(const std::string&)> show_to_player = nullptr;

void write(std::string_view kind, std::string_view message) {
    std::string line = std::string(kind) + std::string(message);
    std::lock_guard lock(guard);
    if (captured) {
        captured->push_back(line);
        return;
    }
    std::fprintf(stderr, "%s\n", line.c_str());
}

}

void note(std::string_view message) { write("", message); }
void warning(std::string_view message) { write("warning: ", message); }
void error(std::string_view message) { write("error: ", message); }

void show_fatal(void (*show)(const std::string& message)) { show_to_player = show; }

void fatal(const std::string& message) {
    error(message);
    if (auto show = show_to_player.load()) show(message);
    std::_Exit(1);  // without cleaning up, since other threads are still running
}

StderrMuted::StderrMuted() : errors_(::dup(STDERR_FILENO)) {
    int null_device = ::open("/dev/null", O_WRONLY | O_CLOEXEC);
    ::dup2(null_device, STDERR_FILENO);
    ::close(null_device);
}

StderrMuted::~StderrMuted() {
    ::dup2(errors_, STDERR_FILENO);
    ::close(errors_);
}

Captured::Captured() {
    std::lock_guard lock(guard);
    captured = new std::vector<std::string>;
}

Captured::~Captured() {
    std::lock_guard lock(guard);
    delete captured;
    captured = nullptr;
}

std::vector<std::string> Captured::lines() const {
    std::lock_guard lock(guard);
    return *captured;
}

bool Captured::mentions(std::string_view text) const {
    auto all = lines();
    return std::any_of(all.begin(), all.end(),
                       [&](const std::string& line) { return line.find(text) != std::string::npos; });
}

}
