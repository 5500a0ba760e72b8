#include "apps/qf-server/host_hunt.hpp"

#include "engine/files/files.hpp"
#include "game/coop/host_playtest.hpp"

#include <fmt/format.h>

#include <chrono>
#include <csignal>
#include <cstdlib>
#include <thread>

namespace qf {

static int fail_to_host(std::string_view why) {
    fmt::print(stderr, "HUNT PLAYTEST FAILED: {}\n", why);
    return 1;
}

// Set by a signal that stops the program, so that the hunt ends properly.
static volatile std::sig_atomic_t stopped = 0;

int host_hunt(const Arguments&) {
    PlaytestEndpoint door;
    auto variable = [](const char* name) {
        const char* value = std::getenv(name);
        return std::string(value ? value : "");
    };
    if (const Answer read = PlaytestEndpoint::read(variable, door); !read) return fail_to_host(read.problem);
    if (!files::user_folder_keeps_files())  // only the first party could hunt
        return fail_to_host(fmt::format("can't write to {}; XDG_DATA_HOME chooses another folder",
                                        files::user_folder().string()));
    std::unique_ptr<Wire> wire = door.open();
    if (!wire)
        return fail_to_host(fmt::format("could not bind {} {}:{}", door.protocol(), door.bind, door.port));
    // The host's hunter belongs to the port number, and can't be in two hunts at the same time.
    const files::Lock hunter(files::user_folder() / "locks/servers" / std::to_string(door.port));
    if (hunter.is_taken())
        return fail_to_host(
            fmt::format("another server uses port number {}; choose a different one", door.port));

    auto say = [](const std::string& line) {
        fmt::print("{}\n", line);
        std::fflush(stdout);
    };
    Jobs jobs;
    HostPlaytest host(std::move(wire), door.port, jobs, say);
    say(fmt::format("HUNT PLAYTEST READY {} {}:{}", door.protocol(), door.bind, door.port));

    const auto stop = [](int) { stopped = 1; };
    for (const int signal : {SIGINT, SIGTERM}) std::signal(signal, stop);
    if (std::signal(SIGHUP, stop) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);  // started with nohup
    using Clock = std::chrono::steady_clock;
    constexpr std::chrono::microseconds step(16'667), late(100'000);
    for (Clock::time_point next = Clock::now(); !stopped; std::this_thread::sleep_until(next += step)) {
        // Skips the steps that were missed while this machine was suspended.
        if (Clock::now() > next + late) next = Clock::now();
        host.step();
    }
    return 0;
}

}
