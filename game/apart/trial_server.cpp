#include "game/apart/trial_server.hpp"

#include "engine/base/rng.hpp"
#include "game/content/lair_chapter.hpp"

#include <chrono>
#include <thread>

namespace qf {

namespace {

std::uint32_t new_token() { return static_cast<std::uint32_t>(Rng::from_entropy().next() & 0x7fffffff) + 1; }

std::optional<ChildProcess> start(const files::Path& server, const TrialLink& link, const AskedTrial& asked) {
    const std::string lair = asked.lair.empty() ? lair_chapter().playable.lairs.front().id : asked.lair;
    std::error_code error;
    if (link.port() == 0 || !std::filesystem::exists(server, error)) return std::nullopt;
    std::vector<std::string> arguments{
        server.string(),    "--living-preview",
        "--client-port",    std::to_string(link.port()),
        "--token",          std::to_string(link.token()),
        "--mode",           std::string(word_of(asked.mode)),
        "--lair",           lair,
        "--profile",        std::filesystem::absolute(asked.profile, error).string(),
        "--seed",           std::to_string(asked.seed),
        "--entrance-chunk", asked.entrance};
    if (!asked.hunt_build.empty())
        arguments.insert(arguments.end(),
                         {"--hunt-build", asked.hunt_build, "--level", std::to_string(asked.level)});
    return ChildProcess::start({.arguments = std::move(arguments)});
}

}

TrialServer::TrialServer(const AskedTrial& asked, const files::Path& program)
    : link(new_token(), lair_chapter().simulation_stamp,
           asked.mode == TrialMode::lair ? TrialLink::Place::lair : TrialLink::Place::hall),
      process_(start(program, link, asked)) {}

// Kills the program if it doesn't quit in time.
bool TrialServer::end() {
    constexpr int timeout_ms = 300, looks_every_ms = 10;
    link.say_goodbye();
    if (!process_) return false;
    for (int waited = 0; waited < timeout_ms && process_->running(); waited += looks_every_ms)
        std::this_thread::sleep_for(std::chrono::milliseconds(looks_every_ms));
    const bool saved = process_->exit_code() == 0;
    process_->stop();
    process_.reset();
    return saved;
}

bool TrialServer::may_come() {
    return process_ && process_->running() && link.trouble() != TrialLink::Trouble::no_socket &&
           link.trouble() != TrialLink::Trouble::other_stamp;
}

std::string_view TrialServer::trouble() {
    if (link.trouble() == TrialLink::Trouble::no_socket) return "tr_no_socket";
    if (!link.is_connected() && !process_) return "tr_no_helper";
    if (!link.is_connected() && !process_->running()) return "tr_no_start";
    if (link.trouble() == TrialLink::Trouble::other_stamp) return "tr_stamp_mismatch";
    return link.trouble() == TrialLink::Trouble::silence ? "tr_dropped" : "";
}

}
